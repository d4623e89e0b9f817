/*
 * Keeps the cached job lists, single jobs and issues in step with what the server pushes. One set
 * of three subscriptions serves all callers of the hook and is open while at least one of them
 * wants it. An added or changed job goes through show, which places it in the lists, completes its
 * run and has its parent issue read again. A removed one is taken out of the lists, and the cached
 * issues are searched for it.
 */
import type { QueryKey } from '@tanstack/react-query';
import { useEffect } from 'react';
import { type LiveList, showListed, showRemoved } from '../api/edits/showListed.ts';
import { fetcher } from '../api/fetcher.ts';
import { GetAllJobsForAllJobsPageDocument } from '../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import { JobAddedDocument } from '../api/generated/operations/JobAdded.ts';
import { JobRemovedDocument } from '../api/generated/operations/JobRemoved.ts';
import { JobUpdatedDocument } from '../api/generated/operations/JobUpdated.ts';
import type { GetAllJobsForAllJobsPageQuery, GetIssueByIdQuery, JobVars } from '../api/generated/types.ts';
import { queryClient } from '../api/queryClient.ts';
import { subscriptionClient } from '../api/subscriptions.ts';
import { logger } from './base/log.ts';
import { jobMatchesQueryFilter } from './jobMatchesQueryFilter.ts';

type Job = { _id: string } & JobVars;

const allJobs = ['GetAllJobsForAllJobsPage'];
/**
 * Per kind of list, holds tells from a job and the list's own variables whether the job belongs
 * there.
 */
const lists: readonly LiveList<Job>[] = [
  { queryKey: ['GetJobsForRunSheet'], holds: (job, { runSheetID }) => job.runSheetID === runSheetID },
  { queryKey: ['GetMyJobs'], holds: (job, { userId }) => !!job.assigneeIDs?.includes(userId) },
  ...[allJobs, ['GetIssueJobParentIDsForIssueFilter']].map(
    (queryKey): LiveList<Job> => ({
      queryKey,
      holds: (job, variables) => jobMatchesQueryFilter(job, variables?.filter ?? {}),
    }),
  ),
];

type Listed = NonNullable<NonNullable<NonNullable<GetAllJobsForAllJobsPageQuery['jobs']>['items']>[number]>;
type Place = Listed['runSheet'];

/**
 * Asks whether the field was read, not whether it has a value: a run with NRunTiming null is
 * complete too.
 */
const isPlaced = (job: Listed | null) => !!job?.runSheet && 'NRunTiming' in job.runSheet;

/** The lists of many runs tell where a job was done, and the server sends less of that along with a new one. */
function completePlace({ _id, runSheetID }: Job) {
  for (const [queryKey, answer] of queryClient.getQueriesData<GetAllJobsForAllJobsPageQuery>({ queryKey: allJobs })) {
    const items = answer?.jobs?.items ?? [];
    const own = items.find((one) => one?._id === _id);
    // Nothing to do where the list doesn't hold the job, where the job has no run, or where its
    // run is complete already.
    if (!own?.runSheet || isPlaced(own)) continue;
    // Another job of the same run in this list has the same run data, which saves a request.
    const beside = items.find((one) => one?.runSheetID === runSheetID && isPlaced(one));
    if (beside) showPlace(queryKey, _id, beside.runSheet);
    else void readPlace(queryKey, _id);
  }
}

async function readPlace(queryKey: QueryKey, _id: string) {
  try {
    const { jobs } = await fetcher(GetAllJobsForAllJobsPageDocument, { filter: { _id } })();
    showPlace(queryKey, _id, jobs?.items?.[0]?.runSheet ?? null);
  } catch (error) {
    logger.error('The run of a new job could not be read', error);
  }
}

const showPlace = (queryKey: QueryKey, id: string, runSheet: Place) =>
  queryClient.setQueryData<GetAllJobsForAllJobsPageQuery>(queryKey, (answer) => {
    const items = answer?.jobs?.items ?? [];
    const at = items.findIndex((one) => one?._id === id);
    // The job may have left the list while readPlace was waiting. Without this check, with(-1)
    // would overwrite the last row.
    if (!answer?.jobs || at < 0) return answer;
    // Copies the way down to the one row only, so the other rows stay the same objects.
    return { ...answer, jobs: { ...answer.jobs, items: items.with(at, { ...(items[at] as Listed), runSheet }) } };
  });

/** An issue shows its jobs. Of a deleted one nobody tells whose it was. */
function readIssuesWith(jobID: string) {
  for (const [queryKey, answer] of queryClient.getQueriesData<GetIssueByIdQuery>({ queryKey: ['GetIssueByID'] }))
    if (answer?.issue?.subTasks?.some((job) => job?._id === jobID)) void queryClient.invalidateQueries({ queryKey });
}

function show(job: Job) {
  // Must come first: completePlace looks for the job in the cached lists, where a new one stands
  // only after this.
  showListed(job, lists);
  completePlace(job);
  if (job.parentIssue) void queryClient.invalidateQueries({ queryKey: ['GetIssueByID', { id: job.parentIssue._id }] });
}

/** The server tells of all jobs, so one listener serves all lists on the screen. */
function listen() {
  const { subscription } = subscriptionClient;
  const ends = [
    subscription(JobAddedDocument).subscribe(({ data }) => {
      if (data?.jobAdded) show(data.jobAdded);
    }),
    subscription(JobUpdatedDocument).subscribe(({ data }) => {
      const job = data?.jobUpdated;
      if (!job) return;
      logger.log('Job Updated:', job._id);
      // Replaces the single job as a whole, and creates its entry if there was none.
      queryClient.setQueryData(['GetJob', { id: job._id }], { job });
      show(job);
    }),
    subscription(JobRemovedDocument).subscribe(({ data }) => {
      const job = data?.jobRemoved;
      if (!job) return;
      logger.log('Job Removed:', job._id);
      // Dropped and not invalidated, since there is no job left to read.
      queryClient.removeQueries({ queryKey: ['GetJob', { id: job._id }], exact: true });
      showRemoved(job, lists);
      readIssuesWith(job._id);
    }),
  ];
  return () => {
    for (const { unsubscribe } of ends) unsubscribe();
  };
}

/**
 * Counts the mounted callers that aren't paused. With two of them it goes 1, 2, and the
 * subscriptions open at the first; when one leaves it is 1 and they stay, and at 0 they end.
 */
let listeners = 0;
let stop = () => {};

/** Keeps all lists of jobs as they are on the server, for as long as the caller shows some. */
export function useJobSubscriptions({
  runSheetIDs,
  assigneeID,
}: {
  runSheetIDs?: readonly string[];
  assigneeID?: string;
}) {
  // The arguments only decide whether to listen, not to what. As the effect depends on this
  // boolean alone, a new array on each render doesn't close and reopen the subscriptions.
  const isPaused = !runSheetIDs?.length && !assigneeID;
  useEffect(() => {
    if (isPaused) return;
    if (!listeners++) stop = listen();
    return () => {
      if (!--listeners) stop();
    };
  }, [isPaused]);
}
