/*
 * Asks which contestants lose a set and sends one removal for each that is ticked; at first all of
 * them are. The removals are awaited together, so one that fails doesn't hold up the rest, and
 * `tell` then sums up the result. The dialog closes after that if nothing failed; otherwise it
 * stays open with the failed ones ticked.
 */
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { RemoveTyreSetsFromContestantDocument } from '../../api/generated/operations/RemoveTyreSetsFromContestant.ts';
import { RemoveTyreSetsFromEventContestantDocument } from '../../api/generated/operations/RemoveTyreSetsFromEventContestant.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { tyreQueries } from '../invalidateTyreQueries.ts';
import { type Assignment, startNumberText } from './warehouse-rows.ts';

/**
 * `_id` comes from the assignment and is the season or event, not the set; the set is in
 * `tyreSetID`.
 */
export interface UnassignTarget extends Assignment {
  tyreSetID: string;
  tyreSetName: string;
}

/**
 * Only the removal at an event sends `_id`. For a season the contestant and the set are enough,
 * and the season itself isn't sent.
 */
const remove = ({ kind, _id, tyreSetID, contestantID }: UnassignTarget & { contestantID: string }): Promise<unknown> =>
  kind === 'event'
    ? fetcher(RemoveTyreSetsFromEventContestantDocument, { contestantID, eventID: _id, tyreSetIDs: [tyreSetID] })()
    : fetcher(RemoveTyreSetsFromContestantDocument, { contestantID, tyreSetIDs: [tyreSetID] })();

/**
 * `count` is how many removals were tried. If 1 of 3 fails, one message says that 2 of 3 worked
 * and another gives the reason of the failure. If 2 of 3 fail, the second message gives their
 * number instead of one reason. If all fail, there is only the reason of the first.
 */
function tell(failures: unknown[], count: number) {
  if (!failures.length) return showSuccessNotification('Tyre set unassigned');
  const isPartial = failures.length < count;
  if (isPartial) showSuccessNotification(`Tyre set unassigned from ${count - failures.length} of ${count} contestants`);
  return showErrorNotification(
    isPartial && failures.length > 1
      ? `Failed to unassign from ${failures.length} of ${count} contestants`
      : reasonOf(failures[0]) || 'Unable to unassign tyre set',
  );
}

/** Takes a set away from the cars that have it for a season or at an event. */
export function TyreSetUnassignDialog({ target, onClose }: { target: UnassignTarget; onClose: () => void }) {
  // Read just once, when the dialog mounts: another target given to a mounted dialog would not
  // change the ticks.
  const [chosen, setChosen] = useState(() => target.contestants.map(({ _id }) => _id));
  // No text for failures is given here, because `tell` reports them once for the whole group.
  const write = useWrite({
    useMutation: inSteps(remove),
    failed: null,
    log: 'Unable to unassign tyre set',
    refresh: tyreQueries,
  });

  async function confirm() {
    // `allSettled` waits for all and keeps their order, so `answers[at]` belongs to `chosen[at]`.
    // Both the list of failures and the ticks for the next try depend on that.
    const answers = await Promise.allSettled(chosen.map((contestantID) => write({ ...target, contestantID })));
    const failures = answers.flatMap((answer) => (answer.status === 'rejected' ? [answer.reason] : []));
    tell(failures, chosen.length);
    if (!failures.length) return onClose();
    // The next try is about those that still have it.
    setChosen(chosen.filter((_, at) => answers[at].status === 'rejected'));
  }

  return (
    <ModalConfirm
      title="Removal confirmation"
      open
      setOpen={onClose}
      confirmButtonLabel="Remove"
      disableSaveButton={!chosen.length}
      onConfirm={confirm}
    >
      <p>
        Are you sure you want to remove the association of the tyre set: <b>{target.tyreSetName}</b>
        <br />
        from the {target.kind}: <b>{target.name}</b>?
      </p>
      <div className="mt-4 flex flex-col items-center gap-1">
        <b>Contestants:</b>
        {target.contestants.map((contestant) => (
          <PlainCheckbox
            key={contestant._id}
            label={startNumberText(contestant)}
            labelPosition="after"
            className="w-fit"
            value={chosen.includes(contestant._id)}
            onChange={(isChosen) =>
              setChosen(isChosen ? [...chosen, contestant._id] : chosen.filter((id) => id !== contestant._id))
            }
          />
        ))}
      </div>
    </ModalConfirm>
  );
}
