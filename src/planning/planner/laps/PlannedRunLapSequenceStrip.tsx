/*
 * Shows the laps of a run as a row to read, with the sequence warnings after them, both fed from
 * the same useRunLaps result.
 */
import { CondensedLapSequenceOverview } from '../../lap-sequence/CondensedLapSequenceOverview.tsx';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';
import { SequenceWarnings } from './SequenceWarnings.tsx';
import { useRunLaps } from './useRunLaps.ts';

/** The laps of a run, to read. */
export function PlannedRunLapSequenceStrip({ runID }: { runID: string }) {
  const laps = useRunLaps(runID);
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  // The row scrolls sideways by itself, so the overview is told not to wrap its icons in a scroll
  // area.
  return (
    <div className="flex min-w-0 items-center gap-2 overflow-x-auto">
      <CondensedLapSequenceOverview laps={laps} raceSeriesID={raceSeriesID} wrapWithScroll={false} />
      <SequenceWarnings laps={laps} />
    </div>
  );
}
