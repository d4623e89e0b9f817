import { fetcher, ServerRefusal } from '../../api/fetcher.ts';
import { GetRunSheetByIdDocument } from '../../api/generated/operations/GetRunSheetById.ts';
import type { GetRunSheetByIdQuery, UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { useLatestRunSheet } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';

/** Milliseconds. Where the other run has no card on the page, nobody keeps it current. */
const FRESH = 2_000;

const keyOf = (id: string) => ['GetRunSheetByID', { id }];

/** Through the cache, which adds what this person has typed there and the server doesn't have yet. */
const read = (id: string, staleTime = 0) =>
  queryClient.fetchQuery({ queryKey: keyOf(id), queryFn: fetcher(GetRunSheetByIdDocument, { id }), staleTime });

/** Without a connection the run counts as it shows on this machine. */
const readOrKnown = (id: string) =>
  read(id).catch((error) => {
    const known = queryClient.getQueryData<GetRunSheetByIdQuery>(keyOf(id));
    if (!known || error instanceof ServerRefusal) throw error;
    return known;
  });

/**
 * For buttons that take values over from the run before this one, as they are at that moment. Whether there are any is
 * looked up anew when the pointer comes: a colleague may just have typed them.
 */
export function useCopyFromPreviousRun(
  recordFrom: (previous: RunSheet) => UpdateByIdRunSheetInput,
  /** What says something only together is saved as one. */
  choiceFrom?: (previous: RunSheet) => UpdateByIdRunSheetInput,
) {
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();
  return {
    onPointerEnter() {
      const id = latest().runSheet?.prevRunSheetID;
      if (id) read(id, FRESH).catch(() => {});
    },
    async onClick() {
      const since = latest().runSheet;
      if (!since?.prevRunSheetID) return;
      try {
        const { runSheet } = await readOrKnown(since.prevRunSheetID);
        if (!runSheet) return;
        // Whoever has chosen something else meanwhile doesn't want the rest either.
        if (choiceFrom && !write(choiceFrom(runSheet), { since, together: true, label: 'Tyre set' })) return;
        write(recordFrom(runSheet), { since });
      } catch (error) {
        showFailure('Unable to read the previous run', reasonOf(error));
      }
    },
  };
}
