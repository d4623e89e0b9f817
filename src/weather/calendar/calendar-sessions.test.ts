/*
 * Checks the words of a calendar entry in each view, and which sessions belong to a span of time.
 * The times are written as this machine's clock and turned into UTC text, as the sessions hold
 * them.
 */
import { expect, test } from 'vitest';
import { type CalendarSession, entryWords, sessionsBetween, timedSessions } from './calendar-sessions.ts';

/** On this machine's clock */
const at = (clock: string) => new Date(`2026-06-06T${clock}`).toISOString();
const session = (start: string | null, end: string | null): CalendarSession => ({
  shortName: 'FP1',
  event: { name: 'Karlsholm, Round 2' },
  tSessionStart: start && at(start),
  tSessionEnd: end && at(end),
});

// 30 minutes is the first length that keeps its name in the week, and 29 loses it. Without an end
// the length counts as 0, which matters in the week only.
test.each([
  ['timeGridWeek', '10:00', '10:30', '10:00 - FP1'],
  ['timeGridWeek', '10:00', '10:29', '10:00'],
  ['timeGridWeek', '09:05', null, '09:05'],
  ['timeGridDay', '10:00', '10:29', '10:00 - FP1'],
  ['weekend', '10:00', null, '10:00 - FP1'],
  ['dayGridMonth', '10:00', '10:10', '10:00 - FP1'],
])('in %s a session from %s to %s reads "%s"', (view, start, end, text) => {
  expect(entryWords(session(start, end), view).join('')).toBe(text);
});

test('a span of time has the sessions that reach into it', () => {
  // For 10:00 to 12:00 the first is over at 09:00, the second reaches in until 10:30, the third
  // has no end and counts at 11:00, and the last has no start and is dropped by timedSessions.
  const items = [session('08:00', '09:00'), session('08:30', '10:30'), session('11:00', null), session(null, '11:00')];
  const timed = timedSessions({ sessions: { items } });
  const between = sessionsBetween(timed, Date.parse(at('10:00')), Date.parse(at('12:00')));
  expect(between.map(({ session }) => items.indexOf(session))).toEqual([1, 2]);
});
