import { present } from './guards.ts';
import { onceFor } from './onceFor.ts';

type List<T> = readonly (T | null)[] | null;

export interface ElementSpec {
  _id?: string | null;
  name?: string | null;
  rootSpecificationID?: string | null;
  hasToBeInSubAssembly?: boolean | null;
  aeroElementSpecIDs?: List<string>;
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

/** Nothing is found in one of which only the id is known. */
export type SearchedChassisSpec = { _id?: string | null } & {
  [L in 'aeroPackageSpecs' | (typeof lists)[number]]?: List<ElementSpec>;
};

/** The first specification of each id. Every part of a car asks for its own, at every change of a setup. */
const specsByID = onceFor((chassisSpec: SearchedChassisSpec) => {
  const elements = lists.flatMap((name) => present(chassisSpec[name]));
  const found = new Map<string, ElementSpec>();
  const add = (id: string | null | undefined, spec: ElementSpec) => id && !found.has(id) && found.set(id, spec);
  for (const pack of present(chassisSpec.aeroPackageSpecs))
    for (const id of pack.aeroElementSpecIDs ?? []) add(id, pack);
  for (const spec of elements) add(spec._id, spec);
  // Parts are named by the first iteration of their specification.
  for (const spec of elements) add(spec.rootSpecificationID, spec);
  return found;
});

/** The specification of an element of the car. An aero element gives its package, which has its properties. */
export const getSpecFromChassisSpec = (
  id: string | null | undefined,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null => (id && chassisSpec && specsByID(chassisSpec).get(id)) || null;

/** Dampers are not looked up by their name. */
export function getSpecByNameFromChassisSpec(
  name: string,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null {
  const searched = ['aeroPackageSpecs', ...lists.filter((list) => list !== 'damperSpecs')] as const;
  return searched.flatMap((list) => present(chassisSpec?.[list])).find((spec) => spec.name === name) ?? null;
}
