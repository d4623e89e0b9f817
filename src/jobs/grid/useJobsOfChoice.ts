/*
 * Turns the filters of the jobs pages into jobs, step by step. The chosen places become session
 * IDs and those become run IDs; then the jobs are read either by these runs or by a person, whose
 * jobs are narrowed to the runs on this machine. Subscriptions for runs and jobs go beside the
 * queries. The loading and error flags of earlier steps are passed on, so that a caller sees one
 * state for the whole chain.
 */
import { keepPreviousData, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGetAllJobsForAllJobsPageQuery } from '../../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import { useGetRunSheetIDsForAllJobsPageQuery } from '../../api/generated/operations/GetRunSheetIDsForAllJobsPage.ts';
import { RunSheetRemovedDocument } from '../../api/generated/operations/RunSheetRemoved.ts';
import { SessionDriverRunAddedDocument } from '../../api/generated/operations/SessionDriverRunAdded.ts';
import type { FilterFindManyJobInput, GetAllJobsForAllJobsPageQuery } from '../../api/generated/types.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { notNullish } from '../../domain/guards.ts';
import { useJobSubscriptions } from '../../frame/useJobSubscriptions.ts';
import { type DropdownFilters, sessionsOf } from './job-filter.ts';
import { useJobFilterInfos } from './useJobFilterInfos.ts';

const itemsOf = ({ jobs }: GetAllJobsForAllJobsPageQuery) => (jobs?.items ?? []).filter(notNullish);

/** A season has thousands of jobs: read anew, they are here sooner than this machine could store them. */
const unstored = { meta: { isNotStored: true }, gcTime: 5 * 60_000 };

/** The runs of the chosen sessions and cars, also those that are added later. */
export function useChosenRuns(filters: DropdownFilters) {
  const client = useQueryClient();
  const infos = useJobFilterInfos();
  const sessionIDs = useMemo(() => sessionsOf(infos.data ?? [], filters), [infos.data, filters]);
  const contestantIDs = filters.contestantIDs ?? [];
  const filter = {
    AND: [
      { _operators: { sessionID: { in: sessionIDs } } },
      ...(contestantIDs.length ? [{ _operators: { contestantID: { in: contestantIDs } } }] : []),
    ],
  };
  // No sessions means that nothing is chosen, that the race series aren't read yet or that nothing
  // fits; no query is sent then.
  const isAsked = sessionIDs.length > 0;
  const { data, isLoading, isError } = useGetRunSheetIDsForAllJobsPageQuery(
    { filter },
    { enabled: isAsked, placeholderData: keepPreviousData },
  );
  // Its session may be a new one, too.
  const readAgain = () => {
    // A key of just the name matches every query whose key begins with it, whatever the variables.
    for (const name of ['GetRunSheetIDsForAllJobsPage', 'GetFilterInfosForAllJobsPage'])
      void client.invalidateQueries({ queryKey: [name] });
    return undefined;
  };
  useSubscription({ query: SessionDriverRunAddedDocument, variables: {} }, readAgain);
  useSubscription({ query: RunSheetRemovedDocument, variables: {} }, readAgain);
  const ids = useMemo(() => (data?.runSheets?.items ?? []).flatMap((run) => run?._id ?? []), [data]);
  // `keepPreviousData` can still give the runs of an earlier choice after the query is switched
  // off, so they are dropped here.
  return { ids: isAsked ? ids : [], isLoading: isLoading || infos.isLoading, isError: isError || infos.isError };
}

type ChosenRuns = ReturnType<typeof useChosenRuns>;

/** The jobs of the chosen runs. */
export function useJobsOfRuns(runs: ChosenRuns, enabled: boolean) {
  // Sub-tasks have a parent and so don't become rows of their own.
  const filter: FilterFindManyJobInput = { parentID: null, _operators: { runSheetID: { in: runs.ids } } };
  const isAsked = enabled && runs.ids.length > 0;
  const { data, isLoading, isError } = useGetAllJobsForAllJobsPageQuery(
    { filter },
    { ...unstored, enabled: isAsked, select: itemsOf, placeholderData: keepPreviousData },
  );
  useJobSubscriptions({ runSheetIDs: enabled ? runs.ids : [] });
  return {
    jobs: isAsked ? data : undefined,
    isLoading: runs.isLoading || isLoading,
    isError: runs.isError || isError,
  };
}

/** What a person is to do, and the jobs under which a sub-task of theirs hangs: of all runs, or of the chosen ones. */
export function useJobsOfPerson(runs: ChosenRuns | undefined, assigneeID?: string) {
  const mine = { _operators: { assigneeIDs: { in: [assigneeID ?? ''] } } };
  const subTaskFilter = { _operators: { parentID: { ne: null }, ...mine._operators } };
  // Read first, because the jobs above these sub-tasks go into the filter of the main query.
  const subTasks = useGetAllJobsForAllJobsPageQuery(
    { filter: subTaskFilter },
    { enabled: !!assigneeID, select: itemsOf },
  );
  // A sub-task without a `parentJob` adds nothing. Parents j2, j1, j2 become j1, j2: sorted, the
  // same parents make the same filter in whatever order the sub-tasks come.
  const parentIDs = [...new Set(subTasks.data?.flatMap(({ parentJob }) => parentJob?._id ?? []))].sort();
  const filter = { OR: [mine, { _operators: { _id: { in: parentIDs } } }] };
  const { data, isLoading, isError } = useGetAllJobsForAllJobsPageQuery(
    { filter },
    // Not while its filter is about to change.
    { enabled: !!assigneeID && !subTasks.isFetching, select: itemsOf, placeholderData: keepPreviousData },
  );
  useJobSubscriptions({ assigneeID });
  const ids = runs?.ids;
  // Undefined `ids` let every job through, an empty list none. As the runs aren't part of the
  // query, another choice of places needs no new reading of the person's jobs.
  const jobs = useMemo(
    () => (ids ? data?.filter(({ runSheetID }) => ids.includes(runSheetID ?? '')) : data),
    [data, ids],
  );
  return {
    jobs,
    isLoading: subTasks.isLoading || isLoading || !!runs?.isLoading,
    isError: subTasks.isError || isError || !!runs?.isError,
  };
}
