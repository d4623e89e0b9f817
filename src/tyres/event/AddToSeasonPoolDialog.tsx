/*
 * Asks whether one tyre or tyre set is to join a contestant's season pool, and sends it once
 * confirmed. The candidate's `isSet` picks the wording and which of two mutations goes out, each
 * with a list of one ID. The season is fetched only to name it in the question.
 */
import { fetcher } from '../../api/fetcher.ts';
import { AddTyreSetsToContestantDocument } from '../../api/generated/operations/AddTyreSetsToContestant.ts';
import { AddTyresToContestantDocument } from '../../api/generated/operations/AddTyresToContestant.ts';
import { useGetSeasonNameQuery } from '../../api/generated/operations/GetSeasonName.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';

export interface PoolCandidate {
  id: string;
  name?: string | null;
  /**
   * Decides whether `id` is sent as the ID of a set or of a tyre, so the two have to match.
   */
  isSet: boolean;
}

interface AddToSeasonPoolDialogProps {
  candidate: PoolCandidate;
  contestantID: string;
  seasonID?: string | null;
  eventName?: string | null;
  onClose: () => void;
}

/** Keeps a tyre or set of the event for the rest of the season. */
export function AddToSeasonPoolDialog({
  candidate: { id, name, isSet },
  contestantID,
  seasonID,
  eventName,
  onClose,
}: AddToSeasonPoolDialogProps) {
  // Without a season ID the query is disabled, so the empty fallback is not sent.
  const season = useGetSeasonNameQuery({ id: seasonID ?? '' }, { enabled: !!seasonID }).data?.season;
  const kind = isSet ? 'Tyre set' : 'Tyre';
  const add = useWrite({
    useMutation: inSteps(async () => {
      if (isSet) await fetcher(AddTyreSetsToContestantDocument, { contestantID, tyreSetIDs: [id] })();
      else await fetcher(AddTyresToContestantDocument, { contestantID, tyreIDs: [id] })();
      // Awaited, so the success notification comes only after the invalidation, and not at all if
      // that rejects.
      await invalidateTyreQueries();
      showSuccessNotification(`${kind} added to the season pool`);
    }),
    failed: `Unable to add the ${kind.toLowerCase()} to the season pool`,
  });
  return (
    <ModalConfirm
      title={isSet ? 'Add Tyre Set to Season Pool' : 'Add Tyre to Season Pool'}
      open
      setOpen={onClose}
      primaryButton
      confirmButtonLabel="Add to Season Pool"
      onConfirm={() => {
        // The dialog closes without waiting for the answer, which is why the outcome is told by a
        // notification.
        add.start(undefined);
        onClose();
      }}
    >
      <p className="mb-4">
        Add '{name}' to the season pool of '{season?.name}'? It stays assigned to '{eventName}'.
      </p>
      <p>You can remove it from the season pool in the warehouse.</p>
    </ModalConfirm>
  );
}
