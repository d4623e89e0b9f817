import type { EnumLapType } from '../api/generated/enumerations/EnumLapType.ts';
import { notNullish, present } from './guards.ts';
import { firstLapTime } from './time.ts';
import { seenAt } from './time-of-laps.ts';
import { type Instant, millisecondsOf } from './zones.ts';

type List<T> = readonly (T | null | undefined)[] | null | undefined;

/** What tells whether a lap was driven. */
export interface RecordedLap {
  lapType?: string | null;
  /** Seconds, from the timing */
  tLapMax?: number | null;
  /** Seconds, typed, or those that a lap is planned with */
  tLapManual?: number | null;
  /** 0 for a lap that was drafted and has no time of its own yet. Not every server tells. */
  NLapRunManual?: number | null;
  tDay?: Instant;
  tDayPitIn?: Instant;
  data?: List<{ tDay?: Instant; tDayPitIn?: Instant }>;
}

/** A run as far as it tells whether it goes on. */
export interface RecordedRun<Lap extends RecordedLap = RecordedLap> {
  /** Known or expected */
  startTime?: Instant;
  endTimeLTS?: Instant;
  endTimeManual?: Instant;
  NRunTiming?: number | null;
  laps?: List<Lap>;
}

/** The timing sends a lap when it is over, with 999 s if it has missed its time. */
export const isSent = (lap: RecordedLap): boolean => notNullish(lap.tLapMax) || !!seenAt(lap) || isPitIn(lap);

const isPitIn = ({ tDayPitIn, data }: RecordedLap) => !!tDayPitIn || !!data?.some((entry) => entry?.tDayPitIn);

/** Seconds, typed or timed. What a lap is planned with is no time of its own. */
export const ownLapTime = (lap: RecordedLap): number | undefined =>
  isSent(lap) || lap.NLapRunManual !== 0 ? firstLapTime(lap.tLapMax, lap.tLapManual) : undefined;

const isDriven = (lap: RecordedLap | null | undefined) =>
  !!lap && (isSent(lap) || (lap.NLapRunManual == null ? ownLapTime(lap) !== undefined : lap.NLapRunManual > 0));

/** The laps that were driven for certain. Those planned before a driven one were driven, too. */
export const drivenLaps = <Lap extends RecordedLap>(laps: List<Lap>): Lap[] =>
  present(laps?.slice(0, laps.findLastIndex(isDriven) + 1));

const hasPassed = (time: Instant, now: number) => millisecondsOf(time) <= now;

/** A start that lies ahead begins nothing yet. */
export const hasBegun = ({ startTime, laps }: RecordedRun, now = Date.now()): boolean =>
  hasPassed(startTime, now) || drivenLaps(laps).length > 0;

/** Whether a later one of a car's runs in the session has begun. */
export const isFollowed = ({ NRunTiming }: RecordedRun, runs: List<RecordedRun>, now = Date.now()): boolean =>
  !!runs?.some((one) => one && (one.NRunTiming ?? 0) > (NRunTiming ?? Number.POSITIVE_INFINITY) && hasBegun(one, now));

const inLaps: readonly string[] = ['IN', 'OUTIN'] satisfies EnumLapType[];

/** Whether the car has gone out again without having driven this one. */
export const isSkipped = (run: RecordedRun, runs: List<RecordedRun>, now = Date.now()): boolean =>
  !hasBegun(run, now) && isFollowed(run, runs, now);

/** Whether the car has come in, or gone out again for a later run (`runs` are those of the car in the session). */
export function isOver(run: RecordedRun, runs: List<RecordedRun>, now = Date.now()): boolean {
  if (hasPassed(run.endTimeLTS ?? run.endTimeManual, now)) return true;
  if (!hasBegun(run, now)) return false;
  const laps = present(run.laps);
  const driven = drivenLaps(laps);
  const last = driven.at(-1);
  const isDone = driven.length === laps.length && inLaps.includes(last?.lapType ?? '');
  return isDone || !!(last && isPitIn(last)) || isFollowed(run, runs, now);
}

/** Nobody drives in it any more: it is over, or it was skipped. */
export const isClosed = (run: RecordedRun, runs: List<RecordedRun>, now = Date.now()): boolean =>
  isOver(run, runs, now) || isFollowed(run, runs, now);

/** The laps of a run's distance: in one that began without any typed or timed lap, all that were planned. */
export function lapsOfDistance<Lap extends RecordedLap>(run: RecordedRun<Lap>, now = Date.now()): Lap[] {
  const driven = drivenLaps(run.laps);
  return driven.length || !hasBegun(run, now) ? driven : present(run.laps);
}

/**
 * The laps that take fuel, charge, energy and time: all, as long as they may still be driven. Nothing was used by a run
 * that was skipped.
 */
export const lapsOfUse = <Lap extends RecordedLap>(
  run: RecordedRun<Lap>,
  runs: List<RecordedRun>,
  now = Date.now(),
): Lap[] => (isClosed(run, runs, now) ? lapsOfDistance(run, now) : present(run.laps));

const comparableTypes: readonly string[] = [
  'ATTACK',
  'COOL',
  'PREP',
  'PUSH',
  'QUALI',
  'SHAKEDOWN',
  'SLOW',
  'TARGET',
] satisfies EnumLapType[];

/** Seconds, where the lap counts for the best one. A lap whose type nobody has set counts, too. */
export const comparableLapTime = (lap: RecordedLap | null | undefined): number | undefined =>
  lap && (!lap.lapType || comparableTypes.includes(lap.lapType)) ? ownLapTime(lap) : undefined;
