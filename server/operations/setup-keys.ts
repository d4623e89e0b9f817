import type { Context } from '../context.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { find, remove, update } from '../write.ts';
import { allParts } from './assemblies.ts';
import { setValue } from './car-setups.ts';
import { measure, place } from './part-places.ts';

type Setter = (context: Context, setup: Stored, steps: string[], value: Value) => void;

/** What the keys of setup sheets and packages name beside the values of the setup itself. */
const BY_KIND: Record<string, Setter> = {
  // aero.Rear wing.positions
  aero(context, setup, steps, value) {
    const { aeroPackage } = setup;
    const [name, list] = [steps.slice(0, -1).join('.'), steps[steps.length - 1]];
    const aeroPackageSpec = context.store.get('AnySpecification', aeroPackage?.specificationID);
    const elements: Stored[] = (aeroPackageSpec?.aeroElementSpecIDs ?? []).flatMap(
      (id: string) => context.store.get('AnySpecification', id) ?? [],
    );
    const element = elements.find((one) => one.name === name);
    if (!element) throw new Error(`The setup "${setup.title}" has no aero element "${name}"`);
    const at = (element[list] ?? []).findIndex((one: unknown) => String(one) === String(value));
    if (value != null && at < 0) throw new Error(`"${name}" has no position "${value}"`);
    const chosen = { position: element.positions?.[at] ?? null, positionName: element.positionNames?.[at] ?? null };
    const aeroElements = put(aeroPackage.aeroElements, 'specificationID', { ...chosen, specificationID: element._id });
    update(context, 'CarSetup', setup._id, { aeroPackage: { aeroElements } });
  },

  // part.springSpecs.FRONT_LEFT, part.aero.<element>, part.custom.<specification>.FRONT_LEFT. Setup sheets put a field of
  // the part behind it: ".select"
  part(context, setup, [kind, ...steps], partID) {
    const rest = steps.slice(0, kind === 'custom' ? 2 : 1);
    const readingLocation = kind === 'aero' ? undefined : rest.at(-1);
    const slot = kind.replace(/Specs$/, '');
    const end = (readingLocation ?? '').toLowerCase().replace(/_(.)/, (_, letter) => letter.toUpperCase());
    const specificationID = slot === kind ? rest[0] : setup[end]?.[slot]?.specificationID;
    if (!specificationID) throw new Error(`The setup "${setup.title}" has no ${slot} at ${readingLocation}`);
    const instance = place(context, assemblyOf(setup), { specificationID, readingLocation });
    if (partID == null) remove(context, 'PartInstance', instance._id);
    else update(context, 'PartInstance', instance._id, { partID: find(context, 'Part', partID)._id });
  },

  // spec.<specification>.adjustables.0.FRONT_LEFT
  spec(context, setup, [specificationID, , index, readingLocation], value) {
    const instance = place(context, assemblyOf(setup), { specificationID, readingLocation });
    measure(context, instance, Number(index), { [memberOf(value)]: value });
  },

  // specGroup.<group>.specification, specGroup.<group>.adjustables.0.FRONT_LEFT
  specGroup(context, setup, [groupID, what, index, readingLocation], value) {
    const instances = allParts(context, assemblyOf(setup)).filter((one) => one.specificationGroupID === groupID);
    const { name } = find(context, 'SpecificationGroup', groupID);
    if (!instances.length)
      throw new Error(`The setup "${setup.title}" has no specification of the group "${name}" yet`);
    for (const instance of instances) {
      if (what !== 'specification') {
        if (instance.readingLocation !== readingLocation) continue;
        measure(context, instance, Number(index), { [memberOf(value)]: value });
      } else if (value == null) remove(context, 'PartInstance', instance._id);
      else if (value !== instance.specificationID) {
        find(context, 'AnySpecification', value);
        update(context, 'PartInstance', instance._id, { partID: null, specificationID: value });
      }
    }
  },
};

/** Sets what a setup sheet shows under this key. */
export function setByKey(context: Context, setup: Stored, key: string, value: Value) {
  const [kind, ...steps] = key.split('.');
  if (Object.hasOwn(BY_KIND, kind) && steps.length > 1) return BY_KIND[kind](context, setup, steps, value);
  const [, powertrain, gearNumber] = /^(powertrain\w*)\.gears\.(\w+)$/.exec(key) ?? [];
  if (!powertrain) {
    // A torsion bar takes the place of the spring.
    return setValue(context, setup, key.replace('.torsionBar.', '.spring.'), value);
  }
  if (value != null) find(context, 'AnySpecification', value);
  const gears = put(setup[powertrain]?.gears, 'gearNumber', { gearNumber, specificationID: value });
  update(context, 'CarSetup', setup._id, { [powertrain]: { gears } });
}

/** The list with this entry in the place of the one that it replaces, else at the end. */
function put(list: Fields[] | undefined, key: string, entry: Fields): Fields[] {
  const before = list ?? [];
  const place = before.findIndex((one) => one[key] === entry[key]);
  return place < 0 ? [...before, entry] : before.with(place, entry);
}

function assemblyOf({ chassisAssemblyID, title }: Stored): string {
  if (!chassisAssemblyID) throw new Error(`The setup "${title}" has no assembly`);
  return chassisAssemblyID;
}

function memberOf(value: Value): string {
  if (typeof value === 'string') return 'stringValue';
  if (typeof value === 'boolean') return 'booleanValue';
  if (value && typeof value === 'object') return 'I' in value ? 'rotation' : 'coordinates';
  return 'value';
}
