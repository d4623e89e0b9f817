import { maxBy, minBy, partition, sortBy } from 'es-toolkit';
import { corners } from './corners.ts';
import {
  drivenLaps,
  hasBegun,
  isOver,
  isSent,
  isSkipped,
  lapsOfDistance,
  type RecordedLap,
  type RecordedRun,
} from './driven-laps.ts';
import { type FuelledRun, fuelBefore, fuelLeft, type HandledFuel } from './fuel-left.ts';
import { notNullish, present } from './guards.ts';
import type { TrackLengths } from './lap-length.ts';
import {
  calcRunningTimeForLapSequence,
  getMileageFromLapSequence,
  type LapSequence,
  type LapTypeValues,
  sumOverLaps,
} from './lap-sequences.ts';
import { firstLapTime } from './time.ts';
import { type Instant, millisecondsOf } from './zones.ts';

type ID = string | null;
type List<T> = readonly (T | null)[] | null;

type PlannedRun = {
  _id?: ID;
  NRun?: number | null;
  runSheetID?: ID;
  /** seconds */
  tWaitBeforeRun?: number | null;
  /** kilograms */
  mFuelRefuel?: number | null;
  fuelDrainedBeforeRun?: boolean | null;
  lapSequence?: LapSequence;
  tyreSetID?: ID;
  tyreSet?: { tyreIDFL?: ID; tyreIDFR?: ID; tyreIDRL?: ID; tyreIDRR?: ID } | null;
};
type Tyre = { tyreID?: ID } | null;
type DrivenRun = RecordedRun &
  FuelledRun &
  HandledFuel & {
    _id?: ID;
    prevRunSheetID?: ID;
    /** Known or expected */
    endTime?: Instant;
    tyreFL?: Tyre;
    tyreFR?: Tyre;
    tyreRL?: Tyre;
    tyreRR?: Tyre;
    tyreSet?: { _id?: ID } | null;
  };
type RunPlan<R extends PlannedRun> = {
  session?: {
    _id?: ID;
    tSessionStart?: Instant;
    tSessionEnd?: Instant;
    event?: { trackLayouts?: List<TrackLengths> } | null;
  } | null;
  runs?: List<R>;
};
/** Metres on each tyre set, at the start of a session as planned and around each run as driven. */
type TyreSetMileages = List<{
  tyreSetID?: ID;
  sessions?: List<{
    sessionID?: ID;
    plannedStartMileage?: number | null;
    runs?: List<{ runSheetID?: ID; startMileage?: number | null; endMileage?: number | null }>;
  }>;
}>;

export const getTyreSetMileage = (mileages: readonly (number | null | undefined)[]) =>
  mileages.reduce<number>((largest, mileage) => Math.max(largest, mileage ?? 0), 0);

type Maybe = number | undefined;
/** What is worked out from a missing figure is missing too. */
const plus = (a: Maybe, b: Maybe) => (a === undefined || b === undefined ? undefined : a + b);
const minus = (a: Maybe, b: Maybe) => (a === undefined || b === undefined ? undefined : a - b);
const toDate = (milliseconds: Maybe) => (milliseconds === undefined ? undefined : new Date(milliseconds));
const inMilliseconds = (seconds: Maybe) => (seconds === undefined ? undefined : seconds * 1000);
const inSeconds = (milliseconds: Maybe) => (milliseconds === undefined ? undefined : milliseconds / 1000);
const instant = (time: Instant): Maybe => {
  const milliseconds = millisecondsOf(time);
  return Number.isNaN(milliseconds) ? undefined : milliseconds;
};

function usedTyreSet(run: PlannedRun, driven: DrivenRun | undefined): ID | undefined {
  if (driven?.tyreSet) return driven.tyreSet._id;
  const fitted = corners.map((corner) => driven?.[`tyre${corner}`]?.tyreID).filter(notNullish);
  const isPlannedSetFitted = corners.some((corner) => fitted.includes(run.tyreSet?.[`tyreID${corner}`] ?? ''));
  return isPlannedSetFitted ? run.tyreSetID : undefined;
}

