/*
 * Turns the names of tracking fields into reads of the mileage of the parts mounted in a setup.
 * For each field it finds the part, settles the date up to which its mileage counts, and keeps the
 * history up to then.
 */
import { GetDatesOfTrackedCarsDocument } from '../../../api/generated/operations/GetDatesOfTrackedCars.ts';
import { PartTrackingHistoryForSetupSheetTrackingFieldDocument } from '../../../api/generated/operations/PartTrackingHistoryForSetupSheetTrackingField.ts';
import { readOf } from '../../../api/readForLater.ts';
import { drivenUntil, trackedUntil } from '../../../setup/flex/parts/tracked-until.ts';
import { findPartInstance } from '../../../setup/runtime/part-instances.ts';
import type { FlexSetup } from '../../../setup/runtime/SetupContext.tsx';
import type { Keep } from '../Keeper.ts';

/** What the parts have run that these fields show: tracking.<specification>.<tracking item>.<location>. */
export async function keepTracking(keep: Keep, setup: FlexSetup, fields: ReadonlySet<string>) {
  for (const field of fields) {
    // 'tracking.s1.t7.FL' gives s1, t7 and FL; the first segment is dropped.
    const [, specificationID, trackingItemID, readingLocation] = field.split('.');
    const instance = findPartInstance(setup, { specificationID, readingLocation });
    if (!instance?.partID || !trackingItemID) continue;
    const tracked = { partID: instance.partID, trackingItemIDs: [trackingItemID] };
    const until = trackedUntil(setup, instance);
    // Only a setup with a run sheet but no end date needs the extra read. Otherwise `dates` is
    // false and `until` is used as it is, even if undefined.
    const isUntimed = !until && !!setup.runSheetID;
    const dates = isUntimed && (await keep('mileage of parts', readOf(GetDatesOfTrackedCarsDocument, tracked)));
    const endDate = dates ? drivenUntil(dates, setup.chassisAssemblyID) : until;
    const read = readOf(PartTrackingHistoryForSetupSheetTrackingFieldDocument, { ...tracked, endDate });
    await keep('mileage of parts', read);
  }
}
