import { comparableLapTime, hasBegun } from '../../src/domain/driven-laps.ts';
import { fuelLeft } from '../../src/domain/fuel-left.ts';
import { afterLap, consumptionOfLayout, mergeLayoutConsumptions } from '../../src/domain/lap-consumption.ts';
import { seenAt } from '../../src/domain/time-of-laps.ts';
import { type Instant, millisecondsOf } from '../../src/domain/zones.ts';
import type { ComputedFields } from '../context.ts';
import type { Change, Fields, Follower, Store, Stored } from '../store.ts';
import { draftedValues } from './drafted-values.ts';
import { timeOf } from './lap-times.ts';
import { drivenIn, runsToMeasure, takeTyped } from './run-distance.ts';
import { isSkipped, lapsUsed, runsBefore } from './runs-of-car.ts';
import { later, round, sessionTime } from './session-time.ts';
import { recordedLaps, type StoredLap } from './stored-laps.ts';

/** The run sheets whose laps this change touches: two, if it moves a lap. */
export const runSheetsOf = ({ collection, before, after }: Change): string[] =>
  collection === 'Lap' ? [before?.runSheetID, after?.runSheetID].filter(Boolean) : [];

/**
 * Keeps what follows from a run's laps and from the run before it: times, fuel, charge, energy, distance. It is stored
 * with the run sheet, so lists can filter and sort by it, and subscribers are sent a change of it like any other.
 */
export const keepRunValues =
  (store: Store): Follower =>
  (changes) => {
    for (const change of changes) takeTyped(store, change);
    const measured = new Set(changes.flatMap((change) => runsToMeasure(store, change)));
    for (const id of new Set([...measured, ...changes.flatMap((change) => touched(store, change))]))
      derive(store, id, measured.has(id));
  };

function touched(store: Store, change: Change): string[] {
  const { collection, id, before, after } = change;
  if (collection === 'Lap') return runSheetsOf(change);
  if (collection === 'RunSheet') {
    // Whether a run is over depends on those after it.
    const hasMoved = ['contestantID', 'NRunTiming', 'sessionID'].some((name) => before?.[name] !== after?.[name]);
    const earlier = hasMoved ? [before, after].flatMap((run) => (run ? runsBefore(store, run) : [])) : [];
    // The next one also reads what was typed in this one, such as the fuel that the dashboard shows.
    const next = store.where('RunSheet', 'prevRunSheetID', id);
    return [id, ...[...earlier, ...next].map(({ _id }) => _id)];
  }
  if (collection === 'Session' && before?.tSessionEnd !== after?.tSessionEnd)
    return store.where('RunSheet', 'sessionID', id).flatMap((run) => (isBeforeOther(store, run) ? run._id : []));
  if (collection !== 'Event' || before?.consumptions === after?.consumptions) return [];
  const sessions = store.where('Session', 'eventID', id);
  return sessions.flatMap((session) => store.where('RunSheet', 'sessionID', session._id).map(({ _id }) => _id));
}

/**
 * Works out one run anew and, if that moved something, the run after it. Runs may be linked in a circle. As soon as a run
 * has begun, those before it hand on other amounts, too.
 */
export function derive(store: Store, id: string, isMeasuredAnew: boolean, seen = new Set<string>()) {
  const runSheet = store.get('RunSheet', id);
  if (!runSheet || seen.has(id)) return;
  seen.add(id);
  const derived = valuesOf(store, runSheet, isMeasuredAnew);
  const hasMoved = Object.entries(derived).some(([name, value]) => runSheet[name] !== value);
  if (hasMoved) store.put('RunSheet', { ...runSheet, ...derived });
  // The times of a run go by the last one before it that wasn't skipped.
  else if (!isSkipped(store, runSheet, Date.now())) return;
  if (derived.hasBegun !== !!runSheet.hasBegun)
    for (const one of [...runsBefore(store, runSheet), runSheet]) derive(store, one._id, false);
  for (const next of store.where('RunSheet', 'prevRunSheetID', id)) derive(store, next._id, false, seen);
}

/** Runs may be linked in a circle. There the oldest is the first, or each would hand on to itself what it has left. */
function runBefore(store: Store, runSheet: Stored): Stored | undefined {
  const previous = store.get('RunSheet', runSheet.prevRunSheetID);
  const seen = new Set([runSheet._id]);
  let run = previous;
  for (; run && !seen.has(run._id); run = store.get('RunSheet', run.prevRunSheetID)) seen.add(run._id);
  const isFirst = run?._id === runSheet._id && [...seen].every((id) => id >= runSheet._id);
  return isFirst ? undefined : previous;
}

/**
 * What the run before one of this session has left. In an earlier session that is over, that is nothing of a run that
 * nobody has driven: only what somebody has typed about its fuel was done.
 */
function leftBy(store: Store, run: Stored | undefined, sessionID: string, now: number): Fields | undefined {
  if (!run || run.sessionID === sessionID || run.hasBegun) return run;
  if (!(millisecondsOf(endOfSession(store, run)) <= now)) return run;
  const before = leftBy(store, runBefore(store, run), sessionID, now);
  const { mFuelRunStart, rSOCRunStart, rEnergyRunStart } = atStart({ ...run, ...draftedValues(run) }, before);
  return { mFuelRunEnd: mFuelRunStart, rSOCRunEnd: rSOCRunStart, rEnergyRunEnd: rEnergyRunStart };
}

