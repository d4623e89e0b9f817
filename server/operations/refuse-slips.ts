import { isDistance } from '../../src/domain/is-distance.ts';
import { stillToCome } from '../../src/domain/still-to-come.ts';
import type { Fields, Follower, Store, Stored, Value } from '../store.ts';

export const BELOW_ZERO = 'A distance can not be below zero';

/** The distances that people type, by the kind of record that holds them. */
const DISTANCES: Record<string, (record: Stored, store: Store) => Value[]> = {
  CarSetup: ({ manualStartMileage, manualEndMileage }) => [manualStartMileage, manualEndMileage],
  TrackingItem: (item, store) => (isOfDistance(store, item) ? [item.defaultValue] : []),
  // A value may take away what was counted too much.
  TrackingRecord: ({ trackingItemID, cumulativeValue }, store) =>
    isOfDistance(store, store.get('TrackingItem', trackingItemID)) ? [cumulativeValue] : [],
  TrackLayout: (layout) => Object.keys(layout).flatMap((name) => (name.startsWith('lapLength') ? layout[name] : [])),
  Tyre: ({ sRunInitial }) => [sRunInitial],
};

function isOfDistance(store: Store, item: Fields | undefined) {
  const trackingSource: Fields | undefined = store.get('TrackingSource', item?.trackingSourceID);
  return !!item && isDistance({ ...item, trackingSource });
}

/** A sign, or a day in place of the month, moves all parts of a car. What was stored like that earlier can still be sent back. */
export const refuseSlips =
  (store: Store): Follower =>
  (changes) => {
    for (const { collection, before, after } of changes) {
      const distancesOf = DISTANCES[collection];
      if (!after || !distancesOf) continue;
      const known = before ? distancesOf(before, store) : [];
      if (distancesOf(after, store).some((value) => value < 0 && !known.includes(value))) throw new Error(BELOW_ZERO);
      const ahead = collection === 'TrackingRecord' && after.date !== before?.date && stillToCome(after.date);
      if (ahead) throw new Error(ahead);
    }
  };
