import type { EnumDisplayUnit } from '../../../api/generated/enumerations/EnumDisplayUnit.ts';
import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { returnUnitTypeForDisplayUnit, suffixForTypedUnit } from '../../../domain/display-units.ts';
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

interface Shown {
  displayUnit: EnumDisplayUnit | null;
  trackingSource?: { displayUnit: EnumDisplayUnit | null } | null;
}

/** "NONE" is a unit, too: there is nothing to be counted. */
export const unitOfItem = ({ displayUnit, trackingSource }: Shown): EnumDisplayUnit =>
  trackingSource?.displayUnit || displayUnit || 'NONE';

/** A limit as it stands in the list: "20000 km". */
export function limitText(value: number | null, item: Shown): string {
  if (value === null) return '';
  const typedUnit = returnUnitTypeForDisplayUnit(unitOfItem(item));
  const text = convertServerValueToDisplayString({ value, typedUnit, tyrePressureShorthand: true });
  return `${text} ${suffixForTypedUnit(typedUnit)}`.trim();
}
