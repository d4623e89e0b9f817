import type { Context } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { allParts, rootOf } from './assemblies.ts';
import { hasDriven } from './driven-runs.ts';
import { partAt } from './part-places.ts';
import { isSameFamily } from './specification-versions.ts';

/** Where a setup chooses an element for which parts are built in. */
const CHOICE = /^(\w+)\.(antiRollBar|damper|helperSpring|reboundSpring|spring)\.specification(?:ID)?$/;

/** A place has one of each. */
const KINDS = ['ANTI_ROLL_BAR', 'DAMPER', 'HELPER_SPRING', 'REBOUND_SPRING', 'SPRING'];

/** The part that a car has for the element which its setup has chosen under this key, or for another element there. */
export function partOfElement(context: Context, setup: Stored, key: string, otherID?: string | null) {
  const [, end, slot] = CHOICE.exec(key) ?? [];
  const specificationID = otherID === undefined ? setup[end]?.[slot]?.specificationID : otherID;
  if (!end || !specificationID || !setup.chassisAssemblyID) return undefined;
  const readingLocation = end.replace(/[A-Z]/, '_$&').toUpperCase();
  return partAt(context, setup.chassisAssemblyID, { specificationID, readingLocation });
}

/**
 * Another element is passed on to a later run: the part of the former one leaves the car with it. It may have been a slip,
 * so the part is back when the former one is passed on again. What has driven keeps its parts.
 */
export function exchangePart(context: Context, setup: Stored, key: string, specificationID: string | null) {
  const { store } = context;
  const run = store.get('RunSheet', setup.runSheetID);
  const former = partOfElement(context, setup, key);
  const next = partOfElement(context, setup, key, specificationID);
  if (former?._id === next?._id || (run && hasDriven(store, run))) return;
  if (former?.partID) takeOut(context, former);
  if (next && !next.partID && store.get('Part', next.leftPartID)) {
    const { leftPartID: partID, ...place } = next;
    store.put('PartInstance', { ...place, partID });
  }
}

function takeOut({ store }: Context, { partID: leftPartID, ...place }: Stored) {
  store.put('PartInstance', { ...place, leftPartID });
}

/**
 * A part has come for the element that its car has chosen. A run that had driven before that choice has kept the part of the
 * former one until now, and would count for both.
 */
export function takeOutFormer(context: Context, { parentID, readingLocation, specificationID }: Stored) {
  const kindOf = (id: string): string => {
    const { type, elasticType } = (context.store.get('AnySpecification', id) ?? {}) as Fields;
    return elasticType ?? type;
  };
  const kind = kindOf(specificationID);
  if (!KINDS.includes(kind) || !hasChosen(context, parentID, { readingLocation, specificationID })) return;
  for (const part of allParts(context, rootOf(context, parentID)?._id ?? parentID)) {
    const isOfPlace =
      !!part.partID && part.readingLocation === readingLocation && kindOf(part.specificationID) === kind;
    if (isOfPlace && !hasChosen(context, parentID, part)) takeOut(context, part);
  }
}

/** Whether the setup of a car has chosen this element at this place. */
export function hasChosen(context: Context, assemblyID: string, { readingLocation, specificationID }: Fields): boolean {
  const { store } = context;
  const [setup] = store.where('CarSetup', 'chassisAssemblyID', rootOf(context, assemblyID)?._id);
  return Object.entries(setup ?? {}).some(
    ([end, chosen]) =>
      end.replace(/[A-Z]/, '_$&').toUpperCase() === readingLocation &&
      Object.values<Fields | null>(chosen ?? {}).some(
        (one) => one?.specificationID && isSameFamily(store, one.specificationID, specificationID),
      ),
  );
}
