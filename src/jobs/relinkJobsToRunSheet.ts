import { fetcher } from '../api/fetcher.ts';
import { UpdateRunsheetDocument } from '../api/generated/operations/UpdateRunsheet.ts';

interface Linked {
  _id: string;
  jobIDs?: readonly (string | null)[] | null;
}

/** Writes the listed jobs into their run sheet, which may know only some of them. */
export const relinkJobsToRunSheet = ({ _id, jobIDs }: Linked, jobs: readonly { _id: string }[]) =>
  fetcher(UpdateRunsheetDocument, {
    id: _id,
    record: { jobIDs: [...new Set([...jobs.map((job) => job._id), ...(jobIDs ?? [])])] },
  })();
