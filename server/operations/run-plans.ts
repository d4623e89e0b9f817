import type { Context, Operations } from '../context.ts';
import { perCorner } from '../corners.ts';
import { inOrder } from '../list.ts';
import { mayEditRunSheet } from '../rights.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, newId, remove, update } from '../write.ts';
import { copyOf } from './copies.ts';
import { appendLaps, lapsOf } from './laps.ts';
import { startRun } from './run-sheets.ts';
import { timeOf } from './run-values.ts';

/** The runs stand in their plan, numbered from 1 in their order. */
export const operations: Operations = {
  addRunToRunPlan: ({ runPlanID, runs }, context) =>
    change(context, runPlanID, (before) => [
      ...before,
      ...runs.map(({ _id, ...run }: Fields) => ({ _id: newId(), ...run })),
    ]),

  insertRunInRunPlan: ({ runPlanID, run, NRun }, context) =>
    change(context, runPlanID, (runs) => runs.toSpliced(NRun - 1, 0, { ...run, _id: newId() })),

  updateRunInRunPlan: ({ runPlanID, NRun, updatedFields }, context) =>
    change(
      context,
      runPlanID,
      (runs) => runs.map((run) => (run.NRun === NRun ? { ...run, ...updatedFields } : run)),
      NRun,
    ),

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
    return create(context, 'RunPlan', { ...copy, contestantID, sessionID });
  },

  draftRunSheets({ runPlanID, runSheetIDS }, context) {
    const { runs = [], contestantID, sessionID } = find(context, 'RunPlan', runPlanID);
    const given = inOrder<Stored>(
      (runSheetIDS ?? []).map((id: string) => find(context, 'RunSheet', id)),
      'NRunTiming',
    );
    const teamID = given[0]?.teamID ?? context.store.get('Contestant', contestantID)?.teamID;
    let previous: Stored | undefined;
    const linked = (runs as Stored[]).map((run, index) => {
      const known = given[index];
      if (known && (known.isLocked || !mayEditRunSheet(context, known))) {
        throw new Error(`You may not edit run ${known.NRunTiming}`);
      }
      const record = runSheetOf(run);
      const runSheet = known
        ? update(context, 'RunSheet', known._id, record)
        : startRun(context, {
            ...record,
            contestantID,
            sessionID,
            teamID,
            NRun: (previous?.NRun ?? 0) + 1,
            NRunTiming: (previous?.NRunTiming ?? 0) + 1,
          });
      draftLaps(context, runSheet._id, run.lapSequence ?? []);
      previous = runSheet;
      return { ...run, runSheetID: runSheet._id };
    });
    return update(context, 'RunPlan', runPlanID, { runs: linked });
  },
};

function change(context: Context, runPlanID: string, edit: (runs: Stored[]) => Fields[], NRun?: number): Stored {
  const before: Stored[] = find(context, 'RunPlan', runPlanID).runs ?? [];
  if (NRun && !before.some((run) => run.NRun === NRun)) throw new Error(`This plan has no run ${NRun}`);
  const runs = edit(before).map((run, index) => ({ ...run, NRun: index + 1 }));
  return update(context, 'RunPlan', runPlanID, { runs });
}

/** What a planned run says about its run sheet. */
function runSheetOf(run: Stored): Fields {
  return {
    driverID: run.selectedDriverID ?? null,
    fuelDrainedBeforeRun: run.fuelDrainedBeforeRun ?? null,
    mFuelAdded: run.mFuelRefuel ?? null,
    runDescription: run.description ?? null,
    tRefuel: run.tFuelRefuel ?? null,
    tWaitBeforeRun: run.tWaitBeforeRun ?? null,
    tyreSetID: run.tyreSetID ?? null,
    ...perCorner('tyre', (corner) => ({ tyreID: run[`tyre${corner}ID`] ?? null })),
  };
}

/** Drafted laps are replaced. Laps that were driven stay, whatever was planned. */
function draftLaps(context: Context, runSheetID: string, sequence: Fields[]) {
  const laps = lapsOf(context, runSheetID);
  if (laps.some((lap) => timeOf(lap) != null)) return;
  for (const lap of laps) remove(context, 'Lap', lap._id);
  appendLaps(
    context,
    runSheetID,
    inOrder(sequence, 'NLap').map(({ lapType }) => ({ lapType })),
  );
}
