import { timeOfLaps } from '../../src/domain/time-of-laps.ts';
import { type Instant, millisecondsOf } from '../../src/domain/zones.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { linked } from './driven-runs.ts';
import { isSkipped } from './runs-of-car.ts';
import type { StoredLap } from './stored-laps.ts';

export const later = (instant: Instant, seconds: number) =>
  new Date(millisecondsOf(instant) + seconds * 1000).toISOString();
const secondsBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / 1000;

/** Sums of decimal fractions end in noise, which would look like a change. */
export const round = (value: number) => Number(value.toFixed(6));

/**
 * What was left of the session before and after a run, in seconds, and when it will be over: known from a run on where
 * somebody typed it. `before` is the run before it, `laps` are those that take time.
 */
export function sessionTime(
  store: Store,
  run: Stored,
  before: Stored | undefined,
  laps: StoredLap[],
  now: number,
): Fields {
  const { startTime, endTime, tSessionRemainingOverride: typed } = run;
  // Runs that were skipped took none.
  const tells = (one: Stored) => one.tSessionRemainingOverride != null || !isSkipped(store, one, now);
  const last = before && [...linked(store, before, 'prevRunSheetID')].find(tells);
  const previous = last?.sessionID === run.sessionID ? last : undefined;
  const turnaround = previous?.endTime && startTime && secondsBetween(previous.endTime, startTime);
  const known = typed == null ? previous : undefined;
  // The end of a run tells as well when it started.
  const started = startTime ?? (endTime && later(endTime, -timeOfLaps(undefined, laps)));
  const atStart: number | undefined = typed ?? (known && leftAtStart({ ...run, startTime: started }, known));
  const taken = startTime && endTime ? secondsBetween(startTime, endTime) : timeOfLaps(startTime, laps);
  return {
    tGarageTurnaround: typeof turnaround === 'number' ? turnaround : run.tGarageTurnaround,
    tSessionRemainingStartRun: atStart,
    tSessionRemainingEndRun: atStart == null ? undefined : round(atStart - taken),
    sessionOverAt: known?.sessionOverAt ?? (startTime && atStart != null ? later(startTime, atStart) : undefined),
  };
}

/** By the clock once the run has a start. Until then it follows the one before it. */
function leftAtStart({ startTime, tWaitBeforeRun }: Stored, previous: Stored): number | undefined {
  if (startTime && previous.sessionOverAt) return secondsBetween(startTime, previous.sessionOverAt);
  const left: number | undefined = previous.tSessionRemainingEndRun;
  return left == null ? undefined : round(left - (tWaitBeforeRun ?? 0));
}
