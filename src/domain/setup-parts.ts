import { idInChassisSpec, type SearchedChassisSpec } from './chassis-spec-search.ts';

/** What is built into a car. */
export interface FittedPart {
  specificationID?: string | null;
  specificationGroupID?: string | null;
  readingLocation?: string | null;
  specification?: object | null;
}

/** A place for a part. */
export interface PartPlace {
  /** Of any version. */
  specificationID?: string;
  /** Of a group, whatever was chosen of it. */
  specificationGroupID?: string;
  /** Without it any place will do. */
  readingLocation?: string;
}

const rootOf = ({ specification }: FittedPart) =>
  specification && 'rootSpecificationID' in specification ? (specification.rootSpecificationID as string | null) : null;

/** The id that the car's chassis has for what a part is made to; the part keeps that of the version of its day. */
export function specificationOfPart(part: FittedPart, chassisSpec: SearchedChassisSpec | null | undefined) {
  const id = idInChassisSpec(part.specificationID, chassisSpec);
  // What the chassis has no more is still the same thing as its first version.
  return id === part.specificationID ? idInChassisSpec(rootOf(part) || id, chassisSpec) : id;
}

/** The part that a car has at a place, also when the car has moved to another version of its chassis since. */
export function findPart<Part extends FittedPart>(
  parts: readonly (Part | null)[] | null | undefined,
  { specificationID, specificationGroupID, readingLocation }: PartPlace,
  chassisSpec: SearchedChassisSpec | null | undefined,
): Part | undefined {
  const wanted = idInChassisSpec(specificationID, chassisSpec);
  const found = parts?.find((part) => {
    if (!part || (readingLocation && part.readingLocation !== readingLocation)) return false;
    if (specificationGroupID) return part.specificationGroupID === specificationGroupID;
    return part.specificationID === specificationID || specificationOfPart(part, chassisSpec) === wanted;
  });
  return found ?? undefined;
}
