/*
 * Turns one dotted key of a setup sheet and its value into writes on the setup or on the part
 * instances of its assembly. setByKey picks the way by the first step of the key: the setters in
 * BY_KIND take the longer keys, aeroPackage.specification and the gears have their own branch, and
 * what is left goes to setValue. The setters for parts find an instance by specification and
 * reading location, then measure it, change it or take it out. In those branches a null value
 * clears what the key names. Lists are written back whole, built by put from the setup that the
 * caller passes in.
 */
import { positionsOf } from '../../src/domain/reading-positions.ts';
import { specsNamed } from '../../src/domain/specification-versions.ts';
import type { Context } from '../context.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { create, find, remove, update } from '../write.ts';
import { allParts } from './assemblies.ts';
import { setValue } from './car-setups.ts';
import { partOfElement } from './element-parts.ts';
import { measure, partAt, place } from './part-places.ts';
import { isSameFamily, iterationsOf } from './specification-versions.ts';

/**
 * The steps are the key without its first one: "spec.x.adjustables.0.FRONT_LEFT" arrives as x,
 * adjustables, 0, FRONT_LEFT.
 */
type Setter = (context: Context, setup: Stored, steps: string[], value: Value) => void;

/** What the keys of setup sheets and packages name beside the values of the setup itself. */
const BY_KIND: Record<string, Setter> = {
  // aero.Rear wing.positions
  aero(context, setup, steps, value) {
    // A setup without a package leads to an empty list of elements, so the error about the missing
    // element comes before aeroPackage is read without a check.
    const { aeroPackage } = setup;
    // The last step names the list and the rest is joined again, so the name of an element may
    // itself contain dots.
    const [name, list] = [steps.slice(0, -1).join('.'), steps[steps.length - 1]];
    const aeroPackageSpec = context.store.get('AnySpecification', aeroPackage?.specificationID);
    const elements: Stored[] = (aeroPackageSpec?.aeroElementSpecIDs ?? []).flatMap(
      (id: string) => context.store.get('AnySpecification', id) ?? [],
    );
    const named = elements.map((element) => {
      const iterations = iterationsOf(context.store, element).map(({ name }) => ({ name }));
      return { element, name: element.name, iterations };
    });
    const element = specsNamed(named, name)[0]?.element;
    if (!element) throw new Error(`The setup "${setup.title}" has no aero element "${name}"`);
    // Compared as text, so that the number 5 and the text "5" find the same entry. The index then
    // serves both lists, which have to run in parallel: index 2 takes the third position and the
    // third name, whichever list the key named. With null nothing is found, -1 reads past both
    // lists, and both members become null.
    const at = (element[list] ?? []).findIndex((one: unknown) => String(one) === String(value));
    if (value != null && at < 0) throw new Error(`"${name}" has no position "${value}"`);
    const chosen = { position: element.positions?.[at] ?? null, positionName: element.positionNames?.[at] ?? null };
    const aeroElements = put(aeroPackage.aeroElements, 'specificationID', { ...chosen, specificationID: element._id });
    update(context, 'CarSetup', setup._id, { aeroPackage: { aeroElements } });
  },

  // part.springSpecs.FRONT_LEFT, part.aero.<element>, part.custom.<specification>.FRONT_LEFT. Setup sheets put a field of
  // the part behind it: ".select"
  part(context, setup, [kind, ...steps], partID) {
    // What follows the place is cut off here: "part.springSpecs.FRONT_LEFT.select" leaves only
    // FRONT_LEFT, while custom keeps its specification and the place.
    const rest = steps.slice(0, kind === 'custom' ? 2 : 1);
    const readingLocation = kind === 'aero' ? undefined : rest.at(-1);
    const slot = kind.replace(/Specs$/, '');
    // FRONT_LEFT becomes frontLeft, the member of the setup for that corner. With springSpecs the
    // slot is "spring", so the specification is read from setup.frontLeft.spring. For aero and
    // custom nothing is cut from the kind, slot equals kind, and the key itself brings the
    // specification.
    const end = (readingLocation ?? '').toLowerCase().replace(/_(.)/, (_, letter) => letter.toUpperCase());
    const specificationID = slot === kind ? rest[0] : setup[end]?.[slot]?.specificationID;
    if (!specificationID) throw new Error(`The setup "${setup.title}" has no ${slot} at ${readingLocation}`);
    const where = { specificationID, readingLocation };
    if (partID == null) return takeOut(context, partAt(context, assemblyOf(setup), where));
    const { _id } = place(context, assemblyOf(setup), where);
    update(context, 'PartInstance', _id, { partID: find(context, 'Part', partID)._id });
  },

  // spec.<specification>.adjustables.0.FRONT_LEFT
  spec(context, setup, [specificationID, , index, readingLocation], value) {
    const where = { specificationID, readingLocation };
    // Hides the imported find within this setter. Clearing uses partAt, which may come back with
    // nothing, and then there is nothing to clear.
    const find = value == null ? partAt : place;
    const instance = find(context, assemblyOf(setup), where);
    if (instance) measure(context, instance, Number(index), membersOf(value));
  },

  // specGroup.<group>.specification, specGroup.<group>.adjustables.0.FRONT_LEFT
  specGroup(context, setup, [groupID, what, index, readingLocation], value) {
    // A group is recognised by the specificationGroupID on its instances, which buildIn writes.
    // Without instances a null value falls through to the loop and changes nothing.
    const instances = allParts(context, assemblyOf(setup)).filter((one) => one.specificationGroupID === groupID);
    const { name } = find(context, 'SpecificationGroup', groupID);
    if (!instances.length && value != null) {
      if (what === 'specification') return buildIn(context, assemblyOf(setup), groupID, value);
      throw new Error(`The setup "${setup.title}" has no specification of the group "${name}" yet`);
    }
    // A new specification goes to each instance of the group and empties its partID, since the
    // part belonged to the other specification. A version of the same family changes nothing. An
    // adjustable reaches only the instances at its reading location.
    for (const instance of instances) {
      if (what !== 'specification') {
        if (instance.readingLocation !== readingLocation) continue;
        measure(context, instance, Number(index), membersOf(value));
      } else if (value == null) remove(context, 'PartInstance', instance._id);
      else if (!isSameFamily(context.store, value, instance.specificationID)) {
        find(context, 'AnySpecification', value);
        update(context, 'PartInstance', instance._id, { partID: null, specificationID: value });
      }
    }
  },
};

