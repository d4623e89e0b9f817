import { fetcher } from '../api/fetcher.ts';
import { AddJobDocument } from '../api/generated/operations/AddJob.ts';
import { GetAllJobsForAllJobsPageDocument } from '../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import type { AddJobMutationVariables, CreateOneJobInput } from '../api/generated/types.ts';
import { sendOnce } from '../api/sendOnce.ts';
import { notNullish } from '../domain/guards.ts';
import { getUserID } from '../frame/base/loginChecks.ts';

/** The ids of the jobs there that this person has described in the same words. */
async function sameJobs({ description, runSheetID, parentID }: CreateOneJobInput): Promise<string[]> {
  const filter = { description, ...(runSheetID ? { runSheetID } : { parentID }) };
  const { jobs } = await fetcher(GetAllJobsForAllJobsPageDocument, { filter })();
  const items = (jobs?.items ?? []).filter(notNullish);
  return items.filter(({ createdBy }) => !createdBy || createdBy._id === getUserID()).map(({ _id }) => _id);
}

/** Adds jobs for a dialog. One whose answer was lost is not added again, also when the person presses the button again. */
export function jobAdder() {
  /** What was given up, and which jobs were there before it. */
  let open: { text: string; before: readonly string[] } | undefined;
  return async (variables: AddJobMutationVariables) => {
    const { record } = variables;
    const text = JSON.stringify(variables);
    const isRetry = open?.text === text;
    const before = isRetry && open ? open.before : await sameJobs(record);
    open = { text, before };
    const isDone = async () => (await sameJobs(record)).some((id) => !before.includes(id));
    await sendOnce(AddJobDocument, variables, isDone, isRetry);
    open = undefined;
  };
}
