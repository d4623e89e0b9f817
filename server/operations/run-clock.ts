import type { Change, Store, Stored } from '../store.ts';
import { derive } from './run-values.ts';

/** Milliseconds. A machine that sleeps holds its timers, too, so the clock is looked at again before the time comes. */
const LONGEST = 60_000;

/**
 * Works a run out anew when a start or an end that lay ahead has come, though nobody writes anything. It also takes up
 * those that came while the server was away. Gives the function that ends it.
 */
export function runClock(store: Store): () => void {
  /** By run, in milliseconds */
  const due = new Map<string, number>();
  let timer: NodeJS.Timeout | undefined;

  const note = (id: string, run: Stored | undefined) => {
    if (run?.changesAt) due.set(id, run.changesAt);
    else due.delete(id);
  };
  const wait = () => {
    clearTimeout(timer);
    const next = Math.min(...due.values()) - Date.now();
    if (due.size) timer = setTimeout(workOut, Math.max(0, Math.min(next, LONGEST))).unref();
  };
  const workOut = () => {
    const now = Date.now();
    for (const [id, time] of [...due]) {
      if (time > now) continue;
      due.delete(id);
      try {
        store.transaction(() => derive(store, id, false));
      } catch (error) {
        // Nobody waits for an answer here, and an error would end the server.
        console.error(error);
        due.set(id, now + LONGEST);
      }
    }
    wait();
  };
  const listener = ({ collection, id, after }: Change) => {
    if (collection !== 'RunSheet' || due.get(id) === after?.changesAt) return;
    note(id, after);
    wait();
  };

  for (const run of store.all('RunSheet')) {
    // Those that were stored before runs knew this of themselves are worked out, too.
    const knowsTime = run.tSessionRemainingStartRun == null || run.tSessionRemainingEndRun != null;
    if (run.hasBegun === undefined || !knowsTime) due.set(run._id, 0);
    else note(run._id, run);
  }
  store.events.on('change', listener);
  wait();
  return () => {
    store.events.off('change', listener);
    clearTimeout(timer);
  };
}
