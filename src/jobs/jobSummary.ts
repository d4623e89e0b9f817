/*
 * Counts a list of jobs into one line of text.
 */
import { type JobMarks, JobStatus, jobStatus } from './job-status.ts';

/** "3 Jobs | 1 Open | 2 Acknowledged | 2 Closed": what is acknowledged can be open or closed. */
export function jobSummary(jobs: readonly JobMarks[], word = 'Job'): string {
  const closed = jobs.filter(({ closedAt }) => closedAt).length;
  // An acknowledged job that was cancelled has the status Acknowledged, so it isn't subtracted
  // here and stays among the open ones.
  const cancelled = jobs.filter((job) => !job.closedAt && jobStatus(job) === JobStatus.Cancelled).length;
  const acknowledged = jobs.filter(({ acknowledgedAt }) => acknowledgedAt).length;
  const all = `${jobs.length} ${word}${jobs.length === 1 ? '' : 's'}`;
  return `${all} | ${jobs.length - closed - cancelled} Open | ${acknowledged} Acknowledged | ${closed} Closed`;
}
