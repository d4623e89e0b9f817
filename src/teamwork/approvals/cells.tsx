/*
 * Draws the headers and cells of the approval grids, where each grid belongs to one person or one
 * project. The context of the grid names that group and its rows, and idsOf turns group and row
 * into a person and a project, whichever way round the grid is. Hours and absences are not in the
 * row data: each cell selects its own part from the approvals view. The total row goes through the
 * same cell components and sums over the rows of the context.
 */
import type { ICellRendererParams, IHeaderParams } from 'ag-grid-community';
import { sumBy } from 'es-toolkit';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { dayHeading } from '../hours/days.ts';
import { hoursText } from '../hours/hours.ts';
import { ShowIsAbsent } from '../hours/ShowIsAbsent.tsx';
import { cellOf, entriesIn } from '../hours/sheet.ts';
import { TimesheetEntryField } from '../hours/TimesheetEntryField.tsx';
import { type Grouping, hoursIn, idsOf, type Named, useApprovalsView, weekHoursIn } from './approvals-view.ts';
import { TimesheetApprovalField } from './TimesheetApprovalField.tsx';

/** What all cells of a grid know beside their row. */
export interface ApprovalContext {
  grouping: Grouping;
  group: Named;
  rows: readonly Named[];
  approveAll: () => void;
}

/**
 * Recognised by identity, so the grid has to get this very object as its row. A copy with the same
 * _id would be drawn as an ordinary row, with its hours looked up under the ID "total".
 */
export const totalRow: Named = { _id: 'total', name: 'Total' };

type CellProps = ICellRendererParams<Named, unknown, ApprovalContext>;
type HeaderProps = IHeaderParams<Named, ApprovalContext>;

export const NameHeader = ({ context: { group, approveAll } }: HeaderProps) => (
  <div className="flex w-full items-center gap-2">
    <span className="min-w-0 flex-1 truncate text-base font-semibold text-strong" title={group.name ?? undefined}>
      {group.name}
    </span>
    <Button condensed aria-label={`Approve all of ${group.name}`} onClick={approveAll}>
      Approve All
    </Button>
  </div>
);

/** A person's absent day is approved as a whole. */
export function DayHeader({ context: { grouping, group }, day }: HeaderProps & { day: string }) {
  // In the grid of a project the group is no person, so the heading stands alone. The tick below
  // passes no entry, which makes it count for the person's whole day.
  const absence = useApprovalsView(({ sheets }) =>
    grouping === 'personID' ? sheets.get(group._id)?.absenceOn(day) : undefined,
  );
  const heading = dayHeading(day);
  return (
    <span className="flex flex-wrap items-center gap-x-2">
      {heading}
      {absence && (
        <TimesheetApprovalField
          what={{ personID: group._id, day }}
          currentServerValue={!!absence.approvedAt}
          label={`Approve the absence of ${group.name}, ${heading}`}
        />
      )}
    </span>
  );
}

export function DayCell({ data: row, context, day }: CellProps & { day: string }) {
  if (row === totalRow) return <DayTotalCell context={context} day={day} />;
  // Hours that were left in their field stay with their day.
  if (row) return <HoursCell key={day} row={row} context={context} day={day} />;
  // Reached when the grid draws a cell that has no row data.
  return 'Something went wrong, please check your project settings and refresh the page';
}

function DayTotalCell({ context: { grouping, group, rows }, day }: { context: ApprovalContext; day: string }) {
  // Above 24 the sum is marked as an error only for a person. In the grid of a project it adds up
  // several persons: three with 9 hours each rightly make 27.
  const total = useApprovalsView((view) =>
    sumBy(rows, ({ _id }) => hoursIn(view, idsOf(grouping, group._id, _id), day)),
  );
  const absence = useApprovalsView(({ sheets }) =>
    grouping === 'personID' ? sheets.get(group._id)?.absenceOn(day) : undefined,
  );
  return (
    <span
      className={cn(
        'font-medium',
        absence && (absence.approvedAt ? 'text-success' : 'text-warning'),
        total > 24 && grouping === 'personID' && 'text-error',
      )}
    >
      {hoursText(total)}
    </span>
  );
}

function HoursCell({ row, context, day }: { row: Named; context: ApprovalContext; day: string }) {
  const { grouping, group } = context;
  const { personID, projectID } = idsOf(grouping, group._id, row._id);
  // Group and row swap places with the grouping, so that the labels name the person first in both
  // kinds of grid.
  const [person, project] = grouping === 'personID' ? [group, row] : [row, group];
  const entries = entriesIn(useApprovalsView(({ sheets }) => cellOf(sheets.get(personID), projectID, day)));
  const absence = useApprovalsView(({ sheets }) => sheets.get(personID)?.absenceOn(day));
  // Only the first entry gives the tick its id and its state. In an empty cell it is undefined,
  // and just the space for the tick remains.
  const [entry] = entries;
  // The absence goes before the entry: while an absence is not approved, the cell does not look
  // approved, even if its entry is.
  const isApproved = !!(absence ?? entry)?.approvedAt;
  return (
    <div
      className={cn(
        '-mx-2 flex h-6.5 items-center gap-1 px-2',
        absence && 'bg-warning-soft',
        isApproved && 'bg-success-soft',
      )}
    >
      <TimesheetEntryField
        day={day}
        personID={personID}
        projectID={projectID}
        projectName={`${person.name}, ${project.name}`}
        entries={entries}
        instead={absence && <ShowIsAbsent projectName={project.name} date={day} approved={isApproved} />}
      />
      {/* It keeps its place, so that the fields of a column stay below each other. */}
      {!absence && (
        <span className="w-3.5">
          {entry?._id && (
            <TimesheetApprovalField
              what={{ personID, day, entry: { id: entry._id, projectID } }}
              currentServerValue={!!entry.approvedAt}
              label={`Approve ${person.name}, ${project.name}, ${dayHeading(day)}`}
            />
          )}
        </span>
      )}
    </div>
  );
}

export function TotalCell({ data: row, context: { grouping, group, rows } }: CellProps) {
  // An ordinary row sums only its own week, the total row those of all rows, and a cell without a
  // row comes to 0.
  const total = useApprovalsView((view) =>
    sumBy(row === totalRow ? rows : row ? [row] : [], ({ _id }) => weekHoursIn(view, idsOf(grouping, group._id, _id))),
  );
  return <span className="font-medium">{hoursText(total)}</span>;
}
