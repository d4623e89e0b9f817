import { notNullish } from './guards.ts';
import { onceFor } from './onceFor.ts';

type List<T> = readonly (T | null)[] | null;

/** A specification as a chassis has it, with what its other versions are called. */
export interface SpecificationVersion {
  _id?: string | null;
  /** Of the first version. */
  rootSpecificationID?: string | null;
  /** Of all versions. */
  iterationIDs?: List<string>;
}

const idsOf = ({ _id, rootSpecificationID, iterationIDs }: SpecificationVersion) => [
  ...[_id, rootSpecificationID],
  ...(iterationIDs ?? []),
];

/** Does the id mean this specification, in whichever version? */
export const isVersionOf = (spec: SpecificationVersion, id: string | null | undefined): boolean =>
  !!id && idsOf(spec).includes(id);

const byAnyID = onceFor((specs: readonly (SpecificationVersion | null)[]) => {
  const found = new Map<string, SpecificationVersion>();
  for (const spec of specs.filter(notNullish)) for (const id of idsOf(spec)) if (id) found.set(id, spec);
  return found;
});

/**
 * The specification that an id means, in the version that this list has. What was stored earlier keeps the id of the
 * version of its day, so whatever looks for a specification by its id looks for it here.
 */
export const versionIn = <Spec extends SpecificationVersion>(
  specs: readonly (Spec | null)[] | null | undefined,
  id: string | null | undefined,
): Spec | undefined => (specs && id ? (byAnyID(specs).get(id) as Spec | undefined) : undefined);

export interface NamedSpecification {
  name?: string | null;
  /** All versions. */
  iterations?: List<{ name?: string | null }>;
}

/** What a key means that holds a name: the specifications that have it now, else those that have it in another version. */
export function specsNamed<Spec extends NamedSpecification>(specs: readonly Spec[], name: string): Spec[] {
  const present = specs.filter((spec) => spec.name === name);
  return present.length ? present : specs.filter((spec) => spec.iterations?.some((one) => one?.name === name));
}
