/*
 * A checkbox that marks a day as absent or takes the mark back. If the day has hours, a dialog
 * asks first; otherwise the change starts at once. Both ways run the same write, which removes or
 * adds an entry on the server and then refreshes the queries that show hours.
 */
import { fetcher } from '../../api/fetcher.ts';
import { AddTimeSheetEntryDocument } from '../../api/generated/operations/AddTimeSheetEntry.ts';
import { RemoveTimeSheetEntryDocument } from '../../api/generated/operations/RemoveTimeSheetEntry.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { dayHeading } from '../hours/days.ts';
import { hoursText } from '../hours/hours.ts';
import type { HoursEntry } from '../hours/sheet.ts';
import { hoursQueries } from '../hours/useSavedHours.ts';

interface TimesheetAbsenceFieldProps {
  /**
   * The key of the day, as entries are stored under it.
   */
  day: string;
  /** The entry that marks the day as absent. */
  absence?: HoursEntry;
  /** Of the day, in hours. */
  worked: number;
  /**
   * Locks the checkbox, and the tooltip then says why.
   */
  hasApprovals: boolean;
}

/**
 * Written in the user's own format but in UTC, where the key has its date: eight o'clock UTC is
 * still the day before in Honolulu.
 */
const dateText = new Intl.DateTimeFormat(undefined, { dateStyle: 'short', timeZone: 'UTC' });

/** Marks a whole day as absent. The server takes its hours along. */
export function TimesheetAbsenceField({ day, absence, worked, hasApprovals }: TimesheetAbsenceFieldProps) {
  const change = useWrite({
    useMutation: inSteps(async (isAbsent: boolean) => {
      // Callers pass `!absence`, so just one of the two steps runs: an existing absence is
      // removed, or a new one added. They are awaited in order, and a failed removal ends the
      // write before anything is added.
      if (absence) await fetcher(RemoveTimeSheetEntryDocument, { id: absence._id })();
      // Start and end are both the key, so the absence itself counts as 0 hours, and `sheetOf`
      // finds it under its day. It has no project, which is how it is told from booked hours.
      if (isAbsent) await fetcher(AddTimeSheetEntryDocument, { record: { absent: true, tStart: day, tEnd: day } })();
    }),
    failed: 'Unable to change the absence',
    refresh: hoursQueries,
  });
  // Closes only once the change has succeeded. After a failure it stays open for another try, and
  // the empty handler keeps the rejection from going unhandled.
  const question = useDialog((dialog) => (
    <ModalConfirm
      {...dialog}
      title="Mark as absent"
      confirmButtonLabel={absence ? 'Take the absence back' : 'Overwrite timesheet'}
      primaryButton={!!absence}
      onConfirm={() =>
        change(!absence).then(
          () => dialog.setOpen(false),
          () => {},
        )
      }
    >
      {absence ? (
        <>
          {dateText.format(new Date(day))} will count as worked again, with its {hoursText(worked)} working hours.
        </>
      ) : (
        <>
          Selecting <b>absent</b> will delete {hoursText(worked)} working hours for {dateText.format(new Date(day))}.
        </>
      )}
    </ModalConfirm>
  ));
  return (
    <>
      <StyledCheckBox
        aria-label={`Absence, ${dayHeading(day)}`}
        checked={!!absence}
        disabled={hasApprovals || change.isPending}
        tooltip={hasApprovals ? "Days with approvals can't be set to absent" : ''}
        onChange={() => (worked > 0 ? question.open() : change.start(!absence))}
      />
      {question.dialog}
    </>
  );
}
