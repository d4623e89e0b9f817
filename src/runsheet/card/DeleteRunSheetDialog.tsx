/*
 * Asks for confirmation, deletes a run sheet and then hands the focus to a card beside it. The
 * neighbour is looked up first, the removal runs through deleteHere, and only then is the
 * neighbour put in the ref that the dialog reads for its final focus. The question also says how
 * much distance the run has driven, if it has driven at all.
 */
import { useRef } from 'react';
import { useRemoveRunSheetMutation } from '../../api/generated/operations/RemoveRunSheet.ts';
import { useWrite } from '../../api/useWrite.ts';
import { runSheetName } from '../../domain/names.ts';
import { deleteHere } from '../../runs/data/deleted-runs.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDistanceText } from '../../ui/form/useDistanceText.ts';
import { cardBeside } from './cardBeside.ts';

interface DeleteRunSheetDialogProps {
  id: string;
  message: string;
  open: boolean;
  setOpen: (open: boolean) => void;
}

export function DeleteRunSheetDialog({ id, message, open, setOpen }: DeleteRunSheetDialogProps) {
  const remove = useWrite({
    useMutation: useRemoveRunSheetMutation,
    failed: 'Unable to delete the run sheet',
    refresh: ['GetRunsForSessionByDriver', 'GetRunSheetTabInfoByID'],
  });
  // Stays null until a deletion has gone through, so cancelling names no card to focus. A ref is
  // enough, since finalFocus reads it when it is called and no render depends on it.
  const next = useRef<HTMLElement>(null);
  async function confirm() {
    // Has to come before the deletion, while the card is still on the page to look beside.
    const beside = cardBeside(id);
    // If this rejects, the lines below don't run: the dialog is not closed from here and the ref
    // stays as it was.
    await deleteHere(id, () => remove({ id }));
    next.current = beside ?? null;
    setOpen(false);
  }
  return (
    <ModalConfirm
      title="Delete Run Sheet Confirmation"
      confirmButtonLabel="Delete Run Sheet"
      open={open}
      setOpen={setOpen}
      onConfirm={confirm}
      finalFocus={() => next.current}
    >
      {message}
      <LostDistance />
    </ModalConfirm>
  );
}

/** Nobody expects that an engine is younger afterwards. */
function LostDistance() {
  const run = useRunSheetContext(({ runSheet }) => runSheet);
  const session = useRunSheetContext((view) => view.session);
  const distanceText = useDistanceText();
  if (!run?.mileage) return null;
  return (
    <p className="mt-3">
      <b>{runSheetName({ ...run, session })}</b> has driven <b>{distanceText(run.mileage)}</b>. They are taken from the
      parts and tyres that were on the car.
    </p>
  );
}
