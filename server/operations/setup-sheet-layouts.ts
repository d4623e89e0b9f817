import type { ComputedFields, Operations } from '../context.ts';
import type { Store, Stored } from '../store.ts';
import { find, remove } from '../write.ts';
import { iterationsOf } from './specification-versions.ts';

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

/** As the page chooses one: without these lists a layout is shown to nobody by itself. */
const isForAll = ({ targetRoles, targetUserIDs }: Stored) => targetRoles?.length === 0 && targetUserIDs?.length === 0;

/** Without one for everybody, most people see nothing of a setup. */
export function checkLayoutIsFree(store: Store, layout: Stored) {
  const specification = store.get('AnySpecification', layout.chassisSpecID);
  const versions = specification ? iterationsOf(store, specification) : [];
  const isLastOf = (layouts: Stored[]) =>
    !layouts.some((one) => one._id !== layout._id && one.type === layout.type && isForAll(one));
  const isLast = isLastOf(versions.flatMap((version) => madeFor(store, version)));
  // Where it was chosen with others, these would decide alone.
  const isLastChosen = (version: Stored) => {
    const chosen = chosenFor(store, version);
    return chosen.length > 1 && chosen.includes(layout) && isLastOf(chosen);
  };
  const inNeed = versions
    .filter((version) => store.where('CarSetup', 'chassisSpecID', version._id).length)
    .find((version) => isLast || isLastChosen(version));
  if (isForAll(layout) && inNeed) {
    const what = `it is the last ${layout.type} layout for everybody`;
    const among = isLast ? '' : ` that is chosen for version ${inNeed.version ?? ''}`;
    throw new Error(`The setups of "${specification?.name}" need it: ${what}${among}`);
  }
}

export const operations: Operations = {
  removeSetupSheetStyle({ _id }, context) {
    checkLayoutIsFree(context.store, find(context, 'SetupSheetStyle', _id));
    return { recordId: remove(context, 'SetupSheetStyle', _id)._id };
  },
};

export const fields: ComputedFields = {
  'ChassisSpec.setupSheetStyles': (one, _, { store }) => layoutsOf(store, one),
  'ChassisSpec.setupSheetStyleIDs': (one, _, { store }) => layoutsOf(store, one).map(({ _id }) => _id),
};
