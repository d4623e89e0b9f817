/*
 * Replays clicks on laps, written as text, and compares the laps selected at the end. "+" stands
 * for Ctrl and "^" for Shift, and each click starts from the selection the one before has left.
 */
import { expect, test } from 'vitest';
import { afterClick, type LapSelection, noLaps } from './lap-selection.ts';

const lap = (NLapSession: number) => ({
  NLapSession,
  tLapMax: 90,
  tSectorsTiming: [],
  tDay: new Date(0),
  NLapRun: 1,
  BPitIn: false,
  BPitOut: false,
});
const runs = [
  { NRun: 1, laps: [1, 2, 3, 4, 5].map(lap) },
  { NRun: 2, laps: [6, 7].map(lap) },
];

// In "4 ^2 ^5" the anchor stays at 4: first 2 to 4 are added, then 4 to 5.
test.each([
  ['a plain click selects one lap alone', '2 4', '4'],
  ['and lets go of the only one', '2 2', ''],
  ['but keeps one of several', '2 +4 4', '4'],
  ['Ctrl adds and takes away', '2 +4 +2', '4'],
  ['Shift adds the laps between', '2 ^5', '2 3 4 5'],
  ['also upwards, and from the same start again', '4 ^2 ^5', '2 3 4 5'],
  ['in another run Shift adds one lap', '2 ^7', '2 7'],
])('%s', (_, clicks, expected) => {
  const selection = clicks.split(' ').reduce<LapSelection>((before, click) => {
    const keys = { adds: click[0] === '+', isRange: click[0] === '^' };
    return afterClick(before, `lap-${click.replace(/\D/, '')}`, keys, runs);
  }, noLaps);
  expect([...selection.ids].sort().join(' ').replaceAll('lap-', '')).toBe(expected);
});
