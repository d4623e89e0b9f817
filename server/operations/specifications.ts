import type { ComputedFields, Context, Operations } from '../context.ts';
import { inOrder, paged } from '../list.ts';
import { listed } from '../resolve.ts';
import type { Fields, Store, Stored, Value } from '../store.ts';
import { create, find, remove, removeMany, update } from '../write.ts';
import { copyOf } from './copies.ts';

/** The list of the chassis specification that an element is in, by its kind. A dot leads into the powertrain. */
const LISTS: Record<string, string> = {
  AERO_PACKAGE: 'aeroPackageSpecIDs',
  ANTI_ROLL_BAR: 'antiRollBarSpecIDs',
  BEVEL_SET: 'powertrain.bevelSetSpecIDs',
  BUMP_RUBBER: 'bumpRubberSpecIDs',
  CUSTOM: 'customSpecIDs',
  DAMPER: 'damperSpecIDs',
  DIFFERENTIAL: 'powertrain.differentialSpecIDs',
  DROP_GEAR: 'powertrain.dropGearSpecIDs',
  GEAR_BOX: 'powertrain.gearBoxSpecIDs',
  HELPER_SPRING: 'helperSpringSpecIDs',
  KINEMATICS_EXTERNAL: 'kinematicsExternalSpecIDs',
  KINEMATICS_INTERNAL: 'kinematicsInternalSpecIDs',
  REBOUND_SPRING: 'reboundSpringSpecIDs',
  SPRING: 'springSpecIDs',
  STANDARD: 'powertrain.gearSpecIDs',
  TORSION_BAR: 'torsionBarSpecIDs',
};

/** A released iteration is frozen but for these switches of its history. */
const OPEN_WHEN_RELEASED = ['decommissioned', 'simulationAvailable'];

