/*
 * Follows an event through its file and back, and checks the schemas and date shifts that this
 * relies on. One sample event is exported while the module loads, and that text is the basis for
 * the import, refusal and creation tests, which alter copies of it. The expected line numbers
 * therefore depend on the sample's members and on the two-space layout. The last test needs no
 * file and starts from the form values of a new event.
 */
import { expect, test } from 'vitest';
import type { EventInSeasonVars } from '../../api/generated/types.ts';
import { moveUntouched, offsetsOf, shiftSchedule } from './date-shifting.ts';
import { eventFileName, eventFileText, readEventFile } from './event-file.ts';
import { type FullEventValues, fullEventSchema, newEvent } from './full-event.ts';

/**
 * Months count from zero, so 4 is May; UTC keeps the expected texts the same in whatever time zone
 * the tests run.
 */
const at = (day: number, hour: number) => new Date(Date.UTC(2027, 4, day, hour)).toISOString();
const session = (name: string, day: number, hour: number) => ({
  _id: name,
  name,
  shortName: name,
  sessionType: 'Race' as const,
  tSessionStart: at(day, hour),
  tSessionEnd: at(day, hour + 1),
});
/**
 * The event runs from 08:00 on day 1 to 20:00 on day 2, with one session of an hour on each day.
 * The spaces around and inside the name are there for the file name test.
 */
const event: EventInSeasonVars = {
  _id: 'e',
  name: ' Karlsholm  Test ',
  eventType: 'Race',
  NEventSeason: 3,
  tEventStart: at(1, 8),
  tEventEnd: at(2, 20),
  tLapAverage: null,
  track: null,
  sessionIDs: [],
  sessions: [session('A', 1, 9), session('B', 2, 10)],
};
const file = eventFileText(event) ?? '';

test('an exported event imports again as the same event, and moves as a whole', () => {
  // The outer spaces are trimmed and the two inner ones become one hyphen each.
  expect(eventFileName(event.name ?? '')).toBe('Karlsholm--Test.json');
  const read = readEventFile(file);
  if ('error' in read) throw new Error(read.error);
  // Comparing text rather than objects also catches a changed order of members.
  expect(JSON.stringify(read.event, null, 2)).toBe(file);
  expect(file).toMatch(/^{\n {2}"eventName": " Karlsholm {2}Test ",\n {2}"eventType": "Race",\n {2}"eventNumber": 3,/);

  // The start moves from day 1 to day 5, so everything moves by four days: the event's end from
  // day 2 to day 6 at 20:00, and the end of session B from day 2 to day 6 at 11:00.
  const later = shiftSchedule(read.event.sessions, at(5, 8), offsetsOf(read.event));
  expect(later).toMatchObject({
    tEventEnd: at(6, 20),
    sessions: [{ tSessionStart: at(5, 9) }, { tSessionEnd: at(6, 11) }],
  });
});

test('an event that a file can not hold is not exported', () => {
  // A missing number is exported as 0, which is below the schema's minimum of 1; the other two
  // changes fail the schema directly.
  for (const change of [{ NEventSeason: null }, { eventType: null }, { sessions: [] }]) {
    expect(eventFileText({ ...event, ...change }), JSON.stringify(change)).toBeUndefined();
  }
});

test.each([
  ['no JSON', file.slice(0, -1), 'no JSON'],
  ['a list', '[]', 'Line 1, whole file'],
  ['brackets as a name', file.replace('"A"', '['.repeat(1e5) + ']'.repeat(1e5)), 'Line 7, sessions 0 sessionName'],
  ['a number as text', file.replace('"eventNumber": 3', '"eventNumber": "3"'), 'Line 4, eventNumber: Event number'],
  ['no session type', file.replace('"sessionType": "Race"', '"sessionType": null'), 'Line 9, sessions 0 sessionType'],
  ['an end at the start', file.replace(at(2, 11), at(2, 10)), 'Line 18, sessions 1 tSessionEnd: Session end time'],
  ['a missing name', file.replace('"eventName"', '"name"'), 'Line 1, eventName: Event name is required'],
  ['an empty list of layouts', file.replace('"tEventStart"', '"trackAndLayouts": [], "tEventStart"'), 'Line 21'],
])('a file with %s is refused by its line', (_, text, message) => {
  expect(readEventFile(text)).toEqual({ error: expect.stringContaining(message) });
});

test('an event is created only with all its sessions inside', () => {
  const { sessions } = JSON.parse(file);
  const messages = (changes: object) => {
    // The exported file holds no layouts, so one is added here to make the unchanged values valid
    // for creation.
    const values = { ...JSON.parse(file), trackAndLayouts: ['l'], ...changes };
    return fullEventSchema.safeParse(values).error?.issues.map(({ path, message }) => `${path.join('.')}: ${message}`);
  };
  expect(messages({})).toBeUndefined();
  expect(messages({ trackAndLayouts: [], sessions: [] })).toEqual([
    'sessions: At least one session required',
    'trackAndLayouts: At least one track/layout required',
  ]);
  // The event now starts at 10:00 and ends at 09:00 on day 1. Session A, from 09:00 to 10:00,
  // breaks both limits; session B on day 2 is only too late.
  expect(messages({ tEventStart: at(1, 10), tEventEnd: at(1, 9) })).toEqual([
    'tEventEnd: End time must be after start time',
    'sessions.0.tSessionStart: Session start time must be at or after event start time',
    'sessions.0.tSessionEnd: Session end time must be at or before event end time',
    'sessions.1.tSessionEnd: Session end time must be at or before event end time',
  ]);
  // The last session ends exactly when the event does, which is still inside.
  expect(messages({ sessions, tEventStart: at(1, 8), tEventEnd: at(2, 11) })).toBeUndefined();
});

test('an untouched schedule follows the event start, a touched one stays', () => {
  const fresh = newEvent(at(1, 8));
  // A name is not a date, so filling it in does not count as touching the schedule.
  fresh.sessions[0].sessionName = 'Free Practice';
  const touched: FullEventValues = { ...fresh, sessions: [{ ...fresh.sessions[0], tSessionEnd: at(1, 9) }] };
  // One session end, an hour after the start, is enough to keep the whole schedule where it is.
  expect(moveUntouched(touched, at(1, 8), at(3, 8))).toBeUndefined();
  expect(moveUntouched(fresh, at(1, 8), at(3, 8))).toMatchObject({
    tEventEnd: at(3, 8),
    sessions: [{ sessionName: 'Free Practice', tSessionStart: at(3, 8), tSessionEnd: at(3, 8) }],
  });
});
