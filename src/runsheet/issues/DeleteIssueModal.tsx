/*
 * Asks for confirmation before one issue is deleted. The caller owns the open state and passes the
 * issue in; confirming runs the write, and the dialog closes by setOpen once that write has
 * succeeded.
 */
import { useDeleteIssueMutation } from '../../api/generated/operations/DeleteIssue.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showIssues } from '../../issues/issue.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

interface DeleteIssueModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  issue: { id: string; description: string };
}

/** Stays open when the issue could not be deleted. */
export function DeleteIssueModal({ open, setOpen, issue }: DeleteIssueModalProps) {
  // Both outcomes have their message here, so callers need no handling of their own. A rejected
  // write skips the then below, which is why the dialog stays open for another try.
  const remove = useWrite({
    useMutation: useDeleteIssueMutation,
    done: 'Issue deleted',
    failed: 'Unable to delete the issue',
    refresh: showIssues,
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => remove({ id: issue.id }).then(() => setOpen(false))}
    >
      Are you sure you want to delete the issue: {issue.description}?
    </ModalConfirm>
  );
}
