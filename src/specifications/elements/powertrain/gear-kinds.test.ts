/*
 * Checks that a missing or ratio-like name follows the corrected wheels, while a name of one's own
 * stays.
 */
import { expect, test } from 'vitest';
import { withRatioAsName } from './gear-kinds.ts';

test.each([
  { name: null, shown: '13/35' },
  { name: '12/35', shown: '13/35' },
  { name: 'Monza 1st', shown: 'Monza 1st' },
])('the corrected gear "$name" is shown as "$shown"', ({ name, shown }) => {
  expect(withRatioAsName({ name, numerator: 13, denominator: 35 }).name).toBe(shown);
});
