/*
 * Draws jobs as a table in which each open job is followed by a full-width row with its details.
 * Which rows are open is kept under `localStorageKey`; the cells change that list through the
 * grid's context, and the rows are then built anew. The same context lets cells open the dialogs
 * for comments and sub-tasks. For these just the job's ID is held here, and the job is looked up
 * in `jobs` on each render, so that a dialog gets its latest state.
 */
import type { GetRowIdParams, ICellRendererParams, IsFullWidthRowParams, RowHeightParams } from 'ag-grid-community';
import { type ReactNode, useMemo, useState } from 'react';
import type { JobForAllJobsPageVars } from '../../api/generated/types.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { JobCommentModal } from '../JobCommentModal.tsx';
import { JobDetails } from '../JobDetails.tsx';
import { JobDialogs, useJobDialogs } from '../useJobDialogs.tsx';
import type { JobGridContext } from './JobGridContext.ts';
import { jobColumns } from './job-columns.tsx';
import { type DetailRow, detailRow, type GridRow, isDone } from './job-rows.ts';
import { SubTaskListModal } from './SubTaskListModal.tsx';
import { useExpandedList } from './useExpandedList.ts';

interface JobGridProps {
  jobs: readonly JobForAllJobsPageVars[] | undefined;
  hideClosed?: boolean;
  /** Whose jobs they are, if one person's. */
  assigneeID?: string;
  isLoading: boolean;
  isError: boolean;
  target: JobGridContext['target'];
  /** Begins the name under which this machine remembers the open rows. */
  localStorageKey: string;
  tableTitle: string;
  emptyText: string;
  emptyHint?: string;
  element?: ReactNode;
}

const getRowId = ({ data }: GetRowIdParams<GridRow>) => data._id;
const isFullWidthRow = ({ rowNode }: IsFullWidthRowParams<GridRow>) => rowNode.data?.rowType === 'fullWidth';
/**
 * Estimates the height from the counts: 3 sub-tasks and 2 comments give max(96, 95) + 125 = 221
 * pixels, and none of either 140. What needs more scrolls inside the row. Undefined leaves a job's
 * own row to the default height.
 */
const getRowHeight = ({ data }: RowHeightParams<GridRow>) =>
  data?.rowType === 'fullWidth' ? Math.max(32 * data.subTaskCount, 40 * data.commentCount + 15) + 125 : undefined;

const Details = ({ data, context }: ICellRendererParams<DetailRow, unknown, JobGridContext>) =>
  data && (
    <div className="h-full overflow-y-auto border-l-2 border-accent bg-surface px-4 py-2 whitespace-normal">
      <JobDetails job={data.job} jobListLocation="CARJOBS" target={context.target} />
    </div>
  );

/** Jobs from many places, each with what opens below it. */
export function JobGrid({
  jobs,
  hideClosed,
  assigneeID,
  isLoading,
  isError,
  target,
  localStorageKey,
  tableTitle,
  emptyText,
  emptyHint,
  element,
}: JobGridProps) {
  const { expandedIDs, addToExpandedList, removeFromExpandedList } = useExpandedList(localStorageKey);
  const { setJobForAction, dialogs } = useJobDialogs();
  const [commentedID, showComments] = useState<string>();
  const [parentID, showSubTasks] = useState<string>();
  // The two state setters can be missing from the dependencies, because React keeps them the same.
  // A change of `expandedIDs` must give a new context, since the description cells read from it
  // whether their job is open.
  const context: JobGridContext = useMemo(
    () => ({
      target,
      expandedIDs,
      addToExpandedList,
      removeFromExpandedList,
      setJobForAction,
      showComments,
      showSubTasks,
    }),
    [target, expandedIDs, addToExpandedList, removeFromExpandedList, setJobForAction],
  );
  const rows = useMemo(() => {
    const expanded = new Set(expandedIDs);
    // With jobs a and b and only a open, the rows are a, `a details`, b. The filter comes first,
    // so an open job that is hidden takes its details with it.
    return jobs
      ?.filter((job) => !hideClosed || !isDone(job, assigneeID))
      .flatMap((job): GridRow[] => (expanded.has(job._id) ? [job, detailRow(job)] : [job]));
  }, [jobs, hideClosed, assigneeID, expandedIDs]);
  // Jobs that were read before an error stay in view; the error takes the table's place only
  // without them. This return must come after the hooks, which React wants called in the same
  // order on each render.
  if (isError && !jobs) return <DataState data={jobs} isError />;

  // Its dialog stays when a colleague closes the job, and with it what is being typed.
  const find = (id?: string) => (id ? jobs?.find(({ _id }) => _id === id) : undefined);
  return (
    <>
      <JobDialogs value={setJobForAction}>
        <Table<GridRow>
          tableTitle={tableTitle}
          keptAs={localStorageKey}
          element={element}
          preventResize
          columnDefs={jobColumns}
          context={context}
          rowData={rows ?? (isLoading ? undefined : noRows)}
          loading={isLoading && !jobs}
          overlayNoRowsTemplate={emptyText}
          emptyHint={jobs?.length ? 'The closed ones are hidden.' : emptyHint}
          getRowId={getRowId}
          isFullWidthRow={isFullWidthRow}
          fullWidthCellRenderer={Details}
          getRowHeight={getRowHeight}
          pagination
          paginationPageSize={100}
          paginationPageSizeSelector={pageSizes}
          onRowDataUpdated={({ api }) => {
            // A new comment makes the details higher.
            if (expandedIDs.length) api.resetRowHeights();
          }}
        />
      </JobDialogs>
      <JobCommentModal job={find(commentedID)} setJob={showComments} target={target} />
      <SubTaskListModal isOpen={!!parentID} job={find(parentID)} onClose={() => showSubTasks(undefined)} />
      {dialogs}
    </>
  );
}

/**
 * One array for all renders, so that the grid isn't handed new row data each time. It stands in
 * where there are no rows and nothing is loading.
 */
const noRows: GridRow[] = [];
const pageSizes = [50, 100, 500];
