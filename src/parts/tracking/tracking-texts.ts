import type { PartTrackingVars } from '../../api/generated/types.ts';
import { dateClockText } from '../../domain/clock-text.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { trackedFormat, trackedNumber, trackedText } from '../../domain/tracked-value.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';

export type TrackingEntry = PartTrackingVars;
export type TrackingItem = NonNullable<TrackingEntry['trackingItem']>;
export type TrackingRecord = NonNullable<TrackingEntry['snapshot']>;

/** In what an item is shown and typed. */
export const trackingUnit = (item: TrackingItem) => trackedFormat(item).typedUnit;

export const isText = (item: TrackingItem) => trackingUnit(item).type === 'STRING';

/** What an item stands at. */
export function currentValueText(item: TrackingItem, snapshot: TrackingRecord | null): string {
  const { valueString, cumulativeValue, value } = snapshot ?? {};
  const text = valueString ?? trackedNumber(cumulativeValue ?? value, item);
  return text && text + suffixForTypedUnit(trackingUnit(item));
}

/** What one record says. A reset has nothing to say. */
export function recordValueText(item: TrackingItem, record: TrackingRecord): string {
  // An override has no other value than the one that it sets.
  const value = record.type === 'OVERRIDE' ? record.cumulativeValue : record.value;
  if (isText(item)) return record.valueString ?? trackedNumber(value, item);
  return record.reset ? trackedNumber(value, item) : trackedText(value, item);
}

/** On the clock of this computer. */
export function recordDateText({ dateResolved }: Pick<TrackingRecord, 'dateResolved'>): string {
  const instant = dateResolved ? millisecondsOf(dateResolved) : Number.NaN;
  return Number.isNaN(instant) ? '---no date---' : dateClockText(instant, { locale: timeLocale(), isAligned: true });
}