/** An iteration of a chassis specification shares the elements that did not change with the iterations before it. */
export const operations: Operations = {
  /** An element names the chassis that it was made for, but is built into the later iterations as well. */
  specifications({ filter, ...args }, context) {
    const { chassisSpecID, ...rest } = filter ?? {};
    const all = context.store.all('AnySpecification');
    const found = chassisSpecID ? elementsOf(context.store, chassisSpecID) : all;
    return paged(listed(context, context.schema.getType('AnySpecification') as never, found, { filter: rest }), args);
  },

  addSpecification({ record }, context) {
    const { aeroPackageSpecID, ...own } = record;
    const specification = create(context, 'AnySpecification', own);
    if (own.type === 'CHASSIS') {
      const root = own.rootSpecificationID ?? specification._id;
      update(context, 'AnySpecification', specification._id, { rootSpecificationID: root });
    } else if (own.type === 'AERO_ELEMENT') {
      const packageID = aeroPackageSpecID ?? own.allowableParentSpecIDs?.[0];
      if (packageID) list(context, packageID, 'aeroElementSpecIDs', (ids) => [...ids, specification._id]);
    } else if (own.chassisSpecID) {
      checkOpen(find(context, 'AnySpecification', own.chassisSpecID));
      list(context, own.chassisSpecID, listOf(specification), (ids) => [...ids, specification._id]);
    }
    return { recordId: specification._id };
  },

  updateSpecification({ _id, currentChassisSpecID, record }, context) {
    const before = find(context, 'AnySpecification', _id);
    if (before.type === 'CHASSIS') {
      if (!Object.keys(record ?? {}).every((name) => OPEN_WHEN_RELEASED.includes(name))) checkOpen(before);
      return { recordId: update(context, 'AnySpecification', _id, record ?? {})._id };
    }
    const id = ownVersion(context, find(context, 'AnySpecification', currentChassisSpecID), before);
    return { recordId: update(context, 'AnySpecification', id, record ?? {})._id };
  },

  removeSpecification({ _id }, context) {
    const { store } = context;
    const specification = find(context, 'AnySpecification', _id);
    if (specification.type === 'CHASSIS') {
      checkOpen(specification);
      if (iterationsOf(store, specification).length > 1) throw new Error('This specification has released versions');
    } else {
      const holders = holdersOf(store, _id);
      for (const holder of holders.filter(({ released }) => !released)) {
        for (const path of pathsTo(holder, _id))
          list(context, holder._id, path, (ids) => ids.filter((id) => id !== _id));
      }
      // What a released version was built of stays.
      if (holders.some(({ released }) => released)) return { recordId: _id };
    }
    const { aeroPackageSpecIDs = [], chassisMeasurementIDs = [], specificationGroupIDs = [] } = specification;
    const packages = aeroPackageSpecIDs.map((id: string) => store.get('AnySpecification', id));
    const elementIDs = [specification, ...packages].flatMap((one) => one?.aeroElementSpecIDs ?? []);
    removeMany(context, 'AnySpecification', elementIDs);
    removeMany(context, 'ChassisMeasurement', chassisMeasurementIDs);
    removeMany(context, 'SpecificationGroup', specificationGroupIDs);
    remove(context, 'AnySpecification', _id);
    return { recordId: _id };
  },

  addSpecificationGroup({ record, chassisSpecID }, context) {
    const group = create(context, 'SpecificationGroup', record);
    list(context, chassisSpecID, 'specificationGroupIDs', (ids) => [...ids, group._id]);
    return { recordId: group._id };
  },
  removeSpecificationGroup: ({ _id }, context) => unlink(context, 'SpecificationGroup', 'specificationGroupIDs', _id),

  addChassisMeasurement({ record: { chassisSpecID, ...record } }, context) {
    const measurement = create(context, 'ChassisMeasurement', record);
    if (chassisSpecID) list(context, chassisSpecID, 'chassisMeasurementIDs', (ids) => [...ids, measurement._id]);
    return { recordId: measurement._id };
  },
  removeChassisMeasurement: ({ _id }, context) => unlink(context, 'ChassisMeasurement', 'chassisMeasurementIDs', _id),

  releaseChassisSpec({ chassisSpecID, version }, context) {
    const draft = find(context, 'AnySpecification', chassisSpecID);
    checkOpen(draft);
    const next = iterate(context, draft, version);
    const releasedChassisSpec = update(context, 'AnySpecification', chassisSpecID, {
      ...(version && { version }),
      released: true,
      releaseDate: new Date().toISOString(),
    });
    return { releasedChassisSpec, iteratedChassisSpec: next };
  },

  compareChassisSpecs({ chassisSpecID, chassisSpecToCompareID }, context) {
    const [one, other] = [chassisSpecID, chassisSpecToCompareID].map((id) => find(context, 'AnySpecification', id));
    return contentOf(one) === contentOf(other);
  },

  updateChassisSpecVersionOnCarSetups({ rootSpecificationID, timeRangeStart, timeRangeEnd }, context) {
    const chain = iterationsOf(context.store, find(context, 'AnySpecification', rootSpecificationID));
    const newest = chain.find(({ nextIterationID }) => !nextIterationID);
    const setups = chain.flatMap(({ _id }) => context.store.where('CarSetup', 'chassisSpecID', _id));
    for (const setup of setups) {
      const time = setup.time ?? setup.createdAt ?? '';
      const isMeant = (!timeRangeStart || time >= timeRangeStart) && (!timeRangeEnd || time <= timeRangeEnd);
      if (newest && isMeant && setup.chassisSpecID !== newest._id) {
        update(context, 'CarSetup', setup._id, { chassisSpecID: newest._id });
      }
    }
    return { success: true };
  },

  updateSetupSheetLayoutChassisSpec({ setupSheetLayoutID, chassisSpecID }, context) {
    const { store } = context;
    find(context, 'AnySpecification', chassisSpecID);
    const versions = new Map(elementsOf(store, chassisSpecID).map((one) => [rootIDOf(one), one._id]));
    const moved = (id: string) => {
      const element = store.get('AnySpecification', id);
      return (element && versions.get(rootIDOf(element))) ?? id;
    };
    const { blocks } = find(context, 'SetupSheetStyle', setupSheetLayoutID);
    update(context, 'SetupSheetStyle', setupSheetLayoutID, { chassisSpecID, blocks: withKeys(blocks, moved) });
    return { status: 'OK' };
  },
};

