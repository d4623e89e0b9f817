import { isDeepStrictEqual } from 'node:util';
import { corners } from '../corners.ts';
import type { Fields, Follower, Store, Stored } from '../store.ts';
import { changedAt } from '../write.ts';
import { isSkipped } from './runs-of-car.ts';

/**
 * A run that names a set has its tyres. When one of them is exchanged, the runs that are still to come get the new one, or
 * its kilometres would go to the tyre that came off. What was driven, or is locked, stays as it was.
 */
export const followExchangedTyres =
  (store: Store): Follower =>
  (changes) => {
    for (const { collection, id, before, after } of changes) {
      if (collection !== 'TyreSet' || !before || !after) continue;
      const exchanged = corners
        .map((corner): Exchange => [corner, before[`tyreID${corner}`] ?? null, after[`tyreID${corner}`] ?? null])
        .filter(([, from, to]) => from !== to);
      if (exchanged.length) exchange(store, id, exchanged);
    }
  };

/** Two tyres of a set change places by way of an empty corner, so nothing counts as a tyre, too. */
type Exchange = [corner: string, from: string | null, to: string | null];

function exchange(store: Store, tyreSetID: string, exchanged: Exchange[]) {
  const onCar = (run: Fields): Fields =>
    Object.fromEntries(
      exchanged
        .filter(([corner, from]) => (run[`tyre${corner}`]?.tyreID ?? null) === from)
        .map(([corner, , tyreID]) => [`tyre${corner}`, { ...run[`tyre${corner}`], tyreID }]),
    );
  const inPlan = (run: Fields): Fields =>
    Object.fromEntries(
      exchanged
        .filter(([corner, from]) => (run[`tyre${corner}ID`] ?? null) === from)
        .map(([corner, , tyreID]) => [`tyre${corner}ID`, tyreID]),
    );
  const now = Date.now();
  const isToCome = (run: Stored) => !run.hasBegun && !run.isLocked && !isSkipped(store, run, now);
  for (const run of store.where('RunSheet', 'tyreSetID', tyreSetID).filter(isToCome)) {
    // A draft takes back what it has written, and only that.
    const drafted = run.drafted?.tyreSetID === tyreSetID && { drafted: { ...run.drafted, ...onCar(run.drafted) } };
    const next = { ...run, ...onCar(run), ...drafted };
    // It may have tyres of its own.
    if (!isDeepStrictEqual(next, run)) store.put('RunSheet', { ...next, updatedAt: changedAt(run) });
  }

  const isPlanned = (run: Fields) => {
    const runSheet = store.get('RunSheet', run.runSheetID);
    return run.tyreSetID === tyreSetID && (!runSheet || isToCome(runSheet));
  };
  for (const plan of store.all('RunPlan').filter(({ runs }) => runs?.some(isPlanned))) {
    const runs = plan.runs.map((run: Fields) => (isPlanned(run) ? { ...run, ...inPlan(run) } : run));
    store.put('RunPlan', { ...plan, runs, updatedAt: changedAt(plan) });
  }
}
