/*
 * Shows a comment in a dialog with a text area, to be saved by the button or by Enter. It holds no
 * state of its own: the text, whether it is dirty and whether it is being saved come from the
 * caller. Saving doesn't close the dialog here, so the caller has to do that through open.
 */
import { Button } from '../ui/Button.tsx';
import { DialogShell } from '../ui/dialog/DialogShell.tsx';
import { StyledTextAreaSmall } from '../ui/StyledTextAreaSmall.tsx';

interface EditCommentModalProps {
  open: boolean;
  text: string;
  setText: (text: string) => void;
  isDirty: boolean;
  rows: number;
  isSaving: boolean;
  /**
   * A rejection is swallowed here, so the caller must report a failure itself.
   */
  onSave: () => Promise<void>;
  onClose: () => void;
}

/** The whole text of a comment of which a list shows only one line. */
export function EditCommentModal({
  open,
  text,
  setText,
  isDirty,
  rows,
  isSaving,
  onSave,
  onClose,
}: EditCommentModalProps) {
  const save = () => void onSave().catch(() => {});
  return (
    <DialogShell
      open={open}
      title="Edit Comment"
      isDirty={isDirty}
      // A click beside it closes nothing.
      isQuestion
      onCloseRequest={onClose}
      closeButton={{ onClick: onClose, testId: 'edit-comment-close' }}
      className="w-160"
      footer={
        <>
          <Button primary isLoading={isSaving} disabled={isSaving} onClick={save}>
            Save
          </Button>
          <Button onClick={onClose}>Cancel</Button>
        </>
      }
    >
      <StyledTextAreaSmall
        aria-label="Comment"
        rows={rows}
        readOnly={isSaving}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => {
          // Shift and Enter together still start a new line. Plain Enter saves, and preventing its
          // default keeps a line break out of the text.
          if (event.key !== 'Enter' || event.shiftKey) return;
          event.preventDefault();
          save();
        }}
      />
    </DialogShell>
  );
}
