import { useQueryClient } from '@tanstack/react-query';
import { useRemoveRunSheetMutation } from '../../api/generated/operations/RemoveRunSheet.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

interface DeleteRunSheetDialogProps {
  id: string;
  message: string;
  open: boolean;
  setOpen: (open: boolean) => void;
}

export function DeleteRunSheetDialog({ id, message, open, setOpen }: DeleteRunSheetDialogProps) {
  const client = useQueryClient();
  const { mutate } = useRemoveRunSheetMutation({
    onSuccess() {
      for (const name of ['GetRunsForSessionByDriver', 'GetRunSheetTabInfoByID'])
        void client.invalidateQueries({ queryKey: [name] });
    },
  });
  return (
    <ModalConfirm
      title="Delete Run Sheet Confirmation"
      confirmButtonLabel="Delete Run Sheet"
      open={open}
      setOpen={setOpen}
      onConfirm={() => {
        mutate({ id });
        setOpen(false);
      }}
    >
      {message}
    </ModalConfirm>
  );
}
