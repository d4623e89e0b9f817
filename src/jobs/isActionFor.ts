import type { MultiJobAction } from './job-list.ts';
import { type JobMarks, type JobStatus, jobStatus } from './job-status.ts';

const toDo: readonly JobStatus[] = ['Open', 'Acknowledged'];
const statuses: Record<MultiJobAction, readonly JobStatus[]> = {
  ACKNOWLEDGE: ['Open'],
  UNACKNOWLEDGE: ['Acknowledged'],
  CLOSE: toDo,
  REOPEN: ['Closed'],
  CANCEL: toDo,
  REINSTATE: ['Cancelled'],
  DELETE: ['Open', 'Acknowledged', 'Closed', 'Cancelled'],
};

/** Whoever selects many jobs at once for an action means these: a cancelled one that is closed reads as done. */
export const isActionFor = (action: MultiJobAction, job: JobMarks) => statuses[action].includes(jobStatus(job));
