import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import type { GetRunSheetByIdQuery } from '../../api/generated/types.ts';
import { drivenLaps, hasBegun, isClosed } from '../../domain/driven-laps.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useFollowedRunSheet } from '../../runs/data/useFollowedRunSheet.ts';
import { useRunsBeside } from '../../runs/data/useRunsBeside.ts';

const hasNextBegun = ({ runSheet }: GetRunSheetByIdQuery) => !!runSheet && hasBegun(runSheet);

/** Whether nobody drives in the run around any more, also because the car has gone out again in a later session. */
export function useIsRunClosed(): boolean {
  const runs = useRunsBeside();
  const isClosedHere = useRunSheetContext(({ runSheet }) => !!runSheet && isClosed(runSheet, runs));
  // Few runs end a session with laps that nobody drove.
  const nextID = useRunSheetContext(({ runSheet }) => {
    const isOpen = !isClosedHere && !!runSheet && runs.at(-1)?._id === runSheet._id;
    return isOpen && drivenLaps(runSheet.laps).length < (runSheet.laps?.length ?? 0) ? runSheet.nextRunSheetID : null;
  });
  const id = nextID ?? '';
  useFollowedRunSheet(id);
  const { data: isFollowed } = useGetRunSheetByIdQuery({ id }, { enabled: !!id, select: hasNextBegun });
  return isClosedHere || !!isFollowed;
}
