/*
 * Checks the pure functions behind the tracking panels: how values are written, what is sent for a
 * new or changed record, and how array values are coloured. Small builders fill in a plain item or
 * record, and each case overrides only the fields it is about.
 */
import { expect, test } from 'vitest';
import { arrayElementColour } from './arrayElementColour.ts';
import { changedTrackingRecord, emptyTrackingValues, newTrackingRecord } from './tracking-records.ts';
import { currentValueText, recordValueText, type TrackingItem, type TrackingRecord } from './tracking-texts.ts';

const item = (more: Partial<TrackingItem>) =>
  ({
    _id: 'item',
    isArray: false,
    displayUnit: 'NONE',
    NDecimals: null,
    trackingSource: null,
    ...more,
  }) as TrackingItem;
const record = (more: Partial<TrackingRecord>) =>
  ({ type: 'VALUE', reset: false, value: null, valueString: null, cumulativeValue: null, ...more }) as TrackingRecord;

/**
 * The item's own unit differs from that of its source on purpose: the expected texts show that
 * kilometres with one decimal win.
 */
const distance = item({
  displayUnit: 'MILLIMETRES',
  trackingSource: { displayUnit: 'KILOMETRES', NDecimals: 1 } as never,
});
const note = item({ displayUnit: 'STRING' });
const thickness = item({ displayUnit: 'MILLIMETRES', NDecimals: 2 });

test.each<[string, TrackingItem, Partial<TrackingRecord>, string, string]>([
  ['the unit of the source', distance, { value: 94_160, cumulativeValue: 965_520 }, '965.5km', '94.2 km'],
  ['an override', distance, { type: 'OVERRIDE', cumulativeValue: 500_000 }, '500.0km', '500.0 km'],
  ['a reset', distance, { type: 'GENERAL', reset: true, cumulativeValue: 0 }, '0.0km', ''],
  ['a text', note, { value: 0, valueString: 'No cracks' }, 'No cracks', 'No cracks'],
  ['a measured value', thickness, { value: 0.0317 }, '31.70mm', '31.70 mm'],
])('%s is written as the item says', (_, tracked, values, current, own) => {
  expect(currentValueText(tracked, record(values))).toBe(current);
  expect(recordValueText(tracked, record(values))).toBe(own);
});

test('a record is sent with what its kind has, and nothing else', () => {
  // Passed in as the present moment. The empty values have no date, so this one is used and the
  // result can be compared exactly.
  const now = '2027-05-01T10:00:00Z';
  const sent = (tracked: TrackingItem, values: object) =>
    newTrackingRecord('part', tracked, { ...emptyTrackingValues, notes: 'n', ...values }, now);
  const common = { date: now, notes: 'n', partID: 'part', trackingItemID: 'item' };
  // The value of 3 must not be sent, since an override carries only its cumulative value.
  expect(sent(distance, { type: 'OVERRIDE', cumulativeValue: 7, value: 3 })).toEqual({
    kind: 'override',
    record: { ...common, type: 'OVERRIDE', cumulativeValue: 7 },
  });
  expect(sent(note, { type: 'VALUE', valueString: 'worn' }).record).toEqual({
    ...common,
    type: 'VALUE',
    valueString: 'worn',
    value: 0,
  });
  // No type is chosen here, and a record without one is sent as general.
  expect(sent(distance, { reset: true }).record).toEqual({ ...common, type: 'GENERAL', reset: true });
  const array = item({ isArray: true, arrayElements: 3 });
  // The item's three elements set the length: the gap at the second place becomes null, and the
  // fourth value is dropped.
  expect(sent(array, { arrayValues: [1, undefined, 3, 4] }).record).toEqual({ ...common, arrayValues: [1, null, 3] });
  // A reset belongs to a general record alone.
  expect(changedTrackingRecord(distance, { ...emptyTrackingValues, type: 'OVERRIDE', reset: true, date: now })).toEqual(
    {
      date: now,
      notes: '',
      type: 'OVERRIDE',
      reset: false,
    },
  );
});

test('each value of an array has a colour of its own', () => {
  const limits = { operator: 'LESS_THAN_OR_EQUAL', warningValue: 28, criticalValue: 26 } as const;
  // Keeps just the first class, which is the colour, and leaves out the font weight.
  const colourOf = (value: number | null, more = {}) =>
    arrayElementColour({ ...limits, ...more }, value)?.split(' ')[0];
  // With limits of 28 and 26, 29 is beyond neither, 28 meets the warning, and 26 meets both, where
  // the critical one is tested first. A measured 0 counts as a value; null doesn't.
  expect([29, 28, 26, 0, null].map((value) => colourOf(value))).toEqual([
    ...[undefined, 'text-warning', 'text-error', 'text-error', undefined],
  ]);
  // The critical limit works without a warning limit beside it.
  expect(colourOf(20, { warningValue: null })).toBe('text-error');
  expect(colourOf(26, { operator: 'EQUAL' })).toBe('text-error');
});
