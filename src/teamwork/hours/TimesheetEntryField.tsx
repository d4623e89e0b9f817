import type { ReactNode } from 'react';
import { saveValue, useOpenValue } from '../../api/edits/edits.ts';
import { HOURS_END } from '../../api/edits/kinds.ts';
import { cn } from '../../ui/cn.ts';
import { CellField } from '../../ui/grid/editing/CellInput.tsx';
import { DuplicatesButton } from './DuplicatesButton.tsx';
import { dayHeading } from './days.ts';
import { hoursOf, hoursText } from './hours.ts';
import { hoursCell } from './hours-cell.ts';
import { cellID, type HoursEntry } from './sheet.ts';
import { readHoursAgain } from './useSavedHours.ts';

interface TimesheetEntryFieldProps {
  day: string;
  projectID: string;
  personID: string;
  projectName?: string | null;
  /** What is stored for this day and project. */
  entries?: readonly HoursEntry[];
  /** Shows where nobody can book. Hours that the server would not take stand marked in its place. */
  instead?: ReactNode;
}

const kind = 'UpdateTimeSheetEntryMutation';
const name = HOURS_END.join('.');

/** The hours of a person for one project and day. They are saved when the field is left. */
export function TimesheetEntryField(props: TimesheetEntryFieldProps) {
  const { day, projectID, personID, projectName, entries = [], instead } = props;
  const id = cellID(personID, projectID, day);
  const open = useOpenValue(kind, id, name);
  const tEnd = entries[0]?.tEnd;
  const hours = hoursOf({ tStart: day, tEnd });
  const label = `${projectName ?? ''}, ${dayHeading(day)}`;

  function save(typed: string | number | null, over: unknown) {
    const next = String(typed ?? day);
    // Nothing needs no entry.
    if (next === (tEnd ?? day) && !open) return;
    const text = `${hoursText(hoursOf({ tStart: day, tEnd: next }))} hours`;
    // The cell says what becomes of it. What is refused was mostly typed over hours that aren't as they were.
    saveValue(kind, id, HOURS_END, next, { text, label, over }).catch(readHoursAgain);
  }
  if (instead && !open?.refusal) return instead;
  return (
    <>
      <div
        className={cn(
          'grid min-w-0 flex-1 tabular-nums',
          hours ? '[&>*]:font-medium' : '[&>*:not(:focus)]:text-muted',
          !!hours && '[&>*]:bg-accent-soft',
          entries[0]?.approvedAt && '[&>*]:bg-success-soft',
        )}
      >
        <CellField place={{ kind, id, name }} value={tEnd} text={hoursCell(day)} onSave={save} label={label} />
      </div>
      {entries.length > 1 && <DuplicatesButton entries={entries} />}
    </>
  );
}
