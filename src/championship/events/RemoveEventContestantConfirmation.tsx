/*
 * Asks before contestants are taken out of an event, and performs the removal once the user
 * agrees. One variant removes a single contestant and the other a whole list, but both hand their
 * text and write to the same dialog. The caller owns the open state, which the dialog clears only
 * after a successful write.
 */
import { useRemoveEventContestantMutation } from '../../api/generated/operations/RemoveEventContestant.ts';
import { useRemoveEventContestantsMutation } from '../../api/generated/operations/RemoveEventContestants.ts';
import { useWrite } from '../../api/useWrite.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

type Question = { open: boolean; setOpen: (open: boolean) => void };

type RemoveOneProps = Question & { eventID: string; contestantID: string; startNumber: string };

/**
 * `question` gathers the open flag and its setter, which pass to the dialog untouched. The start
 * number serves the text only; the write goes by contestant ID.
 */
export function RemoveEventContestantConfirmation({ eventID, contestantID, startNumber, ...question }: RemoveOneProps) {
  const remove = useWrite({
    useMutation: useRemoveEventContestantMutation,
    done: 'Contestant removed from event',
    failed: 'Unable to remove the contestant from the event',
    refresh: ['GetEvent'],
  });
  return (
    <Confirmation
      {...question}
      text={`Are you sure you wish to remove contestant '${startNumber}' from this event'?`}
      remove={() => remove({ eventID, contestantID })}
    />
  );
}

type RemoveAllProps = Question & { eventID: string; contestantIDs: string[] };

/**
 * Sends the given list as it is. The caller decides whom it covers, and the text speaks of all
 * contestants whatever the list holds.
 */
export function RemoveAllEventContestantsConfirmation({ eventID, contestantIDs, ...question }: RemoveAllProps) {
  const remove = useWrite({
    useMutation: useRemoveEventContestantsMutation,
    done: 'Contestants removed from event',
    failed: 'Unable to remove the contestants from the event',
    refresh: ['GetEvent'],
  });
  return (
    <Confirmation
      {...question}
      text="Are you sure you wish to remove all contestants from this event'?"
      remove={() => remove({ eventID, contestantIDs })}
    />
  );
}

/**
 * `remove` must reject when the write fails, because the dialog closes on any fulfilled promise.
 * The rejection is then turned into a normal end, so confirming never leaves an unhandled one.
 */
type ConfirmationProps = Question & { text: string; remove: () => Promise<unknown> };

/** It stays open when the server refuses. */
const Confirmation = ({ open, setOpen, text, remove }: ConfirmationProps) => (
  <ModalConfirm
    title="Remove Event Contestant Confirmation"
    open={open}
    setOpen={setOpen}
    confirmButtonLabel="Yes"
    onConfirm={() =>
      remove().then(
        () => setOpen(false),
        () => undefined,
      )
    }
  >
    <p>{text}</p>
    <p>Please note this action is irreversible</p>
  </ModalConfirm>
);
