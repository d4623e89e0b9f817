import type { ComputedFields, Context, Operations } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, remove, update } from '../write.ts';
import { copyOf } from './copies.ts';
import { isActive } from './part-status.ts';
import { assemblyOfRun } from './runs-of-assembly.ts';

export const operations: Operations = {
  updateAssembly({ _id, record }, context) {
    const { subAssemblyIDs, partInstanceIDs, nestedPartInstanceIDs, ...own } = record;
    const assembly = update(context, 'AnyAssembly', _id, own);
    if (subAssemblyIDs) setSubAssemblies(context, _id, subAssemblyIDs);
    return { recordId: assembly._id };
  },

  /** What was built into a car has run with it. */
  removeAssembly({ _id }, context) {
    const { name, parentID, drivenRunIDs = [] } = find(context, 'AnyAssembly', _id);
    const parent = context.store.get('AnyAssembly', parentID);
    if (parent) throw new Error(`"${name}" is built into "${parent.name}"`);
    const runs = drivenRunIDs.filter((id: string) => {
      const run = context.store.get('RunSheet', id);
      return run && !context.store.get('CarSetup', run.setupID);
    });
    if (runs.length) throw new Error(`A run was driven with "${name}" and has no other setup yet`);
    return { recordId: remove(context, 'AnyAssembly', _id)._id };
  },

  copyAssembly({ assemblyToCopyID, newRootReference }, context) {
    return { newAssemblyID: copyAssembly(context, assemblyToCopyID, { reference: newRootReference })._id };
  },
};

function setSubAssemblies(context: Context, parentID: string, ids: string[]) {
  if (ids.some((id) => id === parentID || rootOf(context, parentID, id))) {
    throw new Error('An assembly can not be a part of itself');
  }
  for (const child of childrenOf(context, parentID)) {
    if (!ids.includes(child._id)) update(context, 'AnyAssembly', child._id, { parentID: null });
  }
  for (const id of new Set(ids)) {
    const { name, parentID: before } = find(context, 'AnyAssembly', id);
    if (before === parentID) continue;
    const other = context.store.get('AnyAssembly', before);
    if (other) throw new Error(`"${name}" is built into "${other.name}"`);
    // It would no longer be found as the car of its setup, nor be locked with it.
    if (context.store.where('CarSetup', 'chassisAssemblyID', id).length) throw new Error(`"${name}" is a car itself`);
    update(context, 'AnyAssembly', id, { parentID });
  }
}

const childrenOf = ({ store }: Context, id: string) => store.where('AnyAssembly', 'parentID', id);
const partsIn = ({ store }: Context, id: string) => store.where('PartInstance', 'parentID', id);

/** The assembly, what it is built into, and so on up to the car. */
export function wayUp({ store }: Pick<Context, 'store'>, id: string | undefined): Stored[] {
  const way: Stored[] = [];
  for (
    let next = store.get('AnyAssembly', id ?? '');
    next && !way.includes(next);
    next = store.get('AnyAssembly', next.parentID)
  ) {
    way.push(next);
  }
  return way;
}

/** The assembly at the top, or nothing if `through` isn't on the way up to it. */
export function rootOf(context: Pick<Context, 'store'>, id: string, through?: string): Stored | undefined {
  const way = wayUp(context, id);
  return !through || way.some(({ _id }) => _id === through) ? way.at(-1) : undefined;
}

/** The assembly's parts and those of all that is built into it. */
export function allParts(context: Context, id: string, seen = new Set<string>()): Stored[] {
  if (seen.has(id)) return [];
  seen.add(id);
  return [...partsIn(context, id), ...childrenOf(context, id).flatMap((child) => allParts(context, child._id, seen))];
}

/**
 * A deep copy: two cars that share an assembly would change together. Parts that were scrapped since stay behind, unless
 * the copy is for a run that has driven with them.
 */
export function copyAssembly(context: Context, id: string, changes: Fields = {}, hasDriven = false): Stored {
  const source = copyOf('AnyAssembly', find(context, 'AnyAssembly', id), 'car', 'run');
  const given = Object.fromEntries(Object.entries(changes).filter(([, value]) => value != null));
  const copy = create(context, 'AnyAssembly', { ...source, ...given });
  const keepsInactive = hasDriven || context.store.all('ServerSettings')[0]?.copyAssembly?.copyInactiveParts;
  for (const { _id, ...instance } of partsIn(context, id)) {
    const part = context.store.get('Part', instance.partID);
    if (!part || isActive(part, context) || keepsInactive)
      create(context, 'PartInstance', { ...instance, parentID: copy._id });
  }
  for (const child of childrenOf(context, id)) {
    // What is built in is called after the car.
    const reference = child.reference === source.reference ? copy.reference : child.reference;
    copyAssembly(context, child._id, { parentID: copy._id, carSetupID: copy.carSetupID, reference }, hasDriven);
  }
  return copy;
}

const nested = (assembly: Stored, _: Fields, context: Context) => allParts(context, assembly._id);
const nestedIDs = (assembly: Stored, _: Fields, context: Context) =>
  allParts(context, assembly._id).map(({ _id }) => _id);

/** The setup that a car's assembly was made for. One that was deleted is still named, so that a screen can tell. */
function setupIDOf(context: Context, id: string): string | undefined {
  const { store } = context;
  const root = rootOf(context, id);
  if (store.get('CarSetup', root?.carSetupID)) return root?.carSetupID;
  const [setup] = store.where('CarSetup', 'chassisAssemblyID', root?._id);
  return setup?._id ?? root?.carSetupID;
}

const setupOf = ({ _id }: Stored, _: Fields, context: Context) =>
  context.store.get('CarSetup', setupIDOf(context, _id) ?? '');

export const fields: ComputedFields = {
  'ChassisAssembly.carSetup': setupOf,
  'ChassisAssembly.carSetupID': ({ _id }, _, context) => setupIDOf(context, _id),
  'ChassisAssembly.nestedPartInstances': nested,
  'ChassisAssembly.nestedPartInstanceIDs': nestedIDs,
  // A run has the car of its setup, unless it names another one.
  'RunSheet.chassisAssemblyID': (run, _, { store }) => run.chassisAssemblyID ?? assemblyOfRun(store, run)?._id,
  'SubAssembly.carSetup': setupOf,
  'SubAssembly.nestedPartInstances': nested,
  'SubAssembly.nestedPartInstanceIDs': nestedIDs,
  'PartInstance.superParentID': ({ parentID }, _, context) => rootOf(context, parentID)?._id ?? parentID,
};
