/*
 * Checks timeOfLaps with rows of start, laps and perhaps the seconds for an untimed lap, spread
 * into one call whose result must equal the last column.
 */
import { expect, test } from 'vitest';
import { timeOfLaps } from './time-of-laps.ts';

const at = (time: string) => `2026-05-01T${time}Z`;
const start = at('10:00:00');

// Without a start, the first lap counts its own 100 s; its clock then anchors the next, 480 s
// later: 580.
test.each<[string, Parameters<typeof timeOfLaps>, number]>([
  ['by their times, where no clock is known', [start, [{ tLapMax: 100 }, {}, { tLapManual: 90 }], 1], 191],
  ['by the clock, with the stop in the pits', [start, [{ tLapMax: 100 }, { tLapMax: 90, tDay: at('10:10:00') }]], 600],
  ['by the clock of any service', [start, [{ tLapMax: 100, data: [null, { tDay: at('10:02:00') }] }]], 120],
  ['and on from there by their times', [start, [{ tDay: at('10:02:00') }, { tLapManual: 90 }]], 210],
  [
    'by the clock from the first lap on, where the start is missing',
    [
      null,
      [
        { tLapMax: 100, tDay: at('10:02:00') },
        { tLapMax: 90, tDay: at('10:10:00') },
      ],
    ],
    580,
  ],
])('laps take time: %s', (_, given, seconds) => expect(timeOfLaps(...given)).toBe(seconds));
