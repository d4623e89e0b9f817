import { CustomTooltipWrapper } from '../ui/CustomTooltipWrapper.tsx';
import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';
import type { ListedJob } from './job-list.ts';

interface SelectJobsProps {
  job: ListedJob;
  selected: ReadonlySet<string>;
  select: (ids: readonly string[], isSelected: boolean) => void;
}

export const subTaskIDsOf = ({ subTaskIDs }: Pick<ListedJob, 'subTaskIDs'>) =>
  (subTaskIDs ?? []).flatMap((id) => id ?? []);

/** Takes a job, and all its sub-tasks, into what an action is done to. */
export function SelectJobs({ job, selected, select }: SelectJobsProps) {
  const subTaskIDs = subTaskIDsOf(job);
  const areAllSelected = subTaskIDs.length > 0 && subTaskIDs.every((id) => selected.has(id));
  const isSelected = selected.has(job._id);
  return (
    <span className="flex gap-2 whitespace-nowrap">
      <StyledCheckBox label="Job" checked={isSelected} onChange={() => select([job._id], !isSelected)} />
      <CustomTooltipWrapper content={job.subTasks?.map((task) => task?.description ?? '').join('\n') ?? ''}>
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
