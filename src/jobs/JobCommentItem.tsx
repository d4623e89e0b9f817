import { useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useRemoveJobCommentMutation } from '../api/generated/operations/RemoveJobComment.ts';
import { useUpdateJobCommentMutation } from '../api/generated/operations/UpdateJobComment.ts';
import type { CommentVars } from '../api/generated/types.ts';
import { useWrite } from '../api/useWrite.ts';
import { getUserID, isOwn } from '../frame/base/loginChecks.ts';
import { useMerge } from '../records/useMerge.tsx';
import { IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { Pencil, Trash2 } from '../ui/icons.ts';
import { StyledTextAreaSmall } from '../ui/StyledTextAreaSmall.tsx';
import { useFocusHeir } from '../ui/useFocusHeir.ts';
import { EditCommentModal } from './EditCommentModal.tsx';
import { JobTime } from './JobTime.tsx';
import { commentTargetOf, type EnumJobListLocation, shownFor } from './job-list.ts';
import { useWrittenText } from './useWrittenText.ts';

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

interface Edit {
  /** In a row the last comment shows, and meanwhile a colleague may add another. */
  commentID: string;
  /** As it was when the editing began: what nobody has touched isn't stored, whatever a colleague made of it. */
  before: string;
  text: string;
  isInDialog: boolean;
}

/** A comment, which its author changes in place, or in a dialog where only its first line shows. */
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
  const [edit, setEdit] = useState<Edit>();
  useWrittenText(jobID, edit && edit.text !== edit.before ? edit.text : undefined);
  // What was asked about: another comment may be the last one by now.
  const [deletedID, setDeletedID] = useState('');
  const ids = { target: commentTargetOf(target), subjectID: jobID };
  const authorID = comment.author?._id;
  const isInPlace = !!edit && !edit.isInDialog;
  const pencil = useFocusHeir(isInPlace);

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

  const { merge, question } = useMerge<{ text: string }>({
    // The lists of jobs follow the server, so this is what it has.
    read: async () => (comment._id === edit?.commentID ? { text: stored } : undefined),
  });

  /** The field stays, with what was typed, until the server has it. */
  async function save() {
    if (!edit || update.isPending) return;
    const { commentID, before, text } = edit;
    if (!(await merge({ text: before }, { text }))) return;
    if (text !== before) await update({ ...ids, commentID, text });
    // Whoever has closed it meanwhile may have begun anew.
    setEdit((now) => (now === edit ? undefined : now));
  }
  const saveQuietly = () => void save().catch(() => {});
  const stop = () => setEdit(undefined);
  const type = (text: string) => setEdit((now) => now && { ...now, text });

  const editing = useDialog(() => (
    <EditCommentModal
      open={!!edit?.isInDialog}
      text={edit?.text ?? ''}
      setText={type}
      isDirty={edit?.text !== edit?.before}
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
        remove({ target: ids.target, subjectId: jobID, commentId: deletedID }).then(() => setOpen(false))
      }
    >
      Are you sure you wish to delete this job comment?
    </ModalConfirm>
  ));
  const start = () => {
    const isInDialog = isCollapsed && !!stored;
    setEdit({ commentID: comment._id, before: stored, text: stored, isInDialog });
    if (isInDialog) editing.open();
  };
  const ask = () => {
    setDeletedID(comment._id);
    asking.open();
  };

  return (
    <div className="flex min-w-0 items-start gap-1 leading-5">
      <span className="shrink-0 text-muted">
        <JobTime at={comment.updatedAt ?? comment.createdAt} /> | {comment.author?.name ?? 'Somebody'}
        {isPreviewComment ? ' |' : ':'}
      </span>
      {!isInPlace ? (
        <span
          title={isCollapsed ? stored : undefined}
          className={cn(
            'min-w-0',
            isCollapsed ? 'truncate print:whitespace-normal' : 'wrap-anywhere whitespace-pre-wrap',
          )}
        >
          {stored}
        </span>
      ) : (
        <StyledTextAreaSmall
          autoFocus
          aria-label="Comment"
          rows={10}
          placeholder={stored}
          readOnly={update.isPending}
          state={update.isPending ? 'inprogress' : update.error ? 'error' : 'idle'}
          value={edit.text}
          onChange={(event) => type(event.target.value)}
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
        {authorID === getUserID() && (
          <IconButton
            ref={pencil}
            icon={Pencil}
            label={isInPlace ? 'Stop editing' : 'Edit comment'}
            className="size-5"
            // Otherwise the field would be left, and saved, before the click ends the editing.
            onPointerDown={(event) => isInPlace && event.preventDefault()}
            onClick={isInPlace ? stop : start}
          />
        )}
        {isOwn(authorID) && <IconButton icon={Trash2} label="Delete comment" className="size-5" onClick={ask} />}
      </span>
      {editing.dialog}
      {question}
      {asking.dialog}
    </div>
  );
}
