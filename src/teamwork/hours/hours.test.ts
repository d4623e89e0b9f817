import { expect, test, vi } from 'vitest';
import { addDays, dayHeading, dayKeyOf, dayKeysOf, mondayOf, utcFrameOf } from './days.ts';
import { endOf, hoursOf, hoursText } from './hours.ts';
import { hoursCell } from './hours-cell.ts';

const day = '2026-12-14T08:00:00.000Z';

test.each(['Europe/Paris', 'Pacific/Auckland', 'America/Los_Angeles'])('a week by the clock of %s', (zone) => {
  vi.stubEnv('TZ', zone);
  // The night of the 29th of March has 23 hours in Paris.
  for (const date of [new Date(2026, 2, 29, 23, 30), new Date(2026, 2, 23, 0, 1)]) {
    const monday = mondayOf(date);
    const days = dayKeysOf(monday, addDays(monday, 6));
    expect(days.map((key) => key.slice(8))).toEqual(
      [23, 24, 25, 26, 27, 28, 29].map((number) => `${number}T08:00:00.000Z`),
    );
    expect(utcFrameOf(monday, addDays(monday, 6))).toEqual({
      firstDay: '2026-03-23T00:00:00.000Z',
      lastDay: '2026-03-29T23:59:59.999Z',
    });
  }
  expect(dayHeading(dayKeyOf(new Date(2026, 11, 14)))).toBe('Mo, Dec 14');
  vi.unstubAllEnvs();
});

test.each([
  [8.5, '8.50'],
  [1.33, '1.33'],
  [0, '0.00'],
  [-2, '-2.00'],
  [26, '26.00'],
])('%d hours come back as they were booked', (hours, text) => {
  expect(hoursText(hoursOf({ tStart: day, tEnd: endOf(day, hours) }))).toBe(text);
});

test('an entry without times has no hours, and a part of a minute is dropped', () => {
  expect(hoursOf({ tStart: day })).toBe(0);
  expect(hoursOf({ tStart: day, tEnd: '2026-12-14T08:30:59.999Z' })).toBe(0.5);
});

test.each([
  ['8,5', '2026-12-14T16:30:00.000Z'],
  ['8.5 h', '2026-12-14T16:30:00.000Z'],
  ['8.5 hrs', '2026-12-14T16:30:00.000Z'],
  ['lunch', undefined],
  ['8-9', undefined],
])('"%s" typed into a cell', (typed, end) => {
  expect(hoursCell(day).read(typed)).toBe(end);
});
