import type { ComputedFields, Context, Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Change, Fields, Follower, Store, Stored } from '../store.ts';
import { create, find, update } from '../write.ts';
import { allParts, rootOf } from './assemblies.ts';
import { timeOf } from './run-values.ts';
import { rootIDOf } from './specification-versions.ts';
import { definedFor } from './specifications.ts';

/** What a car's run adds to the life of its parts is worked out from the runs, so there is nothing to repair. */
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
  fixPartInstancesResolver: () => ({ success: true }),
  fixPartTrackingHistory: () => ({ removedRecords: 0 }),
  fixTrackingForAssemblyParts({ chassisAssemblyID }, context) {
    keepMileages(
      context.store,
      allParts(context, chassisAssemblyID).map(({ partID }) => partID),
    );
    return { success: true };
  },
  regeneratePartTrackingHistory({ partIDs }, { store }) {
    keepMileages(store, partIDs);
    return { updatedRecords: partIDs.length };
  },
  recalculatePartMileageByIDResolver({ partID }, context) {
    keepMileages(context.store, [partID]);
    return { partID, mileage: find(context, 'Part', partID).lifetimeMileage };
  },

  updateTrackingSourceSourceValueInAssembly({ assemblyID, trackingSourceAliasID, value }, context) {
    const { manualTracking } = find(context, 'AnyAssembly', assemblyID);
    const values = { ...manualTracking, [trackingSourceAliasID]: value ?? null };
    update(context, 'AnyAssembly', assemblyID, { manualTracking: values });
    const parts = allParts(context, assemblyID).map(({ partID }) => partID);
    keepMileages(context.store, parts);
    return { success: true };
  },
};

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
    return { trackingItemID: item._id, trackingItem: item, history: history.toReversed(), snapshot: history.at(-1) };
  });
}

/** Oldest first: what was written for the part, and a value for each run that it was on the car for. */
function historyOf(store: Store, part: Stored, item: Stored): Stored[] {
  const written = store.where('TrackingRecord', 'partID', part._id).filter((one) => one.trackingItemID === item._id);
  const source = store.get('TrackingSource', item.trackingSourceID);
  const driven = source ? runRecords(store, part, item, source) : [];
  const dated: Stored[] = [...written, ...driven].map((record) => ({ ...record, dateResolved: record.date }));
  let sum = item.defaultValue ?? 0;
  return inOrder(dated, 'dateResolved').map((record) => {
    if (record.reset) sum = 0;
    else if (record.cumulativeValue != null) sum = record.cumulativeValue;
    else sum += record.value ?? 0;
    return { ...record, cumulativeValue: sum };
  });
}

function runRecords(store: Store, part: Stored, item: Stored, source: Stored): Stored[] {
  const context = { store } as Context;
  const roots = store
    .where('PartInstance', 'partID', part._id)
    .flatMap(({ parentID }) => rootOf(context, parentID) ?? []);
  return [...new Set(roots)].flatMap((assembly) =>
    runsOf(store, assembly._id).flatMap((run): Stored[] => {
      const { value } = sourceRecord(source, assembly, run, store);
      if (value == null || !run.startTime) return [];
      const ids = { partID: part._id, trackingItemID: item._id, chassisAssemblyID: assembly._id };
      return [{ _id: `${run._id}${part._id}`, type: 'VALUE', date: run.endTime ?? run.startTime, value, ...ids }];
    }),
  );
}

const runsOf = (store: Store, assemblyID: string): Stored[] =>
  store
    .where('CarSetup', 'chassisAssemblyID', assemblyID)
    .flatMap(({ _id }) => store.where('RunSheet', 'setupID', _id));

/** One value for each alias of a source. The first by priority that has one counts. */
function sourceRecord(source: Stored, assembly: Stored, run: Stored | undefined, store: Store) {
  const aliases: Stored[] =
    source.sources ?? (source.sourceIDs ?? []).flatMap((id: string) => store.get('TrackingSourceAlias', id) ?? []);
  const ranked: Stored[] = aliases.map((alias) => ({ ...alias, priority: alias.priority ?? 0 }));
  const sources = inOrder(ranked, 'priority').map(({ _id, aliasString, aliasType }) => {
    const value: Record<string, () => number | null | undefined> = {
      CarDataKPI: () => run?.runKPI?.[aliasString],
      Manual: () => assembly.manualTracking?.[_id],
      RunDistance: () => run?.mileage,
      RunTime: () => run && store.where('Lap', 'runSheetID', run._id).reduce((sum, lap) => sum + (timeOf(lap) ?? 0), 0),
    };
    return { trackingSourceAliasID: _id, value: value[aliasType]?.() ?? null };
  });
  return { trackingSourceID: source._id, sources, value: sources.find(({ value }) => value != null)?.value ?? null };
}

export const fields: ComputedFields = {
  'ChassisAssembly.trackingSourceRecords'(assembly, _, { store }) {
    const run = runsOf(store, assembly._id)[0];
    const chassisSpec = store.get('AnySpecification', assembly.chassisSpecID);
    const listed = chassisSpec?.trackingSourceIDs;
    const sources = chassisSpec ? definedFor(store, 'TrackingSource', 'chassisSpecID', chassisSpec, listed) : [];
    return sources.map((source) => sourceRecord(source, assembly, run, store));
  },
  'Part.tracking': (part, args, { store }) => trackingOf(store, part, args),
  'Part.trackingHistory': (part, _, { store }) => itemsOf(store, part).flatMap((item) => historyOf(store, part, item)),
};

/** The parts whose distance a change moves: a run that went further, another setup or assembly, a part built in. */
function partsTouched(store: Store, { collection, before, after }: Change): string[] {
  const context = { store } as Context;
  const inSetup = (id: string | undefined) => {
    const assemblyID = store.get('CarSetup', id ?? '')?.chassisAssemblyID;
    return assemblyID ? allParts(context, assemblyID).map(({ partID }) => partID) : [];
  };
  if (collection === 'RunSheet' && (before?.mileage !== after?.mileage || before?.setupID !== after?.setupID)) {
    return [...inSetup(before?.setupID), ...inSetup(after?.setupID)];
  }
  if (collection === 'CarSetup' && before?.chassisAssemblyID !== after?.chassisAssemblyID) return inSetup(after?._id);
  const isPart = collection === 'PartInstance' || collection === 'TrackingRecord';
  return isPart ? [before?.partID, after?.partID].filter(Boolean) : [];
}

export const keepPartMileages =
  (store: Store): Follower =>
  (changes) =>
    keepMileages(store, [...new Set(changes.flatMap((change) => partsTouched(store, change)))]);

/** How far a part had run by then; nothing for one that isn't tracked by the runs. */
export function distanceAt(store: Store, part: Stored, endDate?: string): number | undefined {
  const [entry] = trackingOf(store, part, { trackingItemNames: ['RunDistance'], endDate });
  return entry?.snapshot?.cumulativeValue;
}

/** A part's distance is that of its tracking, if it is tracked by the runs at all; else it stays as it was typed. */
function keepMileages(store: Store, partIDs: string[]) {
  for (const id of partIDs) {
    const part = store.get('Part', id);
    const lifetimeMileage = part && distanceAt(store, part);
    if (part && lifetimeMileage != null && lifetimeMileage !== part.lifetimeMileage) {
      store.put('Part', { ...part, lifetimeMileage });
    }
  }
}
