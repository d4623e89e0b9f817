import type { ComputedFields, Operations } from '../context.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { untilNextWrite } from '../untilNextWrite.ts';
import { create, find, removeMany, update } from '../write.ts';
import { type Drive, drivesOf, runsOf, sourceRecord, valueOfDrive } from './drives.ts';
import { rootIDOf } from './specification-versions.ts';
import { definedFor } from './specifications.ts';

/**
 * What a part has run is worked out from its records and its car's runs whenever somebody asks. So it is the same
 * everywhere, there is nothing to repair, and a lap doesn't have to wait for three hundred parts.
 */
export const operations: Operations = {
  partTracking: ({ partID, trackingItemIDs, endDate }, context) =>
    trackingOf(context.store, find(context, 'Part', partID), { trackingItemIDs, endDate }),

  /** It holds for all iterations of the specification, as tracking items do. */
  addTrackingMeasurement({ record }, context) {
    const specification = context.store.get('AnySpecification', record.specificationID);
    const specificationID = specification ? rootIDOf(specification) : record.specificationID;
    const measurement = create(context, 'TrackingMeasurement', { ...record, specificationID });
    return { recordId: measurement._id, record: measurement };
  },

  fixAssemblyTracking: () => ({ deletedCount: 0, insertedRecords: [] }),
  fixPartInstanceArrays: () => ({ success: true }),
  fixPartInstancesResolver({ partIDs }, context) {
    for (const partID of partIDs) find(context, 'Part', partID);
    return { success: true };
  },
  /** A repair leaves records behind that only name a car. They say nothing that its runs don't tell. */
  fixPartTrackingHistory({ partID }, context) {
    find(context, 'Part', partID);
    const empty = context.store.where('TrackingRecord', 'partID', partID).filter(saysNothing);
    return {
      removedRecords: removeMany(
        context,
        'TrackingRecord',
        empty.map(({ _id }) => _id),
      ),
    };
  },
  fixTrackingForAssemblyParts: () => ({ success: true }),
  regeneratePartTrackingHistory: ({ partIDs }) => ({ updatedRecords: partIDs.length }),
  recalculatePartMileageByIDResolver: ({ partID }, context) => ({
    partID,
    mileage: lifetimeMileage(context.store, find(context, 'Part', partID)),
  }),

  updateTrackingSourceSourceValueInAssembly({ assemblyID, trackingSourceAliasID, value }, context) {
    const { manualTracking } = find(context, 'AnyAssembly', assemblyID);
    const values = { ...manualTracking, [trackingSourceAliasID]: value ?? null };
    update(context, 'AnyAssembly', assemblyID, { manualTracking: values });
    return { success: true };
  },
};

const ONLY_A_CAR = ['_id', 'partID', 'trackingItemID', 'chassisAssemblyID', 'createdAt', 'updatedAt', 'createdByID'];
const saysNothing = (record: Stored) => Object.keys(record).every((name) => ONLY_A_CAR.includes(name));

/** The items that a part is tracked by: those of its specification, and those that it has records of. */
function itemsOf(store: Store, part: Stored): Stored[] {
  const specification = store.get('AnySpecification', part.specificationID);
  const defined = specification
    ? definedFor(store, 'TrackingItem', 'specificationID', specification, specification.trackingItemIDs)
    : [];
  const recorded = store
    .where('TrackingRecord', 'partID', part._id)
    .flatMap(({ trackingItemID }) => trackingItemID ?? []);
  const ids = new Set<string>([...defined.map(({ _id }) => _id), ...recorded]);
  return [...ids].flatMap((id) => store.get('TrackingItem', id) ?? []);
}

function trackingOf(store: Store, part: Stored, { trackingItemNames, trackingItemIDs, endDate }: Fields): Fields[] {
  const items = itemsOf(store, part).filter(
    ({ _id, name }) => (trackingItemIDs?.includes(_id) ?? true) && (trackingItemNames?.includes(name) ?? true),
  );
  return items.map((item) => {
    const history = historyOf(store, part, item).filter(({ dateResolved }) => !endDate || dateResolved <= endDate);
    return { trackingItemID: item._id, trackingItem: item, history: history.toReversed(), snapshot: stateOf(history) };
  });
}

/** The last record, with what the item was last measured at: a note is no measurement. */
function stateOf(history: readonly Stored[]): Stored | undefined {
  const last = history.at(-1);
  if (!last || last.cumulativeValue != null) return last;
  const since = history.slice(history.findLastIndex(({ reset }) => reset) + 1);
  const latest = (name: string) => since.findLast((record) => record[name] != null)?.[name];
  return { ...last, value: latest('value'), valueString: latest('valueString'), arrayValues: latest('arrayValues') };
}

/** Oldest first: what was written for the part, and a value for each run that it was on the car for. */
const historyOf = (store: Store, part: Stored, item: Stored): readonly Stored[] =>
  untilNextWrite(store, `history ${part._id} ${item._id}`, () => makeHistory(store, part, item));

