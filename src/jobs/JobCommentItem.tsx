import { useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useRemoveJobCommentMutation } from '../api/generated/operations/RemoveJobComment.ts';
import { useUpdateJobCommentMutation } from '../api/generated/operations/UpdateJobComment.ts';
import type { CommentVars } from '../api/generated/types.ts';
import { useWrite } from '../api/useWrite.ts';
import { IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { Pencil, Trash2 } from '../ui/icons.ts';
import { StyledTextAreaSmall } from '../ui/StyledTextAreaSmall.tsx';
import { EditCommentModal } from './EditCommentModal.tsx';
import { JobTime } from './JobTime.tsx';
import { commentTargetOf, type EnumJobListLocation, shownFor } from './job-list.ts';

interface JobCommentItemProps {
  comment: CommentVars;
  /** On one line; without it the grids decide so. */
  collapseComments?: boolean;
  jobID: string;
  jobListLocation: EnumJobListLocation;
  /** The last comment, in the row of its job. */
  isPreviewComment?: boolean;
  target: EnumJobTarget;
}

/** A comment, which is changed in place, or in a dialog where only its first line shows. */
export function JobCommentItem({
  comment,
  collapseComments,
  jobID,
  jobListLocation,
  isPreviewComment = false,
  target,
}: JobCommentItemProps) {
  const isCollapsed = isPreviewComment || (collapseComments ?? ['CARJOBS', 'MYJOBS'].includes(jobListLocation));
  const stored = comment.text ?? '';
  // Nothing while nobody edits, so that a colleague's change shows.
  const [text, setText] = useState<string>();
  const ids = { target: commentTargetOf(target), subjectID: jobID };
  const isInDialog = isCollapsed && !!stored;

  const update = useWrite({
    useMutation: useUpdateJobCommentMutation,
    failed: 'Unable to save the comment',
    refresh: shownFor(target),
  });
  const remove = useWrite({
    useMutation: useRemoveJobCommentMutation,
    failed: 'Failed to delete comment',
    refresh: shownFor(target),
  });

  /** The field stays, with what was typed, until the server has it. */
  async function save() {
    if (text === undefined || update.isPending) return;
    if (text !== stored) await update({ ...ids, commentID: comment._id, text });
    setText(undefined);
  }
  const saveQuietly = () => void save().catch(() => {});
  const stop = () => setText(undefined);

  const editing = useDialog(() => (
    <EditCommentModal
      open={isInDialog && text !== undefined}
      text={text ?? ''}
      setText={setText}
      isDirty={text !== undefined && text !== stored}
      rows={isPreviewComment ? 5 : 10}
      isSaving={update.isPending}
      onSave={save}
      onClose={stop}
    />
  ));
  const asking = useDialog(({ open, setOpen }) => (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() =>
        remove({ target: ids.target, subjectId: jobID, commentId: comment._id }).then(() => setOpen(false))
      }
    >
      Are you sure you wish to delete this job comment?
    </ModalConfirm>
  ));
  const edit = () => {
    setText(stored);
    if (isInDialog) editing.open();
  };

  return (
    <div className="flex min-w-0 items-start gap-1 leading-5">
      <span className="shrink-0 text-muted">
        <JobTime at={comment.updatedAt ?? comment.createdAt} /> | {comment.author?.name ?? 'Somebody'}
        {isPreviewComment ? ' |' : ':'}
      </span>
      {text === undefined || isInDialog ? (
        <span
          title={isCollapsed ? stored : undefined}
          className={cn('min-w-0', isCollapsed ? 'truncate' : 'wrap-anywhere whitespace-pre-wrap')}
        >
          {stored}
        </span>
      ) : (
        <StyledTextAreaSmall
          autoFocus
          aria-label="Comment"
          rows={10}
          placeholder={stored}
          state={update.isPending ? 'inprogress' : update.error ? 'error' : 'idle'}
          value={text}
          onChange={(event) => setText(event.target.value)}
          onBlur={saveQuietly}
          onKeyDown={(event) => {
            if (event.key === 'Escape') {
              // What is around it stays open.
              event.stopPropagation();
              stop();
            }
            if (event.key !== 'Enter' || event.shiftKey) return;
            event.preventDefault();
            saveQuietly();
          }}
        />
      )}
      <span className="flex shrink-0 print:hidden">
        <IconButton
          icon={Pencil}
          label={text === undefined ? 'Edit comment' : 'Stop editing'}
          className="size-5"
          // Otherwise the field would be left, and saved, before the click ends the editing.
          onPointerDown={(event) => text !== undefined && event.preventDefault()}
          onClick={text === undefined ? edit : stop}
        />
        <IconButton icon={Trash2} label="Delete comment" className="size-5" onClick={asking.open} />
      </span>
      {editing.dialog}
      {asking.dialog}
    </div>
  );
}
