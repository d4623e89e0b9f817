import { sortBy } from 'es-toolkit';
import type { JobForAllJobsPageVars } from '../../api/generated/types.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { jobStatus } from '../job-status.ts';

/** A job is a row as it came: a season has thousands, and copies of them would take longer than drawing the grid. */
export type JobRow = JobForAllJobsPageVars & { rowType?: undefined };
export interface DetailRow {
  _id: string;
  rowType: 'fullWidth';
  /** The job that it belongs to, and stays below. */
  parentGroupID: string;
  job: JobForAllJobsPageVars;
  subTaskCount: number;
  commentCount: number;
}
export type GridRow = JobRow | DetailRow;

/** The same object for the same job, so that the grid draws only what has changed. */
export const detailRow = onceFor(
  (job: JobForAllJobsPageVars): DetailRow => ({
    _id: `${job._id} details`,
    rowType: 'fullWidth',
    parentGroupID: job._id,
    job,
    subTaskCount: job.subTasks?.length ?? 0,
    commentCount: job.comments?.length ?? 0,
  }),
);

/** Milliseconds from one to the next of those that were added at once */
const AT_ONCE = 1000;

const timeOf = ({ createdAt }: JobForAllJobsPageVars) => Date.parse(createdAt ?? '') || 0;

/** What was added at once, such as a checklist, keeps its order. */
export function newestFirst(jobs: readonly JobForAllJobsPageVars[]): JobForAllJobsPageVars[] {
  const lists: JobForAllJobsPageVars[][] = [];
  let last = Number.NEGATIVE_INFINITY;
  for (const job of sortBy(jobs, [timeOf])) {
    if (timeOf(job) - last < AT_ONCE) lists.at(-1)?.push(job);
    else lists.push([job]);
    last = timeOf(job);
  }
  return lists.reverse().flat();
}

/** "FP2 Run 3", or the number of the issue. */
export function locationOf({ runSheet, parentIssue }: JobForAllJobsPageVars): string {
  if (parentIssue) return parentIssue.number ?? '';
  return `${runSheet?.session?.shortName ?? ''} Run ${runSheet?.NRunTiming ?? ''}`;
}

export function fullLocationOf(job: JobForAllJobsPageVars): string {
  if (job.parentIssue) return `${locationOf(job)} :: ${job.parentIssue.description ?? ''}`;
  const event = job.runSheet?.session?.event;
  const above = [event?.season?.raceSeries?.name, event?.season?.name, event?.name].map((name) => name ?? '');
  return [...above, locationOf(job)].join(' - ');
}

const toDo = ['Open', 'Acknowledged'];

/** Whether a job hides among the closed ones. It doesn't while the person has something to do below it. */
export const isDone = (job: JobForAllJobsPageVars, personID?: string): boolean =>
  jobStatus(job) === 'Closed' &&
  !job.subTasks?.some(
    (task) => task && toDo.includes(jobStatus(task)) && !!personID && task.assigneeIDs?.includes(personID),
  );
