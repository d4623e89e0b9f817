/*
 * Makes packages out of two setups, changes, copies and deletes them, and applies them to setups.
 * A package is a list of items, each a key of the setup sheet with its value, together with the
 * chassis specification it was made for. `applyPackage` first checks the package as a whole and
 * then hands its items to `apply`, which also serves items that come without a package. Refusals
 * are thrown as errors.
 */
import { isDeepStrictEqual } from 'node:util';
import type { Context, Operations } from '../context.ts';
import { isOwn, mayEditSetup } from '../rights.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { create, find, remove, update } from '../write.ts';
import { copyOf } from './copies.ts';
import { itemsBetween } from './package-items.ts';
import { clicksPath, withOwnVersions } from './package-versions.ts';
import { setByKey } from './setup-keys.ts';
import { isSameFamily } from './specification-versions.ts';

export const operations: Operations = {
  updatePackage({ _id, record }, context) {
    const before = find(context, 'Package', _id);
    // The form sends all its fields back. An emptied one is null.
    const changes = (name: string) =>
      name in record && !isDeepStrictEqual(plain(record[name] || null), plain(before[name] || null));
    // An absent value, null and false count as the same, so a form that sends `isPublic: false`
    // for a package never published changes nothing here and needs no author.
    if ((changes('isPublic') || changes('authorID')) && !isOwn(context, before.authorID)) {
      throw new Error('Only its author or an administrator may publish a package');
    }
    // Others apply it as they know it.
    if (before.isPublic && Object.keys(record).some((name) => name !== 'isPublic' && changes(name))) {
      // What counts is the state before: withdrawing and renaming in one call is refused too, so
      // it takes two.
      throw new Error(`"${before.name}" is published and can not be changed`);
    }
    return { recordId: update(context, 'Package', _id, record)._id };
  },

  removePackage({ _id }, context) {
    if (!isOwn(context, find(context, 'Package', _id).authorID))
      throw new Error('Only its author or an administrator may delete a package');
    return { recordId: remove(context, 'Package', _id)._id };
  },

  createPackage({ baselineSetupID, candidateSetupID, name }, context) {
    const [baseline, candidate] = [baselineSetupID, candidateSetupID].map((id) => find(context, 'CarSetup', id));
    // Compared by id, so even two versions of one chassis are refused here, while applying accepts
    // the whole family.
    if (baseline.chassisSpecID !== candidate.chassisSpecID)
      throw new Error('These setups are of different chassis specs');
    const items = itemsBetween(context, baseline, candidate);
    return create(context, 'Package', { name, items, chassisSpecID: candidate.chassisSpecID, isActive: true });
  },

  clonePackage({ packageID, name }, context) {
    const source = copyOf('Package', find(context, 'Package', packageID), 'run');
    return { recordId: create(context, 'Package', { ...source, name })._id };
  },

  applyPackage({ packageID, carSetupIDs }, context) {
    const { items, name, chassisSpecID } = find(context, 'Package', packageID);
    const setups: Stored[] = (carSetupIDs ?? []).map((id: string) => find(context, 'CarSetup', id));
    // A package without a chassis specification fits every setup.
    const foreign = setups.find(
      (setup) => chassisSpecID && !isSameFamily(context.store, setup.chassisSpecID, chassisSpecID),
    );
    if (foreign) throw new Error(`"${name}" is for another chassis specification than the setup "${foreign.title}"`);
    // Only an empty string is a missing value. Null is a valid one and clears the field.
    const empty = (items ?? []).find(({ path, value }: Fields) => path && value === '');
    if (empty) throw new Error(`There is no value for "${empty.path}" yet`);
    return apply(context, items ?? [], carSetupIDs ?? [], chassisSpecID);
  },
  // Without `madeFor`, an adjuster's place is read in the damper that the items choose, else in
  // the setup's own.
  applyPackageItems: ({ packageItems, carSetupIDs }, context) => apply(context, packageItems ?? [], carSetupIDs ?? []),
};

/** Lists come in as objects of another kind than they are stored as. */
const plain = (value: Value): Value => JSON.parse(JSON.stringify(value));

/** What is fitted comes before what is set on it. */
const isChoice = ({ path }: Fields) => /\.specification$|Spec$/.test(path);

/** `madeFor` is the version of the chassis specification that the items are known from. */
function apply(context: Context, items: Fields[], carSetupIDs: string[], madeFor?: string) {
  const named = items.filter(({ path }) => path);
  for (const id of carSetupIDs) {
    const before = find(context, 'CarSetup', id);
    if (!mayEditSetup(context, before)) throw new Error(`You may not edit the setup "${before.title}"`);
    // Throws before this setup is written to if its chassis lacks one of the specifications.
    const own = withOwnVersions(context, before, named);
    for (const { path, value } of [...own.filter(isChoice), ...own.filter((item) => !isChoice(item))]) {
      // Read anew for each item, since `clicksPath` needs the damper that an earlier item may just
      // have fitted.
      const setup = find(context, 'CarSetup', id);
      // Takes `named` and not `own`: the places belong to the damper version first chosen, which
      // `own` has already replaced by the setup's.
      setByKey(context, setup, clicksPath(context, setup, path, named, madeFor), value ?? null);
    }
  }
  return { success: true };
}
