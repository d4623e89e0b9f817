/*
 * Covers how a tracked value is judged against its limits, shown in its unit, measured against
 * what is left, and looked up for a part as of the start of a run. The later tests build on the
 * same distance item, whose values are stored in metres and shown in kilometres. The last test
 * pins down the tables of units that the display relies on, with their differing answers to
 * unknown, empty and missing units.
 */
import { expect, test } from 'vitest';
import type { EnumTrackingItemOperator } from '../api/generated/enumerations/EnumTrackingItemOperator.ts';
import {
  findUnitByAdjustableTypeName,
  returnDefaultDecimalsForDisplayUnitEnum,
  returnReadableUnitString,
  returnUnitTypeForDisplayUnit,
  returnUnitTypeForDisplayUnitEnum,
  suffixForLength,
  suffixForTypedUnit,
} from './display-units.ts';
import {
  getDisplayValueForTracking,
  getRemainingToLimitForTracking,
  getTrackingLimitState,
  getValueFromPartTracking,
} from './limits.ts';
import { type Tracked, trackedText } from './tracked-value.ts';

// Each row gives an operator, its two limits and the state expected at chosen values. With
// GREATER_THAN the warning begins at its limit, 100, but critical only above 120, whereas
// LESS_THAN excludes both limits. A limit that is null or 0 counts as not set, so 5 against two
// zeros has no state. EQUAL gives no state even at the limit.
test.each<[EnumTrackingItemOperator, number | null, number | null, Record<string, string | undefined>]>([
  ['GREATER_THAN', 100, 120, { 99: undefined, 100: 'warning', 120: 'warning', 121: 'critical' }],
  ['GREATER_THAN_OR_EQUAL', 100, 120, { 99: undefined, 100: 'warning', 120: 'critical' }],
  ['LESS_THAN', 5, 2, { 5: undefined, 4.9: 'warning', 2: 'warning', 1.9: 'critical', 0: 'critical' }],
  ['LESS_THAN_OR_EQUAL', 5, 2, { 5: 'warning', 2: 'critical', 0: 'critical' }],
  ['EQUAL', 5, 5, { 5: undefined }],
  // one limit alone
  ['GREATER_THAN', null, 120, { 110: undefined, 121: 'critical' }],
  ['GREATER_THAN', 100, null, { 99: undefined, 1000: 'warning' }],
  ['LESS_THAN', 5, 0, { 6: undefined, 0: 'warning' }],
  ['GREATER_THAN', 0, 0, { 0: undefined, 5: undefined }],
])('%s with warning %s and critical %s', (operator, warning, critical, states) => {
  const plain = { operator, warningValue: warning, criticalValue: critical };
  // The ordinary limits are set to 1 so that reading them by mistake would show: 99 would then be
  // critical under GREATER_THAN instead of having no state.
  const cumulative = {
    operator,
    cumulativeCalculation: true,
    warningValue: 1,
    criticalValue: 1,
    warningCumulativeValue: warning,
    criticalCumulativeValue: critical,
  };
  // Object keys are strings, hence the conversion back to a number.
  for (const [value, state] of Object.entries(states)) {
    // The value is compared along with the state so that a failure tells which value of the row it
    // was.
    expect([value, getTrackingLimitState(plain, Number(value))]).toEqual([value, state]);
    expect([value, getTrackingLimitState(cumulative, Number(value))]).toEqual([value, state]);
  }
  expect(getTrackingLimitState(plain, null)).toBeUndefined();
});

/**
 * Metres: the warning lies at 900 km and the critical limit at 1200 km.
 */
const distance = {
  operator: 'GREATER_THAN',
  displayUnit: 'KILOMETRES',
  NDecimals: 0,
  warningValue: 9e5,
  criticalValue: 12e5,
} as const;

