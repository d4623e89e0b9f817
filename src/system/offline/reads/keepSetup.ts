/*
 * Hands the reads behind one setup to `keep`, each awaited before the next begins. The answer to
 * the first one supplies the ids for those that follow: engineer, run sheet, previous run sheet
 * and chassis. Tracked parts come last, because they need both the setup and the chassis that
 * chassisOf finds for it.
 */
import { GetCarSetupDocument } from '../../../api/generated/operations/GetCarSetup.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { GetEngineersForSetupSheetFlexHeaderDocument } from '../../../api/generated/operations/GetEngineersForSetupSheetFlexHeader.ts';
import { GetRunSheetDataForCarSetupByIdDocument } from '../../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import { GetRunSheetEventInfoDocument } from '../../../api/generated/operations/GetRunSheetEventInfo.ts';
import { GetSetupSheetStyleForSetupSheetPageDocument } from '../../../api/generated/operations/GetSetupSheetStyleForSetupSheetPage.ts';
import { readOf } from '../../../api/readForLater.ts';
import type { Keep } from '../Keeper.ts';
import type { ChassisOf } from './keepChassis.ts';
import { keepTracking } from './keepTracking.ts';

/** A setup as the flexible sheets and those of the car models show it, in the run sheet and on a page of its own. */
export async function keepSetup(keep: Keep, id: string, chassisOf: ChassisOf) {
  const answer = await keep('setup', readOf(GetCarSetupForSetupSheetFlexDocument, { id }));
  await keep('setup', readOf(GetCarSetupDocument, { id }));
  await keep('setup', readOf(GetSetupSheetStyleForSetupSheetPageDocument, { id }));
  const setup = answer?.carSetup;
  // Without a setup there are no further ids to follow, so it ends after the reads that need only
  // the id given.
  if (!setup) return;
  const { runSheetID, runSheet, engineerID } = setup;
  await keep('engineers', readOf(GetEngineersForSetupSheetFlexHeaderDocument, { id: engineerID ?? '' }));
  if (runSheetID) await keep('run of the setup', readOf(GetRunSheetEventInfoDocument, { id: runSheetID }));
  // Either id may be missing and is then skipped. With runSheetID 'r2' and prevRunSheetID 'r1' it
  // reads r2 first, then r1.
  for (const run of [runSheetID, runSheet?.prevRunSheetID])
    if (run) await keep('run of the setup', readOf(GetRunSheetDataForCarSetupByIdDocument, { id: run }));
  const chassis = await chassisOf(setup);
  // The spread comes first, so the spec of the chassis found replaces a chassisSpec that the setup
  // may bring along.
  if (chassis) await keepTracking(keep, { ...setup, chassisSpec: chassis.spec }, chassis.trackingFields);
}
