import type { JobForAllJobsPageVars } from '../../api/generated/types.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { convertJobPriorityEnum } from '../job-priorities.ts';
import { jobStatus } from '../job-status.ts';

export interface JobRow extends JobForAllJobsPageVars {
  rowType: 'job';
  parentGroupID: null;
  location: string;
  fullLocation: string;
}
export interface DetailRow {
  _id: string;
  rowType: 'fullWidth';
  /** The job that it belongs to. */
  parentGroupID: string;
  job: JobForAllJobsPageVars;
  subTaskCount: number;
  commentCount: number;
}
export type GridRow = JobRow | DetailRow;

/** A filter and a sort go by what the cells show. */
const row = (job: JobForAllJobsPageVars, location: string, fullLocation: string): JobRow => ({
  ...job,
  rowType: 'job',
  parentGroupID: null,
  location,
  fullLocation,
  priority: convertJobPriorityEnum(job.priority),
  oneWordStatus: jobStatus(job).toUpperCase(),
});

/** The same object for the same job, so that the grid draws only what has changed. */
export const runJobRow = onceFor((job: JobForAllJobsPageVars) => {
  const { session, NRunTiming } = job.runSheet ?? {};
  const location = `${session?.shortName ?? ''} Run ${NRunTiming ?? ''}`;
  const { event } = session ?? {};
  const above = [event?.season?.raceSeries?.name, event?.season?.name, event?.name].map((name) => name ?? '');
  return row(job, location, [...above, location].join(' - '));
});

export const issueJobRow = onceFor((job: JobForAllJobsPageVars) => {
  const { number, description } = job.parentIssue ?? {};
  return row(job, `${number ?? ''}`, `${number ?? ''} :: ${description ?? ''}`);
});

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
