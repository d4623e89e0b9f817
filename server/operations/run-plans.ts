import type { Context, Operations } from '../context.ts';
import { perCorner } from '../corners.ts';
import { inOrder } from '../list.ts';
import { mayEditRunSheet } from '../rights.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, newId, remove, update } from '../write.ts';
import { copyOf } from './copies.ts';
import { draftOf, hasOwnTime } from './driven-laps.ts';
import { appendLaps, lapsOf } from './laps.ts';
import { startRun } from './run-sheets.ts';

/** The runs stand in their plan, numbered from 1 in their order. */
export const operations: Operations = {
  addRunToRunPlan: ({ runPlanID, runs }, context) =>
    change(context, runPlanID, (before) => [
      ...before,
      ...runs.map(({ _id, ...run }: Fields) => ({ _id: newId(), ...run })),
    ]),

  insertRunInRunPlan: ({ runPlanID, run, NRun }, context) =>
    change(context, runPlanID, (runs) => runs.toSpliced(NRun - 1, 0, { ...run, _id: newId() })),

  updateRunInRunPlan({ runPlanID, NRun, updatedFields }, context) {
    // Whoever chose a set without a connection may be late.
    if (updatedFields.tyreSetID) find(context, 'TyreSet', updatedFields.tyreSetID);
    const { runSheetID } = updatedFields;
    const changed = (run: Fields) => {
      if (run.NRun === NRun) return { ...run, ...updatedFields };
      // What was driven for this run wasn't driven for the one that was linked with it until now.
      return runSheetID && run.runSheetID === runSheetID ? { ...run, runSheetID: null } : run;
    };
    return change(context, runPlanID, (runs) => runs.map(changed), NRun);
  },

  removeRunFromRunPlan: ({ runPlanID, NRun }, context) =>
    change(context, runPlanID, (runs) => runs.filter((run) => run.NRun !== NRun), NRun),

  reorderRunPlanRuns({ runPlanID, newNRunOrder }, context) {
    return change(context, runPlanID, (runs) => {
      const ordered = (newNRunOrder ?? []).flatMap((NRun: number) => runs.find((run) => run.NRun === NRun) ?? []);
      if (new Set(ordered).size !== runs.length) throw new Error('The new order must name each run once');
      return ordered;
    });
  },

  cloneRunPlan({ runPlanID, contestantID, sessionID }, context) {
    const source = find(context, 'RunPlan', runPlanID);
    const isSameCar = source.contestantID === contestantID;
    const copy = copyOf('RunPlan', source, 'run', ...(isSameCar ? ['car' as const] : []));
    const there = { ...fitInto(context, copy, source.sessionID, sessionID), contestantID, sessionID };
    return create(context, 'RunPlan', there);
  },

  draftRunSheets({ runPlanID, runSheetIDS }, context) {
    const { runs = [], contestantID, sessionID } = find(context, 'RunPlan', runPlanID);
    const own = inOrder(context.store.where('RunSheet', 'sessionID', sessionID), 'NRunTiming').filter(
      (runSheet) => runSheet.contestantID === contestantID,
    );
    const isGiven = ({ _id }: Stored) => !!runSheetIDS?.includes(_id);
    const teamID = own[0]?.teamID ?? context.store.get('Contestant', contestantID)?.teamID;
    const driven = new Set(own.filter((runSheet) => wasDriven(context, runSheet)));
    const linked = pair(runs, own, isGiven, driven).map(([run, known]) => {
      const runSheet = known ?? startRun(context, { contestantID, sessionID, teamID });
      // Somebody may have added one since the page asked whether to overwrite them.
      if (!known || isGiven(known)) draft(context, run, runSheet);
      return { ...run, runSheetID: runSheet._id };
    });
    return update(context, 'RunPlan', runPlanID, { runs: linked });
  },
};

/** Another event may know other drivers and tyres, and another track takes other times and more or less fuel. */
function fitInto(context: Context, plan: Fields, fromSessionID: string, sessionID: string): Fields {
  const eventOf = (id: string) => context.store.get('Event', context.store.get('Session', id)?.eventID);
  const [from, to] = [eventOf(fromSessionID), eventOf(sessionID)];
  if (from?._id === to?._id) return plan;
  const entries: Fields[] = to?.contestants ?? [];
  const isThere = (list: string, id: string) => entries.some((entry) => entry[list]?.includes(id));
  const runs = (plan.runs ?? []).map((run: Fields) => {
    const { selectedDriverID, tyreSetID, tyreFLID, tyreFRID, tyreRLID, tyreRRID, ...rest } = run;
    return {
      ...rest,
      ...(isThere('driverIDs', selectedDriverID) && { selectedDriverID }),
      ...(isThere('tyreSetIDs', tyreSetID) && { tyreSetID, tyreFLID, tyreFRID, tyreRLID, tyreRRID }),
    };
  });
  const { fuelRequired, tLapExpected, trackLayoutID, ...rest } = plan;
  return { ...rest, runs, ...(from?.trackID === to?.trackID && { fuelRequired, tLapExpected, trackLayoutID }) };
}

