/*
 * Pins down how distances and run times are rounded and shown, and that a missing figure gives a
 * dash while zero is a figure.
 */
import { expect, test } from 'vitest';
import { distanceText, durationText, totalRunTime, type UsedPart } from './used-parts.ts';

test('distances and times of an event', () => {
  expect([1500, 0, null].map(distanceText)).toEqual(['1.5 km', '0.0 km', '-']);
  expect([3725, 5400, 0, null].map(durationText)).toEqual(['1h 2m', '1h 30m', '0h 0m', '-']);
  const timed = (...times: (number | null)[]) =>
    durationText(totalRunTime({ runs: times.map((runTime) => ({ runTime })) as UsedPart['runs'] }));
  // The null is skipped, and 1800 + 1830 = 3630 seconds are 60.5 minutes, which round to 61.
  expect(timed(1800, null, 1830)).toBe('1h 1m');
  expect(timed(null)).toBe('-');
});