function makeHistory(store: Store, part: Stored, item: Stored): Stored[] {
  const records: (Fields & Stored)[] = store
    .where('TrackingRecord', 'partID', part._id)
    .filter(({ trackingItemID }) => trackingItemID === item._id)
    .map((record) => ({ ...record, dateResolved: record.date ?? record.createdAt ?? '' }));
  const source = store.get('TrackingSource', item.trackingSourceID);
  if (source) records.push(...runRecords(store, part, item, source));
  records.sort((a, b) => (a.dateResolved < b.dateResolved ? -1 : Number(a.dateResolved > b.dateResolved)));
  if (!item.cumulativeCalculation) return records;
  let sum: number = item.defaultValue ?? 0;
  for (const record of records) {
    sum = next(sum, record);
    record.cumulativeValue = sum;
  }
  return records;
}

/** A reset starts anew, and an override sets what the item stands at. */
function next(sum: number, { reset, cumulativeValue, value }: Fields): number {
  if (reset) return 0;
  // Sums of decimal fractions end in noise.
  return cumulativeValue ?? Number((sum + (value ?? 0)).toFixed(6));
}

function runRecords(store: Store, part: Stored, item: Stored, source: Stored): Stored[] {
  const seen = new Set<string>();
  return store.where('PartInstance', 'partID', part._id).flatMap(({ parentID }) =>
    drivesOf(store, parentID).flatMap((drive): Stored[] => {
      const { assembly, run, date } = drive;
      const value = valueOfDrive(store, source, drive);
      // A car may name a part at two places, which doesn't make it run twice as far.
      if (value == null || seen.has(run._id)) return [];
      seen.add(run._id);
      const ids = { partID: part._id, trackingItemID: item._id, chassisAssemblyID: assembly._id };
      return [{ _id: `${run._id}${part._id}`, type: 'VALUE', date, dateResolved: date, value, ...ids }];
    }),
  );
}

/** How far a part had run by then; nothing for one that isn't tracked by the runs. */
export function distanceAt(store: Store, part: Stored, endDate?: string): number | undefined {
  const item = itemsOf(store, part).find(({ name }) => name === 'RunDistance');
  if (!item) return undefined;
  const history = historyOf(store, part, item).filter(({ dateResolved }) => !endDate || dateResolved <= endDate);
  if (item.cumulativeCalculation) return history.at(-1)?.cumulativeValue ?? item.defaultValue ?? 0;
  return history.reduce(next, item.defaultValue ?? 0);
}

/** What the runs of a car are measured by. */
function sourcesOf(store: Store, { chassisSpecID }: Stored): Stored[] {
  const chassisSpec = store.get('AnySpecification', chassisSpecID);
  const listed = chassisSpec?.trackingSourceIDs;
  return chassisSpec ? definedFor(store, 'TrackingSource', 'chassisSpecID', chassisSpec, listed) : [];
}

/** How far a car has come in a run. */
const distanceOfRun = (store: Store, drive: Omit<Drive, 'date'>): number =>
  untilNextWrite(store, `distance ${drive.assembly._id} ${drive.run._id}`, () => {
    const source = sourcesOf(store, drive.assembly).find(({ name }) => name === 'RunDistance');
    return (source ? valueOfDrive(store, source, drive) : drive.run.mileage) ?? 0;
  });

/** How far a run has taken a part that was on the car. */
export function distanceOfDrive(store: Store, part: Stored, drive: Omit<Drive, 'date'>): number {
  const item = itemsOf(store, part).find(({ name }) => name === 'RunDistance');
  const source = store.get('TrackingSource', item?.trackingSourceID);
  return source ? (valueOfDrive(store, source, drive) ?? 0) : distanceOfRun(store, drive);
}

/**
 * A part that isn't tracked has run with its cars all the same. What was stored for it counts only until then: forms send
 * back what they have read.
 */
export const lifetimeMileage = (store: Store, part: Stored): number =>
  distanceAt(store, part) ?? (distanceDriven(store, part) || part.lifetimeMileage || 0);

function distanceDriven(store: Store, part: Stored): number {
  const drives = store.where('PartInstance', 'partID', part._id).flatMap(({ parentID }) => drivesOf(store, parentID));
  // A car may name a part at two places.
  const byRun = new Map(drives.map((drive) => [drive.run._id, drive]));
  return [...byRun.values()].reduce((sum, drive) => sum + distanceOfRun(store, drive), 0);
}

export const fields: ComputedFields = {
  'ChassisAssembly.trackingSourceRecords'(assembly, _, { store }) {
    const [run] = runsOf(store, assembly);
    return sourcesOf(store, assembly).map((source) => sourceRecord(store, source, assembly, run));
  },
  'Part.lifetimeMileage': (part, _, { store }) => lifetimeMileage(store, part),
  'Part.tracking': (part, args, { store }) => trackingOf(store, part, args),
  'Part.trackingHistory': (part, _, { store }) => itemsOf(store, part).flatMap((item) => historyOf(store, part, item)),
};
