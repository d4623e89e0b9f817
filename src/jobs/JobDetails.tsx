/*
 * Lays out what belongs to a job in two parts, sub-tasks and comments. Only a target of 'JOB' gets
 * the sub-task list, so a sub-task's own details don't nest another one; the comments come with
 * each target.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { DetailColumns } from './DetailColumns.tsx';
import { JobComments } from './JobComments.tsx';
import type { CommentedJob, EnumJobListLocation, ListedJob } from './job-list.ts';
import { SubTaskJobList } from './SubTaskJobList.tsx';

interface JobDetailsProps {
  job: CommentedJob & Pick<ListedJob, 'subTasks'>;
  jobListLocation: EnumJobListLocation;
  target: EnumJobTarget;
}

/** What opens below a job in a grid. */
export const JobDetails = ({ job, jobListLocation, target }: JobDetailsProps) => (
  <DetailColumns
    subTasks={target === 'JOB' && <SubTaskJobList job={job} jobListLocation={jobListLocation} />}
    comments={<JobComments job={job} jobListLocation={jobListLocation} target={target} />}
  />
);