/** Sets what a setup sheet shows under this key. */
export function setByKey(context: Context, setup: Stored, key: string, value: Value) {
  const [kind, ...steps] = key.split('.');
  // hasOwn keeps a first step such as "constructor" from finding something inherited. A kind with
  // a single step behind it goes on to the branches below.
  if (Object.hasOwn(BY_KIND, kind) && steps.length > 1) return BY_KIND[kind](context, setup, steps, value);
  const [, powertrain, gearNumber] = /^(powertrain\w*)\.gears\.(\w+)$/.exec(key) ?? [];
  if (key === 'aeroPackage.specification') return setAeroPackage(context, setup, value);
  if (!powertrain) {
    // A torsion bar takes the place of the spring.
    const place = key.replace('.torsionBar.', '.spring.').replace(/\.differentialConfig$/, '$&Name');
    // For "frontLeft.spring.specification" this gives frontLeft and spring. Other keys don't
    // match, chosen stays undefined, and the value is set without the comparison.
    const [, end, slot] = /^(\w+)\.(\w+)\.specification$/.exec(place) ?? [];
    const chosen = setup[end]?.[slot]?.specificationID;
    // The setup has it already, perhaps in a former version, to which its clicks belong.
    if (chosen && isSameFamily(context.store, chosen, value)) return;
    // Has to stay behind the return above: otherwise choosing another version of the same
    // specification would delete the part that was made to it.
    removeOldPart(context, setup, place);
    return setValue(context, setup, place, value);
  }
  if (value != null) find(context, 'AnySpecification', value);
  // A null value leaves the gear in the list with an empty specificationID.
  const gears = put(setup[powertrain]?.gears, 'gearNumber', { gearNumber, specificationID: value });
  update(context, 'CarSetup', setup._id, { [powertrain]: { gears } });
}

/** The list with this entry in the place of the one that it replaces, else at the end. */
function put(list: Fields[] | undefined, key: string, entry: Fields): Fields[] {
  const before = list ?? [];
  const place = before.findIndex((one) => one[key] === entry[key]);
  // The entry replaces the old one as a whole, nothing is merged. Both ways make a new list, so
  // the one in the setup stays as it was.
  return place < 0 ? [...before, entry] : before.with(place, entry);
}

function assemblyOf({ chassisAssemblyID, title }: Stored): string {
  if (!chassisAssemblyID) throw new Error(`The setup "${title}" has no assembly`);
  return chassisAssemblyID;
}

/**
 * Clears a measurement whatever kind of value it held, because each member that membersOf can fill
 * is named here.
 */
const NOTHING = { value: null, stringValue: null, booleanValue: null, coordinates: null, rotation: null };

function membersOf(value: Value): Fields {
  // Only null and undefined clear: 0, false and an empty text are values and go on to their own
  // member.
  if (value == null) return NOTHING;
  if (typeof value === 'string') return { stringValue: value };
  if (typeof value === 'boolean') return { booleanValue: value };
  if (typeof value === 'object') return 'I' in value ? { rotation: value } : { coordinates: value };
  return { value };
}

/** What is set at its place stays. */
function takeOut(context: Context, instance: Stored | undefined) {
  // With measurements the instance has to stay, as they are stored on it, and only its part goes.
  if (instance?.measurements?.length) update(context, 'PartInstance', instance._id, { partID: null });
  else if (instance) remove(context, 'PartInstance', instance._id);
}

/** At all places where parts of this specification sit. */
function buildIn(context: Context, parentID: string, specificationGroupID: string, specificationID: string) {
  // One instance for each position that the specification requires, still without a part. If it
  // requires none, nothing is created.
  const { readingsRequired } = find(context, 'AnySpecification', specificationID);
  for (const readingLocation of positionsOf(readingsRequired)) {
    create(context, 'PartInstance', { parentID, specificationID, specificationGroupID, readingLocation });
  }
}

/** frontLeft.spring.specification: its part was made to the former one. */
function removeOldPart(context: Context, setup: Stored, key: string) {
  const old = partOfElement(context, setup, key);
  if (old) remove(context, 'PartInstance', old._id);
}

/** The elements of the former package fall out. */
function setAeroPackage(context: Context, setup: Stored, specificationID: Value) {
  if (specificationID && isSameFamily(context.store, specificationID, setup.aeroPackage?.specificationID)) return;
  const chosen = specificationID && find(context, 'AnySpecification', specificationID);
  // If the former package had A and B and the new one lists B and C, B stays with its position and
  // C has no entry until one is chosen. Without a new package chosen is empty and no element
  // stays.
  const aeroElements = (setup.aeroPackage?.aeroElements ?? []).filter((element: Fields) =>
    chosen?.aeroElementSpecIDs?.includes(element.specificationID),
  );
  update(context, 'CarSetup', setup._id, { aeroPackage: { specificationID, aeroElements } });
}