/** The blocks of a layout with other ids in their field keys. Those of parts name the first iteration and stay. */
function withKeys(value: Value, moved: (id: string) => string): Value {
  if (Array.isArray(value)) return value.map((entry) => withKeys(entry, moved));
  if (!value || typeof value !== 'object') return value;
  const entries = Object.entries(value).map(([name, inner]) => {
    const isKey = name === 'fieldKey' && typeof inner === 'string' && !inner.startsWith('part.');
    return [name, isKey ? inner.split('.').map(moved).join('.') : withKeys(inner, moved)];
  });
  return Object.fromEntries(entries);
}

function checkOpen({ released, name, version }: Stored) {
  if (released) throw new Error(`Version ${version ?? ''} of "${name}" is released and can not be changed`);
}

const listOf = ({ type, elasticType, gearType }: Stored): string =>
  LISTS[elasticType ?? gearType ?? type] ?? LISTS[type];

function list(context: Context, specificationID: string, path: string, change: (ids: string[]) => string[]) {
  const [name, inner] = path.split('.');
  const specification = find(context, 'AnySpecification', specificationID);
  const ids = change((inner ? specification[name]?.[inner] : specification[name]) ?? []);
  update(context, 'AnySpecification', specificationID, { [name]: inner ? { [inner]: ids } : ids });
}

/** The lists of a specification that hold this id. */
const pathsTo = (holder: Stored, id: string): string[] =>
  listsOf(holder).flatMap(([path, ids]) => (ids.includes(id) ? path : []));

function listsOf(holder: Fields): [path: string, ids: string[]][] {
  const inside = Object.entries(holder.powertrain ?? {}).map(([name, ids]) => [`powertrain.${name}`, ids]);
  const lists = [...Object.entries(holder), ...inside] as [string, string[]][];
  return lists.filter(([path, ids]) => /SpecIDs$/.test(path) && !path.startsWith('allowable') && Array.isArray(ids));
}

/** All that a chassis specification is made of, with what its aero packages are made of. */
export function elementsOf(store: Store, chassisSpecID: string): Stored[] {
  const held = (id: string): string[] => {
    const holder = store.get('AnySpecification', id);
    return listsOf(holder ?? {}).flatMap(([, ids]) => ids);
  };
  const ids = new Set(held(chassisSpecID));
  // The set grows while it is walked through.
  for (const id of ids) for (const inner of held(id)) ids.add(inner);
  return [...ids].flatMap((id) => store.get('AnySpecification', id) ?? []);
}

const isHolder = ({ type }: Stored) => type === 'CHASSIS' || type === 'AERO_PACKAGE';
const holdersOf = (store: Store, id: string): Stored[] =>
  store.all('AnySpecification').filter((one) => isHolder(one) && pathsTo(one, id).length);

/**
 * The version of an element that may change with this chassis: itself, or a new iteration if a released chassis is
 * built of it as well. An aero element hangs on its package, so that may need a new iteration first.
 */
function ownVersion(context: Context, chassis: Stored, element: Stored): string {
  checkOpen(chassis);
  const holders = holdersOf(context.store, element._id);
  const [aeroPackage] = element.type === 'AERO_ELEMENT' ? holders : [];
  const holderID = aeroPackage ? ownVersion(context, chassis, aeroPackage) : chassis._id;
  const isShared = aeroPackage ? holderID !== aeroPackage._id : holders.some(({ released }) => released);
  if (!isShared) return element._id;
  const next = iterate(context, element, element.version);
  for (const path of pathsTo(find(context, 'AnySpecification', holderID), element._id)) {
    list(context, holderID, path, (ids) => ids.map((id) => (id === element._id ? next._id : id)));
  }
  return next._id;
}

