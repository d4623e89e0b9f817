/*
 * Reads one field of a part fitted to a car, addressed by a dotted key. The key is split into a
 * kind, a specification and a position, the first fitted instance that matches them is looked up,
 * and the field is read from its part. A missing assembly or instance gives a sentence instead of
 * a value, so callers can't tell failure by null.
 */
import { idInChassisSpec, type SearchedChassisSpec } from './chassis-spec-search.ts';
import { specificationOfPart } from './setup-parts.ts';

type Part = { readonly [field: string]: unknown };
type FittedInstance = {
  readingLocation?: string | null;
  specificationID?: string | null;
  specification?: {
    _id?: string | null;
    __typename?: string;
    elasticType?: string | null;
    name?: string | null;
  } | null;
  part?: object | null;
};
type FittedSetup = {
  chassisAssembly?: { nestedPartInstances?: readonly (FittedInstance | null)[] | null } | null;
  chassisSpec?: SearchedChassisSpec | null;
};

const typeOfKind: Record<string, string> = { antiRollBarSpecs: 'AntiRollBarSpec', damperSpecs: 'DamperSpec' };
const elasticTypeOfKind: Record<string, string> = {
  bumpStopSpecs: 'BUMP_RUBBER',
  droopStopSpecs: 'BUMP_RUBBER',
  externalBumpStopSpecs: 'BUMP_RUBBER',
  helperSpringSpecs: 'HELPER_SPRING',
  reboundSpringSpecs: 'REBOUND_SPRING',
  springSpecs: 'SPRING',
};

type Key = { kind: string; specID: string; position?: string };

/**
 * What has to match depends on the kind: "aero" compares the specification alone, "custom" the
 * location and the specification, and the kinds in the two tables the location and the type. An
 * unknown kind matches nothing.
 */
function isFittedAs(instance: FittedInstance, { kind, specID, position }: Key, { chassisSpec }: FittedSetup) {
  const { readingLocation, specification } = instance;
  const isIt = () => specificationOfPart(instance, chassisSpec) === idInChassisSpec(specID, chassisSpec);
  if (kind === 'aero') return isIt();
  if (readingLocation !== position) return false;
  if (kind === 'custom') return isIt();
  if (kind in typeOfKind) return specification?.__typename === typeOfKind[kind];
  return kind in elasticTypeOfKind && specification?.elasticType === elasticTypeOfKind[kind];
}

/** A field of the part at a key such as `part.springSpecs.FRONT_LEFT.partNumber`, or what is missing in words. */
export function getValueFromPart(key: string, setup: FittedSetup): unknown {
  if (!setup.chassisAssembly) return 'No Assembly';
  const pieces = key.split('.');
  const [, kind, specID] = pieces;
  // Counted from the end, since a key may have four or five pieces. In
  // `part.springSpecs.FRONT_LEFT.partNumber` the third piece is both specID and position; with a
  // specification before the location they differ.
  const position = pieces.at(-2);
  const field = pieces.at(-1) ?? '';
  const instance = setup.chassisAssembly.nestedPartInstances?.find(
    (one) => one && isFittedAs(one, { kind, specID, position }, setup),
  );
  if (!instance) return `Part instance not found, spec: ${specID} location: ${position}`;
  // The choice of the part shows as its reference.
  return (instance.part as Part | null | undefined)?.[field === 'select' ? 'reference' : field];
}
