type Mark = string | object | null | undefined;

/** When each mark was set, and by whom. Either is enough: the person may have been deleted since. */
export interface JobMarks {
  acknowledgedAt?: Mark;
  acknowledgedBy?: Mark;
  cancelledAt?: Mark;
  cancelledBy?: Mark;
  closedAt?: Mark;
  closedBy?: Mark;
}

export const JobStatus = {
  Closed: 'Closed',
  Acknowledged: 'Acknowledged',
  Open: 'Open',
  Cancelled: 'Cancelled',
} as const;
export type JobStatus = keyof typeof JobStatus;

/** The one answer to what has become of a job, for badges, buttons, sorting and filters. */
export function jobStatus(job: JobMarks): JobStatus {
  if (job.closedAt || job.closedBy) return JobStatus.Closed;
  if (job.acknowledgedAt || job.acknowledgedBy) return JobStatus.Acknowledged;
  return job.cancelledAt || job.cancelledBy ? JobStatus.Cancelled : JobStatus.Open;
}

const ranks: Record<JobStatus, number> = { Closed: 3, Acknowledged: 2, Open: 1, Cancelled: 1 };

export const jobStatusRank = (job: JobMarks) => ranks[jobStatus(job)];
