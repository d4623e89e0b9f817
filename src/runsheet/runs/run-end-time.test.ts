/*
 * Checks the times that `runSheetEndTimeByLaps` derives from the laps of a run, with all times on
 * one fixed day in UTC.
 */
import { expect, test } from 'vitest';
import { runSheetEndTimeByLaps } from './run-end-time.ts';

const at = (time: string) => `2026-09-12T${time}.000Z`;
/**
 * The MANUAL entry has a time of day too, which must not be taken for one of the timing service.
 */
const lap = (tLapMax: number, tDay?: string) => ({
  tLapMax,
  data: [{ source: 'MANUAL', tDay: at('01:00:00') }, tDay ? { source: 'LAPTIME_SERVICE', tDay: at(tDay) } : null],
});
const startTimeManual = at('10:00:00');

// From the start, 90 + 91 + 92 = 273 seconds lead to 10:04:33. After the lap timed at 10:05:00
// only the 92 seconds of the next one are added.
test.each([
  ['from the start', { startTimeManual, laps: [lap(90), lap(91), lap(92)] }, '10:04:33', '10:03:01'],
  ['from a timed lap', { startTimeManual, laps: [lap(90), lap(91, '10:05:00'), lap(92)] }, '10:06:32', '10:05:01'],
  [
    'a missing lap time',
    { startTimeManual, laps: [lap(90), { tLapMax: 999, tLapManual: 60 }] },
    '10:02:30',
    '10:01:30',
  ],
  ['no laps', { startTimeLTS: at('09:00:00'), startTimeManual }, '09:00:00', '09:00:00'],
])('the end of a run: %s', (_, run, end, lastPush) => {
  const { endTime, lastPushTime } = runSheetEndTimeByLaps(run);
  expect([endTime?.toISOString(), lastPushTime?.toISOString()]).toEqual([at(end), at(lastPush)]);
});

// While the second run has no laps, the planned lap counts: 90 + 91 + 100 = 281 seconds. Once that
// run has one, 181 remain.
test('laps that were planned beyond the end of a run take no time', () => {
  const run = { NRunTiming: 1, startTimeManual, laps: [lap(90), lap(91), { tLapManual: 100, NLapRunManual: 0 }] };
  const endOf = (next: object) => runSheetEndTimeByLaps(run, [{ NRunTiming: 2, ...next }]).endTime?.toISOString();
  expect([endOf({}), endOf({ laps: [lap(90)] })]).toEqual([at('10:04:41'), at('10:03:01')]);
});

test('a run without a start has no end', () => {
  expect(runSheetEndTimeByLaps({ laps: [lap(90, '10:05:00')] })).toEqual({});
});
