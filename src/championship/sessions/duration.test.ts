/*
 * Checks durationText around its limits: no length, a negative one, singular and plural, full and
 * broken hours.
 */
import { expect, test } from 'vitest';
import { durationText } from './duration.ts';

test.each([
  [0, ''],
  [-5, ''],
  [1, '1 min'],
  [59, '59 mins'],
  [60, '1 hrs'],
  [90, '1 hrs 30 min'],
])('%i minutes read "%s"', (minutes, text) => {
  const start = Date.UTC(2027, 4, 1, 10);
  expect(durationText(start, start + minutes * 60_000)).toBe(text);
});
