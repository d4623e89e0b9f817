/*
 * Takes a one-line comment on a job and sends it by Enter or by the button. The text lives in a
 * draft and is also reported to useWrittenText under the job's id. While a comment is being
 * stored, the field is read-only; success empties it and failure leaves the text for another try.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useAddJobCommentMutation } from '../api/generated/operations/AddJobComment.ts';
import { useWrite } from '../api/useWrite.ts';
import { useDraft } from '../frame/useDraft.ts';
import { IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { LoaderCircle, Send } from '../ui/icons.ts';
import { StyledInputSmall } from '../ui/StyledInputSmall.tsx';
import { commentTargetOf, shownFor } from './job-list.ts';
import { useWrittenText } from './useWrittenText.ts';

interface AddCommentBoxProps {
  jobID: string;
  target: EnumJobTarget;
  /** Which of the boxes of this job it is. */
  place: 'row' | 'area';
  className?: string;
}

/** One line that Enter sends. It is emptied when the comment is stored. */
export function AddCommentBox({ jobID, target, place, className }: AddCommentBoxProps) {
  // The place is part of the key, so the row and the area of the same job keep separate drafts.
  const [text, setText] = useDraft(`comment ${place} ${jobID}`);
  useWrittenText(jobID, text);
  const add = useWrite({
    useMutation: useAddJobCommentMutation,
    failed: 'Unable to add the comment',
    refresh: shownFor(target),
  });
  const send = () => {
    // A read-only field still gets key presses and the button stays enabled, so this check is what
    // stops a second Enter from storing the comment twice. Text of spaces alone is not sent
    // either.
    if (!text.trim() || add.isPending) return;
    // The text goes out as typed, with its outer spaces. The empty rejection handler keeps a
    // failure from surfacing as an unhandled rejection.
    add({ target: commentTargetOf(target), subjectID: jobID, text }).then(
      // What was added to it in another window stays.
      () => setText((now) => (now === text ? '' : now)),
      () => {},
    );
  };
  return (
    <div className={cn('flex items-center print:hidden', className)}>
      <StyledInputSmall
        aria-label="Add a comment"
        placeholder="Add a comment"
        className="flex-1"
        readOnly={add.isPending}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => {
          // Shift and Enter together send nothing.
          if (event.key === 'Enter' && !event.shiftKey) send();
        }}
      />
      <IconButton
        icon={add.isPending ? LoaderCircle : Send}
        label="Send comment"
        className={cn(add.isPending && '[&>svg]:animate-spin')}
        onClick={send}
      />
    </div>
  );
}
