/*
 * Shows what writing a car's imported runs would do to the stored run sheets, and writes them once
 * confirmed. While the dialog is open with a contestant chosen, it fetches that contestant's run
 * sheets of the session and matches them with the imported runs by run number. From this come the
 * counts, the warnings and the locked runs that block the button. After a successful write the
 * parent gets the written car, a notification appears and the dialog closes.
 */
import { ServerRefusal } from '../../api/fetcher.ts';
import { useApplyTimingImportMutation } from '../../api/generated/operations/ApplyTimingImport.ts';
import { useGetRunSheetsForEventTyreMileageContextQuery } from '../../api/generated/operations/GetRunSheetsForEventTyreMileageContext.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { LockedRuns } from '../LockedRuns.tsx';
import { runsNotEditable } from '../runsNotEditable.ts';
import { countLapsToBeRemoved, skippedRuns, toApplyTimingImportRuns } from './apply-import.ts';
import type { ImportedCar } from './imported-cars.ts';

interface ApplyTimingImportDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  sessionID: string;
  contestant?: { _id: string; startNumber: string };
  car?: ImportedCar;
  /**
   * Gets the very object whose runs were sent. The page compares cars by identity, so passing a
   * copy would leave the car marked as unsaved.
   */
  onWritten: (car: ImportedCar) => void;
}

/** Asks before the imported laps take the place of what the contestant's run sheets hold. */
export function ApplyTimingImportDialog({
  open,
  setOpen,
  sessionID,
  contestant,
  car,
  onWritten,
}: ApplyTimingImportDialogProps) {
  // The fallback is there only while no contestant is chosen. Then the query is disabled and
  // confirm returns before using it.
  const contestantID = contestant?._id ?? '';
  const { data } = useGetRunSheetsForEventTyreMileageContextQuery(
    { contestantID, sessionIDs: [sessionID] },
    { enabled: open && !!contestant },
  );
  const apply = useWrite({
    useMutation: useApplyTimingImportMutation,
    // Only a refusal by the server proves that nothing was stored. After any other error, such as
    // a lost connection, the write may have gone through, so the text asks for another try instead
    // of claiming a failure.
    failed: (reason, error) =>
      error instanceof ServerRefusal
        ? `Could not apply the imported timing. Nothing was changed. ${reason}`
        : `It isn't certain that the imported timing was applied. Apply it again to be sure. ${reason}`,
  });
  const runs = car?.runs ?? [];
  const runSheets = data?.runSheets?.items?.filter(notNullish) ?? [];
  // With imported runs 1, 2, 3 and stored runs 1, 2, 5 this holds the stored runs 1 and 2, so the
  // text says 2 existing and 3 - 2 = 1 new. Only these are tested for locks, so a locked run 5
  // doesn't block. Until the data has come the list is empty and every run counts as new, which is
  // why the button also waits for the data.
  const concerned = runSheets.filter((runSheet) => runs.some(({ NRun }) => NRun === runSheet.NRun));
  const lost = countLapsToBeRemoved(runs, runSheets);
  const locked = runsNotEditable(concerned);

  // When the write fails, the await throws and the steps below it are left out: the car isn't
  // reported as written and this function doesn't close the dialog. The caller swallows the
  // rejection, since the message for it is made by the failed option above.
  async function confirm() {
    if (!car || !contestant) return;
    const answer = await apply({ sessionID, contestantID, runs: toApplyTimingImportRuns(car.runs) });
    onWritten(car);
    const { updatedRunSheetIDs, createdRunSheetIDs } = answer.applyTimingImport ?? {};
    const [updated, created] = [updatedRunSheetIDs?.length ?? 0, createdRunSheetIDs?.length ?? 0];
    showSuccessNotification(
      `Applied the timing of car #${car.startNumber}: ${updated} runs updated, ${created} runs added.`,
    );
    setOpen(false);
  }

  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      title="Apply imported timing"
      confirmButtonLabel="Apply"
      primaryButton
      disableSaveButton={!car || !contestant || !data || locked.length > 0}
      onConfirm={() => confirm().catch(() => {})}
    >
      <p>
        Apply {runs.length} imported runs of car #{car?.startNumber} to driver {contestant?.startNumber ?? '-'} in this
        session?
      </p>
      <p className="mt-2">
        {concerned.length} existing runs get the imported laps. {runs.length - concerned.length} runs are new.
      </p>
      {skippedRuns(runs, runSheets).map(({ _id, NRun }) => (
        <p key={_id} className="mt-2 text-warning">
          Run {NRun} was skipped. If its imported laps belong to a later run, insert an empty run before it.
        </p>
      ))}
      {lost > 0 && (
        <p className="mt-2 text-error">{lost} stored laps are deleted, because their runs get fewer imported laps.</p>
      )}
      <LockedRuns runs={locked} />
    </ModalConfirm>
  );
}
