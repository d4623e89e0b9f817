import type { Context } from '../context.ts';
import { flatten } from '../paths.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { allParts } from './assemblies.ts';
import { copyOf } from './copies.ts';
import { elementsOf, rootIDOf, rootOfID } from './specification-versions.ts';

/** What a setup is called, whose it is and what it is built of. Another setup has its own. */
const NOT_CARRIED =
  /^(title|setupInfo|customSimulationPayload.*|(chassis|contestant|driver|engineer|team)\w*ID)$|(^|\.)(_id|setupComments)$/;

/** Follow from the weights on the wheels. */
const DERIVED = /^(mass\w+)\.(mCarTotal|rCarCross|rWeightF)$/;

const MEMBERS = ['value', 'stringValue', 'booleanValue', 'coordinates', 'rotation'];

/** Where a setup chooses what is fitted at a place; the key of the part says it with "Specs" at the end. */
const SLOTS = `antiRollBar bumpStop damper droopStop externalBumpStop helperSpring reboundSpring spring`.split(' ');

const contestantOf = ({ contestantID, runSheetID }: Stored, { store }: Context): string | undefined =>
  contestantID ?? store.get('RunSheet', runSheetID)?.contestantID;

/** The items that make the second of two setups out of the first, by the keys under which setup sheets show them. */
export function itemsBetween(context: Context, baseline: Stored, candidate: Stored): { path: string; value: Value }[] {
  const [one, other] = [baseline, candidate].map((setup) => contestantOf(setup, context));
  // Parts and their weights stay on their car. Another one gets only what was set.
  const isSameCar = !one || !other || one === other;
  const valuesOf = (setup: Stored, compared: Stored) =>
    new Map([...ownValues(context, setup, isSameCar), ...partValues(context, setup, isSameCar, compared)]);
  const [before, after] = [valuesOf(baseline, candidate), valuesOf(candidate, baseline)];
  const differs = (path: string) =>
    JSON.stringify(before.get(path) ?? null) !== JSON.stringify(after.get(path) ?? null);
  // Another package brings elements of its own.
  if (differs('aeroPackage.specification'))
    for (const path of before.keys()) if (path.startsWith('aero.')) before.delete(path);

  // The clicks of another damper mean other adjusters, also where the figures are the same.
  const isOfOtherDamper = (path: string) =>
    /\.damper\.adjusters\b/.test(path) && differs(path.replace(/adjusters.*/, 'specification'));
  const changed = [...new Set([...before.keys(), ...after.keys()])].filter(
    (path) => differs(path) || isOfOtherDamper(path),
  );
  const weighed = new Set(changed.map((path) => /^(mass\w+)\.mCar/.exec(path)?.[1]));
  const derived = [...after.keys()].filter((path) => weighed.has(DERIVED.exec(path)?.[1]) && DERIVED.test(path));
  return [...new Set([...changed, ...derived])].sort().map((path) => ({ path, value: after.get(path) ?? null }));
}

/** The values of the setup itself. */
function ownValues(context: Context, setup: Stored, isSameCar: boolean): [string, Value][] {
  const { store } = context;
  const { aeroPackage, ...own } = copyOf('CarSetup', setup, 'run', ...(isSameCar ? ['car' as const] : []));
  const plain = Object.entries(flatten(own)).flatMap(([path, value]): [string, Value][] => {
    const [, powertrain, gear, what] = /^(powertrain\w*)\.gears\.(\d+)\.(\w+)$/.exec(path) ?? [];
    if (powertrain && what !== 'specificationID') return [];
    if (powertrain) return [[`${powertrain}.gears.${own[powertrain].gears[gear].gearNumber}`, value]];
    return NOT_CARRIED.test(path) ? [] : [[keyOf(path, store.get('AnySpecification', value)), value]];
  });
  const elements = (aeroPackage?.aeroElements ?? []).flatMap((element: Fields): [string, Value][] => {
    const specification = store.get('AnySpecification', element.specificationID);
    if (!specification) return [];
    const { name, positionNames } = specification;
    const isNamed = positionNames?.includes(element.positionName);
    return [
      [`aero.${name}.${isNamed ? 'positionNames' : 'positions'}`, isNamed ? element.positionName : element.position],
    ];
  });
  return [...plain, ['aeroPackage.specification', aeroPackage?.specificationID], ...elements];
}

/** frontLeft.spring.specificationID is chosen as "frontLeft.spring.specification". */
const keyOf = (path: string, specification: Stored | undefined): string =>
  path
    .replace(/\.adjusters\.(\d+)\./, '.adjusters[$1].')
    .replace(/\.differentialConfigName$/, '.differentialConfig')
    .replace(/\.spring(?=\.specificationID$)/, specification?.elasticType === 'TORSION_BAR' ? '.torsionBar' : '$&')
    .replace(/(\.specification|Spec)ID$/, '$1');

/** The parts of the car, what is set on them, and what was chosen of each group of specifications. */
function partValues(context: Context, setup: Stored, hasParts: boolean, compared: Stored): [string, Value][] {
  const { store } = context;
  const elements = new Map(elementsOf(store, setup.chassisSpecID).map((one) => [rootIDOf(one), one._id]));
  const parts = setup.chassisAssemblyID ? allParts(context, setup.chassisAssemblyID) : [];
  return parts.flatMap(({ specificationID, specificationGroupID, readingLocation, partID, measurements }) => {
    if (!specificationID) return [];
    const root = rootOfID(store, specificationID);
    const ownID = elements.get(root) ?? specificationID;
    const place = (readingLocation ?? '')
      .toLowerCase()
      .replace(/_(.)/, (_: string, letter: string) => letter.toUpperCase());
    const isAt = (slot: string, one: Stored) => {
      const chosen = one[place]?.[slot]?.specificationID;
      return !!chosen && rootOfID(store, chosen) === root;
    };
    // Such a key means whatever is fitted, so it tells the part only where that stays the same.
    const slot = SLOTS.find((name) => isAt(name, setup) && isAt(name, compared));
    const isAero = store.get('AnySpecification', specificationID)?.type === 'AERO_ELEMENT';
    const path = (...steps: unknown[]) => [...steps, readingLocation].filter((step) => step != null).join('.');
    const part = isAero ? `part.aero.${ownID}` : slot ? path(`part.${slot}Specs`) : path('part.custom', root);
    const group = specificationGroupID && `specGroup.${specificationGroupID}`;
    const adjusted = (measurements ?? []).map((measurement: Fields): [string, Value] => [
      path(group || `spec.${ownID}`, 'adjustables', measurement.idx ?? 0),
      MEMBERS.map((member) => measurement[member]).find((value) => value != null),
    ]);
    return [
      ...(hasParts && partID ? [[part, partID] as [string, Value]] : []),
      ...(group ? [[`${group}.specification`, ownID] as [string, Value]] : []),
      ...adjusted,
    ];
  });
}