/**
 * Whether a run is over, and the laps that are behind the car: while it goes on without a typed or timed lap, all of them
 * are still to come. After the session (`sessionEnd`, in milliseconds) nothing goes on.
 */
export function progressOf(
  run: RecordedRun,
  runSheets: List<RecordedRun> | undefined,
  sessionEnd: Maybe,
  now: number,
): { isDone: boolean; laps: RecordedLap[] } {
  const isLate = now > (sessionEnd ?? now) && hasBegun(run, now);
  const isDone = isLate || isOver(run, runSheets, now);
  return { isDone, laps: isDone ? lapsOfDistance(run, now) : drivenLaps(run.laps) };
}

/** The metres that each tyre set will have before and after each run, when all runs go to plan. */
function projectTyres(mileages: TyreSetMileages, sessionID: ID | undefined) {
  const sets = (mileages ?? []).filter(notNullish).map(({ tyreSetID, sessions }) => {
    const start = sessions?.find((session) => session?.sessionID === sessionID)?.plannedStartMileage ?? 0;
    return { tyreSetID, runs: new Map([[1, { before: start, after: start }]]) };
  });
  return (run: PlannedRun, number: number, mileage: number) => {
    for (const { tyreSetID, runs } of sets) {
      const entry = runs.get(number);
      if (entry && run.tyreSetID && tyreSetID === run.tyreSetID) entry.after += mileage;
      const after = entry?.after ?? 0;
      if (!runs.has(number + 1)) runs.set(number + 1, { before: after, after });
    }
    const own = run.tyreSetID ? sets.find((set) => set.tyreSetID === run.tyreSetID)?.runs.get(number) : undefined;
    return { plannedTyreMileageRunStart: own?.before ?? 0, plannedTyreMileageRunEnd: own?.after ?? 0 };
  };
}

const numberOf = (run: DrivenRun) => run.NRunTiming ?? 0;

/**
 * The kilograms before and after each run: by its run sheet once the car has gone out in it or left it out, until then as
 * planned. `runBefore` is the car's last one before the session.
 */
function projectFuel(runSheets: List<DrivenRun> | undefined, runBefore: FuelledRun | undefined, now: number) {
  const all = present(runSheets);
  // Fuel may have been filled into a run that nobody drove until its session was over: the first run sheet knows of it.
  const first = all.some((run) => hasBegun(run, now)) ? undefined : minBy(all, numberOf);
  const known = first?.prevRunSheetID ? fuelBefore(first) : undefined;
  const left: { behind: Maybe; ahead?: Maybe } = { behind: known ?? fuelLeft(runBefore) ?? 0 };
  const leftAfter = (runs: DrivenRun[]) => fuelLeft(maxBy(runs, numberOf)) ?? left.behind;
  return (run: PlannedRun, past: DrivenRun | undefined, consumption: Maybe) => {
    // The car goes on from what it has driven last, also where nobody had planned that.
    if (past) left.behind = leftAfter(all.filter((one) => numberOf(one) < numberOf(past)));
    else if (!('ahead' in left)) left.ahead = leftAfter(all.filter((one) => hasBegun(one, now)));
    const side = past ? 'behind' : 'ahead';
    const before = left[side];
    const refuel = run.mFuelRefuel ?? 0;
    const mFuelRunStart = past?.mFuelRunStart ?? (run.fuelDrainedBeforeRun ? refuel : plus(before, refuel));
    const mFuelRunEnd = fuelLeft(past) ?? minus(mFuelRunStart, consumption);
    left[side] = mFuelRunEnd;
    return { mFuelRunStart, mFuelRunEnd, mFuelChange: minus(mFuelRunStart, before) };
  };
}

/**
 * Tells whether the car has gone out for a later planned run, so that one without a run sheet was left out: a draft would
 * give it a number before that run. Where none is free there, it is still to come.
 */
