/*
 * Draws the jobs as a sortable table and, while an action on many jobs is set, adds a column to
 * select them. The rows report their choice through `select`, and the set derived from it goes
 * back to the rows, to the select-all control and to the dialog that applies the action. The
 * action belongs to the parent, the choice and the sort order live here. Dialogs for a single job
 * are shared by all rows and reach nested lists through the `JobDialogs` context.
 */
import { type ComponentType, type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { Button, IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { Table_default, TableBody, TableHeader, TableHeaderItem } from '../ui/grid/PlainTable.tsx';
import { ArrowDown, ArrowUp, Check, X } from '../ui/icons.ts';
import { isActionFor } from './isActionFor.ts';
import { JobRow } from './JobRow.tsx';
import type { EnumJobListLocation, ListedJob, MultiJobAction, SubTaskListProps } from './job-list.ts';
import { keptAtEnd, keptBeforeSelect, selectWidth } from './kept-columns.ts';
import { ManageMultipleJobsModal } from './ManageMultipleJobsModal.tsx';
import { SelectAllJobs } from './SelectAllJobs.tsx';
import { subTaskIDsOf, subTasksFor } from './SelectJobs.tsx';
import { type JobListSortOrder, type JobSortKey, nextSortOrder, sortJobs } from './sortJobs.ts';
import { JobDialogs, useJobDialogs } from './useJobDialogs.tsx';

interface JobListTableProps {
  /** Those to show. */
  jobs: readonly ListedJob[];
  /**
   * Not used by the table itself, only handed to the rows.
   */
  jobListLocation: EnumJobListLocation;
  target: EnumJobTarget;
  hasListRights: boolean;
  hasRowRights: boolean;
  addJob: () => void;
  SubTasks?: ComponentType<SubTaskListProps>;
  /** What is to be done to many jobs. */
  action?: MultiJobAction;
  setAction: (action: undefined) => void;
}

export function JobListTable({
  jobs,
  jobListLocation,
  target,
  hasListRights,
  hasRowRights,
  addJob,
  SubTasks,
  action,
  setAction,
}: JobListTableProps) {
  // The sort key and the direction in one string; `SortHead` takes them apart again.
  const [order, setOrder] = useState<JobListSortOrder>('IndexAsc');
  const sorted = useMemo(() => sortJobs(jobs, order), [jobs, order]);
  const { setJobForAction, dialogs } = useJobDialogs();

  const [chosen, setChosen] = useState<readonly string[]>([]);
  // Takes the ids out before adding them, so none appears twice: from [a, b], selecting [b, c]
  // gives [a, b, c] and deselecting them gives [a]. As it works on the current state, it needs no
  // dependencies and stays the same function for the rows.
  const select = useCallback(
    (ids: readonly string[], isSelected: boolean) =>
      setChosen((now) => [...now.filter((id) => !ids.includes(id)), ...(isSelected ? ids : [])]),
    [],
  );
  // Sub-tasks can be chosen along with their jobs, so their ids count as present too.
  const selectable = useMemo(() => [...jobs.map(({ _id }) => _id), ...jobs.flatMap(subTaskIDsOf)], [jobs]);
  // Nothing is done to a job that doesn't show.
  const selected = useMemo(() => new Set(selectable.filter((id) => chosen.includes(id))), [selectable, chosen]);
  // The dialog fades out when the action is over.
  const asked = useRef(action);
  // Changed only by a real action, so clearing it leaves the last one for the closing dialog to
  // show.
  if (action) asked.current = action;
  // Drops the choice together with the action, so the next action starts with nothing selected.
  const stop = () => {
    setChosen([]);
    setAction(undefined);
  };

  // Gets the ids from `selected`, not from `chosen`: with a and b chosen and b since filtered out,
  // only a is passed on.
  const applying = useDialog(
    (dialog) =>
      asked.current && (
        <ManageMultipleJobsModal
          {...dialog}
          setMultiEditAction={setAction}
          setSelectedJobIDs={setChosen}
          jobIDs={[...selected]}
          action={asked.current}
        />
      ),
  );

  // Decides on the comment column and also on the second "Add Job" button below the table.
  const hasComments = hasListRights && target === 'JOB';
  // Seven columns are always there, from "#" to "Last Change". A run's jobs with list rights and
  // an action under way make 7 + 1 + 1 + 1 = 10. A column added to the header has to be counted
  // here as well, since the rows rely on this number.
  const columnCount = 7 + Number(hasComments) + Number(hasListRights) + Number(!!action);
  // Ties a header to the current order, so that all sortable columns share one state and only one
  // is sorted at a time.
  const sortHead = (key: JobSortKey, text: string) => (
    <SortHead sortKey={key} order={order} setOrder={setOrder}>
      {text}
    </SortHead>
  );
  return (
    <>
      {jobs.length > 0 && (
        // Where there is little room, what also stands below an opened row makes way.
        <div className="@container">
          <Table_default hideShadow>
            <TableHeader>
              {sortHead('Index', '#')}
              <TableHeaderItem>Description</TableHeaderItem>
              {sortHead('Status', 'Status')}
              {sortHead('Priority', 'Priority')}
              <TableHeaderItem>Assigned:</TableHeaderItem>
              <TableHeaderItem className={cn('whitespace-nowrap print:hidden', action ? keptBeforeSelect : keptAtEnd)}>
                Ackn./Close
              </TableHeaderItem>
              <TableHeaderItem className="whitespace-nowrap @max-4xl:hidden">Last Change</TableHeaderItem>
              {hasComments && <TableHeaderItem className="@max-[60rem]:hidden print:hidden">Comment</TableHeaderItem>}
              {hasListRights && <TableHeaderItem className="print:hidden">Actions</TableHeaderItem>}
              {action && (
                <TableHeaderItem className={cn('py-0 print:hidden', keptAtEnd)}>
                  <span className={cn('flex items-center gap-1', selectWidth)}>
                    Select
                    <SelectAllJobs selected={selected} meant={meantFor(action, jobs)} setSelected={setChosen} />
                    <IconButton icon={Check} label="Apply" disabled={!selected.size} onClick={applying.open} />
                    <IconButton icon={X} label="Cancel multi edit" onClick={stop} />
                  </span>
                </TableHeaderItem>
              )}
            </TableHeader>
            <TableBody>
              <JobDialogs value={setJobForAction}>
                {sorted.map((job) => (
                  <JobRow
                    key={job._id}
                    job={job}
                    jobListLocation={jobListLocation}
                    target={target}
                    hasListRights={hasListRights}
                    hasRowRights={hasRowRights}
                    columnCount={columnCount}
                    SubTasks={SubTasks}
                    setJobForAction={setJobForAction}
                    action={action}
                    selected={action && selected}
                    select={select}
                  />
                ))}
              </JobDialogs>
            </TableBody>
          </Table_default>
        </div>
      )}
      {jobs.length > 0 && hasComments && (
        <Button condensed className="mt-2 self-start" onClick={addJob}>
          Add Job
        </Button>
      )}
      {dialogs}
      {applying.dialog}
    </>
  );
}

/**
 * The ids that select-all is to cover: the jobs and sub-tasks the action fits. This is narrower
 * than `selectable`, which holds all that are listed whatever the action.
 */
const meantFor = (action: MultiJobAction, jobs: readonly ListedJob[]) =>
  [...jobs.filter((job) => isActionFor(action, job)), ...jobs.flatMap((job) => subTasksFor(action, job))].map(
    ({ _id }) => _id,
  );

interface SortHeadProps {
  sortKey: JobSortKey;
  order: JobListSortOrder;
  setOrder: (order: JobListSortOrder) => void;
  children: ReactNode;
}

/**
 * A header whose click asks `nextSortOrder` for the order to follow.
 */
function SortHead({ sortKey, order, setOrder, children }: SortHeadProps) {
  // The order begins with its key and ends with its direction: 'IndexAsc' marks the Index column
  // as ascending, with the arrow down, and leaves the others unmarked. A new key must not be the
  // beginning of another, or both columns would look sorted.
  const isSorted = order.startsWith(sortKey);
  const isAscending = order.endsWith('Asc');
  const Arrow = isAscending ? ArrowDown : ArrowUp;
  return (
    <TableHeaderItem sorted={isSorted ? (isAscending ? 'ascending' : 'descending') : undefined}>
      <button
        type="button"
        className="flex items-center gap-0.5 tracking-wider uppercase hover:text-strong"
        onClick={() => setOrder(nextSortOrder(order, sortKey))}
      >
        {children}
        {isSorted && <Arrow size={12} aria-hidden />}
      </button>
    </TableHeaderItem>
  );
}
