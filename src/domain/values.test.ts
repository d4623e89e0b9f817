/*
 * Runs the conversions between stored values and the text of a field in both directions, and the
 * number reading beneath them. Most cases are table rows that pair an input with the result it
 * must give, so a new case is usually a new row. The first table goes from SI values to text and
 * the second from typed text back to SI values. The later tests cover unknown kinds, decimal
 * separators, the spellings of units and the small number helpers. The unit constants are shared
 * by the tables.
 */
import { expect, test } from 'vitest';
import {
  convertPercent,
  convertPressureUnitToAccuratePSI,
  convertStringToNumber,
  parseNumericValue,
} from './numbers.ts';
import type { TypedUnit } from './units.ts';
import { convertServerValueToDisplayString, parseInputStringToServerValue } from './values.ts';

/**
 * Pressures are stored in pascals, so 185000 reads 1.85 with this unit and 26.83 with the next.
 */
const bar: TypedUnit = { type: 'PRESSURE', unit: 'BAR' };
const psi: TypedUnit = { type: 'PRESSURE', unit: 'PSI' };
const metres: TypedUnit = { type: 'LENGTH', unit: 'METRES' };
const millimetres: TypedUnit = { type: 'LENGTH', unit: 'MILLIMETRES' };
const number: TypedUnit = { type: 'NUMBER', unit: null };
/**
 * Takes a minus sign, so "-5" becomes -0.05, whereas the field type 'percent' refuses it unless
 * `isSigned` is set.
 */
const percent: TypedUnit = { type: 'RATIO', unit: 'PERCENT' };

type Display = Parameters<typeof convertServerValueToDisplayString>[0];

// A stored pressure of eight digits without a point counts as shorthand where the field allows it:
// 18500000 is divided by 100 to 185000 Pa, which is 1.85 bar. The text of 18500000.5 holds a
// point, so that value stays 185.00. The rows with -1e-9 make sure that a value rounded to zero
// loses its minus sign.
test.each<[string, Display]>([
  ['123.456789', { value: 0.1234567891, typedUnit: millimetres }],
  ['123.5', { value: 0.1234567891, typedUnit: millimetres, limitDecimals: 1 }],
  ['1.5', { value: 1.5, typedUnit: metres }],
  ['1.50', { value: '1.5', typedUnit: metres, limitDecimals: 2 }],
  ['0', { value: -1e-9, typedUnit: metres }],
  ['0.00', { value: -1e-9, typedUnit: metres, limitDecimals: 2 }],
  ['1.85', { value: 185000, typedUnit: bar }],
  ['26.83', { value: 185000, typedUnit: psi }],
  ['27', { value: 185000, typedUnit: psi, limitDecimals: 0 }],
  // 100 bar is a brake or damper pressure, unless the field is one for tyres
  ['100.00', { value: 10_000_000, typedUnit: bar }],
  ['185.00', { value: 18_500_000, typedUnit: bar }],
  ['1.85', { value: 18_500_000, typedUnit: bar, tyrePressureShorthand: true }],
  ['185.00', { value: 18_500_000.5, typedUnit: bar, tyrePressureShorthand: true }],
  ['-', { value: null, emptyValueSymbol: '-' }],
  ['-', { value: 'NaN', typedUnit: bar, emptyValueSymbol: '-' }],
  ['n/a', { value: 'n/a', typedUnit: bar }],
  ['  ', { value: '  ', typedUnit: bar }],
  ['10\u00a0000', { value: 10000, typedUnit: number, groupThousands: true }],
  ['-1\u00a0234\u00a0567.123456', { value: -1234567.123456, typedUnit: number, groupThousands: true }],
  ['0.123456', { value: 0.123456, typedUnit: number, groupThousands: true }],
  ['1.01', { value: 1.005, fixedDecimals: 2 }],
  ['-2', { value: -2.5, fixedDecimals: 0 }],
  ['3.00', { value: '3', fixedDecimals: 2 }],
  ['0.0000001', { value: 1e-7 }],
  ['true', { value: true }],
  ['1', { value: true, type: 'checkbox' }],
  ['0', { value: false, type: 'checkbox' }],
  ['50', { value: 0.5, type: 'percent' }],
  ['50.0', { value: 0.5, type: 'percent', limitDecimals: 1 }],
  ['7', { value: 0.07, type: 'percent' }],
  ['1:23.456', { value: 83.456, type: 'time' }],
  ['0.13', { value: 0.125, type: 'number', limitDecimals: 2 }],
  ['', { value: 'soon', type: 'datetime-local' }],
])('shows %s', (text, options) => {
  // Texts are compared exactly, so padding counts: 1.5 metres is "1.5" without a limit and "1.50"
  // with `limitDecimals: 2`.
  expect(convertServerValueToDisplayString(options)).toBe(text);
});

