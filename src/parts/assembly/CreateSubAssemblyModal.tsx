/*
 * Asks for a name and a reference, creates a sub-assembly and builds it into the parent. These are
 * two requests, and the second can fail after the first has worked. The new ID is therefore kept
 * in a ref, so that another try goes straight to building in instead of creating a second
 * assembly.
 */
import { useRef } from 'react';
import { AddAssemblyDocument } from '../../api/generated/operations/AddAssembly.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { assemblyQueries } from './assembly-queries.ts';
import { changeSubAssemblies } from './changeSubAssemblies.ts';

interface CreateSubAssemblyModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  parentID: string;
  chassisSpecID: string | null;
}

export function CreateSubAssemblyModal({ open, setOpen, parentID, chassisSpecID }: CreateSubAssemblyModalProps) {
  // It may be there already when building it in has failed.
  const created = useRef<string | null>(null);
  const create = useWrite({
    useMutation: inSteps(async (values: { name: string; reference: string }) => {
      if (!created.current) {
        // The form supplies name and reference; type and chassis specification are set here and
        // can't be chosen by the user.
        const record = { type: 'SUB_ASSEMBLY' as const, ...values, chassisSpecID };
        const { addAssembly } = await sendChange(AddAssemblyDocument, { record });
        // Stored before the next request starts, otherwise a failure there would lose the ID.
        created.current = addAssembly?.recordId ?? null;
      }
      if (created.current) await changeSubAssemblies({ parentID, add: created.current });
    }),
    done: 'Assembly Created',
    failed: (reason) => reason || 'Unable to create the assembly',
    refresh: assemblyQueries,
  });
  return (
    <ModalForm
      title="Create Sub-assembly"
      testId="create-sub-assembly"
      open={open}
      setOpen={setOpen}
      initialValues={{ name: '', reference: '' }}
      onSubmit={async (values) => {
        // Closing comes after the wait: if create throws, this line isn't reached and the typed
        // values stay on the screen.
        await create(values);
        setOpen(false);
      }}
    >
      <InputFormField name="name" label="Assembly Name" autoFocus />
      <InputFormField name="reference" label="Assembly Reference" required />
    </ModalForm>
  );
}
