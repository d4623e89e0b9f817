/*
 * Names the six axes of a measured point and finds the value and unit for each. The forms use the
 * paths as field names, and `valueOnAxis` follows the same paths into a record. The order of the
 * list is the order of columns and fields on screen.
 */
import type { GetTrackingMeasurementRecordListQuery } from '../../api/generated/types.ts';
import type { TypedUnit } from '../../domain/units.ts';

/** Where a point is, and which way it looks. */
export const MEASUREMENT_AXES = [
  ['x', 'coordinates.x'],
  ['y', 'coordinates.y'],
  ['z', 'coordinates.z'],
  ['I', 'rotation.I'],
  ['J', 'rotation.J'],
  ['K', 'rotation.K'],
] as const;

type AxisPath = (typeof MEASUREMENT_AXES)[number][1];

/** Positions are lengths, in the unit of the chassis specification; directions are plain numbers. */
export interface MeasurementUnits {
  length: TypedUnit;
}
const number: TypedUnit = { type: 'NUMBER', unit: null };
export const unitOfAxis = (path: AxisPath, { length }: MeasurementUnits) =>
  path.startsWith('coordinates') ? length : number;

type Part = NonNullable<GetTrackingMeasurementRecordListQuery['part']>;
export type MeasurementRecord = NonNullable<NonNullable<Part['trackingMeasurementHistory']>[number]>;

interface Point {
  coordinates?: { x?: number | null; y?: number | null; z?: number | null } | null;
  rotation?: { I?: number | null; J?: number | null; K?: number | null } | null;
}

/**
 * `rotation.J` is split into the group `rotation` and the axis `J`. A missing group gives
 * undefined instead of an error.
 */
export function valueOnAxis(point: Point, path: AxisPath): number | null | undefined {
  const [group, axis] = path.split('.');
  return (point as Record<string, Record<string, number | null> | null | undefined>)[group]?.[axis];
}
