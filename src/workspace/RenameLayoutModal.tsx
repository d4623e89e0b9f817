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
        onSubmit={async (values, _form, opened) => {
          if (await save(opened, values)) setOpen(false);
          else return false;
        }}
      >
        <InputFormField name="name" label="Please enter new name" autoFocus />
      </ModalForm>
      {question}
    </>
  );
}