function findPassed(plannedRuns: readonly PlannedRun[], runSheets: readonly DrivenRun[], now: number) {
  const taken = new Set(runSheets.map(({ NRunTiming }) => NRunTiming));
  const begun = new Map(runSheets.filter((run) => hasBegun(run, now)).map(({ _id, NRunTiming }) => [_id, NRunTiming]));
  return (index: number, expectedNumber: number) => {
    const next = plannedRuns.slice(index + 1).find(({ runSheetID }) => runSheetID && begun.has(runSheetID));
    let number = expectedNumber;
    while (taken.has(number)) number++;
    return !!next && number < (begun.get(next.runSheetID) ?? 0);
  };
}

/**
 * When each planned run starts and ends, what it burns and what its tyres will have run: as planned, and as it turns out
 * from the run sheets that the session already holds. `now` (milliseconds) moves what is still to come. `runBefore`
 * is the car's last one before the session.
 */
export function calculateRunPlanRuns<R extends PlannedRun, D extends DrivenRun = DrivenRun>(
  { session, runs }: RunPlan<R>,
  lapTimes: LapTypeValues | null | undefined,
  fuelPerLap: LapTypeValues | null | undefined,
  tyreMileages: TyreSetMileages | undefined,
  runSheets: List<D> | undefined,
  now = Date.now(),
  runBefore?: FuelledRun,
) {
  const sessionEnd = instant(session?.tSessionEnd) ?? now;
  // After the session nothing comes any more.
  const clock = Math.min(now, sessionEnd);
  /** Not before this number of seconds from now */
  const notPast = (time: Maybe, seconds: Maybe = 0) =>
    time === undefined ? undefined : Math.max(time, clock + seconds * 1000);
  const layout = session?.event?.trackLayouts?.[0];
  const tyresAfter = projectTyres(tyreMileages ?? null, session?._id);
  const fuelOf = projectFuel(runSheets, runBefore, now);
  let planned: Maybe = instant(session?.tSessionStart) ?? now;
  let expectedNumber = 1;
  const plannedRuns = present(runs);
  const linked = new Set(plannedRuns.map((run) => run.runSheetID));
  const isPassed = findPassed(plannedRuns, present(runSheets), now);

  const matched = plannedRuns.map((run, index) => {
    const driven =
      runSheets?.find((sheet) =>
        run.runSheetID
          ? sheet?._id === run.runSheetID
          : sheet?.NRunTiming === expectedNumber && !linked.has(sheet?._id),
      ) ?? undefined;
    const isWithoutSheet = !driven && isPassed(index, expectedNumber);
    expectedNumber = (driven?.NRunTiming ?? expectedNumber) + 1;
    const { isDone, laps } = driven ? progressOf(driven, runSheets, sessionEnd, now) : { isDone: false, laps: [] };
    const isBegun = !!driven && (isDone || hasBegun(driven, now));
    const isLeftOut = isWithoutSheet || (!!driven && !isBegun && isSkipped(driven, runSheets, now));
    return { run, driven, isDone, laps, isBegun, isLeftOut };
  });

  /** How a run turns out if the one before it ends at `before`. */
  function resolve({ run, driven, isDone, laps, isBegun, isLeftOut }: (typeof matched)[number], before: Maybe) {
    const drivenTime = laps.reduce((sum, lap) => sum + (firstLapTime(lap.tLapMax, lap.tLapManual) ?? 0), 0);
    const lapsToDrive = isDone || isLeftOut ? [] : run.lapSequence?.slice(laps.length);
    const lapTime = plus(drivenTime, calcRunningTimeForLapSequence(lapsToDrive, lapTimes));
    const knownEnd = isDone ? instant(driven?.endTime) : undefined;
    // The end of a run tells as well when it started.
    const startByEnd = minus(knownEnd, inMilliseconds(lapTime));
    const expectedStart = isLeftOut ? undefined : (startByEnd ?? plus(before, (run.tWaitBeforeRun ?? 0) * 1000));
    const start = instant(driven?.startTime) ?? (isBegun ? expectedStart : notPast(expectedStart));
    const expectedEnd = plus(start, inMilliseconds(lapTime));
    // The timing sends laps at once: those after the one that is under way are all ahead. Typed ones often come later.
    const lapsAhead = laps.some(isSent) ? lapsToDrive?.slice(1) : [];
    const timeAhead = calcRunningTimeForLapSequence(lapsAhead, lapTimes);
    const end = isDone ? (knownEnd ?? expectedEnd) : notPast(expectedEnd, timeAhead);
    // Longer than its laps where the car stands, or comes late.
    return { start, end, duration: inSeconds(minus(end, start)) ?? lapTime };
  }

  // What comes follows the car's last run, wherever that stands in the plan, and also where nobody had planned it.
  const [behind, ahead] = partition(matched, ({ isBegun }) => isBegun);
  const last = maxBy(
    present(runSheets).filter((run) => hasBegun(run, now)),
    numberOf,
  );
  const unplanned = behind.some(({ driven }) => driven === last) ? undefined : last;
  const resolvedRuns = new Map<(typeof matched)[number], ReturnType<typeof resolve>>();
  let resolved: Maybe;
  for (const one of [...sortBy(behind, [({ driven }) => driven && numberOf(driven)]), ...ahead]) {
    if (one === ahead[0]) resolved = instant(unplanned?.endTime) ?? resolved;
    const times = resolve(one, resolved);
    resolvedRuns.set(one, times);
    if (!one.isLeftOut) resolved = times.end;
  }

  return matched.map((one) => {
    const { run, driven, laps, isBegun, isLeftOut } = one;
    const consumption = sumOverLaps(run.lapSequence, (type) => (type && fuelPerLap?.[type]) ?? fuelPerLap?.PUSH);

    const plannedDuration = calcRunningTimeForLapSequence(run.lapSequence, lapTimes);
    const plannedStart = plus(planned, (run.tWaitBeforeRun ?? 0) * 1000);
    const plannedEnd = plus(plannedStart, inMilliseconds(plannedDuration));
    planned = plannedEnd;
    const plannedSessionTimeLeft = inSeconds(minus(sessionEnd, plannedEnd));

    const { start: resolvedStart, end: resolvedEnd, duration: resolvedDuration } = resolvedRuns.get(one) ?? {};
    const resolvedSessionTimeLeft = inSeconds(minus(sessionEnd, resolvedEnd));

    const mileage = getMileageFromLapSequence(run.lapSequence, layout);
    const tyreSetID = usedTyreSet(run, driven);
    const actualTyres = tyreSetID
      ? tyreMileages
          ?.find((set) => set?.tyreSetID === tyreSetID)
          ?.sessions?.find((one) => one?.sessionID === session?._id)
          ?.runs?.find((one) => one?.runSheetID === driven?._id)
      : undefined;

    const isLate = (time: Maybe) => time !== undefined && time > sessionEnd;
    return {
      ...run,
      plannedRunStart: toDate(plannedStart),
      plannedRunEnd: toDate(plannedEnd),
      plannedDuration,
      plannedSessionTimeLeft,
      resolvedRunSheet: driven,
      drivenLapCount: laps.length,
      resolvedRunStart: toDate(resolvedStart),
      resolvedRunEnd: toDate(resolvedEnd),
      resolvedDuration,
      resolvedSessionTimeLeft,
      // Kept free for times that the car itself will report.
      actualDuration: undefined,
      actualRunStart: undefined,
      actualRunEnd: undefined,
      actualSessionTimeLeft: undefined,
      consumption,
      // What was planned for a run that was left out was never filled in.
      ...(isLeftOut ? fuelOf({}, driven ?? {}, 0) : fuelOf(run, isBegun ? driven : undefined, consumption)),
      mileage,
      ...tyresAfter(run, run.NRun ?? 1, mileage ?? 0),
      actualTyreMileageRunStart: actualTyres?.startMileage ?? 0,
      actualTyreMileageRunEnd: actualTyres?.endMileage ?? 0,
      warning: {
        plannedRunStart: isLate(plannedStart),
        plannedRunEnd: isLate(plannedEnd),
        plannedDuration: false,
        plannedSessionTimeLeft: (plannedSessionTimeLeft ?? 0) < 0,
        resolvedRunStart: isLate(resolvedStart),
        resolvedRunEnd: isLate(resolvedEnd),
        resolvedDuration: false,
        resolvedSessionTimeLeft: (resolvedSessionTimeLeft ?? 0) < 0,
      },
    };
  });
}
