/*
 * Defines the columns that the grids of jobs share, with some of the cells that draw them. Two
 * small helpers build columns: one gives name and width, the other the text by which the grid
 * sorts and filters where a cell draws something richer. The cells get the job as `data` and,
 * through `context`, what the grid adds, such as whether its jobs belong to runs or to issues.
 */
import type { ColDef } from 'ag-grid-community';
import { issueManagerPaths, runsheetsPaths } from '../../frame/base/paths.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { namesOf } from '../../records/namesOf.ts';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { ExternalLink } from '../../ui/icons.ts';
import { Assignees } from '../Assignees.tsx';
import { DisplayJobStatus } from '../DisplayJobStatus.tsx';
import { JobPrioSelect } from '../JobPrioSelect.tsx';
import { convertJobPriorityEnum } from '../job-priorities.ts';
import { jobStatus } from '../job-status.ts';
import { ActionsCellRenderer } from './ActionsCell.tsx';
import { DescriptionCell } from './DescriptionCell.tsx';
import type { JobCellProps } from './JobGridContext.ts';
import { fullLocationOf, type GridRow, type JobRow, locationOf } from './job-rows.ts';

const JobStatusCellRenderer = ({ data }: JobCellProps) => data && <DisplayJobStatus job={data} target="JOB" />;

const JobPrioCellRenderer = ({ data, context }: JobCellProps) =>
  data && <JobPrioSelect job={data} target={context.target} />;

const AssigneesCell = ({ data }: JobCellProps) => (
  <Assignees assignees={data?.assignees} most={2} shown={2} other="other" />
);

function LocationCellRenderer({ data, context }: JobCellProps) {
  if (!data) return null;
  const path =
    context.target === 'JOB'
      ? runsheetsPaths.getIdPath({ id: data.runSheetID ?? '' })
      : issueManagerPaths.getIdPath({ id: data.parentID ?? '' });
  // The cell shows just `FP2 Run 3`; the tooltip puts race series, season and event before it, or
  // for an issue the description after its number.
  return (
    <CustomTooltipWrapper content={fullLocationOf(data)} className="block">
      <PageLink to={path} className="flex items-center gap-1">
        <span className="truncate">{locationOf(data)}</span>
        <ExternalLink size={12} className="shrink-0 text-muted" aria-hidden />
      </PageLink>
    </CustomTooltipWrapper>
  );
}

/**
 * The cast lets a nested path such as `runSheet.contestant.startNumber` pass the type of `field`.
 * Where a value getter is given as well, ag-grid takes the value from that, and the field goes on
 * naming the column.
 */
const fixed = (field: string, headerName: string, width: number): ColDef<GridRow> => ({
  field: field as never,
  headerName,
  width,
});

/** A filter and a sort go by what the cells show. */
const shown = (textOf: (job: JobRow) => string): Pick<ColDef<GridRow>, 'valueGetter'> => ({
  // Rows of details lack the fields that `textOf` reads, so `rowType` is checked first and they
  // yield false. A closed job gives `CLOSED` in the status column.
  valueGetter: ({ data }) => data && !data.rowType && textOf(data),
});

/** Of the jobs of many runs, and of those of many issues. */
export const jobColumns: ColDef<GridRow>[] = [
  {
    ...fixed('oneWordStatus', 'Status', 120),
    ...shown((job) => jobStatus(job).toUpperCase()),
    cellRenderer: JobStatusCellRenderer,
    enableCellChangeFlash: false,
  },
  {
    ...fixed('priority', 'Prio', 104),
    ...shown(({ priority }) => convertJobPriorityEnum(priority)),
    cellRenderer: JobPrioCellRenderer,
  },
  {
    field: 'description' as never,
    headerName: 'Description / Comment',
    flex: 1,
    minWidth: 250,
    cellRenderer: DescriptionCell,
  },
  {
    ...fixed('assignees', 'Assignees', 170),
    ...shown(({ assignees }) => namesOf(assignees).join(', ')),
    cellRenderer: AssigneesCell,
  },
  fixed('runSheet.contestant.startNumber', 'Car', 60),
  { ...fixed('location', 'Location', 112), ...shown(locationOf), cellRenderer: LocationCellRenderer },
  { ...fixed('actions', 'Actions', 172), sortable: false, cellRenderer: ActionsCellRenderer, pinned: 'right' },
];
