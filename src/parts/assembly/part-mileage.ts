/*
 * Turns the tracking of a part into the texts, numbers and limit states of its distance. The
 * records of the distance entry are put newest first; the first one gives the current mileage, and
 * the first one that isn't after the reference time gives the mileage at the run's end. The basis
 * decides which of these two the remaining ways to the limits start from.
 */
import type { EnumTrackingItemOperator } from '../../api/generated/enumerations/EnumTrackingItemOperator.ts';
import { distanceEntry } from '../../domain/distance-item.ts';
import { present } from '../../domain/guards.ts';
import { getDisplayValueForTracking, getRemainingToLimitForTracking, type LimitState } from '../../domain/limits.ts';
import type { Tracked } from '../../domain/tracked-value.ts';
import { type Instant, millisecondsOf } from '../../domain/zones.ts';

/** Whether the way to the limits is counted from now or from the end of the car's run. */
export type MileageBasis = 'total' | 'runEnd';

/** Numbers are in SI units. */
export interface PartMileage {
  current: string;
  currentHighlight: LimitState;
  reference: string;
  referenceHighlight: LimitState;
  toWarning: string;
  toCritical: string;
  currentValue?: number;
  referenceValue?: number;
  toWarningValue?: number;
  toCriticalValue?: number;
}

/**
 * One object shared by all who have no mileage, so it must not be changed in place.
 */
export const emptyMileage: PartMileage = {
  current: '',
  currentHighlight: undefined,
  reference: '',
  referenceHighlight: undefined,
  toWarning: '',
  toCritical: '',
};

interface TrackedRecord {
  value: number | null;
  cumulativeValue: number | null;
  valueString: string | null;
  dateResolved: string | null;
}

interface TrackedItem extends Tracked {
  operator: EnumTrackingItemOperator | null;
  cumulativeCalculation: boolean | null;
  warningValue: number | null;
  criticalValue: number | null;
  warningCumulativeValue: number | null;
  criticalCumulativeValue: number | null;
}

export interface PartTracking {
  trackingItem: TrackedItem | null;
  history: readonly (TrackedRecord | null)[] | null;
}

/**
 * A record without a date counts as older than any other.
 */
const timeOf = ({ dateResolved }: TrackedRecord) =>
  dateResolved ? millisecondsOf(dateResolved) : Number.NEGATIVE_INFINITY;

/** How far a part has run, and how far it may still run. */
export function getPartMileage(
  tracking: readonly (PartTracking | null)[] | null,
  referenceTime: Instant,
  basis: MileageBasis,
): PartMileage {
  const entry = distanceEntry(tracking);
  const item = entry?.trackingItem;
  // Two records without a date give NaN here, as infinity is taken from infinity; `|| 0` makes
  // them equal, so they keep their order.
  const records = present(entry?.history).toSorted((a, b) => timeOf(b) - timeOf(a) || 0);
  if (!item || !records.length) return emptyMileage;

  // Every comparison with NaN is false, so without a reference time no record is found at the end.
  // The reference stays empty then, and so do the ways to the limits if they count from the run's
  // end.
  const end = referenceTime ? millisecondsOf(referenceTime) : Number.NaN;
  const [newest] = records;
  // With records at times 300, 200 and 100 and an end of 250, the newest is 300 and this one is
  // 200. The date is asked for first, as a record without one would pass as older than any end.
  const atEnd = records.find((record) => record.dateResolved && timeOf(record) <= end);
  const shown = (record: TrackedRecord | undefined) =>
    record && getDisplayValueForTracking({ trackingRecord: record, trackingItem: item, groupThousands: true });
  const left = (limit: 'warning' | 'critical') => {
    const record = basis === 'runEnd' ? atEnd : newest;
    return (
      record &&
      getRemainingToLimitForTracking({ trackingRecord: record, trackingItem: item, limit, groupThousands: true })
    );
  };
  // Null becomes undefined, while a mileage of 0 stays a number to sort by.
  const numberOf = (record: TrackedRecord | undefined) =>
    (item.cumulativeCalculation ? record?.cumulativeValue : record?.value) ?? undefined;
  const [warning, critical] = [left('warning'), left('critical')];
  return {
    current: shown(newest)?.value ?? '',
    currentHighlight: shown(newest)?.highlight,
    reference: shown(atEnd)?.value ?? '',
    referenceHighlight: shown(atEnd)?.highlight,
    toWarning: warning?.value ?? '',
    toCritical: critical?.value ?? '',
    currentValue: numberOf(newest),
    referenceValue: numberOf(atEnd),
    toWarningValue: warning?.remaining,
    toCriticalValue: critical?.remaining,
  };
}
