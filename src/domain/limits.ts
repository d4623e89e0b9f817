/*
 * Compares what a part has run with the limits of its tracking item, and turns values and
 * distances into text with a unit. The operator picks a pair of comparisons, while
 * `cumulativeCalculation` picks both the limits and the reading held against them. The lookup by
 * path finds the fitted part, then its latest record up to the start of the run, and passes that
 * on to the display function. Missing data is answered with an empty or a fixed text.
 */
import type { EnumTrackingItemOperator } from '../api/generated/enumerations/EnumTrackingItemOperator.ts';
import type { SearchedChassisSpec } from './chassis-spec-search.ts';
import { trackingUnitLabel } from './display-units.ts';
import { plainText } from './numbers.ts';
import { type FittedPart, findPart } from './setup-parts.ts';
import { type Tracked, trackedFormat, trackedNumber } from './tracked-value.ts';
import { type Instant, millisecondsOf } from './zones.ts';

export type LimitState = 'warning' | 'critical' | undefined;

type LimitedItem = {
  operator?: EnumTrackingItemOperator | null;
  cumulativeCalculation?: boolean | null;
  warningValue?: number | null;
  criticalValue?: number | null;
  warningCumulativeValue?: number | null;
  criticalCumulativeValue?: number | null;
};
type ShownItem = LimitedItem & Tracked;
type TrackedValue = { value?: number | null; cumulativeValue?: number | null; valueString?: string | null };
type TrackingDisplay = { value: string; highlight: LimitState };
/** With the number itself, in SI units, where there is one */
type TrackedDisplay = TrackingDisplay & { number?: number | null };

/**
 * `valueFor` goes by the same flag. The two have to change together, or a `cumulativeValue` would
 * be held against a plain `warningValue`.
 */
const limitsOf = (item: LimitedItem) =>
  item.cumulativeCalculation
    ? { warning: item.warningCumulativeValue, critical: item.criticalCumulativeValue }
    : { warning: item.warningValue, critical: item.criticalValue };

type Test = (value: number, limit: number) => boolean;
const above: Test = (value, limit) => value > limit;
const atLeast: Test = (value, limit) => value >= limit;
const below: Test = (value, limit) => value < limit;
const atMost: Test = (value, limit) => value <= limit;

/**
 * Only GREATER_THAN treats equality differently in its two tests: with both limits at 100, a value
 * of 100 is a warning and 101 is critical. An operator without a pair here gives no limit state.
 */
const tests: Partial<Record<EnumTrackingItemOperator, { critical: Test; warning: Test }>> = {
  GREATER_THAN: { critical: above, warning: atLeast },
  GREATER_THAN_OR_EQUAL: { critical: atLeast, warning: atLeast },
  LESS_THAN: { critical: below, warning: below },
  LESS_THAN_OR_EQUAL: { critical: atMost, warning: atMost },
};

/** Each limit counts by itself; one that is 0 or missing isn't set. A value of 0 is a value: a part with nothing left. */
export function getTrackingLimitState(item: LimitedItem, value: number | null | undefined): LimitState {
  const test = item.operator && tests[item.operator];
  if (!test || value === null || value === undefined) return undefined;
  const { warning, critical } = limitsOf(item);
  // Critical goes first because a value can pass both tests: under GREATER_THAN with limits of 80
  // and 100, 120 would otherwise come out as a warning.
  if (critical && test.critical(value, critical)) return 'critical';
  return warning && test.warning(value, warning) ? 'warning' : undefined;
}

const valueFor = (record: TrackedValue, item: LimitedItem) =>
  item.cumulativeCalculation ? record.cumulativeValue : record.value;

const withUnit = (value: number | null | undefined, item: ShownItem, groupThousands: boolean) => {
  const text = trackedNumber(value, item, groupThousands);
  // An empty text goes back as it is, without a bare unit behind it. Where the label is empty,
  // trimEnd takes off the space.
  return text && `${text} ${trackingUnitLabel(trackedFormat(item).displayUnit)}`.trimEnd();
};

/** It is a text, or a number as its source counts it. */
const hasNoUnit = (item: ShownItem) => trackedFormat(item).typedUnit.type === 'STRING';

type TrackingValue = { trackingRecord: TrackedValue; trackingItem: ShownItem; groupThousands?: boolean };

