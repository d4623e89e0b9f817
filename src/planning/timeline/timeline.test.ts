/*
 * Checks the arithmetic behind the timeline: the span drawn for a session, its ticks and labels,
 * the part a run covers, the lap counts of driven runs and the text of a length. The helpers build
 * instants on one fixed day in UTC, so the results don't depend on the machine's clock or zone.
 */
import { expect, test } from 'vitest';
import { drivenRuns } from './driven-runs.ts';
import { barOf, durationText, positionOf, spanOfSession, ticksOf } from './timeline.ts';

const at = (time: string) => Date.parse(`2026-06-06T${time}:00Z`);
const session = (start: string, end: string) => ({ tSessionStart: at(start), tSessionEnd: at(end) });
const run = (startTime?: number, endTime?: number, NRun = 1) => ({ NRun, startTime, endTime, lapCount: 3 });
/**
 * Keeps day and time, as in 06T09:00, and shows a missing instant as a dash.
 */
const text = (time = Number.NaN) => (Number.isNaN(time) ? '-' : new Date(time).toISOString().slice(8, 16));

// In Kathmandu, 5:45 ahead of UTC, 09:10 is 14:55 on the local clock. That goes down to 14:30,
// which is 08:45 in UTC. Two hours have eight quarters, and the tick at the far end makes nine.
test.each([
  ['to half an hour around it', session('09:10', '10:40'), 'UTC', ['06T09:00', '06T11:00', '06T10:40'], 9],
  ['on the half hour of Kolkata', session('09:10', '10:40'), 'Asia/Kolkata', ['06T09:00', '06T11:00', '06T10:40'], 9],
  ['on the quarter of Kathmandu', session('09:10', '10:40'), 'Asia/Kathmandu', ['06T08:45', '06T10:45', '06T10:40'], 9],
  [
    'over midnight',
    { tSessionStart: at('23:10'), tSessionEnd: at('23:10') + 7_200_000 },
    'UTC',
    ['06T23:00', '07T01:30', '07T01:10'],
    11,
  ],
  ['to its last run where it has no end', session('09:10', '09:00'), 'UTC', ['06T09:00', '06T10:30', '-'], 7],
])('a session is drawn %s', (_, times, zone, expected, ticks) => {
  // Run 2 is listed first and ends before run 1 does. Where the session has no usable end, the
  // highest number decides and not the latest time: 10:05 is rounded up to 10:30, and 12:00 plays
  // no part.
  const span = spanOfSession(times, [run(at('09:50'), at('10:05'), 2), run(at('09:15'), at('12:00'))], zone);
  expect([span?.start, span?.end, span?.session.end].map(text)).toEqual(expected);
  expect(ticksOf(span ?? { start: 0, end: 0 }, zone)).toHaveLength(ticks);
});

test('a session without times has no bar, and one without runs at least its start', () => {
  expect(spanOfSession({ tSessionStart: at('09:00') }, [], 'UTC')).toBeUndefined();
  // With no run to take an end from, the span has no length. It still has one tick, and positionOf
  // gives 0 instead of dividing by zero.
  const span = spanOfSession(session('09:00', '09:00'), [], 'UTC');
  expect([span && ticksOf(span, 'UTC').length, span && positionOf(at('09:00'), span)]).toEqual([1, 0]);
});

test('hours are labelled, but not right beside the present', () => {
  const span = { start: at('09:00'), end: at('11:00') };
  const labels = (now?: number) =>
    ticksOf(span, 'UTC', now)
      .filter(({ hasLabel }) => hasLabel)
      .map(({ time }) => text(time).slice(3));
  expect(labels()).toEqual(['09:00', '10:00', '11:00']);
  // The clearance is 2% of two hours, or 2.4 minutes. At 10:02 the label of 10:00 is too near and
  // is dropped; at 10:03 it is back.
  expect(labels(at('10:02'))).toEqual(['09:00', '11:00']);
  expect(labels(at('10:03'))).toEqual(['09:00', '10:00', '11:00']);
});

test('on a short bar every hour has less room for its label than every second one, and beside the present none has', () => {
  const rooms = (now?: number) =>
    ticksOf({ start: at('08:00'), end: at('12:00') }, 'UTC', now)
      .filter(({ isHour }) => isHour)
      .map(({ room }) => room);
  // One hour is 25% of this bar. 09:00 and 11:00 have room for one hour, 10:00 for two, 12:00 for
  // four and 08:00 for eight, hence 200.
  expect(rooms()).toEqual([200, 25, 50, 25, 100]);
  // The present is 12 minutes, or 5%, past 10:00, which limits that label to 5. 11:00 is 48
  // minutes away and falls from 25 to 20, while 09:00 is 72 minutes away and keeps its 25.
  expect(rooms(at('10:12'))).toEqual([55, 25, 5, 20, 45]);
});

test.each([
  ['inside', '09:30', '10:00', { left: 25, width: 25 }],
  ['begun before', '08:00', '09:30', { left: 0, width: 25 }],
  ['ended before', '08:00', '09:00', undefined],
  ['without a length', '09:30', '09:30', undefined],
])('a run %s', (_, start, end, expected) => {
  const span = { start: at('09:00'), end: at('11:00') };
  expect(barOf(run(at(start), at(end)), span)).toEqual(expected);
  // A missing start becomes NaN, which fails the comparison in barOf, so no bar results.
  expect(barOf(run(undefined, at(end)), span)).toBeUndefined();
});

test('driven runs are those that have begun, with their laps to come until the session is over', () => {
  const [typed, planned] = [{ tLapManual: 100, NLapRunManual: 1 }, { NLapRunManual: 0 }];
  // The third run has no start and is left out of both results. None of them has an NRun, so the
  // numbers expected below come from the places in the list.
  const runSheets = [
    { NRunTiming: 1, startTime: at('09:15'), laps: [typed, planned, planned] },
    { NRunTiming: 2, startTime: at('09:30'), laps: [typed, typed, planned] },
    { NRunTiming: 3, laps: [planned] },
  ];
  const lapsAt = (now: string) =>
    drivenRuns(runSheets, at('10:00'), at(now)).map(({ NRun, lapCount }) => `${NRun}: ${lapCount}`);
  // At 09:40 the second run still counts its lap to come, which makes 3. Once the session has
  // ended at 10:00, only its 2 typed laps count. The first run counts 1 at both times.
  expect([lapsAt('09:40'), lapsAt('10:05')]).toEqual([
    ['1: 1', '2: 3'],
    ['1: 1', '2: 2'],
  ]);
});

test('lengths', () => {
  // 3,909,999 ms is cut to 3909 whole seconds: 3600 for the hour, 300 for five minutes and 9 left
  // over. Nothing is rounded up.
  expect([durationText(3_909_999), durationText(3_909_999, true)]).toEqual(['1h 05m', '1h 05m 09s']);
});
