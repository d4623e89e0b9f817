/*
 * Checks the text and the changed flag that a field shows in place of its value. Numbers go in as
 * metres or kelvins and the expected texts are in the field's unit, so a row fails when the scale
 * or the zero point of a unit gets lost.
 */
import { expect, test } from 'vitest';
import type { TypedUnit } from '../../domain/units.ts';
import { axisDifferencesOf, differenceOf } from './delta-display.ts';

const mm: TypedUnit = { type: 'LENGTH', unit: 'MILLIMETRES' };
const celsius: TypedUnit = { type: 'TEMPERATURE', unit: 'CELSIUS' };
const fahrenheit: TypedUnit = { type: 'TEMPERATURE', unit: 'FAHRENHEIT' };

// From 300 to 305 K the delta is 5. Adding 0 °C in kelvins gives 278.15 K, which reads as 5.0 °C;
// for Fahrenheit it is 0 °F, about 255.37 K, and the sum reads as 9.0. A delta of -0.01 mm rounds
// to "-0.0", loses its sign and counts as unchanged.
test.each<[string, unknown, unknown, TypedUnit | undefined, string, boolean]>([
  ['more', 0.05, 0.052, mm, '+2.0', true],
  ['less', 0.052, 0.05, mm, '-2.0', true],
  ['too little to show', 0.05, 0.04999, mm, '0.0', false],
  ['warmer, not 278 degrees', 300, 305, celsius, '+5.0', true],
  ['the same in other degrees', 300, 305, fahrenheit, '+9.0', true],
  ['a first value', undefined, 0.05, mm, 'own', true],
  ['a text', 'soft', 'hard', undefined, 'own', true],
])('%s', (_, prev, current, typedUnit, text, hasChanged) => {
  const shown = differenceOf({ key: 'a', prev, current }, 'own', { typedUnit, limitDecimals: 1 });
  expect(shown).toMatchObject({ formattedDisplayValue: text, hasChanged });
});

test('a difference has the decimals that were typed', () => {
  const shown = (current: number) =>
    differenceOf({ key: 'a', prev: 0.0542, current }, 'own', { typedUnit: mm, leastDecimals: 1 });
  expect(shown(0.05424)).toEqual({ formattedDisplayValue: '+0.04', hasChanged: true, delta: expect.any(Number) });
  // The sum is still a different number than 0.0542, so this holds only while the flag follows the
  // rounded text and not the raw delta.
  expect(shown(0.0542 + 1e-16)).toMatchObject({ formattedDisplayValue: '0.0', hasChanged: false });
});

test('without a difference a field shows its value, and each axis has its own', () => {
  expect(differenceOf(undefined, '50.0', { typedUnit: mm })).toEqual({
    formattedDisplayValue: '50.0',
    hasChanged: false,
  });
  expect(differenceOf(undefined, '', {}).formattedDisplayValue).toBe('-');
  // The z axis has no earlier value to subtract, so it counts as changed without a difference.
  const change = { key: 'a', prev: { x: 0.1, y: 0.2 }, current: { x: 0.1, y: 0.3, z: 0.4 } };
  expect(axisDifferencesOf(change, ['x', 'y', 'z'], { typedUnit: mm, limitDecimals: 0 })).toMatchObject({
    x: { formattedDisplayValue: '0', hasChanged: false },
    y: { formattedDisplayValue: '+100', hasChanged: true },
    z: { hasChanged: true },
  });
});
