import { useStore } from 'zustand';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { type CommentDraft, isWritten } from './comment-draft.ts';

interface PendingCommentQuestionProps {
  draft: CommentDraft;
  /** Closes it; the comment stays where it is written. */
  close: () => void;
  addComment: () => Promise<unknown>;
  discard: () => void;
}

/** After the issue has been saved, while a comment is still being written. */
export function PendingCommentQuestion({ draft, close, addComment, discard }: PendingCommentQuestionProps) {
  // One may have gone on writing meanwhile.
  const text = useStore(draft);
  return (
    <ModalConfirm
      open={isWritten(text)}
      setOpen={close}
      title="Add Comment to Issue?"
      successButton
      confirmButtonLabel="Add Comment"
      cancelButtonLabel="Discard"
      onConfirm={() => addComment().catch(close)}
      onCancel={discard}
      whileTyping="wait"
    >
      <p>You have unsaved changes in the discussion field. Do you want to add this comment to the issue?</p>
      <pre className="mt-3 max-h-60 overflow-y-auto text-left whitespace-pre-wrap wrap-anywhere">{text}</pre>
    </ModalConfirm>
  );
}
