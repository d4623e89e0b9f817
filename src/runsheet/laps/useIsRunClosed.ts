import { drivenLaps, isClosed } from '../../domain/driven-laps.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useRunsBeside } from '../../runs/data/useRunsBeside.ts';
import { useIsOutLater } from './useIsOutLater.ts';

/** Whether nobody drives in the run around any more, also because the car has gone out again in a later session. */
export function useIsRunClosed(): boolean {
  const runs = useRunsBeside();
  const isClosedHere = useRunSheetContext(({ runSheet }) => !!runSheet && isClosed(runSheet, runs));
  // Few runs are left with laps that nobody drove.
  const isOpen = useRunSheetContext(
    ({ runSheet }) => !isClosedHere && drivenLaps(runSheet?.laps).length < (runSheet?.laps?.length ?? 0),
  );
  const isOutLater = useIsOutLater(isOpen);
  return isClosedHere || isOutLater;
}
