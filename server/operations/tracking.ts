import { distanceItem } from '../../src/domain/distance-item.ts';
import { isDistance } from '../../src/domain/is-distance.ts';
import type { ComputedFields, Operations } from '../context.ts';
import { remembered } from '../remembered.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { create, find, removeMany, update } from '../write.ts';
import { type Addition, additionsTo, distanceOfRun, sourcesOf } from './additions.ts';
import { BELOW_ZERO } from './refuse-slips.ts';
import { aliasesOf, type Drive, runsOf, sourceRecord, valueOfDrive } from './runs-of-assembly.ts';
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
    const isIt = ({ _id }: Stored) => _id === trackingSourceAliasID;
    const source: Fields | undefined = context.store
      .all('TrackingSource')
      .find((one) => aliasesOf(context.store, one).some(isIt));
    if (value < 0 && source && isDistance(source)) throw new Error(BELOW_ZERO);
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
  const isInTime = ({ dateResolved }: Fields) => !endDate || dateResolved <= endDate;
  return items.map((item) => ({
    trackingItemID: item._id,
    trackingItem: item,
    // Whoever asks what hundreds of parts stand at needs none of their hundreds of records.
    get history() {
      return historyOf(store, part, item).filter(isInTime).toReversed();
    },
    get snapshot() {
      return stateOf(store, part, item, endDate);
    },
  }));
}

const byDate = ({ dateResolved: a }: Fields, { dateResolved: b }: Fields) => (a < b ? -1 : Number(a > b));

/** What somebody has written for the part, oldest first. */
const writtenFor = (store: Store, part: Stored, item: Stored): (Fields & Stored)[] =>
  store
    .where('TrackingRecord', 'partID', part._id)
    .filter(({ trackingItemID }) => trackingItemID === item._id)
    .map((record): Fields & Stored => ({ ...record, dateResolved: record.date ?? record.createdAt ?? '' }))
    .sort(byDate);

const recordOf = (part: Stored, item: Stored, { assembly, run, date, value }: Addition): Fields & Stored => ({
  _id: `${run._id}${part._id}`,
  type: 'VALUE',
  date,
  dateResolved: date,
  value,
  partID: part._id,
  trackingItemID: item._id,
  chassisAssemblyID: assembly._id,
});

/** Oldest first: what was written for the part, and a value for each run that it was on the car for. */
function historyOf(store: Store, part: Stored, item: Stored): Stored[] {
  const additions = item.trackingSourceID ? additionsTo(store, part, item.trackingSourceID) : [];
  const records = [...writtenFor(store, part, item), ...additions.map((one) => recordOf(part, item, one))].sort(byDate);
  if (!item.cumulativeCalculation) return records;
  let sum: number = item.defaultValue ?? 0;
  for (const record of records) {
    // A reset starts anew, and an override sets what the item stands at.
    sum = record.reset ? 0 : (record.cumulativeValue ?? rounded(sum + (record.value ?? 0)));
    record.cumulativeValue = sum;
  }
  return records;
}

/** Sums of decimal fractions end in noise. */
const rounded = (sum: number) => Number(sum.toFixed(6));

/** The sum at the end of such a history, and its last records, without a record for each run. */
function endOf(store: Store, part: Stored, item: Stored, endDate?: string) {
  const written = writtenFor(store, part, item).filter(({ dateResolved }) => !endDate || dateResolved <= endDate);
  const start = written.findLastIndex(({ reset, cumulativeValue }) => reset || cumulativeValue != null);
  const { reset, cumulativeValue, dateResolved = '' } = written[start] ?? { cumulativeValue: item.defaultValue };
  let sum: number = reset ? 0 : (cumulativeValue ?? 0);
  for (const { value } of written.slice(start + 1)) sum += value ?? 0;
  let last: Addition | undefined;
  for (const addition of item.trackingSourceID ? additionsTo(store, part, item.trackingSourceID) : []) {
    const { date, value } = addition;
    if (endDate && date > endDate) continue;
    if (date >= dateResolved) sum += value;
    if (!last || date >= last.date) last = addition;
  }
  return { sum: rounded(sum), records: [...written, ...(last ? [recordOf(part, item, last)] : [])].sort(byDate) };
}

/** The last record, with what the item was last measured at: a note is no measurement. */
function stateOf(store: Store, part: Stored, item: Stored, endDate?: string): Stored | undefined {
  const { sum, records } = endOf(store, part, item, endDate);
  const last = records.at(-1);
  if (!last) return undefined;
  if (item.cumulativeCalculation) return { ...last, cumulativeValue: sum };
  if (last.cumulativeValue != null) return last;
  const since = records.slice(records.findLastIndex(({ reset }) => reset) + 1);
  const latest = (name: string) => since.findLast((record) => record[name] != null)?.[name];
  return { ...last, value: latest('value'), valueString: latest('valueString'), arrayValues: latest('arrayValues') };
}

function distanceItemOf(store: Store, part: Stored): Stored | undefined {
  const withSource = (item: Stored): Fields => ({
    ...item,
    trackingSource: store.get('TrackingSource', item.trackingSourceID),
  });
  return distanceItem(itemsOf(store, part).map(withSource)) as Stored | undefined;
}

/** How far a part had run by then; nothing for one that isn't tracked by the runs. */
export function distanceAt(store: Store, part: Stored, endDate?: string): number | undefined {
  const item = distanceItemOf(store, part);
  return item && endOf(store, part, item, endDate).sum;
}

/** How far a run has taken a part that was on the car. */
export function distanceOfDrive(store: Store, part: Stored, drive: Drive): number {
  const item = distanceItemOf(store, part);
  const source = store.get('TrackingSource', item?.trackingSourceID);
  return source ? (valueOfDrive(store, source, drive) ?? 0) : distanceOfRun(store, drive);
}

/**
 * A part that isn't tracked has run with its cars all the same. What was stored for it counts only until then: forms send
 * back what they have read. Every run of a long list asks for it anew, with the same parts on the car.
 */
const mileageOf = remembered((store, _, partID): number => {
  const part = store.get('Part', partID);
  return part ? (distanceAt(store, part) ?? (distanceDriven(store, part) || part.lifetimeMileage || 0)) : 0;
});
export const lifetimeMileage = (store: Store, { _id }: Stored): number => mileageOf(store, '', _id).value;

function distanceDriven(store: Store, part: Stored): number {
  let sum = 0;
  for (const { value } of additionsTo(store, part)) sum += value;
  return sum;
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
