/*
 * Asks before a comment is deleted, removes it on the server and has the issue fetched anew. As
 * the button that opened the question disappears with its comment, it also picks another element
 * to take the focus.
 */
import { useState } from 'react';
import { useRemoveIssueCommentMutation } from '../../api/generated/operations/RemoveIssueComment.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import type { Comment } from './IssueComment.tsx';

export interface RemovedComment {
  comment: Comment;
  issueID: string;
  /** Where it stands in the page */
  article: Element | null;
}

export function RemoveCommentModal({
  open,
  setOpen,
  row: { article, comment, issueID },
}: RowDialogProps<RemovedComment>) {
  // Empty until a removal has succeeded, so that after cancelling the dialog's usual focus
  // applies.
  const [heir, setHeir] = useState<HTMLElement>();
  const remove = useWrite({
    useMutation: useRemoveIssueCommentMutation,
    failed: 'Unable to remove the comment',
    refresh: [['GetIssueByID', { id: issueID }]],
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={async () => {
        // Comments of colleagues have no button.
        const near = [article?.nextElementSibling, article?.previousElementSibling, article?.closest('aside')];
        // Looked up before the removal, while the article still has its neighbours. If the next
        // one has no button but the previous one has, the previous one's is taken; if neither has,
        // the first button of the panel.
        const [next] = near.flatMap((other) => other?.querySelector('button') ?? []);
        await remove({ commentId: comment._id, subjectId: issueID });
        setHeir(next);
        setOpen(false);
      }}
      finalFocus={heir && (() => heir)}
    >
      Are you sure you wish to delete this comment by {comment.author?.name ?? 'unknown user'}?
    </ModalConfirm>
  );
}
