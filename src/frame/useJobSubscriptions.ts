import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { JobAddedDocument } from '../api/generated/operations/JobAdded.ts';
import { JobRemovedDocument } from '../api/generated/operations/JobRemoved.ts';
import { JobUpdatedDocument } from '../api/generated/operations/JobUpdated.ts';
import type {
  FilterFindManyJobInput,
  JobAddedSubscription,
  JobRemovedSubscription,
  JobUpdatedSubscription,
  JobVars,
} from '../api/generated/types.ts';
import { useSubscription } from '../api/subscriptions.ts';
import { logger } from './base/log.ts';
import { jobMatchesFilter } from './jobMatchesFilter.ts';

type Job = { _id: string } & JobVars;
type Items = (Job | null)[];
type JobList = { jobs?: { items?: Items | null } | null };
type ShownJobs = { runSheetIDs?: string[]; assigneeID?: string; queryFilter?: FilterFindManyJobInput };

const put = (items: Items, job: Job) => items.map((one) => (one?._id === job._id ? job : one));
const has = (items: Items, { _id }: { _id: string }) => items.some((one) => one?._id === _id);
const add = (items: Items, job: Job) => (has(items, job) ? items : [...items, job]);
const without = (items: Items, { _id }: { _id: string }) => items.filter((one) => one?._id !== _id);
const present = (ids?: readonly (string | null)[] | null) => (ids ?? []).filter((id) => id !== null);

/** Writes a cached list anew; `change` gets nothing where there is no list yet, and leaves it so by giving nothing back. */
function edit(client: QueryClient, queryKey: unknown[], change: (items?: Items) => Items | undefined) {
  client.setQueryData<JobList>(queryKey, (list) => {
    const items = change(list?.jobs?.items ?? undefined);
    return items ? { ...list, jobs: { ...list?.jobs, items } } : list;
  });
}

const runSheetKey = (runSheetID: string) => ['GetJobsForRunSheet', { runSheetID }];
const assigneeKey = (userId: string) => ['GetMyJobs', { userId }];
const pageKey = (filter: FilterFindManyJobInput) => ['GetAllJobsForAllJobsPage', { filter }];
const hasPage = (client: QueryClient, filter: FilterFindManyJobInput) =>
  !!client.getQueryData<JobList>(pageKey(filter))?.jobs;

/** Only the server can tell which jobs such a filter lets through. */
const isCombined = ({ OR, AND }: FilterFindManyJobInput) => !!OR?.length || !!AND?.length;
const refetch = (client: QueryClient, filter: FilterFindManyJobInput) =>
  void client.invalidateQueries({ queryKey: pageKey(filter) });

function jobAdded(client: QueryClient, job: Job, { runSheetIDs = [], queryFilter }: ShownJobs) {
  const append = (items: Items = []) => add(items, job);
  for (const id of runSheetIDs) if (id === job.runSheetID) edit(client, runSheetKey(id), append);
  if (queryFilter && isCombined(queryFilter)) refetch(client, queryFilter);
  else if (queryFilter) {
    if (!jobMatchesFilter(job, queryFilter)) return;
    if (hasPage(client, queryFilter)) edit(client, pageKey(queryFilter), append);
  }
  for (const id of present(job.assigneeIDs)) edit(client, assigneeKey(id), append);
}

function jobUpdated(client: QueryClient, job: Job, { runSheetIDs = [], queryFilter }: ShownJobs) {
  logger.log('Job Updated:', job._id);
  client.setQueryData(['GetJob', { id: job._id }], { job });
  for (const id of runSheetIDs) edit(client, runSheetKey(id), (items) => (items ? put(items, job) : [job]));
  if (queryFilter && isCombined(queryFilter)) refetch(client, queryFilter);
  else if (queryFilter) {
    if (!queryFilter._operators?.runSheetID?.in?.length) return;
    const matches = jobMatchesFilter(job, queryFilter);
    if (hasPage(client, queryFilter))
      edit(client, pageKey(queryFilter), (items) => {
        if (!items) return [job];
        if (!matches) return without(items, job);
        return add(put(items, job), job);
      });
  }
  for (const { queryKey } of client.getQueryCache().findAll({ queryKey: ['GetMyJobs'] })) {
    const { userId } = (queryKey[1] ?? {}) as { userId?: string };
    const isAssigned = !!userId && present(job.assigneeIDs).includes(userId);
    edit(client, [...queryKey], (items) =>
      isAssigned ? add(put(items ?? [], job), job) : items && without(items, job),
    );
  }
}

type RemovedJob = NonNullable<JobRemovedSubscription['jobRemoved']>;

function jobRemoved(client: QueryClient, job: RemovedJob, { runSheetIDs = [], queryFilter }: ShownJobs) {
  logger.log('Job Removed:', job._id);
  const keys = [...runSheetIDs.map(runSheetKey), ...present(job.assigneeIDs).map(assigneeKey)];
  if (queryFilter) keys.push(pageKey(queryFilter) as never);
  for (const key of keys) edit(client, key, (items) => items && without(items, job));
  client.removeQueries({ queryKey: ['GetJob', { id: job._id }], exact: true });
}

/** Keeps every cached list of jobs as it is on the server, for as long as the caller shows. */
export function useJobSubscriptions(shown: ShownJobs) {
  const { runSheetIDs, assigneeID } = shown;
  const client = useQueryClient();
  const hasRunSheets = !!runSheetIDs?.length;
  const request = {
    variables: hasRunSheets ? { runSheetIDs } : { assigneeID },
    pause: !hasRunSheets && !assigneeID,
  };
  useSubscription<JobAddedSubscription, void>({ query: JobAddedDocument, ...request }, (_, { jobAdded: job }) => {
    if (job) jobAdded(client, job, shown);
  });
  useSubscription<JobUpdatedSubscription, void>({ query: JobUpdatedDocument, ...request }, (_, { jobUpdated: job }) => {
    if (job) jobUpdated(client, job, shown);
  });
  useSubscription<JobRemovedSubscription, void>({ query: JobRemovedDocument, ...request }, (_, { jobRemoved: job }) => {
    if (job) jobRemoved(client, job, shown);
  });
}
