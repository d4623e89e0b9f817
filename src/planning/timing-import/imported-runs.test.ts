/*
 * Checks the regrouping of imported laps with runs written as short text. Each case builds runs
 * from its text, applies one change and compares the result, written as text again. A pit mark in
 * the result shows that the run was renumbered, since runs whose laps stay the same are handed on
 * with the marks they had. Numbering and the untouched input are checked for each case too.
 */
import { expect, test } from 'vitest';
import type { ImportedRun } from './imported-cars.ts';
import {
  addImportedRun,
  bestLapTime,
  importedRunDropId,
  insertImportedRunBefore,
  moveImportedLap,
  moveSelectedImportedLaps,
  removeEmptyImportedRuns,
  removeImportedLaps,
  removeImportedRun,
  reorderImportedRuns,
} from './imported-runs.ts';

type Runs = readonly ImportedRun[];

/** "1 2 | 3" are two runs; as the file has them no lap is a pit lap. */
const runsOf = (text: string): Runs =>
  text.split('|').map((laps, run) => ({
    NRun: run + 1,
    laps: (laps.match(/\d+/g) ?? []).map((number, index) => ({
      NLapSession: Number(number),
      tLapMax: 90,
      tSectorsTiming: [],
      tDay: new Date(0),
      NLapRun: index + 1,
      BPitIn: false,
      BPitOut: false,
    })),
  }));
/** Pit laps as "o3", "i5" and "oi7"; untouched runs have none. */
const textOf = (runs: Runs) =>
  runs
    .map(({ laps }) =>
      laps.map((lap) => `${lap.BPitOut ? 'o' : ''}${lap.BPitIn ? 'i' : ''}${lap.NLapSession}`).join(' '),
    )
    .join(' | ');

const run = importedRunDropId;
/**
 * Laps are identified by their session number here, as each has one; their equal dates and times
 * play no part.
 */
const ids = (...laps: number[]) => new Set(laps.map((lap) => `lap-${lap}`));

// For "a lap takes the place of another", lap 2 leaves run 1, so lap 1 is both first and last
// there: "oi1". It enters run 2 at place 1, before lap 4. A selection dragged down within its run
// lands behind the target instead: without 2 and 3 the laps are 1 4 5, lap 5 is at place 2, and
// the two go in at place 3.
test.each<[string, string, (runs: Runs) => Runs, string]>([
  ['a new run comes last', '1 2', addImportedRun, '1 2 | '],
  ['an empty run is put before another', '1 | 2', (runs) => insertImportedRunBefore(runs, 0), ' | 1 | 2'],
  [
    'the first run goes to the front of the next',
    '1 2 | 3 4 | 5',
    (runs) => removeImportedRun(runs, 0),
    'o1 2 3 i4 | 5',
  ],
  ['another run goes to the end of the one before', '1 | 2 | 3', (runs) => removeImportedRun(runs, 1), 'o1 i2 | 3'],
  ['the last run stays', '1 2', (runs) => removeImportedRun(runs, 0), '1 2'],
  ['empty runs go', ' | 1 | | 2', removeEmptyImportedRuns, '1 | 2'],
  ['laps go, and their run stays', '1 2 3 | 4 | 5', (runs) => removeImportedLaps(runs, ids(1, 4)), 'o2 i3 |  | 5'],
  ['runs change places', '1 | 2 | 3', (runs) => reorderImportedRuns(runs, 2, 0), '3 | 1 | 2'],

  ['a lap moves down in its run', '1 2 3 4', (runs) => moveImportedLap(runs, 'lap-1', 'lap-3'), 'o2 3 1 i4'],
  ['a lap dropped on its run stays', '1 2 3', (runs) => moveImportedLap(runs, 'lap-1', run(0)), '1 2 3'],
  ['a lap takes the place of another', '1 2 | 3 4', (runs) => moveImportedLap(runs, 'lap-2', 'lap-4'), 'oi1 | o3 2 i4'],
  ['a lap goes to the end of a run', '1 2 | 3 4', (runs) => moveImportedLap(runs, 'lap-4', run(0)), 'o1 2 i4 | oi3'],
  ['a lap dropped nowhere stays', '1 | 2', (runs) => moveImportedLap(runs, 'lap-1', 'run-7'), '1 | 2'],

  [
    'a selection goes down behind a lap',
    '1 2 3 4 5',
    (runs) => moveSelectedImportedLaps(runs, ids(2, 3), 'lap-2', 'lap-5'),
    'o1 4 5 2 i3',
  ],
  [
    'a selection goes up before a lap',
    '1 2 3 4',
    (runs) => moveSelectedImportedLaps(runs, ids(4, 3), 'lap-3', 'lap-1'),
    'o3 4 1 i2',
  ],
  [
    'a selection of two runs goes to a third',
    '1 2 | 3 4 | 5 6',
    (runs) => moveSelectedImportedLaps(runs, ids(4, 1), 'lap-4', 'lap-6'),
    'oi2 | oi3 | o5 1 4 i6',
  ],
  [
    'a selection dropped on itself stays',
    '1 2 3',
    (runs) => moveSelectedImportedLaps(runs, ids(1, 2), 'lap-1', 'lap-2'),
    '1 2 3',
  ],
])('%s', (_, before, change, after) => {
  const runs = runsOf(before);
  const changed = change(runs);
  expect(textOf(changed)).toBe(after);
  // Numbers follow the places without gaps, also where a change returns the runs it was given.
  expect(changed.map(({ NRun }) => NRun)).toEqual(changed.map((_, index) => index + 1));
  // The input must stay as it was, because the state of the page compares runs by identity to see
  // whether anything changed.
  expect(runs).toEqual(runsOf(before));
});

test('the best lap is one with a time', () => {
  expect(bestLapTime([{ tLapMax: 999 }, { tLapMax: 91 }, { tLapMax: 90.5 }, { tLapMax: Number.NaN }, {}])).toBe(90.5);
  // The smallest of no times would be Infinity, so the empty case has to be caught before.
  expect(bestLapTime([{ tLapMax: 999 }])).toBeUndefined();
});
