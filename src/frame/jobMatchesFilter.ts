import type { FilterFindManyJobInput, JobVars } from '../api/generated/types.ts';

type Ids = readonly (string | null)[] | null | undefined;

/** Whether a job belongs to a list that was asked for with this filter, as far as the client can tell. */
export function jobMatchesFilter(job: Partial<JobVars>, filter: FilterFindManyJobInput) {
  const { parentID, assigneeIDs, runSheetID } = filter._operators ?? {};
  const isIn = (ids: Ids, own: Ids) => !ids?.length || !!own?.some((id) => id && ids.includes(id));
  return (
    isIn(parentID?.in, [job.parentID ?? null]) &&
    isIn(assigneeIDs?.in, job.assigneeIDs) &&
    isIn(runSheetID?.in, [job.runSheetID ?? null]) &&
    (filter.runSheetID !== null || (job.runSheetID ?? null) === null)
  );
}
