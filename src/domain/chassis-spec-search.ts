import { notNullish } from './guards.ts';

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

export type SearchedChassisSpec = { [L in 'aeroPackageSpecs' | (typeof lists)[number]]?: List<ElementSpec> };

const listed = (list: List<ElementSpec> | undefined) => (list ?? []).filter(notNullish);

/** The specification of an element of the car. An aero element gives its package, which has its properties. */
export function getSpecFromChassisSpec(
  id: string | null | undefined,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null {
  if (!id || !chassisSpec) return null;
  const isIt = (spec: ElementSpec) => spec._id === id || spec.rootSpecificationID === id;
  return (
    listed(chassisSpec.aeroPackageSpecs).find((one) => one.aeroElementSpecIDs?.includes(id)) ??
    lists.flatMap((name) => listed(chassisSpec[name])).find((spec) => spec._id === id) ??
    // Parts are named by the first iteration of their specification.
    lists.flatMap((name) => listed(chassisSpec[name])).find(isIt) ??
    null
  );
}

/** Dampers are not looked up by their name. */
export function getSpecByNameFromChassisSpec(
  name: string,
  chassisSpec: SearchedChassisSpec | null | undefined,
): ElementSpec | null {
  const searched = ['aeroPackageSpecs', ...lists.filter((list) => list !== 'damperSpecs')] as const;
  return searched.flatMap((list) => listed(chassisSpec?.[list])).find((spec) => spec.name === name) ?? null;
}
