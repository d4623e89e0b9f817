import type { Context } from '../context.ts';
import { inOrder } from '../list.ts';
import { NOT_ALLOWED } from '../rights.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { create, find, update } from '../write.ts';
import { copyOf } from './copies.ts';

/** The first of the iterations, which all of them name. */
export const rootIDOf = ({ _id, rootSpecificationID }: Fields): string => rootSpecificationID ?? _id;

/** The same for an id, which is its own root where nothing has it any more. */
export const rootOfID = (store: Store, id: string): string =>
  rootIDOf(store.get('AnySpecification', id) ?? { _id: id });

/** Whether two ids name one specification, in whichever versions. */
export const isSameFamily = (store: Store, one: string, other: string): boolean =>
  rootOfID(store, one) === rootOfID(store, other);

/** Oldest first. */
export function iterationsOf(store: Store, specification: Stored): Stored[] {
  const root = rootIDOf(specification);
  const first = store.get('AnySpecification', root);
  const others = store.where('AnySpecification', 'rootSpecificationID', root).filter(({ _id }) => _id !== root);
  return inOrder([...(first ? [first] : []), ...others], '_id');
}

/** The lists of a specification that hold others, by their path. */
function listsOf(holder: Fields): [path: string, ids: string[]][] {
  const inside = Object.entries(holder.powertrain ?? {}).map(([name, ids]) => [`powertrain.${name}`, ids]);
  const lists = [...Object.entries(holder), ...inside] as [string, string[]][];
  return lists.filter(([path, ids]) => /SpecIDs$/.test(path) && !path.startsWith('allowable') && Array.isArray(ids));
}

/** Changes one of these lists, or another list of ids. A dot leads into the powertrain. */
export function changeList(
  context: Context,
  specificationID: string,
  path: string,
  change: (ids: string[]) => string[],
) {
  const [name, inner] = path.split('.');
  const specification = find(context, 'AnySpecification', specificationID);
  const ids = change((inner ? specification[name]?.[inner] : specification[name]) ?? []);
  update(context, 'AnySpecification', specificationID, { [name]: inner ? { [inner]: ids } : ids });
}

