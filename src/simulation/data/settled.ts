import { isEqual } from 'es-toolkit';
import type { SimulationData } from './simulation-data.ts';
import type { AnySlot, ResultView, RunSlot, RunSlots, SetupSlots, SlotResult } from './slots.ts';

const isDone = (result: SlotResult | undefined) => result?.status === 'COMPLETE';

/** Another setup of the run has other results. */
function withSetupOf(slot: RunSlot, runs: SimulationData['runs']): RunSlot {
  const run = runs[slot.runSheetID];
  return run && run.setupID !== slot.setupID ? { ...slot, setupID: run.setupID, views: undefined } : slot;
}

/**
 * With a view of each result that its setup has. Those that were there when the slot was filled begin hidden. One that is
 * finished later shows, and from then on stays as the person leaves it.
 */
function withViews<Slot extends AnySlot>(slot: Slot, next: SimulationData, before: SimulationData): Slot {
  const { setupID, views } = slot;
  // Nobody has read its results yet.
  if (!setupID || !next.setups[setupID]) return slot;
  const now: Record<string, ResultView> = {};
  for (const result of Object.values(next.results)) {
    if (result.carSetupID !== setupID) continue;
    const { _id } = result;
    const view = views?.[_id];
    const last = before.results[_id];
    const hasFinished = views && isDone(result) && (view ? last && !isDone(last) : true);
    now[_id] = hasFinished ? { ...view, show: true } : (view ?? { show: false });
  }
  return isEqual(now, views) ? slot : { ...slot, views: now };
}

const sameIfEqual = <Value>(next: Value, before: Value): Value => (isEqual(next, before) ? before : next);

const only = <One>(records: Readonly<Record<string, One>>, isKept: (id: string, one: One) => boolean) => {
  const kept = Object.entries(records).filter(([id, one]) => isKept(id, one));
  return kept.length < Object.keys(records).length ? Object.fromEntries(kept) : records;
};

/** What the run tree shows as ticked. */
export const tickedIn = (runSlots: RunSlots) =>
  runSlots.flatMap((slot) => (slot ? [{ label: slot.runSheetID, value: slot.runSheetID }] : []));

/** The state with all that follows from the rest. What that doesn't change stays the same object. */
export function settled(next: SimulationData, before: SimulationData): SimulationData {
  const availableRunsForTree =
    next.runsOfEvents === before.runsOfEvents
      ? next.availableRunsForTree
      : next.runsOfEvents.filter(({ setupID }) => setupID);
  return { ...withSettledSlots(next, before), availableRunsForTree };
}

function withSettledSlots(next: SimulationData, before: SimulationData): SimulationData {
  const isSame = (['runSlots', 'setupSlots', 'runs', 'setups', 'results'] as const).every(
    (name) => next[name] === before[name],
  );
  if (isSame) return next;
  const follow = <Slot extends AnySlot>(slot: Slot | null) => slot && withViews(slot, next, before);
  const inRuns = next.runSlots.map((slot) => follow(slot && withSetupOf(slot, next.runs)));
  const inSetups = next.setupSlots.map(follow);
  const runIDs = new Set(inRuns.map((slot) => slot?.runSheetID));
  const setupIDs = new Set([...inRuns, ...inSetups].map((slot) => slot?.setupID));
  const results = only(next.results, (_, { carSetupID }) => setupIDs.has(carSetupID ?? ''));
  return {
    ...next,
    runSlots: sameIfEqual<RunSlots>(inRuns, next.runSlots),
    setupSlots: sameIfEqual<SetupSlots>(inSetups, next.setupSlots),
    selectedRuns: sameIfEqual(tickedIn(inRuns), next.selectedRuns),
    runs: only(next.runs, (id) => runIDs.has(id)),
    setups: only(next.setups, (id) => setupIDs.has(id)),
    results,
    heldChannels: only(next.heldChannels, (id) => id in results),
  };
}
