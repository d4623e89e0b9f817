import type { ComputedFields, Context, Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { create, find, remove, update } from '../write.ts';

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
      for (const id of specification.aeroElementSpecIDs ?? []) {
        if (store.get('AnySpecification', id)) remove(context, 'AnySpecification', id);
      }
    }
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
    const { _id, createdAt, updatedAt, ...content } = draft;
    const rootSpecificationID = draft.rootSpecificationID ?? _id;
    const next = create(context, 'AnySpecification', {
      ...content,
      rootSpecificationID,
      prevIterationID: _id,
      version,
    });
    const releasedChassisSpec = update(context, 'AnySpecification', _id, {
      ...(version && { version }),
      rootSpecificationID,
      nextIterationID: next._id,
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
    find(context, 'AnySpecification', chassisSpecID);
    update(context, 'SetupSheetStyle', setupSheetLayoutID, { chassisSpecID });
    return { status: 'OK' };
  },
};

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
function pathsTo(holder: Stored, id: string): string[] {
  const inside = Object.entries(holder.powertrain ?? {}).map(([name, ids]) => [`powertrain.${name}`, ids]);
  const lists = [...Object.entries(holder), ...inside] as [string, unknown][];
  const isHolding = ([path, ids]: [string, unknown]) =>
    /SpecIDs$/.test(path) && !path.startsWith('allowable') && Array.isArray(ids) && ids.includes(id);
  return lists.filter(isHolding).map(([path]) => path);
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
  const { _id, createdAt, updatedAt, ...content } = element;
  const rootSpecificationID = element.rootSpecificationID ?? _id;
  const next = create(context, 'AnySpecification', { ...content, rootSpecificationID, prevIterationID: _id });
  update(context, 'AnySpecification', _id, { rootSpecificationID, nextIterationID: next._id });
  for (const path of pathsTo(find(context, 'AnySpecification', holderID), _id)) {
    list(context, holderID, path, (ids) => ids.map((id) => (id === _id ? next._id : id)));
  }
  return next._id;
}

function unlink(context: Context, typeName: string, field: string, id: string) {
  remove(context, typeName, id);
  for (const holder of context.store.all('AnySpecification').filter((one) => one[field]?.includes(id))) {
    list(context, holder._id, field, (ids) => ids.filter((one) => one !== id));
  }
  return { recordId: id };
}

/** All that two iterations can differ in: not which they are, when they were made and which came before. */
function contentOf(specification: Stored): string {
  const kept = Object.entries(specification).filter(
    ([name]) =>
      !/^(_id|version|released?|releaseDate|\w+At|(next|prev)IterationID|rootSpecificationID|lastModifiedByID)$/.test(
        name,
      ),
  );
  return JSON.stringify(kept.sort(([a], [b]) => (a < b ? -1 : 1)));
}

/** Oldest first. */
function iterationsOf(store: Store, { _id, rootSpecificationID }: Stored): Stored[] {
  const root = rootSpecificationID ?? _id;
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
      [`${kind}Spec.trackingItems`, items],
      [`${kind}Spec.trackingItemIDs`, (...args: Parameters<typeof items>) => items(...args).map(({ _id }) => _id)],
    ]),
  ),
  'ChassisSpec.trackingSources': sources,
  'ChassisSpec.trackingSourceIDs': (...args) => sources(...args).map(({ _id }) => _id),
};