/** A copy that follows the specification in its chain. */
function iterate(context: Context, specification: Stored, version: string | undefined): Stored {
  const { _id } = specification;
  const rootSpecificationID = rootIDOf(specification);
  const content = copyOf('AnySpecification', specification, 'run');
  const next = create(context, 'AnySpecification', { ...content, rootSpecificationID, prevIterationID: _id, version });
  update(context, 'AnySpecification', _id, { rootSpecificationID, nextIterationID: next._id });
  return next;
}

/** What a released version names stays. */
function unlink(context: Context, typeName: string, field: string, id: string) {
  const holders = context.store.all('AnySpecification').filter((one) => one[field]?.includes(id));
  for (const { _id } of holders.filter(({ released }) => !released)) {
    list(context, _id, field, (ids) => ids.filter((one) => one !== id));
  }
  if (!holders.some(({ released }) => released)) remove(context, typeName, id);
  return { recordId: id };
}

/** All that two iterations can differ in. */
const contentOf = (specification: Stored): string =>
  JSON.stringify(Object.entries(copyOf('AnySpecification', specification, 'run')).sort(([a], [b]) => (a < b ? -1 : 1)));

/** The first of the iterations, which all of them name. */
export const rootIDOf = ({ _id, rootSpecificationID }: Fields): string => rootSpecificationID ?? _id;

/** Oldest first. */
function iterationsOf(store: Store, specification: Stored): Stored[] {
  const root = rootIDOf(specification);
  const first = store.get('AnySpecification', root);
  const others = store.where('AnySpecification', 'rootSpecificationID', root).filter(({ _id }) => _id !== root);
  return inOrder([...(first ? [first] : []), ...others], '_id');
}

/** Sources and items are written for the first iteration and hold for the whole chain. */
export function definedFor(
  store: Store,
  collection: string,
  field: string,
  specification: Stored,
  listed: string[] = [],
) {
  const { _id, rootSpecificationID } = specification;
  const own = [_id, rootSpecificationID].flatMap((id) => store.where(collection, field, id));
  return [...new Set([...listed.flatMap((id) => store.get(collection, id) ?? []), ...own])];
}

const KINDS = ['AeroElement', 'AeroPackage', 'AntiRollBar', 'Chassis', 'Custom', 'Damper', 'Differential', 'Elastic'];
const OTHERS = ['Gear', 'GearBox', 'KinematicsExternal', 'KinematicsInternal'];

const sources = (one: Stored, _: Fields, { store }: Context) =>
  definedFor(store, 'TrackingSource', 'chassisSpecID', one, one.trackingSourceIDs);
const items = (one: Stored, _: Fields, { store }: Context) =>
  definedFor(store, 'TrackingItem', 'specificationID', one, one.trackingItemIDs);

export const fields: ComputedFields = {
  ...Object.fromEntries(
    [...KINDS, ...OTHERS].flatMap((kind) => [
      [`${kind}Spec.iterations`, (one: Stored, _: Fields, { store }: Context) => iterationsOf(store, one)],
      [
        `${kind}Spec.iterationIDs`,
        (one: Stored, _: Fields, { store }: Context) => iterationsOf(store, one).map(({ _id }) => _id),
      ],
      // Also before there is a second iteration: parts and field keys name a specification by it.
      [`${kind}Spec.rootSpecificationID`, rootIDOf],
      [`${kind}Spec.trackingItems`, items],
      [`${kind}Spec.trackingItemIDs`, (...args: Parameters<typeof items>) => items(...args).map(({ _id }) => _id)],
    ]),
  ),
  // All iterations share their groups, but not what stands in them.
  'ChassisSpec.specificationGroups'({ _id, specificationGroupIDs = [] }, _, { store }) {
    const elements = elementsOf(store, _id);
    return specificationGroupIDs.flatMap((id: string) => {
      const specifications = elements.filter((element) => element.specificationGroupID === id);
      return store.get('SpecificationGroup', id) ? [{ ...store.get('SpecificationGroup', id), specifications }] : [];
    });
  },
  'ChassisSpec.trackingSources': sources,
  'ChassisSpec.trackingSourceIDs': (...args) => sources(...args).map(({ _id }) => _id),
};
