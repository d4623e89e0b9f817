import { useQueryClient } from '@tanstack/react-query';
import { useDeleteIssueMutation } from '../../api/generated/operations/DeleteIssue.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

interface DeleteIssueModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  issue: { id: string; description: string; runSheetID?: string };
}

/** Stays open when the issue could not be deleted. */
export function DeleteIssueModal({ open, setOpen, issue }: DeleteIssueModalProps) {
  const client = useQueryClient();
  const { mutate, isPending } = useDeleteIssueMutation({
    onSuccess() {
      showSuccessNotification('Issue deleted');
      const queryKey = ['GetIssuesForRunSheetBlock', { runSheetID: issue.runSheetID }];
      void client.invalidateQueries({ queryKey });
      setOpen(false);
    },
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      isSaving={isPending}
      onConfirm={() => mutate({ id: issue.id })}
    >
      Are you sure you want to delete the issue: {issue.description}?
    </ModalConfirm>
  );
}
