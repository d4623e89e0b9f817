import { PartTrackingHistoryForSetupSheetTrackingFieldDocument } from '../../../api/generated/operations/PartTrackingHistoryForSetupSheetTrackingField.ts';
import { readOf } from '../../../api/readForLater.ts';
import { findPartInstance } from '../../../setup/runtime/part-instances.ts';
import type { FlexSetup } from '../../../setup/runtime/SetupContext.tsx';
import type { Keep } from '../Keeper.ts';

/** What the parts have run that these fields show: tracking.<specification>.<tracking item>.<location>. */
export async function keepTracking(keep: Keep, setup: FlexSetup, fields: ReadonlySet<string>) {
  for (const field of fields) {
    const [, specificationID, trackingItemID, readingLocation] = field.split('.');
    const instance = findPartInstance(setup, { specificationID, readingLocation });
    if (!instance?.partID || !trackingItemID) continue;
    const endDate = instance.trackingItemReferenceDate ?? setup.runSheet?.startTime;
    const of = { partID: instance.partID, endDate, trackingItemIDs: [trackingItemID] };
    await keep('mileage of parts', readOf(PartTrackingHistoryForSetupSheetTrackingFieldDocument, of));
  }
}
