import { notNullish } from '../../../domain/guards.ts';
import { versionIn } from '../../../domain/specification-versions.ts';

type Texts = readonly (string | null)[] | null;

/** What the selectors read of the specification of an element. */
export interface OfferedSpec {
  _id: string;
  rootSpecificationID?: string | null;
  iterationIDs?: Texts;
  name?: string | null;
  allowableSockets?: Texts;
  readingsAllowable?: Texts;
  decommissioned?: boolean | null;
  antiRollBarDisplayLocation?: string | null;
  axle?: string | null;
  powertrainLocation?: string | null;
  allowableGearNums?: readonly (number | null)[] | null;
  antiRollBarConfigs?: readonly ({ position1?: string | null; position2?: string | null } | null)[] | null;
  damperAdjusters?: readonly ({ name?: string | null } | null)[] | null;
  differentialConfigs?: readonly ({ name?: string | null } | null)[] | null;
}

/** What a setup has of an element. */
export interface Choice {
  specificationID?: string | null;
  specification?: OfferedSpec | null;
}

/**
 * The specification that is chosen, of all that the chassis has. Until the server has a choice, which takes long without a
 * connection, the setup still shows the former one.
 */
export const chosenSpec = ({ specificationID, specification }: Choice, all: readonly OfferedSpec[] | undefined) =>
  specification?._id === specificationID ? specification : versionIn(all, specificationID);

/** Does the specification fit at the place of this key? */
export type Fits = (spec: OfferedSpec, fieldKey: string) => boolean;

/** "frontLeft" of "frontLeft.spring.specification". */
export const placeOf = (fieldKey: string) => fieldKey.split('.', 1)[0];

/** "Front Left" and FRONT_LEFT are both the place "frontLeft". */
const placesIn = (texts: Texts | undefined, gap: string) =>
  (texts ?? []).filter(notNullish).map((text) => text.replace(gap, '').toLowerCase());

/** One that has no list of sockets at all fits nowhere; with an empty list its readings tell where. */
export const isSpecAllowedAtLocation: Fits = ({ decommissioned, allowableSockets, readingsAllowable }, fieldKey) => {
  if (decommissioned !== false || !allowableSockets) return false;
  const places = allowableSockets.length ? placesIn(allowableSockets, ' ') : placesIn(readingsAllowable, '_');
  return places.includes(placeOf(fieldKey).toLowerCase());
};

export const isOfAxle: Fits = ({ axle }, fieldKey) => axle === placeOf(fieldKey).toUpperCase();

export const isShownAtAxle: Fits = ({ antiRollBarDisplayLocation }, fieldKey) =>
  antiRollBarDisplayLocation === placeOf(fieldKey).toUpperCase();

const powertrainLocationOfKey = (fieldKey: string) =>
  /^powertrain(Front|Central|Rear)/.exec(fieldKey)?.[1].toUpperCase();

export const isOfPowertrain: Fits = ({ powertrainLocation }, fieldKey) =>
  (powertrainLocation ?? undefined) === powertrainLocationOfKey(fieldKey);

/** The key ends with the gear: "3" or "R". What is for no forward gear is for the reverse one. */
export const isForGear: Fits = ({ allowableGearNums }, fieldKey) => {
  const gear = Number(fieldKey.split('.').at(-1));
  const numbers = (allowableGearNums ?? []).filter(notNullish);
  return Number.isNaN(gear) ? !numbers.some((number) => number > 0) : numbers.includes(gear);
};
