/*
 * Renders the cells of the week grid: hours per day, row totals and row actions. AG Grid hands
 * each renderer its row, and the absence and total rows are told from project rows by object
 * identity. The hours are not in the row: the cells pick them out of the week view with useWeek,
 * so the row only says which project or sum is meant. Editing is left to the two field components.
 */
import type { ICellRendererParams } from 'ag-grid-community';
import { useNavigate } from 'react-router';
import { timetrackerProjectsPaths } from '../../frame/base/paths.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { Pencil, Star } from '../../ui/icons.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import { hoursOf, hoursText } from '../hours/hours.ts';
import { ShowIsAbsent } from '../hours/ShowIsAbsent.tsx';
import { cellOf, entriesIn } from '../hours/sheet.ts';
import { TimesheetEntryField } from '../hours/TimesheetEntryField.tsx';
import type { Project } from '../hours/useProjects.ts';
import { TimesheetAbsenceField } from './TimesheetAbsenceField.tsx';
import { useFavouriteProjects } from './useFavouriteProjects.ts';
import { dayTotal, projectTotal, useLatestWeek, useWeek, type WeekView } from './week-view.ts';

/**
 * The project is what marks a row as bookable; the absence and total rows go without one.
 */
export type WeekRow = { _id: string; name?: string | null; project?: Project };
type CellProps = ICellRendererParams<WeekRow>;

/**
 * Reaches the renderers as the grid's context, next to the row.
 */
export interface WeekContext {
  latest: () => WeekView;
  isAdmin: boolean;
}

/** Above and below the projects. */
export const absenceRow: WeekRow = { _id: 'absence', name: 'Absence' };
/**
 * Compared with ===, so the grid has to be given this very object: a copy would get the error text
 * in DayCell and an empty TotalCell.
 */
export const totalRow: WeekRow = { _id: 'total', name: 'Total' };

const fill = 'flex h-6.5 items-center gap-1';

export function DayCell({ data: row, day }: CellProps & { day: string }) {
  // Another one for each day: a question, and hours that were left in their field, stay with the day that they are for.
  if (row === absenceRow) return <AbsenceCell key={day} day={day} />;
  // This cell needs no key, because it holds no input that could carry over to another day.
  if (row === totalRow) return <DayTotalCell day={day} />;
  if (row?.project) return <ProjectDayCell key={day} day={day} project={row.project} />;
  return 'Something went wrong, please check your project settings and refresh the page';
}

function AbsenceCell({ day }: { day: string }) {
  const absence = useWeek(({ sheet }) => sheet.absenceOn(day));
  const worked = useWeek(({ sheet }) => sheet.workedOn(day));
  // One approved entry in any listed project is enough, as is an approved absence. A project
  // without entries on the day gives undefined, which counts as not approved.
  const hasApprovals = useWeek(
    ({ sheet, projects }) =>
      !!sheet.absenceOn(day)?.approvedAt ||
      projects.some(({ _id }) => sheet.entriesAt(_id, day)?.some(({ approvedAt }) => approvedAt)),
  );
  return (
    <div className={fill}>
      <TimesheetAbsenceField day={day} absence={absence} worked={worked} hasApprovals={hasApprovals} />
    </div>
  );
}

function DayTotalCell({ day }: { day: string }) {
  // Only project hours count here; the absence just colours the number. Exactly 24 passes, while
  // 24.5 gets the error colour, listed after the absence colour, and the title.
  const total = useWeek((view) => dayTotal(view, day));
  const absence = useWeek(({ sheet }) => sheet.absenceOn(day));
  return (
    <span
      className={cn(
        'font-medium',
        absence && (absence.approvedAt ? 'text-success' : 'text-warning'),
        total > 24 && 'text-error',
      )}
      title={total > 24 ? 'A day has 24 hours' : undefined}
    >
      {hoursText(total)}
    </span>
  );
}

function ProjectDayCell({ day, project }: { day: string; project: Project }) {
  const personID = useLatestWeek()().sheet.personID;
  const entries = entriesIn(useWeek(({ sheet }) => cellOf(sheet, project._id, day)));
  const absence = useWeek(({ sheet }) => sheet.absenceOn(day));
  // An absence decides before the entries: if it is not approved, the cell isn't either, whatever
  // the entries say. Without one the first entry decides, and an empty cell is not approved.
  const isApproved = !!(absence ?? entries[0])?.approvedAt;
  return (
    <div className={cn(fill, '-mx-2 px-2', absence && 'bg-warning-soft', isApproved && 'bg-success-soft')}>
      <TimesheetEntryField
        day={day}
        personID={personID}
        projectID={project._id}
        projectName={project.name}
        entries={entries}
        instead={
          absence ? (
            <ShowIsAbsent projectName={project.name} date={day} approved={isApproved} />
          ) : (
            isApproved && (
              <>
                <span className="flex-1 px-1 text-strong tabular-nums">{hoursText(hoursOf(entries[0]))}</span>
                <CheckBox aria-label="Approved" checked disabled readOnly />
              </>
            )
          )
        }
      />
    </div>
  );
}

export function TotalCell({ data: row }: CellProps) {
  // The total row adds up the day totals, a project row its own days. Other rows give undefined
  // and stay empty, while a total of 0 is still shown.
  const total = useWeek((view) => {
    if (row === totalRow) return view.days.reduce((sum, day) => sum + dayTotal(view, day), 0);
    return row?.project ? projectTotal(view, row._id) : undefined;
  });
  return total !== undefined && <span className="font-medium">{hoursText(total)}</span>;
}

export function ActionsCell({ data: row, context }: ICellRendererParams<WeekRow, unknown, WeekContext>) {
  const { favourites, toggle } = useFavouriteProjects();
  const navigate = useNavigate();
  // Comes after the hooks, as React needs them to run in the same order on every render.
  if (!row?.project) return null;
  const isFavourite = favourites.includes(row._id);
  return (
    <div className={fill}>
      <IconButton
        icon={Star}
        label="Mark as favourite"
        aria-pressed={isFavourite}
        addsOne
        className={cn(isFavourite && 'text-accent [&>svg]:fill-current')}
        onClick={() => toggle(row._id)}
      />
      {context.isAdmin && (
        <IconButton
          icon={Pencil}
          label={`Edit ${row.name}`}
          onClick={() => void navigate(timetrackerProjectsPaths.getIdPath({ id: row._id }))}
        />
      )}
    </div>
  );
}
