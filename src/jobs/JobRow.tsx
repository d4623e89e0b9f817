/*
 * Draws one job as up to three table rows: the cells themselves, a line with counts and the last
 * comment, and a detail row with sub-tasks and comments. Two flags held here decide what the
 * detail row shows, and both the first cell's button and the badges change them. Where the list
 * doesn't open rows, the comments go to a dialog instead. Status changes go through one set of
 * actions that the buttons share, while work that needs a dialog of the list is handed up through
 * setJobForAction.
 */
import { type ComponentType, memo, useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { notNullish } from '../domain/guards.ts';
import { cn } from '../ui/cn.ts';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { TableDataCell } from '../ui/grid/PlainTable.tsx';
import { ChevronDown, ChevronRight } from '../ui/icons.ts';
import { AddCommentBox } from './AddCommentBox.tsx';
import { Assignees } from './Assignees.tsx';
import { DetailColumns } from './DetailColumns.tsx';
import { DisplayJobStatus } from './DisplayJobStatus.tsx';
import { JobActionButton } from './JobActionButton.tsx';
import { JobCommentCountBadge } from './JobCommentCountBadge.tsx';
import { JobCommentItem } from './JobCommentItem.tsx';
import { JobCommentModal } from './JobCommentModal.tsx';
import { JobComments } from './JobComments.tsx';
import { JobPrioSelect } from './JobPrioSelect.tsx';
import { JobRowActions } from './JobRowActions.tsx';
import { JobTime } from './JobTime.tsx';
import type { EnumJobListLocation, JobForAction, ListedJob, MultiJobAction, SubTaskListProps } from './job-list.ts';
import { jobStatus } from './job-status.ts';
import { keptAtEnd, keptBeforeSelect } from './kept-columns.ts';
import { SelectJobs, subTaskIDsOf } from './SelectJobs.tsx';
import { SubtaskCountIcon } from './SubtaskCountIcon.tsx';
import { useJobAction } from './useJobAction.ts';

interface JobRowProps {
  job: ListedJob;
  jobListLocation: EnumJobListLocation;
  target: EnumJobTarget;
  /**
   * Decides whether the cells for adding a comment and for row actions exist at all, whereas
   * hasRowRights only decides whether they have content. A row without rights thus keeps its empty
   * cells and stays in line with the others.
   */
  hasListRights: boolean;
  hasRowRights: boolean;
  /**
   * Has to match the number of cells in the first row, because the rows below span it. With 9
   * columns, the comment line is one empty cell plus one that spans 8, and the detail row spans
   * all 9.
   */
  columnCount: number;
  /**
   * Handed in as a component, because the sub-task list itself renders a job list and importing it
   * here would close a circle. Without it, no sub-tasks open below the row.
   */
  SubTasks?: ComponentType<SubTaskListProps>;
  setJobForAction: (job: JobForAction) => void;
  /** What is to be done to many jobs, and to which. */
  action?: MultiJobAction;
  /**
   * The row is memoised and compares props by identity, so a changed selection has to come as a
   * new set. One changed in place would leave the ticks as they were.
   */
  selected?: ReadonlySet<string>;
  /**
   * The flag is the state wanted for these ids, not the one they have now.
   */
  select: (ids: readonly string[], isSelected: boolean) => void;
}

/** A job with its last comment below it, and what opens below that. */
export const JobRow = memo(function JobRow({
  job,
  jobListLocation,
  target,
  hasListRights,
  hasRowRights,
  columnCount,
  SubTasks,
  setJobForAction,
  action,
  selected,
  select,
}: JobRowProps) {
  // Kept apart from the sub-task flag, so that each badge can open its own half of the detail row
  // while the other half stays as it is.
  const [showComments, setShowComments] = useState(false);
  const [showSubTasks, setShowSubTasks] = useState(false);
  // The modal gets the job only while the dialog is open, and undefined otherwise. Its element is
  // rendered at the very end, after the rows.
  const comment = useDialog(({ open, setOpen }) => (
    <JobCommentModal job={open ? job : undefined} setJob={() => setOpen(false)} target={target} />
  ));
  // Spread into the acknowledge and close buttons and into JobRowActions, so they share one
  // pending state for this job.
  const actions = useJobAction(job._id, target);

  // Elsewhere a list is too narrow for what opens below a row.
  const opensBelow = target === 'JOB' || jobListLocation === 'RUNSHEET';
  // Either half is enough to count as open. The sub-task badge needs no check of opensBelow, since
  // it is rendered only for the target JOB, where that is true.
  const isOpen = showComments || showSubTasks;
  // Opens or closes both halves together. If only the comments are showing, isOpen is true, so a
  // click closes everything rather than adding the sub-tasks. From closed, the comments open in
  // any case and the sub-tasks only if there is a component for them.
  const toggle = () => {
    if (!opensBelow) return comment.open();
    setShowComments(!isOpen);
    setShowSubTasks(!isOpen && !!SubTasks);
  };
  const Chevron = isOpen ? ChevronDown : ChevronRight;

  // Picks the acknowledge button's direction and the reason it is held back: a closed job has to
  // be reopened first and a cancelled one reinstated. Closing is held back only when the job is
  // closed already.
  const status = jobStatus(job);
  const isClosed = status === 'Closed';
  // Null entries go first, so that the badge's number and the preview agree. The preview takes the
  // last element of the array, and thus relies on the order in which the comments arrive.
  const comments = (job.comments ?? []).filter(notNullish);
  // Counts the ids rather than the loaded sub-tasks. With neither comments nor sub-tasks, the
  // second table row is left out.
  const subTaskCount = subTaskIDsOf(job).length;
  return (
    <>
      <tr data-testid="job-row" className="bg-page hover:bg-hover">
        <TableDataCell className="py-0">
          <button
            type="button"
            aria-expanded={opensBelow ? isOpen : undefined}
            aria-label={`Details of ${job.description ?? 'the job'}`}
            onClick={toggle}
            className="flex h-6 items-center gap-0.5 tabular-nums hover:text-accent"
          >
            {opensBelow && <Chevron size={14} className="text-muted" aria-hidden />}
            {job.index ?? '-'}
          </button>
        </TableDataCell>
        <TableDataCell className="w-full max-w-0 min-w-32 py-0 font-medium text-strong">
          <div
            className="line-clamp-2 max-w-100 leading-4 print:line-clamp-none print:max-w-none"
            title={job.description ?? undefined}
          >
            {job.description}
          </div>
        </TableDataCell>
        <TableDataCell className="py-0">
          <DisplayJobStatus job={job} target={target} />
        </TableDataCell>
        <TableDataCell className="py-0">
          <JobPrioSelect job={job} target={target} />
        </TableDataCell>
        <TableDataCell className="py-0 whitespace-nowrap">
          <Assignees assignees={job.assignees} most={2} shown={1} other="other" />
        </TableDataCell>
        <TableDataCell className={cn('py-0 whitespace-nowrap print:hidden', action ? keptBeforeSelect : keptAtEnd)}>
          {hasRowRights && (
            <>
              <JobActionButton
                {...actions}
                action={status === 'Acknowledged' ? 'UNACKNOWLEDGE' : 'ACKNOWLEDGE'}
                reason={isClosed ? 'reopen job to enable' : status === 'Cancelled' ? 'reinstate job to enable' : ''}
              />
              <JobActionButton {...actions} action="CLOSE" reason={isClosed ? 'it is closed' : ''} />
            </>
          )}
        </TableDataCell>
        <TableDataCell className="py-0 @max-4xl:hidden">
          <JobTime at={job.updatedAt} />
        </TableDataCell>
        {hasListRights && target === 'JOB' && (
          <TableDataCell className="py-0 @max-[60rem]:hidden print:hidden">
            {hasRowRights && <AddCommentBox jobID={job._id} target={target} place="row" className="w-32 @6xl:w-48" />}
          </TableDataCell>
        )}
        {hasListRights && (
          <TableDataCell className="py-0 print:hidden">
            {hasRowRights && <JobRowActions {...actions} job={job} target={target} setJobForAction={setJobForAction} />}
          </TableDataCell>
        )}
        {action && selected && (
          <TableDataCell className={cn('py-0 print:hidden', keptAtEnd)}>
            <SelectJobs job={job} action={action} selected={selected} select={select} />
          </TableDataCell>
        )}
      </tr>
      {(comments.length > 0 || subTaskCount > 0) && (
        <tr className="border-t-0 bg-page">
          <td />
          <td colSpan={columnCount - 1} className="max-w-0 px-2 pb-1">
            <div className="sticky left-2 flex max-w-[calc(100cqw-48px)] items-center gap-2">
              {target === 'JOB' && (
                <SubtaskCountIcon
                  subTaskIDsLength={subTaskCount}
                  showSubTasks={showSubTasks}
                  setShowSubTasks={setShowSubTasks}
                />
              )}
              {comments.length > 0 && (
                <JobCommentCountBadge
                  count={comments.length}
                  target={target}
                  isShown={showComments}
                  onClick={() => (opensBelow ? setShowComments(!showComments) : comment.open())}
                />
              )}
              {comments.length > 0 && !showComments && (
                <JobCommentItem
                  comment={comments[comments.length - 1]}
                  jobID={job._id}
                  jobListLocation={jobListLocation}
                  target={target}
                  isPreviewComment
                />
              )}
            </div>
          </td>
        </tr>
      )}
      {isOpen && (
        <tr className="border-t-0 bg-surface">
          <td colSpan={columnCount} className="max-w-0 border-l-2 border-accent px-3 py-2">
            {/* As wide as the list is in sight, however far its columns reach. */}
            <div className="sticky left-3 max-w-[calc(100cqw-26px)]">
              <DetailColumns
                subTasks={showSubTasks && SubTasks && <SubTasks job={job} jobListLocation={jobListLocation} />}
                comments={showComments && <JobComments job={job} jobListLocation={jobListLocation} target={target} />}
              />
            </div>
          </td>
        </tr>
      )}
      {comment.dialog}
    </>
  );
});
