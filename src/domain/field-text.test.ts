/*
 * Checks that a stored value and the text of its field lead back to each other, over times,
 * numbers, units, dates and plain input. Further tables cover the spellings that are read as a
 * time, the texts that are refused, and the limits of a number. The last test is about values that
 * were converted from another unit and have long decimals.
 */
import { expect, test } from 'vitest';
import { type FieldKind, fieldText, outOfRange, typedValue } from './field-text.ts';

const seconds = { type: 'TIME', unit: 'SECONDS' } as const;
const bar = { type: 'PRESSURE', unit: 'BAR' } as const;
const celsius = { type: 'TEMPERATURE', unit: 'CELSIUS' } as const;

/** Whoever changes one digit of what a field shows must not change the rest. */
test.each<[FieldKind, string, number | string | boolean]>([
  [{ type: 'time' }, '1:23.456', 83.456],
  [{ type: 'time' }, '59:59.999', 3599.999],
  [{ type: 'time' }, '01:00:00', 3599.9996],
  [{ type: 'time' }, '02:00:00', 7200],
  [{ type: 'time' }, '02:00:30.500', 7230.5],
  [{ type: 'time', maxDecimals: 0 }, '2:30', 150],
  [{ type: 'time', maxDecimals: 0 }, '00:45', 45],
  [{ type: 'time', maxDecimals: 0 }, '01:30:00', 5400],
  [{ type: 'time', maxDecimals: 0 }, '00:00:00', 0],
  [{ typedUnit: seconds }, '7200', 7200],
  [{ type: 'number' }, '-1234.5678', -1234.5678],
  [{ type: 'number', limitDecimals: 2 }, '0.74', 0.74],
  [{ type: 'number', maxDecimals: 2 }, '1.5', 1.5],
  [{ type: 'number', fixedDecimals: 1 }, '2.0', 2],
  [{ type: 'number', leastDecimals: 1 }, '2.0', 2],
  [{ type: 'number', leastDecimals: 1 }, '2.25', 2.25],
  [{ typedUnit: bar, leastDecimals: 2 }, '1.855', 185_500],
  [{ typedUnit: { type: 'LENGTH', unit: 'METRES' }, leastDecimals: 1 }, '0.05425', 0.054_25],
  [{ type: 'percent' }, '7', 0.07],
  [{ typedUnit: bar, tyrePressureShorthand: true }, '1.85', 185_000],
  [{ typedUnit: bar }, '185.00', 18_500_000],
  [{ typedUnit: celsius }, '-3.5', 269.65],
  [{ type: 'select', typedUnit: { type: 'LENGTH', unit: 'MILLIMETRES' }, leastDecimals: 2 }, '2.5', 0.0025],
  [{ type: 'checkbox' }, '1', true],
  [{ type: 'textarea' }, ' wet\n10-20 ', ' wet\n10-20 '],
  [{ type: 'datetime-local', timeZone: 'America/New_York' }, '2024-07-15T06:30', '2024-07-15T10:30:00.000Z'],
  [{ type: 'datetime-local', timeZone: 'Asia/Kolkata' }, '2024-07-15T16:00', '2024-07-15T10:30:00.000Z'],
])('a field of %o shows %s, which reads back as itself', (kind, text, value) => {
  // For 0.05425 m with at least one decimal, the zero after the point doesn't count towards the
  // four typed decimals, so all five are written.
  expect(fieldText(value, kind)).toBe(text);
  const again = typedValue(text, kind);
  expect(fieldText(again, kind)).toBe(text);
  // Three digits allow a difference below 0.0005: 3599.9996 s are shown as 01:00:00 and read back
  // as 3600, which is 0.0004 off.
  if (typeof value === 'number') expect(again).toBeCloseTo(value, 3);
  else expect(again).toBe(value);
});

test.each<[string, number]>([
  ['1:45.3', 105.3],
  ['1:45,3 min', 105.3],
  ['1:45.3\u200b', 105.3],
  ['105.3 s', 105.3],
  ['1:00:05 h', 3605],
])('%s is a time', (text, value) => {
  expect(typedValue(text, { type: 'time' })).toBe(value);
  // In a field of seconds only a text with a colon is read as a time; "105.3 s" has none and is
  // read as a number in the field's unit.
  expect(typedValue(text, { typedUnit: seconds })).toBe(value);
});

test.each<[string, FieldKind]>([
  ['0202-07-15T10:30', { type: 'datetime-local' }],
  ['202702-07-15T10:30', { type: 'datetime-local' }],
  ['wet', { type: 'percent' }],
  ['1.23.456', { type: 'time' }],
  ['1:23:456', { type: 'time' }],
  ['-5:00', { type: 'time' }],
  ['15 min', { type: 'time' }],
  ['1:30 h', { type: 'time' }],
  ['-1:30', { typedUnit: seconds }],
  ['1:45.3', { type: 'number' }],
  ['2.5', { type: 'number', isWhole: true }],
])('%s is not taken in a field of %o', (text, kind) => {
  // Not null, which stands for an emptied field. The two dates fail because the year must be four
  // digits, the first not zero, followed by a hyphen.
  expect(typedValue(text, kind)).toBeNaN();
});

// Both limits are themselves allowed. Value and limits are compared as stored, and only the
// message converts: 300000 Pa are named as 3.00 bar.
test.each<[number, FieldKind, string | undefined]>([
  [-1, { min: 0 }, 'Less than 0'],
  [65_535, { min: 1, max: 65_535 }, undefined],
  [65_536, { min: 1, max: 65_535 }, 'More than 65535'],
  [1e6, { max: 300_000, typedUnit: bar }, 'More than 3.00'],
])('%d in a field of %o: %s', (value, kind, text) => expect(outOfRange(value, kind)).toBe(text));

test('what was typed in another unit has no more decimals than people read, and reads as nothing only if it is', () => {
  // 185000 Pa are about 26.832 psi with more than four decimals, which counts as calculated, so
  // the least number of decimals is used.
  expect(fieldText(185_000, { typedUnit: { type: 'PRESSURE', unit: 'PSI' }, leastDecimals: 2 })).toBe('26.83');
  const inches = (metres: number) =>
    fieldText(metres, { typedUnit: { type: 'LENGTH', unit: 'INCHES' }, leastDecimals: 1 });
  // One decimal would show 0.0012 m as 0.0, so four are tried and give 0.0472; a millionth of a
  // metre needs six. What is still zero at six decimals is written as 0.0.
  expect([0.0012, 0.000_001, -1e-12, 0].map(inches)).toEqual(['0.0472', '0.000039', '0.0', '0.0']);
});
