import type { EnumReadingLocation } from '../generated/enumerations/EnumReadingLocation.ts';
import { type Fields, namedBy, type Path, valueAt } from './record-path.ts';

/** What is set on a part of the car, as a measurement holds it. */
export type MeasuredMember = 'value' | 'stringValue' | 'booleanValue' | 'coordinates' | 'rotation';

interface PartValue {
  specificationID: string;
  readingLocation: string;
  /** Of the property that is set. */
  index: number;
  member: MeasuredMember;
  /** Of a location or an orientation, whose axes are filled in one by one and stored together. */
  axis?: string;
}

const ASSEMBLY = 'chassisAssembly';

/** Where a setup holds a value that is set on a part. The first value makes the entry of a part that has none yet. */
export const partValuePath = ({ specificationID, readingLocation, index, member, axis }: PartValue): Path => [
  ...[ASSEMBLY, 'nestedPartInstances', '$items'],
  `specificationID=${specificationID}&readingLocation=${readingLocation}`,
  ...['measurements', '$items', `idx=${index}`, member, ...(axis ? [axis] : [])],
];

export const isPartValue = (path: Path) => path[0] === ASSEMBLY && path[1] === 'nestedPartInstances';

/** Where a setup holds a value that was measured on its chassis: "location.coordinates.x" of a measurement point. */
export const chassisPointPath = (pointID: string, name: string): Path => [
  ...[ASSEMBLY, 'chassisMeasurements', '$list', `chassisSpecMeasurementID=${pointID}`],
  ...name.split('.'),
];

/** Does the chassis assembly hold it, and not one of its parts? */
export const isAssemblyValue = (path: Path) => path[0] === ASSEMBLY && !isPartValue(path);

export function partValueOf(path: Path) {
  const { specificationID, readingLocation } = namedBy(path[3]) ?? {};
  return {
    specificationID,
    readingLocation: readingLocation as EnumReadingLocation,
    index: Number(namedBy(path[6])?.idx),
    member: path[7] as MeasuredMember,
    /** The same for the axes of one value. */
    key: path.slice(0, 8).join(),
  };
}

/** What the server is sent of it, and the part as the setup has it. */
export function partValueInput(path: Path, setup: Fields) {
  const { specificationID, readingLocation, index, member } = partValueOf(path);
  return {
    instance: valueAt(setup, path.slice(0, 4)),
    specificationId: specificationID,
    readingLocation,
    measurementIndex: index,
    measurements: { [member]: valueAt(setup, path.slice(0, 8)) ?? null },
  };
}
