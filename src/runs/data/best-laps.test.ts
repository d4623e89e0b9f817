/*
 * Runs one table of laps through both searches, since a lap can count for its sectors and not for
 * its time.
 */
import { expect, test } from 'vitest';
import { findBestLapTime, findBestSectorsForLaps, isLapTime } from './best-laps.ts';

const none = Number.POSITIVE_INFINITY;
/**
 * The cast lets a lap carry only the fields that matter to its row.
 */
const lap = (lapType: string | null, tLapMax: number | null, tSectorsTiming: number[] | null = null, more = {}) =>
  ({ lapType, tLapMax, tSectorsTiming, ...more }) as never;

// In the slow zone row the sectors give min(20, 25) and min(30, 29), so [20, 29], while the time
// stays 90. An empty timing list is not null, so sectors by hand don't replace it.
test.each([
  ['no laps', [], none, [none]],
  ['laps out and in count for nothing', [lap('OUT', 80, [20]), lap('IN', 81, [21])], none, [none]],
  ['a slow zone counts for sectors only', [lap('FCY', 80, [20, 30]), lap('PUSH', 90, [25, 29])], 90, [20, 29]],
  ['a lap without a type counts', [lap(null, 85)], 85, [none]],
  ['a planned lap has no time yet', [lap('PUSH', null, null, { tLapManual: 70, NLapRunManual: 0 })], none, [none]],
  ['a time by hand stands in', [lap('PUSH', null, null, { tLapManual: 70, tSectorsManual: [35, 35] })], 70, [35, 35]],
  ['timing without sectors hides those by hand', [lap('PUSH', 80, [], { tSectorsManual: [1] })], 80, [none]],
  ['laps of two layouts', [lap('PUSH', 80, [40, 40]), lap('PUSH', 81, [20, 30, 31])], 80, [20, 30, 31]],
])('%s', (_, laps, time, sectors) => {
  expect(findBestLapTime(laps).bestLapTime).toBe(time);
  // Infinity is not below an hour, so the best of no laps is no lap time.
  expect(isLapTime(time)).toBe(time !== none);
  expect(findBestSectorsForLaps(laps)).toEqual(sectors);
});
