/*
 * Keeps chassis specifications and the elements they are built of: creates, changes, releases and
 * removes them, and computes the fields that are read from them. A chassis names its elements by
 * id in lists, and iterations share an element until one of them changes it, so a write to an
 * element first looks up the version that the given chassis holds and then works on a version of
 * that chassis alone. The checks run before the writes that they guard. Ids returned by an update
 * can differ from those sent, because a change may land on another version. Layouts, setups and
 * groups follow the chain of iterations through the root id.
 */
import { isDeepStrictEqual } from 'node:util';
import { isSetupOfTime } from '../../src/domain/setup-time.ts';
import type { ComputedFields, Context, Operations } from '../context.ts';
import { paged } from '../list.ts';
import { listed } from '../resolve.ts';
import type { Fields, Store, Stored, Value } from '../store.ts';
import { create, find, merged, remove, removeMany, update } from '../write.ts';
import { losesClicks, moveSetup } from './move-setup.ts';
import { checkLayoutIsFree } from './setup-sheet-layouts.ts';
import {
  changeList,
  checkAllowed,
  checkOpen,
  contentOf,
  draftsWith,
  elementsOf,
  gearboxesWith,
  isFrozen,
  iterate,
  iterationsOf,
  ownHolders,
  ownVersion,
  replaceElement,
  rootIDOf,
  versionIn,
  withCurrentGears,
} from './specification-versions.ts';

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

/**
 * The most specific kind wins: elasticType, then gearType, then type. A gear with gearType
 * STANDARD gives 'powertrain.gearSpecIDs'. When the specific kind has no entry in LISTS, the plain
 * type is looked up instead.
 */
const listOf = ({ type, elasticType, gearType }: Stored): string =>
  LISTS[elasticType ?? gearType ?? type] ?? LISTS[type];

/** What doesn't describe the car may still change when its specification is released. */
const OPEN_WHEN_RELEASED = ['customSimulationModels', 'decommissioned', 'simulationAvailable'];

/** Only the server says how versions hang together and what they are built of. */
const LINKS = `aeroElementSpecIDs createdAt nextIterationID prevIterationID released rootSpecificationID updatedAt`;

/**
 * Names are parted by single spaces, so lists can be joined in a template string. A null or
 * undefined record gives an empty object, and the record passed in is not changed.
 */
const without = (record: Fields | null | undefined, names: string): Fields =>
  Object.fromEntries(Object.entries(record ?? {}).filter(([name]) => !names.split(' ').includes(name)));

