import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { suffixForTypedUnit } from '../../../domain/display-units.ts';
import { type Tracked, trackedFormat } from '../../../domain/tracked-value.ts';
import { convertServerValueToDisplayString } from '../../../domain/values.ts';

type Lists = { [Name in 'trackingItems' | 'trackingMeasurements']: NonNullable<CustomSpecificationItem[Name]> };
export type TrackingItem = NonNullable<Lists['trackingItems'][number]>;
export type TrackingMeasurement = NonNullable<Lists['trackingMeasurements'][number]>;

/** What is sent of an item. */
const fields = [
  ...(['name', 'description', 'trackingSourceID', 'displayUnit', 'NDecimals', 'active', 'resettable'] as const),
  ...(['useInSimulation', 'cumulativeCalculation', 'isArray', 'arrayElements', 'operator', 'defaultValue'] as const),
  ...(['warningValue', 'criticalValue', 'warningCumulativeValue', 'criticalCumulativeValue'] as const),
];

export type TrackingItemValues = Pick<TrackingItem, '_id' | (typeof fields)[number]>;

export const itemValuesOf = (item: TrackingItem): TrackingItemValues =>
  Object.fromEntries(['_id' as const, ...fields].map((name) => [name, item[name]])) as TrackingItemValues;

/** An item shows its values as its source does, and has a unit of its own only without one. */
export const itemInput = (item: TrackingItemValues): TrackingItemValues =>
  item.trackingSourceID ? { ...item, NDecimals: null, displayUnit: null } : item;

/** A limit as it was typed, with all its decimals: "3.25 mm". */
export function limitText(value: number | null, item: Tracked): string {
  const { typedUnit } = trackedFormat(item);
  const text = convertServerValueToDisplayString({ value, typedUnit });
  return text && `${text} ${suffixForTypedUnit(typedUnit)}`.trimEnd();
}
