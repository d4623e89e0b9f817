/*
 * Creates a tyre set from nothing but a name, in two steps: first four tyres in one request, then
 * a set that refers to them. The trimmed name goes from the form to the write, which gives the new
 * set's id and its tyre ids to the caller, and only then does the dialog close. A ref holds the
 * tyres between the two steps, so a try that failed at the set can go on with them.
 */
import { useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddFourTyresAtOnceDocument } from '../../api/generated/operations/AddFourTyresAtOnce.ts';
import { AddTyreSetDocument } from '../../api/generated/operations/AddTyreSet.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';

export interface CreatedTyreSet {
  tyreSetID: string;
  tyreIDs: Readonly<Record<Corner, string>>;
}

interface QuickTyreSetProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** Gets the new set, which belongs to no contestant and no event yet. */
  quickAddFunction: (created: CreatedTyreSet) => void;
}

async function addFourTyres(name: string): Promise<CreatedTyreSet['tyreIDs']> {
  // The destructuring relies on `corners` running FL, FR, RL, RR. The name "M3" gives "M3 FL", "M3
  // FR", "M3 RL" and "M3 RR".
  const [tyreFL, tyreFR, tyreRL, tyreRR] = corners.map((corner) => ({ name: `${name} ${corner}` }));
  const answer = await fetcher(AddFourTyresAtOnceDocument, { tyreFL, tyreFR, tyreRL, tyreRR })();
  const ids = corners.map((corner) => [corner, answer[`addTyre${corner}`]?.recordId] as const);
  // The cast below holds only because an id was found for every corner.
  if (!ids.every(([, id]) => id)) throw new Error('The server has not created all four tyres.');
  return Object.fromEntries(ids) as CreatedTyreSet['tyreIDs'];
}

/** Makes a tyre set and its four new tyres from one name. */
export function QuickTyreSet({ open, setOpen, quickAddFunction }: QuickTyreSetProps) {
  // A second try after a failure must not leave four more tyres behind.
  const made = useRef<{ name: string; tyreIDs: CreatedTyreSet['tyreIDs'] }>(null);
  const create = useWrite({
    useMutation: inSteps(async (name: string): Promise<CreatedTyreSet> => {
      // The ref is set only once all four ids are there. The same name then skips this request,
      // while another name asks for new tyres, since their names are built from it.
      if (made.current?.name !== name) made.current = { name, tyreIDs: await addFourTyres(name) };
      const { tyreIDs } = made.current;
      const ids = Object.fromEntries(corners.map((corner) => [`tyreID${corner}`, tyreIDs[corner]]));
      const { addTyreSet } = await sendChange(AddTyreSetDocument, { record: { name, ...ids } });
      if (!addTyreSet?.recordId) throw new Error('The server has not created the set.');
      return { tyreSetID: addTyreSet.recordId, tyreIDs };
    }),
    failed: 'Unable to create the tyre set',
  });
  return (
    <ModalForm
      title="Quick Add Tyre Set"
      open={open}
      setOpen={setOpen}
      initialValues={{ name: '' }}
      onSubmit={async ({ name }) => {
        // Both lines run only after the tyres and the set exist.
        quickAddFunction(await create(name.trim()));
        setOpen(false);
      }}
    >
      <InputFormField name="name" label="Name" required pattern=".*\S.*" />
    </ModalForm>
  );
}
