import type { ComputedFields, Operations } from '../context.ts';
import type { Store, Stored } from '../store.ts';
import { find, remove } from '../write.ts';
import { iterationsOf } from './specification-versions.ts';

const madeFor = (store: Store, { _id }: Stored) => store.where('SetupSheetStyle', 'chassisSpecID', _id);

/** Layouts of one type for the same people stand for each other. */
const audienceOf = ({ type, targetRoles, targetUserIDs }: Stored) =>
  JSON.stringify([type, targetRoles?.toSorted(), targetUserIDs?.toSorted()]);

/**
 * Those that were chosen for a version of a chassis specification; without a choice its own, and of each audience that it
 * has none for, those of the nearest version before it, else after it.
 */
function layoutsOf(store: Store, specification: Stored): Stored[] {
  const { _id, setupSheetStyleIDs } = specification;
  if (setupSheetStyleIDs?.length)
    return setupSheetStyleIDs.flatMap((id: string) => store.get('SetupSheetStyle', id) ?? []);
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

const isForAll = ({ targetRoles, targetUserIDs }: Stored) => !targetRoles?.length && !targetUserIDs?.length;

export const operations: Operations = {
  /** Without one for everybody, most people see nothing of a setup. */
  removeSetupSheetStyle({ _id }, context) {
    const { store } = context;
    const layout = find(context, 'SetupSheetStyle', _id);
    const specification = store.get('AnySpecification', layout.chassisSpecID);
    const versions = specification ? iterationsOf(store, specification) : [];
    const others = versions
      .flatMap((version) => madeFor(store, version))
      .filter((one) => one._id !== _id && one.type === layout.type && isForAll(one));
    const hasSetups = versions.some((version) => store.where('CarSetup', 'chassisSpecID', version._id).length);
    if (isForAll(layout) && !others.length && hasSetups) {
      const { name } = specification as Stored;
      throw new Error(`The setups of "${name}" need it: it is the last ${layout.type} layout for everybody`);
    }
    return { recordId: remove(context, 'SetupSheetStyle', _id)._id };
  },
};

export const fields: ComputedFields = {
  'ChassisSpec.setupSheetStyles': (one, _, { store }) => layoutsOf(store, one),
  'ChassisSpec.setupSheetStyleIDs': (one, _, { store }) => layoutsOf(store, one).map(({ _id }) => _id),
};