/** An iteration of a chassis specification shares the elements that did not change with the iterations before it. */
export const operations: Operations = {
  /** An element names the chassis that it was made for, but is built into the later iterations as well. */
  specifications({ filter, ...args }, context) {
    // The chassis is taken out of the filter and answered through elementsOf. Left in, it would be
    // compared with the chassis that an element was made for and drop the elements that a later
    // iteration shares.
    const { chassisSpecID, ...rest } = filter ?? {};
    const all = context.store.all('AnySpecification');
    const found = chassisSpecID ? elementsOf(context.store, chassisSpecID) : all;
    return paged(listed(context, context.schema.getType('AnySpecification') as never, found, { filter: rest }), args);
  },

  addSpecification({ record }, context) {
    // The package id is taken out here so that it is not stored with the element: the link is kept
    // in the list of the package.
    const { aeroPackageSpecID, ...own } = without(record, LINKS);
    if (own.type === 'CHASSIS') {
      const chassis = create(context, 'AnySpecification', own);
      // A first iteration is its own root. Its id exists only once it is created, which is why
      // this takes a second write.
      update(context, 'AnySpecification', chassis._id, { rootSpecificationID: chassis._id });
      return { recordId: chassis._id };
    }
    // Without a chassisSpecID this stays falsy, and the element is created without being entered
    // in a chassis list.
    const chassis = own.chassisSpecID && find(context, 'AnySpecification', own.chassisSpecID);
    if (chassis) checkOpen(context, chassis);
    // For anything but a gearbox with a chassis this is falsy, and spreading it below adds
    // nothing. For a gearbox the result is spread last and so wins over the fields that were sent.
    const gears = own.type === 'GEAR_BOX' && chassis && withCurrentGears(context.store, chassis._id, own);
    const specification = create(context, 'AnySpecification', { ...own, ...gears });
    if (own.type === 'AERO_ELEMENT') {
      // An aero element goes into a package and not into a list of the chassis. The package that
      // was sent comes first, then the first allowable parent; with neither, the element is in no
      // package.
      const packageID = aeroPackageSpecID ?? own.allowableParentSpecIDs?.[0];
      if (packageID) addAeroElement(context, chassis, packageID, specification._id);
    } else if (chassis) {
      changeList(context, chassis._id, listOf(specification), (ids) => [...ids, specification._id]);
    }
    return { recordId: specification._id };
  },

  updateSpecification({ _id, currentChassisSpecID, record }, context) {
    const { store } = context;
    const specification = find(context, 'AnySpecification', _id);
    if (specification.type === 'CHASSIS') {
      const changes = without(record, LINKS);
      // One other name among the changes is enough to need an open chassis: decommissioned alone
      // passes with checkAllowed, decommissioned together with name goes to checkOpen. An empty
      // record counts as harmless, since every() is true for an empty list.
      if (Object.keys(changes).every((name) => OPEN_WHEN_RELEASED.includes(name))) checkAllowed(context, specification);
      else checkOpen(context, specification);
      return { recordId: update(context, 'AnySpecification', _id, changes)._id };
    }
    const chassis = find(context, 'AnySpecification', currentChassisSpecID);
    checkOpen(context, chassis);
    // An update can't move an element to another chassis or package, so these names are dropped
    // along with the links.
    const sent = without(record, `${LINKS} aeroPackageSpecID chassisSpecID initialChassisSpecID`);
    const gears = specification.type === 'GEAR_BOX' && withCurrentGears(store, chassis._id, sent);
    const changes = { ...sent, ...gears };
    // The id that was sent may be that of another iteration, so the version in the current chassis
    // is what the changes are compared with. If there is none, the comparison is skipped and
    // ownVersion is told that no clicks are lost.
    const held = versionIn(store, chassis._id, specification);
    // A new iteration that says the same would count as a change of the car.
    const after = held && merged(context, 'AnySpecification', held, changes);
    if (after && isDeepStrictEqual(after, held)) return { recordId: held._id };
    // This has to come before the update: the changes are written to the version that it returns,
    // whose id goes back to the caller. Writing to the id that was sent could change a version
    // that other iterations share.
    const own = ownVersion(context, chassis, specification, !!after && losesClicks(store, held, after));
    return { recordId: update(context, 'AnySpecification', own._id, changes)._id };
  },

  removeSpecification({ _id }, context) {
    const { store } = context;
    const specification = find(context, 'AnySpecification', _id);
    if (specification.type === 'CHASSIS') removeChassis(context, specification);
    else {
      // There are three cases. With drafts, the element is taken out of each of them; with none
      // but a released holder, the removal is refused; with neither, the record is simply deleted.
      const drafts = draftsWith(store, specification);
      for (const chassis of drafts) removeElement(context, chassis, specification);
      if (!drafts.length && isFrozen(store, _id))
        throw new Error(`"${specification.name ?? ''}" belongs to a released version and can not be deleted`);
      if (!drafts.length) remove(context, 'AnySpecification', _id);
    }
    return { recordId: _id };
  },

  addSpecificationGroup({ record, chassisSpecID }, context) {
    // Checked before the group is created, so that a refusal leaves no group without a chassis.
    checkOpen(context, find(context, 'AnySpecification', chassisSpecID));
    const group = create(context, 'SpecificationGroup', record);
    changeList(context, chassisSpecID, 'specificationGroupIDs', (ids) => [...ids, group._id]);
    return { recordId: group._id };
  },

  /** A released version keeps it. */
  removeSpecificationGroup({ _id }, context) {
    const { store } = context;
    const { name } = find(context, 'SpecificationGroup', _id);
    // Released holders count as well, because they decide whether the record itself may go. A
    // group that no chassis lists skips the loop and is deleted.
    const holders = holdersOfGroup(store, _id);
    const drafts = holders.filter(({ released }) => !released);
    if (holders.length && !drafts.length)
      throw new Error(`The group "${name}" belongs to a released version and can not be deleted`);
    for (const draft of drafts) {
      checkOpen(context, draft);
      // Emptiness is judged for each draft by its own elements. Members that the group has in a
      // released version don't stand in the way.
      if (membersOf(store, draft._id, _id).length) throw new Error(`The group "${name}" is not empty`);
      changeList(context, draft._id, 'specificationGroupIDs', (ids) => ids.filter((id) => id !== _id));
    }
    // With three holders of which one is a draft, the draft loses the group but the record stays
    // for the other two. Only when all holders were drafts is it deleted.
    if (holders.length === drafts.length) remove(context, 'SpecificationGroup', _id);
    return { recordId: _id };
  },

  addChassisMeasurement({ record: { chassisSpecID, ...record } }, context) {
    // This asks for checkAllowed and not for checkOpen, as a change of the elements or groups
    // would. The chassis id is kept out of the stored measurement; the link is in the list of the
    // chassis.
    if (chassisSpecID) checkAllowed(context, find(context, 'AnySpecification', chassisSpecID));
    const measurement = create(context, 'ChassisMeasurement', record);
    if (chassisSpecID) changeList(context, chassisSpecID, 'chassisMeasurementIDs', (ids) => [...ids, measurement._id]);
    return { recordId: measurement._id };
  },

  releaseChassisSpec({ chassisSpecID, version }, context) {
    const draft = find(context, 'AnySpecification', chassisSpecID);
    checkOpen(context, draft);
    // The next iteration is made from the draft as it was read, before the draft is marked as
    // released. Without a version in the request both go by the one that the draft has.
    const next = iterate(context, draft, version ?? draft.version);
    const releasedChassisSpec = update(context, 'AnySpecification', chassisSpecID, {
      ...(version && { version }),
      released: true,
      releaseDate: new Date().toISOString(),
    });
    return { releasedChassisSpec, iteratedChassisSpec: next };
  },

  compareChassisSpecs({ chassisSpecID, chassisSpecToCompareID }, context) {
    const [one, other] = [chassisSpecID, chassisSpecToCompareID].map((id) => find(context, 'AnySpecification', id));
    return contentOf(context.store, one) === contentOf(context.store, other);
  },

  updateChassisSpecVersionOnCarSetups({ rootSpecificationID, ...range }, context) {
    const first = find(context, 'AnySpecification', rootSpecificationID);
    checkAllowed(context, first);
    const chain = iterationsOf(context.store, first);
    // The newest iteration is the one that no other follows. Without one the loop below moves
    // nothing, and the answer is still a success.
    const newest = chain.find(({ nextIterationID }) => !nextIterationID);
    // Setups of all iterations are collected before the first one moves, so the moves don't change
    // what the loop runs over.
    const setups = chain.flatMap(({ _id }) => context.store.where('CarSetup', 'chassisSpecID', _id));
    for (const setup of setups) {
      const { time, createdAt } = setup;
      if (newest && isSetupOfTime({ time, createdAt }, range)) moveSetup(context, setup, newest._id);
    }
    return { success: true };
  },

  updateSetupSheetLayoutChassisSpec({ setupSheetLayoutID, chassisSpecID }, context) {
    const { store } = context;
    find(context, 'AnySpecification', chassisSpecID);
    const layout = find(context, 'SetupSheetStyle', setupSheetLayoutID);
    // The check gets the layout as it would be on the new chassis, and it comes before the update
    // so that a refused move changes nothing.
    checkLayoutIsFree(store, layout, { ...layout, chassisSpecID });
    // Versions of one element share a root id, so this map leads from any version to the one that
    // the new chassis has.
    const versions = new Map(elementsOf(store, chassisSpecID).map((one) => [rootIDOf(one), one._id]));
    // Ids without a counterpart in the new chassis stay as they are, and so do the pieces of a key
    // that are no element ids at all.
    const moved = (id: string) => {
      const element = store.get('AnySpecification', id);
      return (element && versions.get(rootIDOf(element))) ?? id;
    };
    update(context, 'SetupSheetStyle', layout._id, { chassisSpecID, blocks: withKeys(layout.blocks, moved) });
    return { status: 'OK' };
  },
};