type Input = Parameters<typeof parseInputStringToServerValue>[0];

// In the shorthand exactly three digits in a row are divided by 100: "185" is 1.85 bar, or 185000
// Pa, while "18.5" and "1850" are taken as whole bars. An empty pressure gives null but a lone "-"
// gives not-a-number, so a cleared field can be told from an unreadable one.
test.each<[number | string | boolean | null, Input]>([
  [185_000, { input: '185', typedUnit: bar, tyrePressureShorthand: true }],
  [-185_000, { input: '-185', typedUnit: bar, tyrePressureShorthand: true }],
  [1_850_000, { input: '18.5', typedUnit: bar, tyrePressureShorthand: true }],
  [185_000_000, { input: '1850', typedUnit: bar, tyrePressureShorthand: true }],
  [12_000_000, { input: '120', typedUnit: bar }],
  [null, { input: '', typedUnit: bar }],
  [Number.NaN, { input: '-', typedUnit: bar }],
  [-185_000, { input: ' -1.85', typedUnit: bar }],
  [Number.NaN, { input: '1.2.3', typedUnit: bar }],
  [null, { input: '', typedUnit: metres }],
  [1.2345, { input: '1,234.5 mm', typedUnit: millimetres }],
  [0.0125, { input: '12,5 mm', typedUnit: millimetres }],
  [0.5, { input: '50', typedUnit: percent }],
  [0, { input: '0', typedUnit: percent }],
  [-0.05, { input: '-5', typedUnit: percent }],
  [Number.NaN, { input: '-5', type: 'percent' }],
  [-0.05, { input: '-5 %', type: 'percent', isSigned: true }],
  [83.456, { input: '1:23,456', type: 'time' }],
  [true, { input: '1', type: 'checkbox' }],
  [false, { input: 'true', type: 'checkbox' }],
  [true, { input: '0', typedUnit: { type: 'BOOLEAN', unit: null } }],
  [null, { input: '', type: 'text' }],
  [null, { input: 'tomorrow', type: 'datetime-local' }],
  ['as typed', { input: 'as typed' }],
])('stores %s', (value, options) => {
  // `toBe` compares with `Object.is`: not-a-number equals itself, 0 differs from -0, and "12,5 mm"
  // must give 0.0125 without a rounding error.
  expect(parseInputStringToServerValue(options)).toBe(value);
});

test('kinds that nobody knows are an error', () => {
  const message = "Didn't expect to get here, got: colour";
  // `as never` gets the unknown kind past the type checker, and the arrow function lets `expect`
  // catch the error.
  expect(() => convertServerValueToDisplayString({ value: 1, type: 'colour' as never })).toThrow(message);
  expect(() => parseInputStringToServerValue({ input: '1', type: 'colour' as never })).toThrow(message);
  // This kind ends in the default branch for typed units, which has no `assertUnreachable` of its
  // own, so the error must come from a function called there.
  expect(() =>
    parseInputStringToServerValue({ input: '1', typedUnit: { type: 'colour', unit: 'RED' } as never }),
  ).toThrow(message);
});

// With both separators present the later one is the decimal point: "1.234,5" is 1234.5. Repeated
// commas group thousands, but a single comma is a decimal one, so "1,234" is 1.234.
test.each([
  ['1,5', 1.5],
  ['1,234.5', 1234.5],
  ['1.234,5', 1234.5],
  ['1,234,567', 1234567],
  ['1,234', 1.234],
  ['1\u00a0234,5', 1234.5],
  ['1.2.3', Number.NaN],
  ['10-20', Number.NaN],
  ['39O', Number.NaN],
  ['12x', Number.NaN],
  ['185 190', Number.NaN],
  ['1e3', Number.NaN],
  [' 12 ', 12],
  ['\u202a12\u202c', 12],
  [' -2.5', -2.5],
  ['\u22122.5', -2.5],
  ['+5', 5],
  ['', null],
  ['abc', null],
  ['-', Number.NaN],
  [null, null],
])('%s is typed for %s', (text, value) => {
  expect(convertStringToNumber(text)).toBe(value);
});

