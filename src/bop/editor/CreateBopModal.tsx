import { useGetBopForSessionQuery } from '../../api/generated/operations/GetBopForSession.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { Button } from '../../ui/Button.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { BopEditorDialog } from './BopEditorDialog.tsx';
import type { IsHighlightEditable } from './HighlightColourField.tsx';

type CreateBopModalProps = {
  open: boolean;
  /** After a save, too */
  onClose: () => void;
  sessionID: string;
  /** The session whose limits can be taken over */
  previousSessionId?: string | null;
  /** May the colour of this car be changed here? Without it every colour may. */
  isHighlightEditable?: IsHighlightEditable;
};

const always = () => true;

/** The limits that the organiser sets for the cars of a session */
export const CreateBopModal = ({ open, ...modal }: CreateBopModalProps) => open && <OpenBopModal {...modal} />;

function OpenBopModal({
  isHighlightEditable = always,
  onClose,
  previousSessionId,
  sessionID,
}: Omit<CreateBopModalProps, 'open'>) {
  const { data, error } = useGetBopForSessionQuery({ sessionID });
  const previous = useGetBopForSessionQuery({ sessionID: previousSessionId }, { enabled: !!previousSessionId });
  if (!data)
    return (
      <DialogShell
        open
        title={error ? 'The BoP could not be read' : 'Loading...'}
        onCloseRequest={onClose}
        closeButton={{ onClick: onClose, testId: 'bop-modal-close' }}
        footer={<Button onClick={onClose}>Cancel</Button>}
      >
        {error ? <WarningMessage text={reasonOf(error)} /> : <LoadingIndicator text="Loading BOP data" />}
      </DialogShell>
    );
  return (
    <BopEditorDialog
      sessionID={sessionID}
      isHighlightEditable={isHighlightEditable}
      onClose={onClose}
      bop={data.bops?.items?.[0] ?? undefined}
      previousBop={previous.data?.bops?.items?.[0] ?? undefined}
    />
  );
}
