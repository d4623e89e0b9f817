import { present } from './guards.ts';
import { onceFor } from './onceFor.ts';
import { type SpecificationVersion, versionIn } from './specification-versions.ts';

type List<T> = readonly (T | null)[] | null;

export interface ElementSpec extends SpecificationVersion {
  name?: string | null;
  hasToBeInSubAssembly?: boolean | null;
  aeroElementSpecIDs?: List<string>;
  aeroElementSpecs?: List<SpecificationVersion>;
  adjustableProperties?: List<{ __typename?: string; name?: string | null; index?: number | null }>;
}

const lists = [
  'antiRollBarSpecs',
  'bumpRubberSpecs',
  'customSpecs',
  'damperSpecs',
  'helperSpringSpecs',
  'reboundSpringSpecs',
  'springSpecs',
  'torsionBarSpecs',
] as const;

const powertrainLists = ['bevelSetSpecs', 'dropGearSpecs', 'gearSpecs'] as const;

/** Nothing is found in one of which only the id is known. */
export type SearchedChassisSpec = { _id?: string | null } & {
  [L in 'aeroPackageSpecs' | (typeof lists)[number]]?: List<ElementSpec>;
} & { powertrain?: { [L in (typeof powertrainLists)[number]]?: List<SpecificationVersion> } | null };

const elementsOf = onceFor((chassisSpec: SearchedChassisSpec): SpecificationVersion[] => {
  const packages = present(chassisSpec.aeroPackageSpecs);
  return [
    ...packages,
    ...packages.flatMap((pack) => present(pack.aeroElementSpecs)),
    ...lists.flatMap((name) => present(chassisSpec[name])),
    ...powertrainLists.flatMap((name) => present(chassisSpec.powertrain?.[name])),
  ];
});

/**
 * The id of an element in this version of the chassis, whichever version of the element the given id is of. Two ids mean
 * the same element where this is the same.
 */
export const idInChassisSpec = <ID extends string | null | undefined>(
  id: ID,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ID => ((chassisSpec && versionIn(elementsOf(chassisSpec), id)?._id) || id) as ID;

/** Every part of a car asks for its own, at every change of a setup. */
const specsByID = onceFor((chassisSpec: SearchedChassisSpec) => {
  const found = new Map<string, ElementSpec>();
  const add = (id: string | null | undefined, spec: ElementSpec) => id && !found.has(id) && found.set(id, spec);
  for (const pack of present(chassisSpec.aeroPackageSpecs))
    for (const id of pack.aeroElementSpecIDs ?? []) add(id, pack);
  for (const spec of lists.flatMap((name) => present(chassisSpec[name]))) add(spec._id, spec);
  return found;
});

/** The specification of an element of the car. An aero element gives its package, which has its properties. */
export const getSpecFromChassisSpec = (
  id: string | null | undefined,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null => (id && chassisSpec && specsByID(chassisSpec).get(idInChassisSpec(id, chassisSpec))) || null;

/** Dampers are not looked up by their name. */
export function getSpecByNameFromChassisSpec(
  name: string,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null {
  const searched = ['aeroPackageSpecs', ...lists.filter((list) => list !== 'damperSpecs')] as const;
  return searched.flatMap((list) => present(chassisSpec?.[list])).find((spec) => spec.name === name) ?? null;
}
