import { memoize } from 'es-toolkit';
import type { RunPlanRunInput, UpdateByIdRunPlanInput, UpdateByIdRunPlanRunInput } from '../generated/types.ts';
import { queryClient } from '../queryClient.ts';
import type { Placed } from './edit.ts';
import type { Typing } from './edit-queue.ts';
import { editQueue, saveValues } from './edits.ts';
import { plannedRunAt } from './planned-runs.ts';
import { NEW, ORDER, type Path, type Value } from './record-path.ts';

const KIND = 'UpdateRunPlanMutation';

/** Where a value of a planned run stands in its plan. The same object for the same place. */
export const plannedRunPath = (runID: string, name: keyof UpdateByIdRunPlanRunInput): Path => pathsOf(runID)(name);
const pathsOf = memoize((runID: string) =>
  memoize((name: keyof UpdateByIdRunPlanRunInput): Path => [...plannedRunAt(runID), name]),
);

/** A lap that has no `_id` yet may have a `tempId`, by which a list knows it until then. */
export type PlannedRunChange = Omit<UpdateByIdRunPlanRunInput, 'lapSequence'> & {
  lapSequence?: readonly { _id?: string | null; tempId?: string; NLap?: number | null; lapType?: unknown }[] | null;
};

/** Saves values of a planned run as one choice. Give only what differs from what is stored. */
export function savePlannedRun(
  planID: string,
  runID: string,
  change: PlannedRunChange,
  words?: Pick<Typing, 'label' | 'text'>,
): Promise<void> {
  const values: Placed = Object.entries(change)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => [[...plannedRunAt(runID), name], value]);
  return saveValues(KIND, planID, values, { ...words, together: true });
}

/** Saves values of the plan itself: `{ title }`, `{ tLapExpected: { QUALI: 92.5 } }`. */
export const savePlan = (planID: string, record: UpdateByIdRunPlanInput): Promise<void> =>
  editQueue.save(KIND, { id: planID, record });

let count = 0;

/**
 * Adds a run before another, or to the end. It can be filled in when the server has given its `_id`, to which this
 * resolves: the empty text if somebody has deleted it meanwhile.
 */
export const addPlannedRun = (planID: string, run: RunPlanRunInput, beforeRunID?: string): Promise<string> =>
  editQueue.make({
    kind: KIND,
    id: planID,
    path: ['runs', NEW, `${Date.now()}-${++count}`],
    value: [run, beforeRunID ?? null],
  });

export const removePlannedRun = (planID: string, runID: string): Promise<void> =>
  saveValues(KIND, planID, [[plannedRunAt(runID), null]]);

/** Takes all runs in their new order. */
export const orderPlannedRuns = (planID: string, runIDs: readonly string[]): Promise<void> =>
  saveValues(KIND, planID, [[['runs', ORDER], [...runIDs] as Value]]);

/** For when the server has told of a change: it pushes only a part of the plan. */
export const readPlanAgain = (runPlanID: string): Promise<void> =>
  queryClient.invalidateQueries({ queryKey: ['GetRunPlannerWithSessionEventData', { runPlanID }] });
