import type { Context, Operations } from '../context.ts';
import { flatten } from '../paths.ts';
import { isOwn, mayEditSetup } from '../rights.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { create, find, update } from '../write.ts';
import { allParts } from './assemblies.ts';
import { copyOf } from './copies.ts';
import { setByKey } from './setup-keys.ts';

/** What tells two setups apart, but is no value to carry over: what they are called and built of. */
const NOT_CARRIED = /^(title|setupInfo|custom(SimulationPayload.*)?|chassis\w+ID)$|(^|\.)(_id|setupComments)$/;

const MEMBERS = ['value', 'stringValue', 'booleanValue', 'coordinates', 'rotation'];

export const operations: Operations = {
  updatePackage({ _id, record }, context) {
    const before = find(context, 'Package', _id);
    // The form sends all its fields back. An emptied one is null.
    const changes = (name: string) => name in record && (record[name] || null) !== (before[name] || null);
    if ((changes('isPublic') || changes('authorID')) && !isOwn(context, before.authorID)) {
      throw new Error('Only its author or an administrator may publish a package');
    }
    return { recordId: update(context, 'Package', _id, record)._id };
  },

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
    const source = copyOf('Package', find(context, 'Package', packageID), 'run');
    return { recordId: create(context, 'Package', { ...source, name })._id };
  },

  applyPackage: ({ packageID, carSetupIDs }, context) =>
    apply(context, find(context, 'Package', packageID).items ?? [], carSetupIDs ?? []),
  applyPackageItems: ({ packageItems, carSetupIDs }, context) => apply(context, packageItems ?? [], carSetupIDs ?? []),
};

/** Values by the path that a package names them by: of the setup, and of what can be adjusted on its parts. */
function valuesOf(context: Context, setup: Stored): Map<string, Value> {
  const own = Object.entries(flatten(copyOf('CarSetup', setup, 'run'))).filter(([path]) => !NOT_CARRIED.test(path));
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
      if (path) setByKey(context, find(context, 'CarSetup', id), path, value ?? null);
  }
  return { success: true };
}
