import { expect, test } from 'vitest';
import { fixedText, roundDecimal } from './numbers.ts';

test.each([
  [1.005, 2, 1.01, '1.00'],
  // People type any number of decimals into the settings of a table.
  [12.5, -1, 10, '13'],
  [12.5, 500, 12.5, '12.50000000000000000000'],
])('%s with %s decimals', (value, decimals, rounded, text) => {
  expect(roundDecimal(value, decimals)).toBe(rounded);
  expect(fixedText(value, decimals)).toBe(text);
});