/** Nothing is converted, so another unit is refused. */
test.each<[Omit<Input, 'input'>, string[], number, string[]]>([
  [{ typedUnit: bar }, ['2,5 bar', '2.5Bar', '2.5'], 250_000, ['2.5 psi', '2.5 b', '2.5 bar 3']],
  [{ typedUnit: psi }, ['10 psi', '10 PSI'], 68_947.57, ['10 bar']],
  [{ typedUnit: { type: 'LENGTH', unit: 'KILOMETRES' } }, ['64 km', '64km.'], 64_000, ['64 m', '64 mi', '64 km/h']],
  [{ typedUnit: { type: 'TEMPERATURE', unit: 'CELSIUS' } }, ['15 °C', '15 C', '15°', '15 ℃'], 288.15, ['15 F', '15 K']],
  [{ typedUnit: { type: 'ANGLE', unit: 'DEGREES' } }, ['180°', '180 deg', '180 degrees'], Math.PI, ["180'", '180 rad']],
  [{ typedUnit: { type: 'LENGTH', unit: 'INCHES' } }, ['2 in', '2"', '2 inches'], 0.0508, ['2 mm', "2'"]],
  [
    { typedUnit: { type: 'SPRING_RATE', unit: 'POUNDS_PER_INCH' } },
    ['800 lbs/in', '800 lb/inch'],
    140_101.44,
    ['800 N'],
  ],
  [{ typedUnit: { type: 'VOLUME', unit: 'METRES_CUBED' } }, ['2 m³', '2 m3', '2 m^3'], 2, ['2 m', '2 3']],
  [{ typedUnit: { type: 'TORQUE', unit: 'NEWTON_METRES' } }, ['5 Nm', '5 N·m'], 5, ['5 N', '5 N/m']],
  [{ typedUnit: { type: 'VELOCITY', unit: 'KILOMETRES_PER_HOUR' } }, ['36 km/h', '36 kph', '36 kmh'], 10, ['36 mph']],
  [{ typedUnit: { type: 'TIME', unit: 'SECONDS' } }, ['15 s', '15 sec'], 15, ['15 min', '15 ms']],
  [{ typedUnit: { type: 'TIME', unit: 'HOURS' } }, ['2 h', '2 hrs'], 7200, ['2 min', '2 s']],
  [{ typedUnit: percent }, ['50 %', '50%'], 0.5, ['50 kg']],
  [{ type: 'percent' }, ['50 %', '50'], 0.5, ['50 kg', '-50 %']],
  [{ type: 'number' }, ['12'], 12, ['12x', '12 kg']],
  [{ type: 'number', unit: '°C' }, ['60°', '60 C', '60 °C'], 60, ['60 F', '60 %']],
  [{ type: 'number', unit: 'kg' }, ['12 kg', '12 KG'], 12, ['12 lb', '12 g']],
  [{ typedUnit: millimetres, suffix: 'mm IN' }, ['2 mm'], 0.002, ['2 mm IN', '2 IN']],
  [{ type: 'number', suffix: 'mbar' }, ['1013 mbar', '1013 hPa'], 1013, ['1013 bar']],
])('behind a number of %o stands its own unit or none', (kind, taken, value, refused) => {
  // Two decimals allow a difference below 0.005, as 10 psi is given rounded to 68947.57 Pa. The
  // second argument of `expect` names the spelling that failed, since one test runs through
  // several.
  for (const input of taken) expect(parseInputStringToServerValue({ ...kind, input }), input).toBeCloseTo(value, 2);
  // Refused text must give not-a-number; null would mean that nothing was typed.
  for (const input of refused) expect(parseInputStringToServerValue({ ...kind, input }), input).toBeNaN();
});

test('numbers are read whole or not at all', () => {
  expect([' 1.5 ', '-.5', '1e3', 2].map(parseNumericValue)).toEqual([1.5, -0.5, 1000, 2]);
  // `Number` alone would turn the blank texts and null into 0, true into 1 and "0x10" into 16.
  expect(['', ' ', '1.5 mm', '0x10', null, true].map(parseNumericValue)).toEqual(Array(6).fill(Number.NaN));
  // In floating point 0.07 * 100 is 7.000000000000001, so plain multiplication would fail here.
  expect([0, 0.07, null].map(convertPercent)).toEqual([0, 7, null]);
  expect(convertPressureUnitToAccuratePSI(185_000)).toBe(26.832);
});
