import { type LiveList, showListed, showRemoved } from '../api/edits/showListed.ts';
import { JobAddedDocument } from '../api/generated/operations/JobAdded.ts';
import { JobRemovedDocument } from '../api/generated/operations/JobRemoved.ts';
import { JobUpdatedDocument } from '../api/generated/operations/JobUpdated.ts';
import type { FilterFindManyJobInput, JobVars } from '../api/generated/types.ts';
import { queryClient } from '../api/queryClient.ts';
import { useSubscription } from '../api/subscriptions.ts';
import { logger } from './base/log.ts';
import { jobMatchesFilter } from './jobMatchesFilter.ts';

type Job = { _id: string } & JobVars;

/** Can the client tell alone which jobs such a filter lets through? */
const isSimple = ({ _operators, runSheetID, ...rest }: FilterFindManyJobInput) =>
  !runSheetID &&
  Object.keys(rest).length === 0 &&
  Object.keys(_operators ?? {}).every((name) => ['parentID', 'assigneeIDs', 'runSheetID'].includes(name));

const lists: readonly LiveList<Job>[] = [
  { queryKey: ['GetJobsForRunSheet'], holds: (job, { runSheetID }) => job.runSheetID === runSheetID },
  { queryKey: ['GetMyJobs'], holds: (job, { userId }) => !!job.assigneeIDs?.includes(userId) },
  {
    queryKey: ['GetAllJobsForAllJobsPage'],
    holds: (job, { filter = {} }) => (isSimple(filter) ? jobMatchesFilter(job, filter) : undefined),
  },
];

/** Keeps all lists of jobs as they are on the server, for as long as the caller shows some. */
export function useJobSubscriptions({ runSheetIDs, assigneeID }: { runSheetIDs?: string[]; assigneeID?: string }) {
  // The server tells of all jobs.
  const pause = !runSheetIDs?.length && !assigneeID;
  useSubscription({ query: JobAddedDocument, pause }, (_, { jobAdded: job }) => {
    if (job) showListed(job, lists);
  });
  useSubscription({ query: JobUpdatedDocument, pause }, (_, { jobUpdated: job }) => {
    if (!job) return;
    logger.log('Job Updated:', job._id);
    queryClient.setQueryData(['GetJob', { id: job._id }], { job });
    showListed(job, lists);
  });
  useSubscription({ query: JobRemovedDocument, pause }, (_, { jobRemoved: job }) => {
    if (!job) return;
    logger.log('Job Removed:', job._id);
    queryClient.removeQueries({ queryKey: ['GetJob', { id: job._id }], exact: true });
    showRemoved(job, lists);
  });
}
