import { isForEverybody } from '../../src/domain/isForEverybody.ts';
import type { ComputedFields, Operations } from '../context.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { find, merged, remove, update } from '../write.ts';
import { isSameFamily, iterationsOf } from './specification-versions.ts';

const madeFor = (store: Store, { _id }: Stored) => store.where('SetupSheetStyle', 'chassisSpecID', _id);

/** Layouts of one type for the same people stand for each other. */
const audienceOf = ({ type, targetRoles, targetUserIDs }: Stored) =>
  JSON.stringify([type, targetRoles?.toSorted(), targetUserIDs?.toSorted()]);

const chosenFor = (store: Store, { setupSheetStyleIDs }: Stored): Stored[] =>
  (setupSheetStyleIDs ?? []).flatMap((id: string) => store.get('SetupSheetStyle', id) ?? []);

/**
 * Those that were chosen for a version of a chassis specification; without a choice its own, and of each audience that it
 * has none for, those of the nearest version before it, else after it.
 */
function layoutsOf(store: Store, specification: Stored): Stored[] {
  const { _id, setupSheetStyleIDs } = specification;
  if (setupSheetStyleIDs?.length) return chosenFor(store, specification);
  const versions = iterationsOf(store, specification);
  const place = versions.findIndex((one) => one._id === _id);
  const nearestFirst = [...versions.slice(0, place + 1).reverse(), ...versions.slice(place + 1)];
  const found: Stored[] = [];
  for (const version of nearestFirst) {
    const served = new Set(found.map(audienceOf));
    found.push(...madeFor(store, version).filter((layout) => !served.has(audienceOf(layout))));
  }
  return found;
}

/** Without one for everybody, most people see nothing of a setup. `after` is what becomes of the layout, if it stays. */
export function checkLayoutIsFree(store: Store, layout: Stored, after?: Fields) {
  const specification = store.get('AnySpecification', layout.chassisSpecID);
  // All versions of a car share their layouts.
  const isOfCar = ({ chassisSpecID }: Fields) =>
    !!specification && !!chassisSpecID && isSameFamily(store, chassisSpecID, specification._id);
  const staysForAll = !!after && after.type === layout.type && isForEverybody(after);
  if (staysForAll && isOfCar(after)) return;
  const versions = specification ? iterationsOf(store, specification) : [];
  const isLastOf = (layouts: Stored[]) =>
    !layouts.some((one) => one._id !== layout._id && one.type === layout.type && isForEverybody(one));
  const isLast = isLastOf(versions.flatMap((version) => madeFor(store, version)));
  // What was chosen decides alone, as long as there is any of it.
  const isLastChosen = (version: Stored) => {
    const chosen = chosenFor(store, version);
    const isAnyLeft = !!after || chosen.length > 1;
    return !staysForAll && isAnyLeft && chosen.includes(layout) && isLastOf(chosen);
  };
  const inNeed = versions
    .filter((version) => store.where('CarSetup', 'chassisSpecID', version._id).length)
    .find((version) => isLast || isLastChosen(version));
  if (isForEverybody(layout) && inNeed) {
    const what = `it is the last ${layout.type} layout for everybody`;
    const among = isLast ? '' : ` that is chosen for version ${inNeed.version ?? ''}`;
    throw new Error(`The setups of "${specification?.name}" need it: ${what}${among}`);
  }
}

export const operations: Operations = {
  updateSetupSheetStyle({ _id, record }, context) {
    const before = find(context, 'SetupSheetStyle', _id);
    checkLayoutIsFree(context.store, before, merged(context, 'SetupSheetStyle', before, record));
    return { recordId: update(context, 'SetupSheetStyle', _id, record)._id };
  },

  removeSetupSheetStyle({ _id }, context) {
    checkLayoutIsFree(context.store, find(context, 'SetupSheetStyle', _id));
    return { recordId: remove(context, 'SetupSheetStyle', _id)._id };
  },
};

export const fields: ComputedFields = {
  'ChassisSpec.setupSheetStyles': (one, _, { store }) => layoutsOf(store, one),
  'ChassisSpec.setupSheetStyleIDs': (one, _, { store }) => layoutsOf(store, one).map(({ _id }) => _id),
};
