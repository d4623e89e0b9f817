/*
 * Gives a job two ticks for an action on many jobs, one for itself and one for all its sub-tasks
 * that the action applies to. The selection belongs to the caller; this code reads it and asks for
 * changes through select.
 */
import { notNullish } from '../domain/guards.ts';
import { CustomTooltipWrapper } from '../ui/CustomTooltipWrapper.tsx';
import { cn } from '../ui/cn.ts';
import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';
import { isActionFor } from './isActionFor.ts';
import type { ListedJob, MultiJobAction } from './job-list.ts';
import { selectWidth } from './kept-columns.ts';

interface SelectJobsProps {
  job: ListedJob;
  action: MultiJobAction;
  selected: ReadonlySet<string>;
  select: (ids: readonly string[], isSelected: boolean) => void;
}

/**
 * An empty array disappears in flatMap, so null ids drop out: ['a', null, 'b'] gives two ids, and
 * a missing list gives none.
 */
export const subTaskIDsOf = ({ subTaskIDs }: Pick<ListedJob, 'subTaskIDs'>) =>
  (subTaskIDs ?? []).flatMap((id) => id ?? []);

/** The sub-tasks of a job that an action is for. */
export const subTasksFor = (action: MultiJobAction, { subTasks }: ListedJob) =>
  (subTasks ?? []).filter(notNullish).filter((task) => isActionFor(action, task));

/** Takes a job, and its sub-tasks, into what an action is done to. */
export function SelectJobs({ job, action, selected, select }: SelectJobsProps) {
  const subTasks = subTasksFor(action, job);
  const subTaskIDs = subTasks.map(({ _id }) => _id);
  // The length check is needed because every() is true for an empty list. With 1 of 3 sub-tasks
  // selected this is false, so a click selects all 3, and the next click takes all 3 out.
  const areAllSelected = subTaskIDs.length > 0 && subTaskIDs.every((id) => selected.has(id));
  const isSelected = selected.has(job._id);
  return (
    <span className={cn('flex gap-2 whitespace-nowrap', selectWidth)}>
      <StyledCheckBox label="Job" checked={isSelected} onChange={() => select([job._id], !isSelected)} />
      <CustomTooltipWrapper content={subTasks.map(({ description }) => description ?? '').join('\n')}>
        <StyledCheckBox
          label={`Sub (${subTaskIDs.length})`}
          disabled={!subTaskIDs.length}
          className={subTaskIDs.length ? undefined : 'opacity-50'}
          checked={areAllSelected}
          onChange={() => select(subTaskIDs, !areAllSelected)}
        />
      </CustomTooltipWrapper>
    </span>
  );
}
