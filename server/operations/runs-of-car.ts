import { isSkipped as isSkippedAmong, lapsOfUse, type RecordedRun } from '../../src/domain/driven-laps.ts';
import { onceFor } from '../../src/domain/onceFor.ts';
import { inOrder } from '../list.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { linked } from './driven-runs.ts';
import { recordedLaps, type StoredLap } from './stored-laps.ts';

/** Whenever a run changes, all those beside it are asked. */
const recordedIn = onceFor((store: Store) =>
  onceFor(
    ({ _id, startTime, endTimeLTS, endTimeManual, NRunTiming }: Stored): RecordedRun<StoredLap> => ({
      startTime,
      endTimeLTS,
      endTimeManual,
      NRunTiming,
      get laps() {
        return recordedLaps(store, _id);
      },
    }),
  ),
);

/** With its laps, which are read only where a rule asks for them. */
const recorded = (store: Store, run: Stored): RecordedRun<StoredLap> => recordedIn(store)(run);

/** The runs of the same car in the same session, this one included. */
export const runsBeside = (store: Store, { sessionID, contestantID }: Fields): Stored[] =>
  store.where('RunSheet', 'sessionID', sessionID).filter((run) => run.contestantID === contestantID);

/** Those that tell whether the car has gone out again since. A run of a later session comes after all of this one. */
function runsAround(store: Store, run: Stored): RecordedRun[] {
  const around: RecordedRun[] = runsBeside(store, run).map((one) => recorded(store, one));
  for (const one of linked(store, run, 'nextRunSheetID')) {
    if (one.sessionID === run.sessionID || !one.hasBegun) continue;
    return [...around, { ...recorded(store, one), NRunTiming: Number.POSITIVE_INFINITY }];
  }
  return around;
}

/** The laps by which a run takes fuel and time. */
export const lapsUsed = (store: Store, run: Stored, now: number): StoredLap[] =>
  lapsOfUse(recorded(store, run), runsAround(store, run), now);

/** The car has gone out again without having driven this one. */
export const isSkipped = (store: Store, run: Stored, now: number): boolean =>
  isSkippedAmong(recorded(store, run), runsAround(store, run), now);

/**
 * The runs that are over, or skipped, once this one has begun: back to the last one that had begun. All before that were
 * over, or skipped, already.
 */
export function runsBefore(store: Store, run: Stored): Stored[] {
  const before = inOrder(runsBeside(store, run), 'NRunTiming').filter(({ NRunTiming }) => NRunTiming < run.NRunTiming);
  const last = before.findLastIndex((one) => one.hasBegun);
  if (last >= 0) return before.slice(last);
  for (const one of linked(store, run, 'prevRunSheetID')) {
    if (one.sessionID === run.sessionID) continue;
    before.push(one);
    if (one.hasBegun) break;
  }
  return before;
}
