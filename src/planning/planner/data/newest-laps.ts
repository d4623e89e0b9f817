import { savedOrWaiting } from '../../../api/edits/edits.ts';
import { savePlannedRun } from '../../../api/edits/run-plans.ts';
import type { GetRunPlannerWithSessionEventDataQuery } from '../../../api/generated/types.ts';
import { queryClient } from '../../../api/queryClient.ts';
import { notNullish } from '../../../domain/guards.ts';
import { type EditorLap, getLapIdentity } from '../../lap-sequence/lap-sequence.ts';
import type { PlannedRun } from './run-plan.ts';

type Laps = readonly EditorLap[];

/** The laps of a run, each with an identity. */
export const namedLaps = (sequence: PlannedRun['lapSequence']): EditorLap[] =>
  (sequence ?? [])
    .filter(notNullish)
    .map((lap, index) => (getLapIdentity(lap) ? lap : { ...lap, tempId: `temp-${index}` }));

/**
 * Saves the laps of a run. New ones are known by their temporary ids until the server has named them. Nobody has to wait for
 * a connection.
 */
export function saveLaps(planID: string, runID: string, laps: Laps) {
  const lapSequence = laps.map(({ _id, tempId, lapType }, index) => ({
    ...(_id ? { _id } : { tempId }),
    lapType,
    NLap: index + 1,
  }));
  return savedOrWaiting(
    planID,
    savePlannedRun(planID, runID, { lapSequence }, { label: 'Laps', text: `${laps.length}` }),
  );
}

/**
 * Saves what becomes of a run's laps, as they are in this very moment: two quick changes, of which the second begins
 * before the first is drawn, both count.
 */
export function changeLaps(planID: string, runID: string, change: (laps: Laps) => Laps): Promise<void> {
  const key = ['GetRunPlannerWithSessionEventData', { runPlanID: planID }];
  const plan = queryClient.getQueryData<GetRunPlannerWithSessionEventDataQuery>(key)?.runPlan;
  const before = namedLaps(plan?.runs?.find((run) => run?._id === runID)?.lapSequence ?? null);
  const laps = change(before);
  return laps === before ? Promise.resolve() : saveLaps(planID, runID, laps);
}