/** What a part has run, in the item's unit, and whether that is beyond a limit. */
export function getDisplayValueForTracking(options: TrackingValue): TrackingDisplay {
  const { trackingRecord, trackingItem, groupThousands = false } = options;
  const value = valueFor(trackingRecord, trackingItem);
  const text = withUnit(value, trackingItem, groupThousands);
  // An item of type STRING gets no highlight, whatever limits it has. The number's text steps in
  // only where `valueString` is null or undefined.
  if (hasNoUnit(trackingItem)) return { value: trackingRecord.valueString ?? text, highlight: undefined };
  return {
    value: text,
    highlight: getTrackingLimitState(trackingItem, value),
  };
}

/** How far a value is from a limit; below zero it is beyond. */
export function getRemainingToLimitForTracking(options: TrackingValue & { limit: 'warning' | 'critical' }) {
  const { trackingRecord, trackingItem, limit, groupThousands = false } = options;
  const value = valueFor(trackingRecord, trackingItem);
  const end = limitsOf(trackingItem)[limit];
  if (value === null || value === undefined || end === null || end === undefined) {
    return { value: '', remaining: undefined };
  }
  // In the LESS_THAN pair the value falls towards its limit: with a limit of 10, a value of 12
  // leaves 2 and 7 gives -3. Other operators, and a missing one, count up: a limit of 100 and a
  // value of 120 give -20.
  const countsDown = trackingItem.operator === 'LESS_THAN' || trackingItem.operator === 'LESS_THAN_OR_EQUAL';
  const remaining = countsDown ? value - end : end - value;
  return {
    value: hasNoUnit(trackingItem) ? plainText(remaining) : withUnit(remaining, trackingItem, groupThousands),
    remaining,
  };
}

type List<T> = readonly (T | null)[] | null;
type TrackedPart = {
  _id?: string | null;
  tracking?: List<{
    trackingItemID?: string | null;
    trackingItem?: ShownItem | null;
    history?: List<TrackedValue & { dateResolved?: Instant }>;
  }>;
};
type TrackedSetup = {
  chassisAssembly?: {
    nestedPartInstances?: List<FittedPart & { partID?: string | null }>;
  } | null;
  chassisSpec?: SearchedChassisSpec | null;
  runSheet?: { startTime?: Instant } | null;
};

/** Stand in place of what a part had run, where that is unknown. */
export const unknownTracking = [
  'No Assembly',
  'No Part Instance',
  'No Reference Time',
  'No value found',
  'No tracking item found',
] as const;

/** What the part at a path (tracking.specification.item.position) had run when the setup's run began. */
export function getValueFromPartTracking(
  path: string,
  setup: TrackedSetup,
  parts: readonly (TrackedPart | null)[],
): TrackedDisplay {
  const message = (value: (typeof unknownTracking)[number]): TrackingDisplay => ({ value, highlight: undefined });
  const pieces = path.split('.');
  const [, specificationID, trackingItemID] = pieces;
  const { chassisAssembly, chassisSpec } = setup;
  if (!chassisAssembly) return message('No Assembly');
  const place = { specificationID, readingLocation: pieces.at(-1) };
  const instance = findPart(chassisAssembly.nestedPartInstances, place, chassisSpec);
  if (!instance) return message('No Part Instance');
  // An unknown part or entry has no message of its own: `tracking` is then undefined, its history
  // reads as empty, and with a valid start the answer is 'No value found'.
  const tracking = parts
    .find((part) => part?._id === instance.partID)
    ?.tracking?.find((entry) => entry?.trackingItemID === trackingItemID);
  const start = millisecondsOf(setup.runSheet?.startTime);
  // No comparison with NaN is true, so without this check every record would be passed over and
  // the answer would be 'No value found'.
  if (Number.isNaN(start)) return message('No Reference Time');

  let latest: TrackedValue | undefined;
  let latestTime = Number.NEGATIVE_INFINITY;
  for (const record of tracking?.history ?? []) {
    const time = millisecondsOf(record?.dateResolved);
    // The history needn't be sorted. With a start of 50 and records at 10, 60 and 40, the one at
    // 40 is taken; a record exactly at the start counts, and of two with the same time the first
    // stays. A time of NaN fails the comparisons and is skipped.
    if (record && time <= start && time > latestTime) {
      latest = record;
      latestTime = time;
    }
  }
  if (!latest) return message('No value found');
  const trackingItem = tracking?.trackingItem;
  if (!trackingItem) return message('No tracking item found');
  return {
    ...getDisplayValueForTracking({ trackingRecord: latest, trackingItem }),
    number: valueFor(latest, trackingItem),
  };
}
