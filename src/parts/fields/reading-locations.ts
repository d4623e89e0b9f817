/*
 * Works out at which places on a car a part may sit, going by its specification. Names of places
 * are put together from a corner and a place there, and gathered in one table by the kind of
 * readings required. `locationsOfSpecification` asks that table first, then the anti-roll bar
 * location, and last the list given with the specification. Each result is a new array, so
 * changing it does not alter the table.
 */
import type { EnumAntiRollBarDisplayLocation } from '../../api/generated/enumerations/EnumAntiRollBarDisplayLocation.ts';
import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import type { EnumSpecificationReadingsRequired } from '../../api/generated/enumerations/EnumSpecificationReadingsRequired.ts';
import { assertUnreachable } from '../../domain/guards.ts';

type Location = EnumReadingLocation;

/**
 * This order carries over to the lists built from it.
 */
const corners = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'] as const;
/**
 * Goes corner by corner: 'INNER', 'OUTER' gives FRONT_LEFT_INNER, FRONT_LEFT_OUTER,
 * FRONT_RIGHT_INNER and so on, eight in all. The cast means that the compiler does not check the
 * composed names.
 */
const atCorners = (...places: string[]) =>
  corners.flatMap((corner) => places.map((place) => `${corner}_${place}` as Location));
/** One place after the other, each around the car. */
const aroundCar = (...places: string[]) => places.flatMap((place) => atCorners(place));

/**
 * Four places at four corners, so 16 names.
 */
const controlArms = atCorners('LCA_FWD', 'LCA_RWD', 'UCA_FWD', 'UCA_RWD');

/** Where the parts of a specification sit. Setup sheets list the same places in an order of their own. */
const locationsOfKind: Record<EnumSpecificationReadingsRequired, readonly Location[]> = {
  CONTROL_ARM: controlArms,
  CORNERS: corners,
  FRONT_REAR: ['FRONT', 'REAR'],
  LEFT_RIGHT: ['LEFT', 'RIGHT'],
  SINGLE: ['SINGLE'],
  CORNER_INNER_OUTER: atCorners('INNER', 'OUTER'),
  CORNER_LOWER_UPPER: atCorners('LOWER', 'UPPER'),
  PRIMARY_SECONDARY: ['PRIMARY', 'SECONDARY'],
  FRONT_REAR_PRIMARY_SECONDARY: ['FRONT_PRIMARY', 'FRONT_SECONDARY', 'REAR_PRIMARY', 'REAR_SECONDARY'],
  INPUT_CENTER_OUTPUT: ['INPUT', 'CENTER', 'OUTPUT'],
  CORNER_FORWARD_REARWARD: atCorners('FORWARD', 'REARWARD'),
  SUSPENSION_MEMBER: [
    ...controlArms,
    ...aroundCar('PUSHROD', 'TIEROD'),
    'STEERING_COLUMN',
    'STEERING_RACK',
    'STEERING_SHAFT',
  ],
  POWERTRAIN: ['MGU_IN', 'MGU_OUT', 'GBX_IN', 'GBX_OUT', 'ENGINE_IN', 'ENGINE_OUT'],
};

/**
 * `hasOwn` ignores inherited keys, so a value unknown at runtime ends in `assertUnreachable` and
 * not in a spread of something else.
 */
export const returnReadingLocationForReadingsRequired = (kind: EnumSpecificationReadingsRequired): Location[] =>
  Object.hasOwn(locationsOfKind, kind) ? [...locationsOfKind[kind]] : assertUnreachable(kind as never);

export const returnReadingLocationForAntiRollBarDisplayLocation = (
  location: EnumAntiRollBarDisplayLocation,
): Location[] => (location === 'FRONT' || location === 'REAR' ? [location] : assertUnreachable(location));

interface Placed {
  readingsRequired?: EnumSpecificationReadingsRequired | null;
  antiRollBarDisplayLocation?: EnumAntiRollBarDisplayLocation | null;
  readingsAllowable?: readonly (string | null)[] | null;
}

/** Where a part that is made to this specification may sit. */
export function locationsOfSpecification(specification: Placed | null | undefined): Location[] {
  // The first field that is set wins, and the later ones are then not looked at. Without a
  // specification all three are undefined and the result is empty.
  const { readingsRequired, antiRollBarDisplayLocation, readingsAllowable } = specification ?? {};
  if (readingsRequired) return returnReadingLocationForReadingsRequired(readingsRequired);
  if (antiRollBarDisplayLocation) return returnReadingLocationForAntiRollBarDisplayLocation(antiRollBarDisplayLocation);
  // Leaves out gaps: `['FRONT', null]` becomes `['FRONT']`.
  return (readingsAllowable ?? []).filter((one): one is Location => !!one);
}