/** Puts another one in its place, or takes it out. */
export function replaceElement(context: Context, holder: Stored, id: string, next?: string) {
  for (const [path, ids] of listsOf(holder)) {
    if (!ids.includes(id)) continue;
    changeList(context, holder._id, path, (all) => all.flatMap((one) => (one === id ? (next ?? []) : one)));
  }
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

/** The iteration of an element that a chassis is built of, whichever one is asked for. */
export const versionIn = (store: Store, chassisSpecID: string, element: Fields): Stored | undefined =>
  elementsOf(store, chassisSpecID).find((one) => rootIDOf(one) === rootIDOf(element));

/** The drafts that are built of the element, in whichever iteration. */
export const draftsWith = (store: Store, element: Stored): Stored[] =>
  store.where('AnySpecification', 'type', 'CHASSIS').filter((chassis) => {
    return !chassis.released && versionIn(store, chassis._id, element);
  });

/** The chassis specifications and aero packages whose lists name it. */
const holdersOf = (store: Store, id: string): Stored[] =>
  ['CHASSIS', 'AERO_PACKAGE'].flatMap((type) =>
    store.where('AnySpecification', 'type', type).filter((one) => listsOf(one).some(([, ids]) => ids.includes(id))),
  );

/** Whether a released chassis is built of this very iteration. */
export const isFrozen = (store: Store, id: string): boolean =>
  holdersOf(store, id).some(({ _id, type, released }) => (type === 'CHASSIS' ? released : isFrozen(store, _id)));

/** Persons may be limited to some specifications. The list names any of their versions. */
export function checkAllowed({ store, claims }: Context, chassis: Stored) {
  const allowed: string[] = store.get('Person', claims?.sub ?? '')?.specificationWhiteListIDs ?? [];
  if (allowed.length && !allowed.some((id) => isSameFamily(store, id, chassis._id))) throw new Error(NOT_ALLOWED);
}

export function checkOpen(context: Context, chassis: Stored) {
  checkAllowed(context, chassis);
  const { released, name, version } = chassis;
  if (released) throw new Error(`Version ${version ?? ''} of "${name}" is released and can not be changed`);
}

/** The packages of this chassis that an aero element hangs on, each as one that may change; else the chassis itself. */
export function ownHolders(context: Context, chassis: Stored, id: string): Stored[] {
  const { store } = context;
  const inside = new Set(elementsOf(store, chassis._id).map(({ _id }) => _id));
  const packages = holdersOf(store, id).filter(({ _id }) => inside.has(_id));
  const holders = packages.length ? packages.map((one) => ownVersion(context, chassis, one)) : [chassis];
  return holders.map(({ _id }) => find(context, 'AnySpecification', _id));
}

/**
 * The iteration of an element that may change with this chassis: the one it has, or a new one if a released chassis is
 * built of that as well, or if setups keep it (`isKept`). A dialog that has been open for long names the one of its day.
 */
export function ownVersion(context: Context, chassis: Stored, element: Stored, isKept = false): Stored {
  checkOpen(context, chassis);
  const { store } = context;
  const held = versionIn(store, chassis._id, element);
  if (!held) {
    if (!holdersOf(store, element._id).length) return element;
    throw new Error(
      `"${element.name ?? ''}" is no longer part of version ${chassis.version ?? ''} of "${chassis.name}"`,
    );
  }
  if (!isKept && !isFrozen(store, held._id)) return held;
  const holders = ownHolders(context, chassis, held._id);
  const next = iterate(context, held);
  for (const holder of holders) replaceElement(context, holder, held._id, next._id);
  for (const gearbox of gearboxesWith(store, chassis._id, held)) {
    const own = ownVersion(context, chassis, gearbox);
    update(context, 'AnySpecification', own._id, withCurrentGears(store, chassis._id, own));
  }
  return next;
}

/** A copy that follows the specification in its chain. */
export function iterate(context: Context, specification: Stored, version = specification.version): Stored {
  const { _id } = specification;
  const rootSpecificationID = rootIDOf(specification);
  const content = copyOf('AnySpecification', specification, 'run');
  const next = create(context, 'AnySpecification', { ...content, rootSpecificationID, prevIterationID: _id, version });
  // Only linked: people read when it was changed last.
  context.store.put('AnySpecification', { ...specification, rootSpecificationID, nextIterationID: next._id });
  return next;
}

const GEARS = ['bevelSetSpecID', 'differentialSpecID', 'dropGearSpecID', 'headGearSpecID'];

/** The gearboxes of a chassis that are built with this element. */
export function gearboxesWith(store: Store, chassisSpecID: string, element: Stored): Stored[] {
  return elementsOf(store, chassisSpecID).filter((gearbox) => {
    const ids = [
      ...GEARS.map((name) => gearbox[name]),
      ...(gearbox.assignedGears ?? []).map((one: Fields) => one.gearID),
    ];
    return gearbox.type === 'GEAR_BOX' && ids.some((id) => id && rootOfID(store, id) === rootIDOf(element));
  });
}

/** The same gearbox with the iterations of its gears that the chassis has. */
export function withCurrentGears(store: Store, chassisSpecID: string, record: Fields): Fields {
  const current = (id: string | null | undefined) => {
    const gear = id && store.get('AnySpecification', id);
    return (gear && versionIn(store, chassisSpecID, gear)?._id) || id;
  };
  const named = GEARS.filter((name) => record[name]).map((name) => [name, current(record[name])]);
  const assignedGears = record.assignedGears?.map((one: Fields) => ({ ...one, gearID: current(one.gearID) }));
  return { ...Object.fromEntries(named), ...(assignedGears && { assignedGears }) };
}

/** All that two iterations can differ in, whatever the ids of their elements. */
export function contentOf(store: Store, specification: Stored, within: readonly string[] = []): string {
  const lists = Object.fromEntries(listsOf(specification));
  const around = [...within, specification._id];
  const isSaid = (value: unknown) => value != null && !(Array.isArray(value) && !value.length);
  function read(path: string, value: unknown): unknown {
    if (path in lists) {
      const others = lists[path].filter((id) => !around.includes(id));
      return others.map((id) => contentOf(store, store.get('AnySpecification', id) ?? { _id: id }, around));
    }
    if (typeof value === 'string' && path.endsWith('ID')) return rootOfID(store, value);
    if (Array.isArray(value)) return value.map((entry) => read(path, entry));
    if (!value || typeof value !== 'object') return value;
    const fields = Object.entries(value).map(([name, inner]) => [name, read(path ? `${path}.${name}` : name, inner)]);
    return fields.filter(([, inner]) => isSaid(inner)).sort(([a], [b]) => (`${a}` < `${b}` ? -1 : 1));
  }
  return JSON.stringify([rootIDOf(specification), read('', copyOf('AnySpecification', specification, 'run'))]);
}
