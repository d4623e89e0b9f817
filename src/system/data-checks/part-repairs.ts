/*
 * Builds the repairs for parts. `rebuildTracking` works in the browser and adds the missing
 * tracking records one at a time, while `fixOnServer` and `fixHistory` leave the work to one
 * mutation. `fixOnServer` makes a repair of each chunk: 5 parts with a size of 2 give three
 * requests, and a failed one is reported under the names of all its parts.
 */
import { chunk } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { AddTrackingRecordDocument } from '../../api/generated/operations/AddTrackingRecord.ts';
import { FixPartInstancesDocument } from '../../api/generated/operations/FixPartInstances.ts';
import { FixPartTrackingHistoryDocument } from '../../api/generated/operations/FixPartTrackingHistory.ts';
import { GetPartInstancesForDataCheckPageDocument } from '../../api/generated/operations/GetPartInstancesForDataCheckPage.ts';
import type { PartsForDataCheckPageQuery } from '../../api/generated/types.ts';
import { distanceItem, isRunDistance, RUN_DISTANCE } from '../../domain/distance-item.ts';
import { notNullish, present } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { type Repair, Unrepairable } from './useRepairs.tsx';

export const partsOf = ({ parts }: PartsForDataCheckPageQuery) => (parts?.items ?? []).filter(notNullish);
/**
 * Derived from `partsOf`, so the type follows the query without the empty entries.
 */
export type Part = ReturnType<typeof partsOf>[number];

const nameOf = ({ _id, reference }: Part) => reference || _id;

/** How often it has counted how far the part has run. */
export const runDistances = ({ trackingHistory }: Part) =>
  (trackingHistory ?? []).filter((entry) => entry?.trackingItem && isRunDistance(entry.trackingItem)).length;

/** Notes for each car that a part was on that its runs count for it. */
export const rebuildTracking = (part: Part): Repair => ({
  name: nameOf(part),
  async send() {
    const { _id: partID, specification, trackingHistory } = part;
    const { partInstances, trackingItems } = await fetcher(GetPartInstancesForDataCheckPageDocument, {
      partID,
      trackingItemIDs: specification?.trackingItemIDs ?? [],
    })();
    // The item is looked up among those of the part's specification. Without a specification the
    // list of ids is empty.
    const trackingItemID = distanceItem(present(trackingItems?.items))?._id;
    if (!trackingItemID) throw new Unrepairable(`Its specification has no tracking item "${RUN_DISTANCE}"`);
    // `flatMap` with an empty list leaves out instances that have no `superParentID`.
    const assemblyIDs = (partInstances?.items ?? []).flatMap((instance) => instance?.superParentID ?? []);
    // Like the check above, this comes before the first write, so a part that can't be mended
    // stays untouched.
    if (!assemblyIDs.length) throw new Unrepairable('It was never on a car');
    // One after the other: if a request fails, the loop ends and the records added before it stay.
    // A repeat with the part read anew passes over those.
    for (const chassisAssemblyID of assemblyIDs) {
      // Both ids must match, as the part may have other items tracked on the same car.
      const isThere = trackingHistory?.some(
        (entry) => entry?.chassisAssemblyID === chassisAssemblyID && entry.trackingItemID === trackingItemID,
      );
      if (isThere) logger.log(`${nameOf(part)} is tracked on ${chassisAssemblyID} already`);
      else await fetcher(AddTrackingRecordDocument, { record: { chassisAssemblyID, trackingItemID, partID } })();
    }
  },
});

/** Lets the server do it, for so many parts with one request. */
export const fixOnServer = (parts: readonly Part[], size: number): Repair[] =>
  chunk([...parts], size).map((some) => ({
    name: some.map(nameOf).join(', '),
    send: fetcher(FixPartInstancesDocument, { partIDs: some.map(({ _id }) => _id) }),
  }));

export const fixHistory = (part: Part): Repair => ({
  name: nameOf(part),
  send: fetcher(FixPartTrackingHistoryDocument, { partID: part._id }),
});