test('tracking values in their unit', () => {
  const show = (value: number | null, item: object) =>
    getDisplayValueForTracking({
      trackingRecord: { value, valueString: 'new' },
      trackingItem: item,
      groupThousands: true,
    });
  // 1,234,567 m is beyond the critical limit and rounds to 1235 km. The thousands are parted by a
  // no-break space, so the number cannot wrap.
  expect(show(1_234_567, distance)).toEqual({ value: '1\u00a0235 km', highlight: 'critical' });
  // Pressures are stored in pascals: 10,000,000 Pa is 100 bar.
  expect(show(10_000_000, { displayUnit: 'BAR', NDecimals: 1 }).value).toBe('100.0 bar');
  // A missing value shows as empty text, and the stored string is not used in its place.
  expect(show(null, distance)).toEqual({ value: '', highlight: undefined });
  // An item without a unit shows the string of the record instead of the number.
  expect(show(5, { ...distance, displayUnit: 'NONE' })).toEqual({ value: 'new', highlight: undefined });
});

// One stored value, 32,984 m, is shown under different items. The unit and decimals of the source
// win over the item's own, and without decimals the default of the unit applies, which is one for
// kilometres.
test.each<[string, Tracked, string]>([
  ['as its source', { trackingSource: { displayUnit: 'KILOMETRES', NDecimals: 2 } }, '32.98 km'],
  [
    'as its source, whatever it had before',
    { ...distance, trackingSource: { displayUnit: 'METRES', NDecimals: 0 } },
    '32984 m',
  ],
  ['with the decimals of its unit', { displayUnit: 'KILOMETRES' }, '33.0 km'],
  ['as a mileage, which has no unit chosen', { name: 'RunDistance', trackingSource: { displayUnit: null } }, '33.0 km'],
  ['as a bare number, which has none', { displayUnit: 'NUMBER', NDecimals: 0 }, '32984'],
])('an item is shown %s', (_, item, text) => {
  expect(trackedText(32_984, item)).toBe(text);
  // Both ways to the text must agree, so that an item looks the same wherever it is shown.
  expect(getDisplayValueForTracking({ trackingRecord: { value: 32_984 }, trackingItem: item }).value).toBe(text);
});

test('what is left to a limit', () => {
  const left = (value: number | null, trackingItem: object) =>
    getRemainingToLimitForTracking({ trackingRecord: { value }, trackingItem, limit: 'critical' });
  // 1,200,000 less 1,000,000 leaves 200,000 m.
  expect(left(1e6, distance)).toEqual({ value: '200 km', remaining: 2e5 });
  expect(left(0, { ...distance, displayUnit: 'NONE', criticalValue: 1.5 })).toEqual({ value: '1.5', remaining: 1.5 });
  // For a limit from below the difference is turned round: 5 is still 3 above the limit of 2.
  expect(left(5, { operator: 'LESS_THAN', criticalValue: 2, displayUnit: 'SECONDS' }).remaining).toBe(3);
  // An unknown value leaves an unknown rest, not the whole limit.
  expect(left(null, distance)).toEqual({ value: '', remaining: undefined });
});

