import type { Context, Operations } from '../context.ts';
import { flatten } from '../paths.ts';
import { mayEditSetup } from '../rights.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { create, find, update } from '../write.ts';
import { allParts } from './assemblies.ts';
import { setValue } from './car-setups.ts';
import { measure, place } from './parts.ts';

/** What tells two setups apart, but is no value to carry over: who and what they belong to, and their history. */
const NOT_CARRIED =
  /^(_id|title|time|setupInfo|isLocked|flattened|custom(SimulationPayload.*)?|\w*(ID|At))$|(^|\.)(_id|setupComments|\w*ByID)$/;

const MEMBERS = ['value', 'stringValue', 'booleanValue', 'coordinates', 'rotation'];

export const operations: Operations = {
  createPackage({ baselineSetupID, candidateSetupID, name }, context) {
    const [baseline, candidate] = [baselineSetupID, candidateSetupID].map((id) => find(context, 'CarSetup', id));
    if (baseline.chassisSpecID !== candidate.chassisSpecID)
      throw new Error('These setups are of different chassis specs');
    const [before, after] = [baseline, candidate].map((setup) => valuesOf(context, setup));
    const paths = [...new Set([...before.keys(), ...after.keys()])].sort();
    const items = paths
      .filter((path) => JSON.stringify(before.get(path)) !== JSON.stringify(after.get(path)))
      .map((path) => ({ path, value: after.get(path) ?? null }));
    return create(context, 'Package', { name, items, chassisSpecID: candidate.chassisSpecID, isActive: true });
  },

  clonePackage({ packageID, name }, context) {
    const { _id, authorID, isPublic, ...source } = find(context, 'Package', packageID);
    return { recordId: create(context, 'Package', { ...source, name })._id };
  },

  applyPackage: ({ packageID, carSetupIDs }, context) =>
    apply(context, find(context, 'Package', packageID).items ?? [], carSetupIDs ?? []),
  applyPackageItems: ({ packageItems, carSetupIDs }, context) => apply(context, packageItems ?? [], carSetupIDs ?? []),
};

/** Values by the path that a package names them by: of the setup, and of what can be adjusted on its parts. */
function valuesOf(context: Context, setup: Stored): Map<string, Value> {
  const own = Object.entries(flatten(setup)).filter(([path]) => !NOT_CARRIED.test(path));
  const parts = setup.chassisAssemblyID ? allParts(context, setup.chassisAssemblyID) : [];
  const adjusted = parts.flatMap(({ specificationID, readingLocation, measurements }) =>
    (measurements ?? []).map((measurement: Fields): [string, Value] => {
      const path = `spec.${specificationID}.adjustables.${measurement.idx ?? 0}.${readingLocation}`;
      return [path, MEMBERS.map((member) => measurement[member]).find((value) => value != null)];
    }),
  );
  return new Map([...own, ...adjusted]);
}

function apply(context: Context, items: Fields[], carSetupIDs: string[]) {
  for (const id of carSetupIDs) {
    const setup = find(context, 'CarSetup', id);
    if (!mayEditSetup(context, setup)) throw new Error(`You may not edit the setup "${setup.title}"`);
    for (const { path, value } of items)
      if (path) applyItem(context, find(context, 'CarSetup', id), path, value ?? null);
  }
  return { success: true };
}

function applyItem(context: Context, setup: Stored, path: string, value: Value) {
  const [kind, specificationID, , index, ...location] = path.split('.');
  if (kind !== 'spec' && kind !== 'part') return setValue(context, setup, path, value);
  if (!setup.chassisAssemblyID) throw new Error(`The setup "${setup.title}" has no assembly`);
  if (kind === 'spec') {
    const instance = place(context, setup.chassisAssemblyID, { specificationID, readingLocation: location.join('.') });
    return void measure(context, instance, Number(index), { [memberOf(value)]: value });
  }
  const [readingLocation, partSpecID] = path.split('.').reverse();
  const instance = place(context, setup.chassisAssemblyID, { specificationID: partSpecID, readingLocation });
  update(context, 'PartInstance', instance._id, { partID: value });
}

function memberOf(value: Value): string {
  if (typeof value === 'string') return 'stringValue';
  if (typeof value === 'boolean') return 'booleanValue';
  if (value && typeof value === 'object') return 'I' in value ? 'rotation' : 'coordinates';
  return 'value';
}
