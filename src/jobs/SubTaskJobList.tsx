/*
 * Puts a heading with a summary above a nested job list that shows a job's sub-tasks, and lets it
 * fold in the issue manager.
 */
import { useMemo, useState } from 'react';
import { notNullish } from '../domain/guards.ts';
import { DropDownIcon } from '../ui/DropDownIcon.tsx';
import { JobList } from './JobList.tsx';
import type { SubTaskListProps } from './job-list.ts';
import { jobSummary } from './jobSummary.ts';

/** The sub-tasks of a job. The list around them is given this, since it can't know itself. */
export function SubTaskJobList({ job, jobListLocation }: SubTaskListProps) {
  // Keeps the same array between renders while the job's sub-tasks are the same, so the nested
  // list isn't handed a new one each time.
  const subTasks = useMemo(() => (job.subTasks ?? []).filter(notNullish), [job.subTasks]);
  const folds = jobListLocation === 'ISSUEMANAGER';
  // Starts open, and has to: outside the issue manager there is no button that could open the
  // list.
  const [isOpen, setOpen] = useState(true);
  const title = <span className="text-xs font-semibold text-strong">Sub-tasks</span>;
  return (
    <section>
      <h4 className="flex items-center gap-2">
        {folds ? (
          <button type="button" aria-expanded={isOpen} className="flex items-center" onClick={() => setOpen(!isOpen)}>
            <DropDownIcon opened={isOpen} />
            {title}
          </button>
        ) : (
          title
        )}
        <span className="text-xs font-normal text-muted">{jobSummary(subTasks, 'Sub-task')}</span>
      </h4>
      {isOpen && <JobList jobs={subTasks} jobListLocation={jobListLocation} target="JOB_SUBTASK" parentID={job._id} />}
    </section>
  );
}