test('what a part had run when the run began', () => {
  const startTime = '2024-06-15T14:00:00.000Z';
  const instance = { partID: 'p', readingLocation: 'FRONT_LEFT', specificationID: 's' };
  const setup = { chassisAssembly: { nestedPartInstances: [instance] }, runSheet: { startTime } };
  // Newest first. One entry lies a second after the start, one exactly on it and one a day before.
  const history = [
    { dateResolved: '2024-06-15T14:00:01.000Z', value: 9000 },
    { dateResolved: startTime, value: 5000 },
    { dateResolved: '2024-06-14T14:00:00.000Z', value: 1000 },
  ];
  const part = (entry: object) => [{ _id: 'p', tracking: [{ trackingItemID: 'km', ...entry }] }];
  const read = (path: string, of: object, parts: object[]) => getValueFromPartTracking(path, of, parts).value;
  const path = 'tracking.s.km.FRONT_LEFT';
  // The entry at the very moment of the start still counts, so 5000 m is read, and neither the
  // later 9000 nor the older 1000.
  expect(read(path, setup, part({ trackingItem: distance, history }))).toBe('5 km');
  // In this and the next two cases the list of parts is empty as well, yet the message names what
  // the setup lacks, so the setup is checked before the parts.
  expect(read(path, { ...setup, chassisAssembly: null }, [])).toBe('No Assembly');
  expect(read('tracking.s.km.REAR_LEFT', setup, [])).toBe('No Part Instance');
  expect(read(path, { ...setup, runSheet: null }, [])).toBe('No Reference Time');
  // The only entry left is later than the start, and a later value is not taken as a substitute.
  expect(read(path, setup, part({ trackingItem: distance, history: history.slice(0, 1) }))).toBe('No value found');
  expect(read(path, setup, part({ history }))).toBe('No tracking item found');
});

test('display units, each text where it belongs', () => {
  expect(returnUnitTypeForDisplayUnitEnum('BAR')).toEqual({ type: 'PRESSURE', unit: 'BAR' });
  // The two lookups differ for NUMBER: this one treats it as text, the one for the enumeration as
  // a number. They differ for an empty unit too, where this one gives text and the other throws.
  expect(returnUnitTypeForDisplayUnit('NUMBER')).toEqual({ type: 'STRING', unit: null });
  expect(returnUnitTypeForDisplayUnitEnum('NUMBER')).toEqual({ type: 'NUMBER', unit: null });
  expect(returnUnitTypeForDisplayUnit('')).toEqual({ type: 'STRING', unit: null });
  expect(() => returnUnitTypeForDisplayUnitEnum('' as never)).toThrow("Didn't expect to get here, got: ");
  expect(['BAR', 'PSI', 'NONE'].map((unit) => returnDefaultDecimalsForDisplayUnitEnum(unit as never))).toEqual([
    2,
    0,
    undefined,
  ]);
  // A text that is no known unit, such as laps, passes through unchanged, and null stays null.
  expect(['PSI', 'KELVIN', 'THOU', 'NONE', 'laps', null].map(returnReadableUnitString)).toEqual([
    'PSI',
    '°K',
    'mil',
    '',
    'laps',
    null,
  ]);
  // The suffix has its own spelling, psi, where the readable unit above is PSI. A ratio has none.
  expect([
    suffixForTypedUnit({ type: 'PRESSURE', unit: 'PSI' }),
    suffixForTypedUnit({ type: 'RATIO', unit: 'RATIO' }),
  ]).toEqual(['psi', '']);
  expect([suffixForTypedUnit(), suffixForTypedUnit({ type: 'STRING', unit: null }), suffixForLength('MILES')]).toEqual([
    '',
    '',
    'mls',
  ]);
  // A length needs a unit, so null throws here, while text without a unit merely has no suffix.
  expect(() => suffixForTypedUnit({ type: 'LENGTH', unit: null } as never)).toThrow('got: null');
  expect(findUnitByAdjustableTypeName('adjustablePressure', { pressures: 'BAR' })).toEqual({
    type: 'PRESSURE',
    unit: 'BAR',
  });
  // A preference left at null falls back to PSI, but with no preferences at all, as in the last
  // case, the result is a plain number without a unit.
  expect(findUnitByAdjustableTypeName('adjustablePressure', { pressures: null })).toEqual({
    type: 'PRESSURE',
    unit: 'PSI',
  });
  // A preference for RATIO still comes back as PERCENT.
  expect(findUnitByAdjustableTypeName('adjustableRatio', { ratios: 'RATIO' })).toEqual({
    type: 'RATIO',
    unit: 'PERCENT',
  });
  expect(findUnitByAdjustableTypeName('adjustablePressure', null)).toEqual({ type: 'NUMBER', unit: null });
});
