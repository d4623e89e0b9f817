import type { ComputedFields, Context, Operations } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, update } from '../write.ts';
import { copyOf } from './copies.ts';

export const operations: Operations = {
  updateAssembly({ _id, record }, context) {
    const { subAssemblyIDs, partInstanceIDs, nestedPartInstanceIDs, ...own } = record;
    const assembly = update(context, 'AnyAssembly', _id, own);
    if (subAssemblyIDs) setSubAssemblies(context, _id, subAssemblyIDs);
    return { recordId: assembly._id };
  },

  copyAssembly({ assemblyToCopyID, newRootReference }, context) {
    return { newAssemblyID: copyAssembly(context, assemblyToCopyID, { reference: newRootReference })._id };
  },

  copyChassisAssembly({ chassisAssemblyID, newCarSetupID }, context) {
    const setup = find(context, 'CarSetup', newCarSetupID);
    const copy = copyAssembly(context, chassisAssemblyID, { carSetupID: newCarSetupID });
    update(context, 'CarSetup', setup._id, { chassisAssemblyID: copy._id });
    return {
      newChassisAssemblyID: copy._id,
      newChassisAssemblyName: copy.name,
      newChassisAssemblyReference: copy.reference,
    };
  },
};

function setSubAssemblies(context: Context, parentID: string, ids: string[]) {
  if (ids.some((id) => id === parentID || rootOf(context, parentID, id))) {
    throw new Error('An assembly can not be a part of itself');
  }
  for (const child of childrenOf(context, parentID)) {
    if (!ids.includes(child._id)) update(context, 'AnyAssembly', child._id, { parentID: null });
  }
  for (const id of ids)
    if (find(context, 'AnyAssembly', id).parentID !== parentID) update(context, 'AnyAssembly', id, { parentID });
}

const childrenOf = ({ store }: Context, id: string) => store.where('AnyAssembly', 'parentID', id);
const partsIn = ({ store }: Context, id: string) => store.where('PartInstance', 'parentID', id);

/** The assembly at the top, or nothing if `through` isn't on the way up to it. */
export function rootOf({ store }: Context, id: string, through?: string): Stored | undefined {
  const way: Stored[] = [];
  for (
    let next = store.get('AnyAssembly', id);
    next && !way.includes(next);
    next = store.get('AnyAssembly', next.parentID)
  ) {
    way.push(next);
  }
  return !through || way.some(({ _id }) => _id === through) ? way.at(-1) : undefined;
}

/** The assembly's parts and those of all that is built into it. */
export function allParts(context: Context, id: string, seen = new Set<string>()): Stored[] {
  if (seen.has(id)) return [];
  seen.add(id);
  return [...partsIn(context, id), ...childrenOf(context, id).flatMap((child) => allParts(context, child._id, seen))];
}

/** A deep copy: two cars that share an assembly would change together. */
export function copyAssembly(context: Context, id: string, changes: Fields = {}): Stored {
  const source = copyOf('AnyAssembly', find(context, 'AnyAssembly', id), 'car', 'run');
  const given = Object.fromEntries(Object.entries(changes).filter(([, value]) => value != null));
  const copy = create(context, 'AnyAssembly', { ...source, ...given });
  const keepsInactive = context.store.all('ServerSettings')[0]?.copyAssembly?.copyInactiveParts;
  for (const { _id, ...instance } of partsIn(context, id)) {
    const isActive = context.store.get('Part', instance.partID)?.partStatus?.active !== false;
    if (isActive || keepsInactive) create(context, 'PartInstance', { ...instance, parentID: copy._id });
  }
  for (const child of childrenOf(context, id)) {
    copyAssembly(context, child._id, { parentID: copy._id, carSetupID: copy.carSetupID });
  }
  return copy;
}

const nested = (assembly: Stored, _: Fields, context: Context) => allParts(context, assembly._id);
const nestedIDs = (assembly: Stored, _: Fields, context: Context) =>
  allParts(context, assembly._id).map(({ _id }) => _id);

export const fields: ComputedFields = {
  'ChassisAssembly.nestedPartInstances': nested,
  'ChassisAssembly.nestedPartInstanceIDs': nestedIDs,
  'SubAssembly.nestedPartInstances': nested,
  'SubAssembly.nestedPartInstanceIDs': nestedIDs,
  'PartInstance.superParentID': ({ parentID }, _, context) => rootOf(context, parentID)?._id ?? parentID,
};
