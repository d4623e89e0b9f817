import { useMemo } from 'react';
import { namedLaps } from '../data/newest-laps.ts';
import { usePlannedRun } from '../RunPlannerContext.tsx';

/** The planned laps of a run. Those that were driven already are marked. */
export function useRunLaps(runID: string) {
  const sequence = usePlannedRun(runID, ({ lapSequence }) => lapSequence);
  const driven = usePlannedRun(runID, ({ drivenLapCount }) => drivenLapCount);
  return useMemo(
    () => namedLaps(sequence).map((lap, index) => ({ ...lap, showAsCompleted: index < driven })),
    [sequence, driven],
  );
}