/** The blocks of a layout with other ids in their field keys. Those of parts name the first iteration and stay. */
function withKeys(value: Value, moved: (id: string) => string): Value {
  // Walks arrays and objects to any depth and builds new ones, so the stored blocks are not
  // touched. Plain values and null are returned as they are.
  if (Array.isArray(value)) return value.map((entry) => withKeys(entry, moved));
  if (!value || typeof value !== 'object') return value;
  const entries = Object.entries(value).map(([name, inner]) => {
    const isKey = name === 'fieldKey' && typeof inner === 'string' && !inner.startsWith('part.');
    // Each piece between the dots is looked up by itself. If a1 and a2 are versions of one element
    // and the new chassis has a2, 'a1.length' becomes 'a2.length'.
    return [name, isKey ? inner.split('.').map(moved).join('.') : withKeys(inner, moved)];
  });
  return Object.fromEntries(entries);
}

/** The package may be one that a released chassis has, too: that one stays as it is. */
function addAeroElement(context: Context, chassis: Stored | undefined, packageID: string, elementID: string) {
  const named = find(context, 'AnySpecification', packageID);
  // Without a given chassis the first draft that has the package is taken. If there is no draft
  // either, the element is added to the named package itself.
  const [draft] = chassis ? [chassis] : draftsWith(context.store, named);
  const { _id } = draft ? ownVersion(context, draft, named) : named;
  changeList(context, _id, 'aeroElementSpecIDs', (ids) => [...ids, elementID]);
}

