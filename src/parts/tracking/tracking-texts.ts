import type { PartTrackingVars } from '../../api/generated/types.ts';
import { dateClockText } from '../../domain/clock-text.ts';
import {
  returnDefaultDecimalsForDisplayUnitEnum,
  returnUnitTypeForDisplayUnitEnum,
  suffixForTypedUnit,
} from '../../domain/display-units.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';

export type TrackingEntry = PartTrackingVars;
export type TrackingItem = NonNullable<TrackingEntry['trackingItem']>;
export type TrackingRecord = NonNullable<TrackingEntry['snapshot']>;

const displayUnitOf = ({ trackingSource, displayUnit }: TrackingItem) =>
  trackingSource?.displayUnit ?? displayUnit ?? 'NONE';

/** In what an item is shown and typed: its source decides, where it has one. */
export const trackingUnit = (item: TrackingItem): TypedUnit => returnUnitTypeForDisplayUnitEnum(displayUnitOf(item));

export const isText = (item: TrackingItem) => trackingUnit(item).type === 'STRING';

const decimalsOf = (item: TrackingItem) =>
  item.trackingSource?.NDecimals ??
  item.NDecimals ??
  (returnDefaultDecimalsForDisplayUnitEnum(displayUnitOf(item)) || 2);

export const numberText = (value: number | null | undefined, item: TrackingItem) =>
  convertServerValueToDisplayString({
    value,
    typedUnit: trackingUnit(item),
    limitDecimals: decimalsOf(item),
    tyrePressureShorthand: true,
  });

/** What an item stands at. */
export function currentValueText(item: TrackingItem, snapshot: TrackingRecord | null): string {
  const { valueString, cumulativeValue, value } = snapshot ?? {};
  const text = valueString ?? numberText(cumulativeValue ?? value, item);
  return text && text + suffixForTypedUnit(trackingUnit(item));
}

/** What one record says. A reset has nothing to say. */
export function recordValueText(item: TrackingItem, record: TrackingRecord): string {
  // An override has no other value than the one that it sets.
  const value = record.type === 'OVERRIDE' ? record.cumulativeValue : record.value;
  const text = isText(item) ? (record.valueString ?? '') : numberText(value, item);
  return record.reset || !text ? text : `${text} ${suffixForTypedUnit(trackingUnit(item))}`.trimEnd();
}

/** On the clock of this computer. */
export function recordDateText({ dateResolved }: Pick<TrackingRecord, 'dateResolved'>): string {
  const instant = dateResolved ? millisecondsOf(dateResolved) : Number.NaN;
  return Number.isNaN(instant) ? '---no date---' : dateClockText(instant, { locale: timeLocale(), isAligned: true });
}
