import { omit } from 'es-toolkit';
import { hasBegun } from '../../src/domain/driven-laps.ts';
import { expectedLapTimes, type LapTypeValues } from '../../src/domain/lap-sequences.ts';
import type { Context } from '../context.ts';
import { perCorner } from '../corners.ts';
import { inOrder } from '../list.ts';
import { mayEditRunSheet } from '../rights.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { find, remove, update } from '../write.ts';
import { draftedValues, hasValue } from './drafted-values.ts';
import { appendLaps, lapsOf, numberLaps } from './laps.ts';
import { orderRuns } from './order-runs.ts';
import { operations as runSheetOperations, startRun } from './run-sheets.ts';
import { valuesOf } from './run-values.ts';
import { isSkipped, runsBeside } from './runs-of-car.ts';
import { recordedLaps } from './stored-laps.ts';

/**
 * Writes a plan into the run sheets of its car and session, and links each planned run with its own. Runs that have begun
 * stay as they are. `runSheetIDs` are those that the person has agreed to overwrite.
 */
export function draftPlan(context: Context, plan: Stored, runSheetIDs: readonly string[]): Stored {
  const { store } = context;
  const { runs = [], contestantID, sessionID } = plan;
  const event: Fields | undefined = store.get('Event', store.get('Session', sessionID)?.eventID);
  const lapTimes = expectedLapTimes(plan.tLapExpected, event);
  const own = inOrder(runsBeside(store, plan), 'NRunTiming');
  const isGiven = ({ _id }: Stored) => runSheetIDs.includes(_id);
  const teamID = own[0]?.teamID ?? store.get('Contestant', contestantID)?.teamID;
  const begun = new Set(own.filter((runSheet) => isUnderWay(store, runSheet)).map(({ _id }) => _id));
  const planned = store.where('RunPlan', 'sessionID', sessionID).flatMap((one): Stored[] => one.runs ?? []);
  /** An earlier draft has written it for a run that no plan has any more. */
  const isLeft = ({ _id, drafted }: Stored) => drafted && !planned.some(({ runSheetID }) => runSheetID === _id);

  const pairs = pair(runs, own, isGiven, begun, isLeft).map(([run, known]): [Stored, Stored] => [
    run,
    known ?? startRun(context, { contestantID, sessionID, teamID }),
  ]);
  const inPlan = pairs.map(([, { _id }]) => _id);
  const others = own.filter(({ _id }) => !inPlan.includes(_id) && !begun.has(_id));
  const empty = others.filter(
    (one) => isLeft(one) && isGiven(one) && mayOverwrite(context, one) && isEmpty(store, one),
  );
  for (const { _id } of empty) runSheetOperations.removeRunSheet({ _id }, context);
  const staying = others.filter((one) => !empty.includes(one)).map(({ _id }) => _id);
  orderRuns(context, plan, [...inPlan, ...staying], begun);
  for (const [run, runSheet] of pairs) {
    // Somebody may have added one since the page asked whether to overwrite them.
    const mayChange = !own.includes(runSheet) || isGiven(runSheet);
    if (!begun.has(runSheet._id) && mayChange) draft(context, run, runSheet, lapTimes);
  }
  const linked = pairs.map(([run, { _id: runSheetID }]) => ({ ...run, runSheetID }));
  return update(context, 'RunPlan', plan._id, { runs: linked });
}

/**
 * A lap without a time was driven, too, where somebody has added it. Runs that don't know since when they count are older
 * than the mark of planned laps: there only a time tells.
 */
function isUnderWay(store: Store, run: Stored): boolean {
  const laps = recordedLaps(store, run._id);
  const told = laps.map((lap) => (lap.draft ? lap : { ...lap, NLapRunManual: null }));
  return hasBegun({ ...run, laps: run.countsFrom ? laps : told });
}

/**
 * Each planned run with its run sheet: the one that it is linked to, else the next that no run is linked to, else none.
 * A copy of a run has the same link, and leaves the run sheet to the older one.
 *
 * As soon as the plan is linked, a run sheet that another run has left is not for one that was planned later. And a run
 * without a link that has begun is one that nobody had planned, unless it stands before one of the plan that has begun,
 * just as the planned run does.
 */
function pair(
  runs: Stored[],
  runSheets: Stored[],
  isGiven: (runSheet: Stored) => boolean,
  begun: Set<string>,
  isLeft: (runSheet: Stored) => boolean,
) {
  const byAge = inOrder(runs, '_id');
  const ownerOf = (runSheetID: string) => byAge.find((run) => run.runSheetID === runSheetID);
  const free = new Set(runSheets.filter((runSheet) => isGiven(runSheet) && !ownerOf(runSheet._id)));
  const links = runs.map((run) => runSheets.find(({ _id }) => _id === run.runSheetID && ownerOf(_id) === run));
  const isLinked = links.some(Boolean);
  let last = -1;
  return runs.map((run, index): [Stored, Stored | undefined] => {
    const next = links.slice(index).find((runSheet) => runSheet && begun.has(runSheet._id));
    const isBeforeNext = (one: Stored) => !!next && runSheets.indexOf(one) < runSheets.indexOf(next);
    const isOffered = (one: Stored) =>
      !isLinked || (begun.has(one._id) ? isBeforeNext(one) : !isLeft(one) || run._id < one._id);
    const runSheet = links[index] ?? [...free].find((one) => runSheets.indexOf(one) > last && isOffered(one));
    if (runSheet) {
      free.delete(runSheet);
      last = runSheets.indexOf(runSheet);
    }
    return [run, runSheet];
  });
}