function removeElement(context: Context, chassis: Stored, element: Stored) {
  const { store } = context;
  checkOpen(context, chassis);
  // Parts are made to it and tracked by it, whatever version of the chassis their car has.
  if (element.type === 'CUSTOM' && chassis.prevIterationID && versionIn(store, chassis.prevIterationID, element))
    throw new Error(`"${element.name ?? ''}" belongs to an earlier version, too, and can not be deleted`);
  // The cast relies on the caller: the drafts passed in come from draftsWith for this same
  // element, so each of them has a version of it.
  const held = versionIn(store, chassis._id, element) as Stored;
  const gearboxes = gearboxesWith(store, chassis._id, held).map(({ name }) => `"${name}"`);
  if (gearboxes.length) throw new Error(`It is still used by the gearbox ${gearboxes.join(', ')}`);
  // The element is taken out of its holders before any record is deleted, so that no list of the
  // draft is left with the id of a missing record.
  for (const holder of ownHolders(context, chassis, held._id)) replaceElement(context, holder, held._id);
  // What a released version was built of stays.
  const ids = [held._id, ...(held.aeroElementSpecIDs ?? [])].filter((id) => !isFrozen(store, id));
  // An aero package takes its unfrozen elements along: for package p with e1 and a frozen e2, p
  // and e1 go. If p itself is frozen nothing is deleted, not even e1, because the released version
  // still needs the package whole.
  if (ids.includes(held._id)) removeMany(context, 'AnySpecification', ids);
}

function removeChassis(context: Context, chassis: Stored) {
  checkOpen(context, chassis);
  const { store } = context;
  // The chain includes the chassis itself, so a length of 1 means that it has no other iterations.
  if (iterationsOf(store, chassis).length > 1) throw new Error('This specification has released versions');
  const { _id, aeroPackageSpecIDs = [], chassisMeasurementIDs = [], specificationGroupIDs = [] } = chassis;
  // Aero elements are named by their packages and not by the chassis, so their ids are read before
  // anything is deleted. A package that is missing from the store adds none.
  const packages = aeroPackageSpecIDs.map((id: string) => store.get('AnySpecification', id));
  const elementIDs = packages.flatMap((one: Stored | undefined) => one?.aeroElementSpecIDs ?? []);
  removeMany(context, 'AnySpecification', elementIDs);
  removeMany(context, 'ChassisMeasurement', chassisMeasurementIDs);
  removeMany(context, 'SpecificationGroup', specificationGroupIDs);
  remove(context, 'AnySpecification', _id);
}

