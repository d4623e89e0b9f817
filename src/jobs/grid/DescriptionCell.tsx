/*
 * Draws a job's description as a button that opens or shuts the row's details, next to badges that
 * count its sub-tasks and comments. It keeps no state of its own: which jobs are open comes from
 * the grid's context, and each click hands the job's ID back to a function there. A changed
 * context then turns the chevron. Sub-tasks get a badge only where the grid's target is "JOB".
 */
import { getUserID } from '../../frame/base/loginChecks.ts';
import { cn } from '../../ui/cn.ts';
import { ChevronDown, ChevronRight, ListChecks, MessagesSquare } from '../../ui/icons.ts';
import { CountBadge } from '../CountBadge.tsx';
import type { JobCellProps } from './JobGridContext.ts';

/** What is to be done, with the ways to its sub-tasks and comments. */
export function DescriptionCell({ data: job, context }: JobCellProps) {
  if (!job) return null;
  const isOpen = context.expandedIDs.includes(job._id);
  const Chevron = isOpen ? ChevronDown : ChevronRight;
  const subTasks = job.subTasks?.length ?? 0;
  const comments = job.comments?.length ?? 0;
  // Stays undefined for a job without a list of sub-tasks; undefined and 0 both leave the tooltip
  // and the colour plain. With sub-tasks assigned to [me], [me, you] and [you] it is 2.
  const mine = job.subTasks?.filter((task) => task?.assigneeIDs?.includes(getUserID() ?? '')).length;
  return (
    <div className="flex h-6.5 items-center gap-2">
      <button
        type="button"
        aria-expanded={isOpen}
        title={job.description ?? undefined}
        className="flex min-w-0 flex-1 items-center gap-1 text-left"
        onClick={() => (isOpen ? context.removeFromExpandedList : context.addToExpandedList)(job._id)}
      >
        <span className="line-clamp-2 leading-3.25 whitespace-normal">
          {job.description || 'Without a description'}
        </span>
        <Chevron size={14} className="shrink-0 text-muted" aria-hidden />
      </button>
      {context.target === 'JOB' && (
        <CountBadge
          icon={ListChecks}
          count={subTasks}
          toolTip={`Click to show all sub-tasks${mine ? `\n${mine} sub tasks assigned to you.` : ''}`}
          className={cn(!subTasks && 'opacity-40', !!mine && 'border-error text-error')}
          onClick={() => context.showSubTasks(job._id)}
        />
      )}
      <CountBadge
        icon={MessagesSquare}
        count={comments}
        toolTip="Click to show all job comments"
        className={cn(!comments && 'opacity-40')}
        onClick={() => context.showComments(job._id)}
      />
    </div>
  );
}