/** Whether the car goes on from this run in another session. */
function isBeforeOther(store: Store, { nextRunSheetID, sessionID }: Stored): boolean {
  const next = store.get('RunSheet', nextRunSheetID);
  return !!next && next.sessionID !== sessionID;
}

const endOfSession = (store: Store, { sessionID }: Stored): Instant => store.get('Session', sessionID)?.tSessionEnd;

/** What follows from other values. The rest of a run sheet was typed or drafted. */
export function valuesOf(store: Store, runSheet: Stored, isMeasuredAnew = false): Fields {
  const now = Date.now();
  const laps = recordedLaps(store, runSheet._id);
  const startTime = runSheet.startTimeLTS ?? runSheet.startTimeManual ?? laps[0]?.tDayPitOut;
  const run = { ...runSheet, startTime };
  const used = lapsUsed(store, run, now);
  const endTime = runSheet.endTimeLTS ?? runSheet.endTimeManual ?? endByLaps(startTime, used);
  const previous = runBefore(store, runSheet);
  const event = store.get('Event', store.get('Session', runSheet.sessionID)?.eventID);
  const times = laps.flatMap((lap) => comparableLapTime(lap) ?? []);
  // What was only drafted for a run that was skipped was never filled in.
  const filled = isSkipped(store, run, now) ? { ...runSheet, ...draftedValues(runSheet) } : runSheet;
  const start = atStart(filled, leftBy(store, previous, runSheet.sessionID, now));
  return {
    lapCount: laps.length,
    fastestLap: times.length ? Math.min(...times) : undefined,
    startTime,
    endTime,
    hasBegun: hasBegun({ ...run, laps }, now),
    changesAt: nextChange(store, run, now),
    ...drivenIn(store, run, isMeasuredAnew),
    ...sessionTime(store, { ...run, endTime }, previous, used, now),
    ...start,
    ...atEnd(start, used, event, runSheet),
  };
}

/** When a start or an end that lies ahead will have come, in milliseconds. The next session goes on from the last run. */
function nextChange(store: Store, run: Stored, now: number): number | undefined {
  const { startTime, endTimeLTS, endTimeManual } = run;
  const sessionEnd = isBeforeOther(store, run) ? endOfSession(store, run) : undefined;
  const ahead = [startTime, endTimeLTS ?? endTimeManual, sessionEnd].map(millisecondsOf).filter((time) => time > now);
  return ahead.length ? Math.min(...ahead) : undefined;
}

const atStart = (runSheet: Stored, previous: Fields | undefined) => ({
  mFuelRunStart: fuelAtStart(runSheet, previous),
  rSOCRunStart: runSheet.rSOCAdded ?? previous?.rSOCRunEnd,
  rEnergyRunStart: runSheet.rEnergyAdded ?? previous?.rEnergyRunEnd ?? runSheet.rEnergyRunStart,
});

function fuelAtStart(runSheet: Stored, previous: Fields | undefined): number | undefined {
  const { mFuelAdded, mFuelDrainedMainTank, mFuelDrainedCatchTank, mFuelUsedPreRun, fuelDrainedBeforeRun } = runSheet;
  const left = fuelDrainedBeforeRun ? 0 : fuelLeft(previous);
  const known = [left, mFuelAdded, mFuelDrainedMainTank, mFuelDrainedCatchTank, mFuelUsedPreRun];
  if (known.every((value) => value == null)) return undefined;
  const drained = fuelDrainedBeforeRun ? 0 : (mFuelDrainedMainTank ?? 0) + (mFuelDrainedCatchTank ?? 0);
  return round((left ?? 0) + (mFuelAdded ?? 0) - drained - (mFuelUsedPreRun ?? 0));
}

/** An amount that nobody knows stays unknown, until somebody types it for the end of a lap. */
function atEnd(start: Fields, laps: Fields[], event: Fields | undefined, runSheet: Fields) {
  const consumptions = mergeLayoutConsumptions(event, runSheet);
  let left = {
    fuel: start.mFuelRunStart ?? Number.NaN,
    charge: start.rSOCRunStart ?? Number.NaN,
    energy: start.rEnergyRunStart ?? Number.NaN,
  };
  for (const lap of laps) left = afterLap(left, lap, consumptionOfLayout(consumptions, lap.trackLayoutID));
  const known = (amount: number) => (Number.isNaN(amount) ? undefined : round(amount));
  return { mFuelRunEnd: known(left.fuel), rSOCRunEnd: known(left.charge), rEnergyRunEnd: known(left.energy) };
}

/** The last lap that a service saw in time, and the laps after it. */
function endByLaps(startTime: string | undefined, laps: StoredLap[]): string | undefined {
  let after = 0;
  for (const lap of laps.toReversed()) {
    const seen = seenAt(lap);
    if (seen) return later(seen, after);
    after += timeOf(lap) ?? 0;
  }
  return startTime && laps.length ? later(startTime, after) : undefined;
}

export const fields: ComputedFields = {
  'WeatherData.DAir': (weather) => airDensity(weather) ?? weather.DAir,
};

/** kg/m³ from kelvin, pascal and a share: dry air and vapour by their gas constants, the vapour's pressure by Magnus. */
function airDensity({ TAir, pAmbient, rHumidity }: Fields): number | undefined {
  if (!TAir || !pAmbient) return undefined;
  const celsius = TAir - 273.15;
  const vapour = (rHumidity ?? 0) * 611.2 * Math.exp((17.62 * celsius) / (243.12 + celsius));
  return round((pAmbient - vapour) / (287.058 * TAir) + vapour / (461.495 * TAir));
}
