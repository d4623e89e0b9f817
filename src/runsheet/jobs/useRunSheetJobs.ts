/*
 * Reads the jobs of one run and subscribes to job changes for it, for the blocks that list them.
 */
import { useMemo } from 'react';
import { useGetJobsForRunSheetQuery } from '../../api/generated/operations/GetJobsForRunSheet.ts';
import { notNullish } from '../../domain/guards.ts';
import { useJobSubscriptions } from '../../frame/useJobSubscriptions.ts';

/** The jobs of a run, as they are on the server. */
export function useRunSheetJobs(runSheetID?: string | null) {
  const { data, isError } = useGetJobsForRunSheetQuery({ runSheetID: runSheetID ?? '' }, { enabled: !!runSheetID });
  // A hook cannot be skipped, so without a run it gets an empty list.
  useJobSubscriptions({ runSheetIDs: runSheetID ? [runSheetID] : [] });
  const jobs = useMemo(() => (data?.jobs?.items ?? []).filter(notNullish), [data]);
  // isKnown tells a run without jobs from one whose jobs have not been read, as jobs is empty in
  // both cases.
  return { jobs, isKnown: !!data, isError };
}
