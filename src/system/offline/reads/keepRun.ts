import { GetIssuesForRunSheetBlockDocument } from '../../../api/generated/operations/GetIssuesForRunSheetBlock.ts';
import { GetJobsForRunSheetDocument } from '../../../api/generated/operations/GetJobsForRunSheet.ts';
import { GetLapsWithSelectedKpiForRunSheetDocument } from '../../../api/generated/operations/GetLapsWithSelectedKpiForRunSheet.ts';
import { GetRunSheetByIdDocument } from '../../../api/generated/operations/GetRunSheetById.ts';
import { readOf } from '../../../api/readForLater.ts';
import type { Keep } from '../Keeper.ts';
import type { ChassisOf } from './keepChassis.ts';
import { keepMountedTyres } from './keepMountedTyres.ts';
import { keepSetup } from './keepSetup.ts';

interface Around {
  /** KPIs of the laps, as each run sheet style asks for them. */
  kpis: readonly string[][];
  /** The tyres that the contestant has at the event. */
  tyreIDs: readonly string[];
  /** Is the run kept anyway? */
  isKept(id: string): boolean;
  chassisOf: ChassisOf;
}

/** All that the blocks of a run sheet show. */
export async function keepRun(keep: Keep, id: string, { kpis, tyreIDs, isKept, chassisOf }: Around) {
  const answer = await keep('values and laps', readOf(GetRunSheetByIdDocument, { id }));
  const run = answer?.runSheet;
  if (!run) return;
  for (const lapKPI of kpis)
    await keep('KPIs of the laps', readOf(GetLapsWithSelectedKpiForRunSheetDocument, { id, lapKPI }));
  await keep('jobs', readOf(GetJobsForRunSheetDocument, { runSheetID: id }));
  await keep('issues', readOf(GetIssuesForRunSheetBlockDocument, { runSheetID: id }));
  await keepMountedTyres(keep, run, tyreIDs);
  if (run.setupID) await keepSetup(keep, run.setupID, chassisOf);
  // A run is compared with the one before, which may belong to another session.
  if (!run.prevRunSheetID || isKept(run.prevRunSheetID)) return;
  const before = await keep('run before', readOf(GetRunSheetByIdDocument, { id: run.prevRunSheetID }));
  const setupID = before?.runSheet?.setupID;
  if (setupID) await keepSetup(keep, setupID, chassisOf);
}
