/*
 * Checks the calendar arithmetic, the week that a time sheet shows, and the way from hours to an
 * entry's end and back. Time zones are set through the TZ variable, and the hook runs on a fake
 * clock, so that midnight, a sleeping laptop and a flight can be played through. The tests of the
 * open sheet share `openAt`, `minutes` and `press`: open first, then let time pass or press a key,
 * then compare what is shown.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { addDays, dayHeading, dayKeyOf, dayKeysOf, mondayOf, utcFrameOf } from './days.ts';
import { endOf, hoursOf, hoursText } from './hours.ts';
import { hoursCell } from './hours-cell.ts';
import { useTimesheetNavigation } from './useTimesheetNavigation.ts';

/**
 * A day key has to be at eight o'clock UTC, as `hoursOf` measures from it and the expected ends
 * below count from there.
 */
const day = '2026-12-14T08:00:00.000Z';

// Clock and zone are global, so a test that left them changed would shift the dates of the next
// one.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

// The dates lie close to both edges of a week, where local and UTC dates differ: 23:30 on March 29
// in Los Angeles is already March 30 in UTC, and 00:01 on March 23 in Auckland is still March 22.
// They are built after the zone is set, because this constructor reads local time.
test.each(['Europe/Paris', 'Pacific/Auckland', 'America/Los_Angeles'])('a week by the clock of %s', (zone) => {
  vi.stubEnv('TZ', zone);
  // The night of the 29th of March has 23 hours in Paris, and that of the 25th of October 25.
  for (const [monday, ...dates] of [
    ['2026-03-23', new Date(2026, 2, 29, 23, 30), new Date(2026, 2, 23, 0, 1)],
    ['2026-10-19', new Date(2026, 9, 25, 23, 30), new Date(2026, 9, 19, 0, 1)],
  ] as const)
    for (const date of dates) {
      const first = mondayOf(dayKeyOf(date));
      const days = dayKeysOf(first, addDays(first, 6));
      // Adding to the number needs no padding or change of month, since the weeks run from 23 to
      // 29 and from 19 to 25.
      const number = Number(monday.slice(8));
      expect(days).toEqual([0, 1, 2, 3, 4, 5, 6].map((more) => `${monday.slice(0, 8)}${number + more}T08:00:00.000Z`));
    }
  expect(utcFrameOf('2026-03-23T08:00:00.000Z', '2026-03-29T08:00:00.000Z')).toEqual({
    firstDay: '2026-03-23T00:00:00.000Z',
    lastDay: '2026-03-29T23:59:59.999Z',
  });
  expect(dayHeading(dayKeyOf(new Date(2026, 11, 14)))).toBe('Mo, Dec 14');
});

describe('a sheet that stays open', () => {
  const minutes = (count: number) => act(() => void vi.advanceTimersByTime(count * 60_000));
  // A key press counts as a sign of somebody being there: the hook first looks how long nobody
  // was, and only then notes the new time.
  const press = () => act(() => void window.dispatchEvent(new KeyboardEvent('keydown', { key: '8' })));
  function openAt(zone: string, time: string) {
    vi.stubEnv('TZ', zone);
    vi.useFakeTimers({ now: new Date(time) });
    const { result } = renderHook(useTimesheetNavigation);
    return {
      go: (way: 'setToPrevWeek' | 'setToNextWeek' | 'setToCurrentWeek') => act(() => result.current[way]()),
      shown: () => [result.current.displayedDateRange, result.current.days[0].slice(0, 10)],
    };
  }
  // Each pair holds the range in the heading and the date of the first day, so that heading and
  // columns can't drift apart unnoticed.
  const [before, after] = [
    ['21/12/2026 - 27/12/2026', '2026-12-21'],
    ['28/12/2026 - 03/01/2027', '2026-12-28'],
  ];

  // Keys come at 0:10, 0:30 and 0:50, each 20 minutes after the last sign and so below the limit
  // of 30. The 31 quiet minutes after that pass the limit, and the timer changes the week without
  // a key.
  test('shows the new week to whoever comes back on Monday, and not to whoever is there at midnight', () => {
    const sheet = openAt('Europe/Paris', '2026-12-27T23:50:00');
    for (let count = 0; count < 3; count++) {
      minutes(20);
      press();
    }
    expect(sheet.shown()).toEqual(before);
    minutes(31);
    expect(sheet.shown()).toEqual(after);
  });

  test('shows it before the first key after the laptop has slept', () => {
    const sheet = openAt('Europe/Paris', '2026-12-27T18:00:00');
    // Moves the clock without running the timers, as sleep does, so only the key press can bring
    // the new week.
    vi.setSystemTime(new Date('2026-12-28T08:00:00'));
    press();
    expect(sheet.shown()).toEqual(after);
  });

  test('stays with a week that was chosen by hand', () => {
    const sheet = openAt('Europe/Paris', '2027-01-03T18:00:00');
    sheet.go('setToPrevWeek');
    // It is now Monday, January 4. The last sign was on January 3, in the week of December 28, so
    // the chosen week of December 21 doesn't count as the present one and stays.
    minutes(24 * 60);
    expect(sheet.shown()).toEqual(before);
    sheet.go('setToCurrentWeek');
    expect(sheet.shown()).toEqual(['04/01/2027 - 10/01/2027', '2027-01-04']);
    // The next week is the present one on Monday, and no longer a week later.
    sheet.go('setToNextWeek');
    minutes(7 * 24 * 60);
    expect(sheet.shown()[1]).toBe('2027-01-11');
    // Notes January 11 as the last sign. `isPresent` is still false from the choice, so only this
    // date tells the hook that the sheet showed the present week and may move on to January 18.
    press();
    minutes(7 * 24 * 60);
    expect(sheet.shown()[1]).toBe('2027-01-18');
  });

  test.each(['America/Los_Angeles', 'Pacific/Auckland'])('begins its weeks on Monday after a flight to %s', (zone) => {
    const sheet = openAt('Europe/Paris', '2026-12-22T12:00:00');
    vi.stubEnv('TZ', zone);
    expect(sheet.shown()).toEqual(before);
    sheet.go('setToNextWeek');
    expect(sheet.shown()).toEqual(after);
    sheet.go('setToPrevWeek');
    expect(sheet.shown()).toEqual(before);
  });
});

test.each([
  [8.5, '8.50'],
  [1.33, '1.33'],
  [0, '0.00'],
  [-2, '-2.00'],
  [26, '26.00'],
])('%d hours come back as they were booked', (hours, text) => {
  // 1.33 hours are 79.8 minutes, stored as 80 and read as 1.333, which is written as 1.33 again.
  // Cut off at 79 they would come back as 1.32.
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