/** Oldest first. All iterations share their groups, but not what stands in them. */
const holdersOfGroup = (store: Store, id: string): Stored[] =>
  store.where('AnySpecification', 'type', 'CHASSIS').filter((one) => one.specificationGroupIDs?.includes(id));

/**
 * An element names its group, not the other way round. One group can therefore have different
 * members in each iteration, depending on which versions that chassis holds.
 */
const membersOf = (store: Store, chassisSpecID: string, groupID: string): Stored[] =>
  elementsOf(store, chassisSpecID).filter(({ specificationGroupID }) => specificationGroupID === groupID);

/** Sources and items are written for the first iteration and hold for the whole chain. */
export function definedFor(
  store: Store,
  collection: string,
  field: string,
  specification: Stored,
  listed: string[] = [],
) {
  const { _id, rootSpecificationID } = specification;
  // For iteration i2 with root r, records that name i2 or r are both found. On a first iteration
  // the two ids are the same and each record is found twice, which the Set below undoes as long as
  // the store hands out the same object.
  const own = [_id, rootSpecificationID].flatMap((id) => store.where(collection, field, id));
  return [...new Set([...listed.flatMap((id) => store.get(collection, id) ?? []), ...own])];
}

const KINDS = ['AeroElement', 'AeroPackage', 'AntiRollBar', 'Chassis', 'Custom', 'Damper', 'Differential', 'Elastic'];
const OTHERS = ['Gear', 'GearBox', 'KinematicsExternal', 'KinematicsInternal'];

const sources = (one: Stored, _: Fields, { store }: Context) =>
  definedFor(store, 'TrackingSource', 'chassisSpecID', one, one.trackingSourceIDs);
const items = (one: Stored, _: Fields, { store }: Context) =>
  definedFor(store, 'TrackingItem', 'specificationID', one, one.trackingItemIDs);
const measurements = (one: Stored, _: Fields, { store }: Context) =>
  definedFor(store, 'TrackingMeasurement', 'specificationID', one, one.trackingMeasurementIDs);
/**
 * Turns a reader of records into one of their ids, so that both fields come from one lookup and
 * keep the same order.
 */
const idsOf =
  (read: typeof items) =>
  (...args: Parameters<typeof items>) =>
    read(...args).map(({ _id }) => _id);

/**
 * Each of the twelve kinds gets the same seven fields, under keys such as 'DamperSpec.iterations'.
 * A new kind needs only its name in one of the two lists above.
 */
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
      [`${kind}Spec.trackingItemIDs`, idsOf(items)],
      [`${kind}Spec.trackingMeasurements`, measurements],
      [`${kind}Spec.trackingMeasurementIDs`, idsOf(measurements)],
    ]),
  ),
  'ChassisSpec.specificationGroups'({ _id, specificationGroupIDs = [] }, _, { store }) {
    // The members are put on a copy of the group, since only here is it known which chassis was
    // asked for. The resolver of the group's own field then returns them as they are. Ids without
    // a record are left out.
    return specificationGroupIDs.flatMap((id: string) => {
      const group = store.get('SpecificationGroup', id);
      return group ? [{ ...group, specifications: membersOf(store, _id, id) }] : [];
    });
  },
  /** Asked for alone, a group is that of the newest version. */
  'SpecificationGroup.specifications'({ _id, specifications }, _, { store }) {
    // The holders are ordered oldest first, so the last is the newest. A group that no chassis
    // lists has an empty list of members.
    const newest = holdersOfGroup(store, _id).at(-1);
    return specifications ?? (newest ? membersOf(store, newest._id, _id) : []);
  },
  'ChassisSpec.trackingSources': sources,
  'ChassisSpec.trackingSourceIDs': idsOf(sources),
};
