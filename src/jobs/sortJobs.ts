import { jobPriorityRank } from './job-priorities.ts';
import { type JobMarks, jobStatusRank } from './job-status.ts';

export const JobListSortOrder = {
  PriorityAsc: 'PriorityAsc',
  IndexAsc: 'IndexAsc',
  StatusAsc: 'StatusAsc',
  StatusDesc: 'StatusDesc',
  IndexDesc: 'IndexDesc',
  PriorityDesc: 'PriorityDesc',
} as const;
export type JobListSortOrder = keyof typeof JobListSortOrder;

type SortedJob = JobMarks & Parameters<typeof jobPriorityRank>[0] & { index?: number | null };

export type JobSortKey = 'Index' | 'Status' | 'Priority';

const keys: Record<JobSortKey, (job: SortedJob) => number> = {
  Index: ({ index }) => index ?? Number.MAX_VALUE,
  Status: jobStatusRank,
  Priority: jobPriorityRank,
};

/** Equal jobs stay as they were, in either direction. */
export function sortJobs<Job extends SortedJob>(jobs: readonly Job[], order: JobListSortOrder): Job[] {
  const [, name, direction] = /^(.*)(Asc|Desc)$/.exec(order) as string[];
  const key = keys[name as JobSortKey];
  const sign = direction === 'Asc' ? 1 : -1;
  return jobs.toSorted((a, b) => sign * (key(a) - key(b)));
}

/** What a click on the head of a column asks for: upwards, unless that is how the list stands already. */
export const nextSortOrder = (order: JobListSortOrder, key: JobSortKey): JobListSortOrder =>
  order === `${key}Asc` ? `${key}Desc` : `${key}Asc`;
