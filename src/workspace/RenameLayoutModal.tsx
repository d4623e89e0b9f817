/*
 * Asks for a new name in a modal form that starts from the present one and saves it through
 * useEditLayout. Closing is left to onSaved, and whatever the hook wants to ask is drawn beside
 * the form, not inside it.
 */
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { type SavedLayout, useEditLayout } from './saved-layouts.ts';

type Props = { layout: SavedLayout; open: boolean; setOpen: (open: boolean) => void };

export function RenameLayoutModal({ layout, open, setOpen }: Props) {
  const { save, question } = useEditLayout(layout);
  return (
    <>
      <ModalForm
        title="Rename configuration"
        open={open}
        setOpen={setOpen}
        confirmButtonLabel="Rename"
        initialValues={{ name: layout.name ?? '' }}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => setOpen(false)}
      >
        <InputFormField name="name" label="Please enter new name" autoFocus />
      </ModalForm>
      {question}
    </>
  );
}