/**
 * Each planned run with its run sheet: the one that it is linked to, else the next that no run is linked to, else none.
 * A copy of a run has the same link, and leaves the run sheet to the older one.
 *
 * As soon as the plan is linked, a driven run without a link is one that nobody had planned, unless it stands before a
 * driven one of the plan, just as the planned run does.
 */
function pair(runs: Stored[], runSheets: Stored[], isGiven: (runSheet: Stored) => boolean, driven: Set<Stored>) {
  const byAge = inOrder(runs, '_id');
  const ownerOf = (runSheetID: string) => byAge.find((run) => run.runSheetID === runSheetID);
  const free = runSheets.filter((runSheet) => isGiven(runSheet) && !ownerOf(runSheet._id));
  const links = runs.map((run) => runSheets.find(({ _id }) => _id === run.runSheetID && ownerOf(_id) === run));
  const isLinked = links.some(Boolean);
  let last = -1;
  return runs.map((run, index): [Stored, Stored | undefined] => {
    const next = links.slice(index).find((runSheet) => runSheet && driven.has(runSheet));
    const isOffered = (one: Stored) =>
      !isLinked || !driven.has(one) || (next && runSheets.indexOf(one) < runSheets.indexOf(next));
    const runSheet = links[index] ?? free.find((one) => runSheets.indexOf(one) > last && isOffered(one));
    if (runSheet) last = runSheets.indexOf(runSheet);
    return [run, runSheet];
  });
}

/** The car may be on its first lap. A run sheet without laps may have got its start ahead of it. */
function wasDriven(context: Context, { _id, startTime }: Stored) {
  const laps = lapsOf(context, _id);
  return laps.some(hasOwnTime) || (!!startTime && (laps.length > 0 || Date.parse(startTime) <= Date.now()));
}

/**
 * Writes what is planned into a run sheet, unless the run was driven. What the plan leaves open stays as it is, unless an
 * earlier draft had written it: fuel that is planned no more must not stand in the run sheet.
 */
function draft(context: Context, run: Stored, runSheet: Stored) {
  const runSheetID = runSheet._id;
  if (wasDriven(context, runSheet)) return;
  if (runSheet.isLocked || !mayEditRunSheet(context, runSheet))
    throw new Error(`You may not edit run ${runSheet.NRunTiming}`);
  const drafted = runSheetOf(run);
  update(context, 'RunSheet', runSheetID, { ...withdrawn(runSheet, drafted), ...drafted, drafted });
  if (!run.lapSequence?.length) return;
  for (const lap of lapsOf(context, runSheetID)) remove(context, 'Lap', lap._id);
  const planned = inOrder<Fields>(run.lapSequence, 'NLap').map(({ lapType }) => draftOf({ lapType }));
  appendLaps(context, runSheetID, planned);
}

function change(context: Context, runPlanID: string, edit: (runs: Stored[]) => Fields[], NRun?: number): Stored {
  const before: Stored[] = find(context, 'RunPlan', runPlanID).runs ?? [];
  if (NRun && !before.some((run) => run.NRun === NRun)) throw new Error(`This plan has no run ${NRun}`);
  const runs = edit(before).map((run, index) => ({ ...run, NRun: index + 1 }));
  return update(context, 'RunPlan', runPlanID, { runs });
}

/** What the draft before has written and this one leaves open, as far as nobody has changed it since. */
function withdrawn(runSheet: Stored, drafted: Fields): Fields {
  const fields: Fields = {};
  for (const [name, before] of Object.entries(runSheet.drafted ?? {}) as [string, Fields[string]][]) {
    if (name in drafted) continue;
    if (before.tyreID) {
      if (runSheet[name]?.tyreID === before.tyreID) fields[name] = { tyreID: null };
    } else if (runSheet[name] === before) fields[name] = null;
  }
  return fields;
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
