/*
 * Checks how four wheel masses are scaled to a new total or front share, from weighed, unweighed
 * and impossible input.
 */
import { expect, test } from 'vitest';
import type { Wheels } from '../../../tabs/masses.ts';
import { withFrontShare, withTotal } from './scaleMasses.ts';

test('a new total or front share keeps what was measured from wheel to wheel', () => {
  const wheels: Wheels = [520, 480, 450, 450];
  expect(withTotal(wheels, 2000)?.map(Math.round)).toEqual([547, 505, 474, 474]);
  // Half of 1900 is 950 for each axle: the front shrinks from 1000, so 520 becomes 494, and the
  // rear grows from 900.
  expect(withFrontShare(wheels, 0.5)).toEqual([494, 456, 475, 475]);
  const unweighed: Wheels = [0, 0, 0, 0];
  expect(withTotal(unweighed, 2000)).toEqual([500, 500, 500, 500]);
  expect(withFrontShare(unweighed, 0.5)).toBeUndefined();
  // What no car can have would take the measured weights with it.
  for (const total of [0, -5]) expect(withTotal(wheels, total)).toBeUndefined();
  for (const share of [0, 1.5]) expect(withFrontShare(wheels, share)).toBeUndefined();
});
