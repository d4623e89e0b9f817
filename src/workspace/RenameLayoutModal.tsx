import { InputFormField } from '../ui/older-form/InputFormField.tsx';
import { ModalForm } from '../ui/older-form/ModalForm.tsx';
import { type SavedLayout, useUpdateLayout } from './saved-layouts.ts';

type Props = { layout: SavedLayout; open: boolean; setOpen: (open: boolean) => void };

export function RenameLayoutModal({ layout, open, setOpen }: Props) {
  const update = useUpdateLayout();
  return (
    <ModalForm
      title="Rename configuration"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Rename"
      initialValues={{ name: layout.name ?? '' }}
      onSubmit={async ({ name }) => {
        await update({ id: layout._id, record: { name } });
        setOpen(false);
      }}
    >
      <InputFormField name="name" label="Please enter new name" autoFocus />
    </ModalForm>
  );
}