const mayOverwrite = (context: Context, runSheet: Stored) => !runSheet.isLocked && mayEditRunSheet(context, runSheet);

/**
 * Writes what is planned into a run sheet. What the plan leaves open stays as it is, unless an earlier draft had written
 * it: fuel that is planned no more must not stand in the run sheet.
 */
function draft(context: Context, run: Stored, runSheet: Stored, lapTimes: LapTypeValues) {
  if (!mayOverwrite(context, runSheet)) throw new Error(`You may not edit run ${runSheet.NRunTiming}`);
  const drafted = omit(runSheetOf(run), fuelDone(context, runSheet));
  update(context, 'RunSheet', runSheet._id, { ...draftedValues(runSheet), ...drafted, drafted });
  const laps = inOrder<Fields>(run.lapSequence ?? [], 'NLap').map(({ lapType = null }) => {
    // Those that come take as long as the plan says.
    const planned = { lapType, tLapManual: lapTimes[lapType as keyof LapTypeValues] ?? null };
    return { ...planned, draft: planned };
  });
  draftLaps(context, runSheet._id, laps);
}

/**
 * What somebody typed about the fuel of a run that the car has left out was done all the same, and the runs that it has
 * driven since go on from it: no plan takes that back.
 */
function fuelDone(context: Context, { _id }: Stored): string[] {
  // The plan may have moved it behind them a moment ago.
  const runSheet = find(context, 'RunSheet', _id);
  if (!isSkipped(context.store, runSheet, Date.now())) return [];
  const typed: Fields = { ...runSheet, ...draftedValues(runSheet) };
  return ['fuelDrainedBeforeRun', 'mFuelAdded'].filter((name) => hasValue(typed[name]));
}

/** What somebody typed into a lap stays with the lap of that number. */
function draftLaps(context: Context, runSheetID: string, drafted: readonly Fields[]) {
  const laps = lapsOf(context, runSheetID);
  for (const [index, lap] of laps.entries()) {
    if (drafted[index]) update(context, 'Lap', lap._id, drafted[index]);
    // Laps that were drafted in the run sheet itself give way only to planned ones.
    else if (!hasTyped(lap) && (drafted.length || lap.draft?.lapType !== undefined)) remove(context, 'Lap', lap._id);
  }
  appendLaps(context, runSheetID, drafted.slice(laps.length));
  numberLaps(context, runSheetID);
}

/** Whether somebody has put anything into a lap since it was drafted. */
function hasTyped({ _id, runSheetID, NLapRun, trackLayoutID, tLapManual, lapType, draft, ...rest }: Stored): boolean {
  return hasValue(rest) || (draft?.lapType !== undefined && draft.lapType !== (lapType ?? null));
}

/** What a run sheet has from the start, whoever writes in it. */
const OWN = `_id contestantID createdAt drafted lastModifiedByID nextRunSheetID NRun NRunTiming prevRunSheetID sessionID
  teamID updatedAt`.split(/\s+/);

/** Nobody has put anything into this run sheet since it was drafted. */
function isEmpty(store: Store, runSheet: Stored): boolean {
  const left = { ...runSheet, ...draftedValues(runSheet) };
  const tyres = perCorner('tyre', (corner) => omit(left[`tyre${corner}`] ?? {}, ['mileagePreRun']));
  const isNamed = ['CarSetup', 'IssueQuery', 'Job', 'SimResult', 'TyreWear'].some(
    (collection) => store.where(collection, 'runSheetID', runSheet._id).length,
  );
  const laps = store.where('Lap', 'runSheetID', runSheet._id);
  return (
    !isNamed &&
    !hasValue(omit({ ...left, ...tyres }, [...OWN, ...Object.keys(valuesOf(store, runSheet))])) &&
    laps.every((lap) => lap.draft?.lapType !== undefined && !hasTyped(lap))
  );
}

/** What a planned run says about its run sheet. */
function runSheetOf(run: Stored): Fields {
  const said = {
    driverID: run.selectedDriverID,
    fuelDrainedBeforeRun: run.fuelDrainedBeforeRun,
    mFuelAdded: run.mFuelRefuel,
    runDescription: run.description,
    tRefuel: run.tFuelRefuel,
    tWaitBeforeRun: run.tWaitBeforeRun,
    tyreSetID: run.tyreSetID,
    ...perCorner('tyre', (corner) => run[`tyre${corner}ID`] && { tyreID: run[`tyre${corner}ID`] }),
  };
  return Object.fromEntries(Object.entries(said).filter(([, value]) => value != null));
}
