/*
 * Decides whether a tracked value stands out as a warning or an error, by comparing it with the
 * two limits of its item. It also returns the value and the limits that it compared, so that a
 * caller shows the same figure that was judged.
 */
import type { EnumTrackingItemOperator } from '../../../api/generated/enumerations/EnumTrackingItemOperator.ts';

interface TrackingEntry {
  trackingItem?: {
    operator?: EnumTrackingItemOperator | null;
    cumulativeCalculation?: boolean | null;
    criticalValue?: number | null;
    warningValue?: number | null;
    criticalCumulativeValue?: number | null;
    warningCumulativeValue?: number | null;
  } | null;
  snapshot?: { value?: number | null; cumulativeValue?: number | null } | null;
}

/**
 * An operator without an entry here gives no colour.
 */
const isBeyond: Partial<Record<EnumTrackingItemOperator, (value: number, limit: number) => boolean>> = {
  GREATER_THAN: (value, limit) => value > limit,
  GREATER_THAN_OR_EQUAL: (value, limit) => value >= limit,
  EQUAL: (value, limit) => value === limit,
  LESS_THAN: (value, limit) => value < limit,
  LESS_THAN_OR_EQUAL: (value, limit) => value <= limit,
};

/** The colour of what a part has run. An item has both limits or none: a limit of 0 isn't set. */
export function trackingValueColour({ trackingItem, snapshot }: TrackingEntry) {
  // One flag picks the value and both limits together, so a cumulative value is never held against
  // a plain limit.
  const isCumulative = !!trackingItem?.cumulativeCalculation;
  const limit = isCumulative ? trackingItem.criticalCumulativeValue : trackingItem?.criticalValue;
  const warning = isCumulative ? trackingItem.warningCumulativeValue : trackingItem?.warningValue;
  const value = isCumulative ? snapshot?.cumulativeValue : snapshot?.value;
  const test = trackingItem?.operator && isBeyond[trackingItem.operator];
  // The value is tested by its type, so 0 counts as a value, whereas a limit of 0 counts as
  // missing.
  const isKnown = limit && warning && typeof value === 'number' && test;
  // The critical limit goes first: with GREATER_THAN and limits of 800 and 1000, 1001 is beyond
  // both and would otherwise end as a warning.
  const text = !isKnown
    ? ''
    : test(value, limit)
      ? 'var(--color-error)'
      : test(value, warning)
        ? 'var(--color-warning)'
        : '';
  return { limit, warning, value, text };
}
