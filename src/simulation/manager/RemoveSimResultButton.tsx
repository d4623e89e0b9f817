/*
 * Offers the deletion of one simulation result and asks before doing it. The click merely opens
 * the dialog; confirming starts the mutation through useWrite, which is given the messages and the
 * query to refresh. mayDeleteSimResult decides whether the button is enabled.
 */
import { mayDeleteSimResult } from '../../analysis/tree/mayDeleteSimResult.ts';
import { useRemoveSimResultMutation } from '../../api/generated/operations/RemoveSimResult.ts';
import { useWrite } from '../../api/useWrite.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Trash2 } from '../../ui/icons.ts';

/**
 * The ID goes to the mutation, the whole object to the permission check, so a full table row fits
 * as well.
 */
type Props = { simResult: { _id: string; requesterID?: string | null } };

export function RemoveSimResultButton({ simResult }: Props) {
  const { isOpen: isAsking, setOpen: setAsking } = useOpening();
  const remove = useWrite({
    useMutation: useRemoveSimResultMutation,
    done: 'Sim Result Removed Removed',
    failed: 'Unable to remove configuration',
    refresh: ['GetAllSimResultsPerPage'],
  });
  const isAllowed = mayDeleteSimResult(simResult);
  return (
    <>
      <IconButton
        icon={Trash2}
        label="Delete this result"
        toolTip={isAllowed ? undefined : 'Only an administrator may delete the simulation results of others'}
        disabled={!isAllowed}
        className="enabled:hover:text-error disabled:cursor-not-allowed"
        onClick={() => setAsking(true)}
      />
      <ModalConfirm
        title="Delete Simuation Result?"
        open={isAsking}
        setOpen={setAsking}
        confirmButtonLabel="Delete Config"
        onConfirm={() => {
          // The dialog closes without waiting for the answer, so a failed removal doesn't keep it
          // open.
          setAsking(false);
          remove.start({ id: simResult._id });
        }}
      >
        Are you sure you wish to delete this simulation result?
      </ModalConfirm>
    </>
  );
}
