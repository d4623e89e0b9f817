/*
 * Checks the time label of a weather document in a known zone, an unknown zone and without a time.
 */
import { expect, test } from 'vitest';
import { returnDocLabel } from './returnDocLabel.ts';

test('weather data is listed by the clock of its plots, to the minute', () => {
  const label = (zone: string) => returnDocLabel({ time: '2026-06-06T22:34:56Z' }, zone);
  // Built with the runtime's own locale, so the expected text holds wherever the test runs.
  const shownAt = (time: string) => new Date(time).toLocaleString().replace(':56', '');
  expect(label('Africa/Johannesburg')).toBe(shownAt('2026-06-07T00:34:56'));
  expect(label('UTC')).toBe(shownAt('2026-06-06T22:34:56'));
  expect(label('Nowhere')).toContain(':34');
  expect(returnDocLabel({ time: null }, 'UTC')).toBe('NoTimestamp');
});
