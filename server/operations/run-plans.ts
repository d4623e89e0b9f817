/*
 * Holds the operations on run plans. Adding, inserting, updating, removing and reordering runs all
 * go through change, which loads the plan, lets the operation edit its list of runs, numbers them
 * anew and stores them. Cloning makes a new plan instead and drops what the target event doesn't
 * have, and drafting hands the plan to draftPlan.
 */
import type { Context, Operations } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, newId, update } from '../write.ts';
import { copyOf } from './copies.ts';
import { draftPlan } from './draft-plan.ts';

/** The runs stand in their plan, numbered from 1 in their order. */
export const operations: Operations = {
  // An _id that comes with a run is taken out first, so a copied run gets one of its own.
  addRunToRunPlan: ({ runPlanID, runs }, context) =>
    change(context, runPlanID, (before) => [
      ...before,
      ...runs.map(({ _id, ...run }: Fields) => ({ _id: newId(), ...run })),
    ]),

  // NRun is not passed on to change, whose check would refuse the place after the last run: with
  // two runs, 3 appends.
  insertRunInRunPlan: ({ runPlanID, run, NRun }, context) =>
    change(context, runPlanID, (runs) => runs.toSpliced(NRun - 1, 0, { ...run, _id: newId() })),

  updateRunInRunPlan({ runPlanID, NRun, updatedFields }, context) {
    // Whoever chose a set without a connection may be late.
    if (updatedFields.tyreSetID) find(context, 'TyreSet', updatedFields.tyreSetID);
    const { runSheetID } = updatedFields;
    const changed = (run: Fields) => {
      // Fields left out keep their value, and null overwrites it.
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
      // The numbers are the present ones. An unknown number adds nothing, so the list comes out
      // too short and the next line throws.
      const ordered = (newNRunOrder ?? []).flatMap((NRun: number) => runs.find((run) => run.NRun === NRun) ?? []);
      if (new Set(ordered).size !== runs.length) throw new Error('The new order must name each run once');
      return ordered;
    });
  },

  cloneRunPlan({ runPlanID, contestantID, sessionID }, context) {
    const source = find(context, 'RunPlan', runPlanID);
    const isSameCar = source.contestantID === contestantID;
    const copy = copyOf('RunPlan', source, 'run', ...(isSameCar ? ['car' as const] : []));
    // The target's IDs come last and so win over those in the copy.
    const there = { ...fitInto(context, copy, source.sessionID, sessionID), contestantID, sessionID };
    return create(context, 'RunPlan', there);
  },

  draftRunSheets: ({ runPlanID, runSheetIDS }, context) =>
    draftPlan(context, find(context, 'RunPlan', runPlanID), runSheetIDS ?? []),
};

/** Another event may know other drivers and tyres, and another track takes other times and more or less fuel. */
function fitInto(context: Context, plan: Fields, fromSessionID: string, sessionID: string): Fields {
  const eventOf = (id: string) => context.store.get('Event', context.store.get('Session', id)?.eventID);
  const [from, to] = [eventOf(fromSessionID), eventOf(sessionID)];
  if (from?._id === to?._id) return plan;
  const entries: Fields[] = to?.contestants ?? [];
  // All entries of the event are searched, not only that of the contestant.
  const isThere = (list: string, id: string) => entries.some((entry) => entry[list]?.includes(id));
  // The four tyres belong to their set and go with it.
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

function change(context: Context, runPlanID: string, edit: (runs: Stored[]) => Fields[], NRun?: number): Stored {
  const before: Stored[] = find(context, 'RunPlan', runPlanID).runs ?? [];
  if (NRun && !before.some((run) => run.NRun === NRun)) throw new Error(`This plan has no run ${NRun}`);
  // NRun comes last, so it replaces the old number: once 2 is removed, 1 and 3 become 1 and 2.
  const runs = edit(before).map((run, index) => ({ ...run, NRun: index + 1 }));
  return update(context, 'RunPlan', runPlanID, { runs });
}
