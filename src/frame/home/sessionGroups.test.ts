/*
 * Checks how sessions are grouped, which days are asked for and how time spans are worded. The
 * clock is passed in as a number, so no timers are faked; the grouping tests count in minutes from
 * the epoch.
 */
import { expect, test } from 'vitest';
import { distanceInWords, groupSessions, type Session, sessionWindow } from './sessionGroups.ts';

const at = (minutes: number) => new Date(minutes * 60_000).toISOString();
/**
 * Sets no event, so all these sessions count as belonging to the same one.
 */
const session = (name: string, from: number, to?: number) =>
  ({ _id: name, name, tSessionStart: at(from), tSessionEnd: to ? at(to) : null }) as Session;

test('sessions move from group to group as time passes', () => {
  // The server sends the latest first.
  const sessions = [
    session('late', 200, 210),
    session('next', 100, 110),
    session('now', 50, 70),
    session('old', 0, 40),
  ];
  // Relies on the key order of the result: active, past, upcoming.
  const names = (minute: number) =>
    Object.values(groupSessions(sessions, minute * 60_000)).map((group) => group.map(({ name }) => name).join());
  // The upcoming ones are turned round to soonest first, while the past ones keep the server's
  // order.
  expect(names(60)).toEqual(['now', 'old', 'next,late']);
  expect(names(71)).toEqual(['', 'now,old', 'next,late']);
  expect(names(100)).toEqual(['', 'now,old', 'late']);
});

test('a session without an end runs until the next one begins', () => {
  const sessions = [session('race', 100), session('practice', 50)];
  const active = (minute: number) => groupSessions(sessions, minute * 60_000).active.map(({ name }) => name);
  expect([40, 90, 101].map(active)).toEqual([[], ['practice'], ['race']]);
  expect(groupSessions(sessions, 101 * 60_000).past).toEqual([sessions[1]]);
});

test('the page asks for the days from the day before yesterday to tomorrow', () => {
  expect(sessionWindow(new Date(2027, 0, 1, 12, 30).getTime())).toEqual({
    startDate: new Date(2026, 11, 30).toISOString(),
    endDate: new Date(2027, 0, 2, 23, 59, 59).toISOString(),
  });
});

// The largest unit that fits is chosen first and the count rounded after: 40 days are 1.33 months
// of 30 days, so "1 month".
test.each([
  [1, '1 second'],
  [59, '59 seconds'],
  [45 * 60, '45 minutes'],
  [3600, '1 hour'],
  [1.6 * 86_400, '2 days'],
  [40 * 86_400, '1 month'],
  [800 * 86_400, '2 years'],
])('%d seconds are %s', (seconds, words) => expect(distanceInWords(9000, 9000 + seconds * 1000)).toBe(words));
