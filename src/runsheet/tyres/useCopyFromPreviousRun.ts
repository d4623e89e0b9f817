import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetByIdDocument } from '../../api/generated/operations/GetRunSheetById.ts';
import type { UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { useLatestRunSheet } from '../data/RunSheetContext.tsx';
import type { RunSheet } from '../data/run-sheet.ts';
import { useWriteRunSheet } from '../data/useWriteRunSheet.ts';

/** Through the cache, which adds what this person has typed there and the server doesn't have yet. */
const read = (id: string) =>
  queryClient.fetchQuery({ queryKey: ['GetRunSheetByID', { id }], queryFn: fetcher(GetRunSheetByIdDocument, { id }) });

/** For buttons that take values over from the run before this one, as they are at that moment. */
export function useCopyFromPreviousRun(recordFrom: (previous: RunSheet) => UpdateByIdRunSheetInput) {
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();
  return async () => {
    const { _id: id, prevRunSheetID } = latest().runSheet ?? {};
    if (!prevRunSheetID) return;
    try {
      const { runSheet } = await read(prevRunSheetID);
      if (runSheet) write(recordFrom(runSheet), { id });
    } catch (error) {
      showFailure('Unable to read the previous run', reasonOf(error));
    }
  };
}
