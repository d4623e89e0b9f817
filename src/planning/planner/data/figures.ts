import { sumBy } from 'es-toolkit';
import type { DriversForRunPlanVars, RunPlanRunRunSheetVars } from '../../../api/generated/types.ts';
import { hasBegun } from '../../../domain/driven-laps.ts';
import { calcRunningTimeForLapSequence } from '../../../domain/lap-sequences.ts';
import { progressOf } from '../../../domain/run-plan.ts';
import { firstLapTime } from '../../../domain/time.ts';
import { type Instant, millisecondsOf } from '../../../domain/zones.ts';
import { lapTimesOf, type MergedRunPlanRun, type RunPlan } from './run-plan.ts';

type RunSheets = readonly RunPlanRunRunSheetVars[];

/** Milliseconds; nothing for what names no instant. */
const instant = (time: Instant) => {
  const milliseconds = millisecondsOf(time);
  return Number.isNaN(milliseconds) ? undefined : milliseconds;
};
/** Seconds from one instant to another, 0 where one of them is missing. */
const between = (from: number | undefined, to: number | undefined) =>
  from === undefined || to === undefined ? 0 : (to - from) / 1000;

/** When the session is, and when the car runs in it: instants in milliseconds, lengths in seconds. */
export function buildRunPlanSessionData(
  session: RunPlan['session'] | undefined,
  runs: readonly MergedRunPlanRun[],
  runSheets: RunSheets,
  now = Date.now(),
) {
  const [sessionStart, sessionEnd] = [instant(session?.tSessionStart), instant(session?.tSessionEnd)];
  const plannedEnd = instant(runs.at(-1)?.plannedRunEnd);
  const driven = runSheets.filter((run) => hasBegun(run, now));
  // Where laps were only typed in, nobody knows when that was.
  const actualStart = driven.flatMap(({ startTime }) => instant(startTime) ?? []).at(0);
  const actualEnd = driven.flatMap(({ endTime, startTime }) => instant(endTime) ?? instant(startTime) ?? []).at(-1);
  return {
    sessionStart,
    sessionEnd,
    sessionLength: between(sessionStart, sessionEnd),
    plannedStart: sessionStart === undefined ? undefined : sessionStart + (runs[0]?.tWaitBeforeRun ?? 0) * 1000,
    plannedEnd,
    plannedSessionTimeLeft: between(plannedEnd, sessionEnd),
    actualStart,
    actualEnd,
    actualSessionTimeLeft: between(actualEnd, sessionEnd),
  };
}

/** Laps, fuel in kilograms and times in seconds, as planned and as driven. */
export function buildRunPlanSummaryData(
  plan: RunPlan | undefined,
  runs: readonly MergedRunPlanRun[],
  runSheets: RunSheets,
  now = Date.now(),
) {
  const lapTimes = lapTimesOf(plan);
  const driven = runSheets.filter((run) => hasBegun(run, now));
  const sessionEnd = instant(plan?.session?.tSessionEnd);
  const laps = driven.flatMap((run) => progressOf(run, runSheets, sessionEnd, now).laps);
  return {
    plannedTotalLaps: sumBy(runs, ({ lapSequence }) => lapSequence?.length ?? 0),
    // Unknown as soon as that of one run is
    plannedTotalFuel: runs.some(({ consumption }) => consumption === undefined)
      ? undefined
      : sumBy(runs, ({ consumption }) => consumption ?? 0),
    plannedTimeOnTrack: sumBy(runs, ({ lapSequence }) => calcRunningTimeForLapSequence(lapSequence, lapTimes) ?? 0),
    plannedTimeInGarage: sumBy(runs, (run) => (run.tGarageTurnaround ?? 0) + (run.tWaitBeforeRun ?? 0)),
    actualTotalLaps: laps.length,
    actualTotalFuel: sumBy(driven, (run) => (run.mFuelRunStart ?? 0) - (run.mFuelRunEnd ?? 0)),
    actualTimeOnTrack: sumBy(laps, ({ tLapMax, tLapManual }) => firstLapTime(tLapMax, tLapManual) ?? 0),
    actualTimeInGarage: sumBy(driven, (run) => run.tGarageTurnaround || run.tWaitBeforeRun || 0),
  };
}

interface Stint {
  laps: number;
  /** Metres */
  mileage: number;
  /** Seconds */
  time: number;
  tStart?: Date;
  tEnd?: Date;
  NRun: number | null;
}

export type Driver = DriversForRunPlanVars;

const totalsOf = (stints: readonly Stint[]) => ({
  laps: sumBy(stints, ({ laps }) => laps),
  mileage: sumBy(stints, ({ mileage }) => mileage),
  time: sumBy(stints, ({ time }) => time),
  stints: stints.length,
});

/** Who drives what, in the order of their first runs. A run that was just changed names its driver by id only. */
export function buildRunPlanDriverData(runs: readonly MergedRunPlanRun[], offered: readonly Driver[]) {
  const drivers = new Map<string, { _id: string; acronym: string; name: string | null; stints: Stint[] }>();
  for (const run of runs) {
    const { selectedDriverID: id, selectedDriver } = run;
    const driver = selectedDriver?._id === id ? selectedDriver : offered.find(({ _id }) => _id === id);
    if (!id || !driver) continue;
    const known = drivers.get(id) ?? { _id: id, acronym: driver.acronym ?? '', name: driver.name, stints: [] };
    drivers.set(id, known);
    known.stints.push({
      laps: run.lapSequence?.length ?? 0,
      mileage: run.mileage ?? 0,
      time: run.plannedDuration ?? 0,
      tStart: run.plannedRunStart,
      tEnd: run.plannedRunEnd,
      NRun: run.NRun,
    });
  }
  const all = [...drivers.values()];
  return {
    drivers: all.map((driver) => ({ ...driver, totals: totalsOf(driver.stints) })),
    totals: totalsOf(all.flatMap(({ stints }) => stints)),
  };
}
