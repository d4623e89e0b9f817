/*
 * Resolves the field key of a part against a setup, to the ID of a specification, the
 * specification itself or the part that is built in. Custom and aero keys carry the ID themselves;
 * for the other kinds the key names a place, and the setup says what is chosen there. The lookups
 * of the specification and of the part both start from specIdForPartKey, so they agree on which
 * one is meant.
 */
import { getSpecFromChassisSpec } from '../../../domain/chassis-spec-search.ts';
import { notNullish } from '../../../domain/guards.ts';
import { pathReader } from '../../../domain/paths.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
import { findPartInstance, type PartInstance } from '../../runtime/part-instances.ts';
import { locationEnumToCamelCase } from '../../runtime/reading-locations.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';

/** Where a setup chooses the specification that a kind of part is made to. */
const slots: Record<string, string | undefined> = {
  antiRollBarSpecs: 'antiRollBar',
  bumpStopSpecs: 'bumpStop',
  damperSpecs: 'damper',
  droopStopSpecs: 'droopStop',
  externalBumpStopSpecs: 'externalBumpStop',
  helperSpringSpecs: 'helperSpring',
  reboundSpringSpecs: 'reboundSpring',
  springSpecs: 'spring',
};

/** part.springSpecs.FRONT_LEFT.select, part.aero.<element>.notes, part.custom.<specification>.REAR.partNumber */
export function readPartKey(fieldKey: string) {
  const steps = fieldKey.split('.');
  const kind = steps[1];
  // The place is counted from the end, because custom keys have one step more: FRONT_LEFT is the
  // third step of part.springSpecs.FRONT_LEFT.select, but the fourth of
  // part.custom.disc.FRONT_LEFT.select.
  return {
    kind,
    /** Behind the kind: a place, or the specification itself. */
    what: steps[2],
    /** An element of the aerodynamics has no place. */
    readingLocation: kind === 'aero' ? undefined : steps.at(-2),
    property: steps.at(-1) ?? '',
  };
}

export function specIdForPartKey(fieldKey: string, setup: FlexSetup | null | undefined): string | undefined {
  const { kind, what } = readPartKey(fieldKey);
  if (kind === 'custom' || kind === 'aero') return what;
  const place = locationEnumToCamelCase(what);
  // part.springSpecs.FRONT_LEFT.select reads frontLeft.spring.specificationID. A kind without a
  // slot, or a key without a known place, gives no ID.
  const id = place && slots[kind] && pathReader(`${place}.${slots[kind]}.specificationID`)(setup);
  return typeof id === 'string' && id ? id : undefined;
}

/** In the version that the setup's chassis has. */
export function specOfPartKey(fieldKey: string, setup: FlexSetup | null | undefined) {
  const id = specIdForPartKey(fieldKey, setup);
  if (readPartKey(fieldKey).kind !== 'aero') return getSpecFromChassisSpec(id, setup?.chassisSpec);
  // Elements are nested in packages, so each package is searched for its version of the element,
  // and the first hit counts.
  const packages = setup?.chassisSpec?.aeroPackageSpecs?.filter(notNullish);
  return packages?.map(({ aeroElementSpecs }) => versionIn(aeroElementSpecs, id)).find(notNullish);
}

export function findPartInstanceForKey(
  fieldKey: string,
  setup: FlexSetup | null | undefined,
): PartInstance | undefined {
  const specificationID = specIdForPartKey(fieldKey, setup);
  const { readingLocation } = readPartKey(fieldKey);
  // Without an ID no part is looked for, so a slot without a choice has no part.
  return specificationID ? findPartInstance(setup, { specificationID, readingLocation }) : undefined;
}
