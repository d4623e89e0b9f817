/*
 * Asks in a modal for another data service file name and writes it to the run sheet of the
 * surrounding context. The initial values, the input and the written record share one key, so the
 * form's values can go to the write unchanged.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';

export function DataServiceFileDialog({ open, setOpen }: { open: boolean; setOpen: (open: boolean) => void }) {
  const dataServiceFileNameOverride = useRunSheetContext(({ runSheet }) => runSheet?.dataServiceFileNameOverride) ?? '';
  const write = useWriteRunSheet();
  return (
    <ModalForm
      title="Change data service file name"
      confirmButtonLabel="Update Run Sheet"
      open={open}
      setOpen={setOpen}
      initialValues={{ dataServiceFileNameOverride }}
      onSubmit={async (values) => {
        // Not awaited: the dialog closes at once, whatever becomes of the write.
        write(values);
        setOpen(false);
      }}
    >
      <InputFormField
        name="dataServiceFileNameOverride"
        label="Data Service File"
        placeholder="Enter the data service file"
      />
    </ModalForm>
  );
}
