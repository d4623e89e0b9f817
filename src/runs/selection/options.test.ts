/*
 * Checks the pure functions behind the contestant and session boxes and the session menu, without
 * drawing anything. Small factories build a season of four contestants and a day of three
 * sessions, and the time is passed in as a number, so no test depends on the real clock.
 */
import { expect, test } from 'vitest';
import { contestantOptions } from './contestant-options.ts';
import { defaultSession, pickedSessions, type Session, sessionOptions } from './session-options.ts';

const driver = (acronym: string) => ({ _id: acronym, acronym });
const contestant = (_id: string, startNumber: string, more = {}) => ({
  _id,
  startNumber,
  chassisNumber: null,
  class: 'GT3',
  driverIDs: null,
  drivers: null,
  hidden: false,
  teamID: null,
  ...more,
});
/**
 * The blank class of `c` becomes "unknown", which sorts after "GT3" because capitals come first.
 * That is why number 3 is expected behind 9 and 10.
 */
const season = [
  contestant('a', '10', { chassisNumber: 'X1' }),
  contestant('b', '9', { drivers: [driver('ABC'), driver('DEF')] }),
  contestant('c', '3', { class: ' ' }),
  contestant('d', '1', { hidden: true }),
];
/**
 * `options` comes last in the object, so a row names only what differs from the defaults.
 */
const labels = (options: object) =>
  contestantOptions({ ofSeason: season, ofEvent: null, visibleIDs: [], showsHidden: false, ...options }).map(
    ({ startNumber }) => startNumber,
  );

// In the last row `b` is listed twice and the first entry has to win: the second names no drivers
// and would give "9 (ABC.DEF)". The entry `x` isn't in the season and drops out.
test.each([
  ['by class and number, without the hidden', {}, ['9 (ABC.DEF)', '10 | X1', '3']],
  ['with the hidden', { showsHidden: true }, ['1', '9 (ABC.DEF)', '10 | X1', '3']],
  ['those that the person may see', { visibleIDs: ['c', 'd'] }, ['3']],
  [
    'those of the event, each once and with its drivers there',
    {
      ofEvent: [
        { _id: 'b', class: null, driverIDs: ['DEF'] },
        { _id: 'b', class: null, driverIDs: null },
        { _id: 'x' },
      ],
    },
    ['9 (DEF)'],
  ],
])('contestants: %s', (_, options, expected) => expect(labels(options)).toEqual(expected));

const at = (time: string) => `2026-09-12T${time}:00Z`;
const session = (name: string, start: string, end: string | null): Session => ({
  _id: name,
  name,
  shortName: null,
  sessionType: null,
  tSessionStart: at(start),
  tSessionEnd: end && at(end),
});
const day = [session('FP1', '09:00', '10:30'), session('FP2', '11:00', '12:00'), session('Q', '14:00', '15:00')];

// 10:45 lies between two sessions, so the next one is chosen though none is live. At 16:00 all are
// over, which leaves the last.
test.each([
  ['08:00', 'FP1', []],
  ['10:00', 'FP1', ['FP1']],
  ['10:45', 'FP2', []],
  ['16:00', 'Q', []],
])('at %s the session is %s', (time, expected, live) => {
  const now = Date.parse(at(time));
  expect(defaultSession(day, now)?.name).toBe(expected);
  expect(sessionOptions(day, now).flatMap((one) => (one.isLive ? one.shortName : []))).toEqual(live);
});

test('the menu offers what runs, what comes next and what was last', () => {
  // The day is turned round because `pickedSessions` expects the newest first. It takes the
  // soonest from the end of those ahead.
  const picked = pickedSessions(day.toReversed(), Date.parse(at('11:30')));
  // Relies on the order of the properties: live, next, past.
  const names = Object.values(picked).map((sessions) => sessions.map(({ name }) => name));
  expect(names).toEqual([['FP2'], ['Q'], ['FP1']]);
});
