/*
 * Checks what happens between reading a timing file and sending its laps. One small parsed file
 * serves the first two tests: a contestant has to find its car in it, then that car's runs are
 * turned into input for the API and compared with stored run sheets. The last test parses a file
 * of its own to see which runs are reported as skipped.
 */
import { expect, test } from 'vitest';
import { countLapsToBeRemoved, skippedRuns, toApplyTimingImportRuns } from './apply-import.ts';
import { connectedCar } from './connectedCar.ts';
import { insertImportedRunBefore } from './imported-runs.ts';
import { parseTimingCsv } from './parseTimingCsv.ts';

/**
 * The empty first line stands in for the header, which the parser drops unread. Car 7 gets one run
 * of two laps.
 */
const cars = parseTimingCsv('\n?,carLap,7,A,1,90,1,30|x\n?,carLap,7,A,2,x,2,30\n?,carLap,12,A,1,90,0,30');

test.each([
  ['7 | 123 (ABC.DEF)', undefined, '7'],
  ['7(ABC)', undefined, '7'],
  ['9', undefined, undefined],
  ['7', { contestantID: 'c', startNumber: '12' }, '12'],
  ['7', { contestantID: 'other', startNumber: '12' }, '7'],
])('contestant %s with the connection %j', (startNumber, byHand, expected) => {
  expect(connectedCar(cars, { _id: 'c', startNumber }, byHand)?.startNumber).toBe(expected);
});

test('what is unreadable is sent as nothing, and empty runs go along', () => {
  const [{ runs }] = cars;
  expect(toApplyTimingImportRuns([...runs, { NRun: 2, laps: [] }])).toEqual([
    {
      NRun: 1,
      laps: [
        { NLapRun: 1, tLapMax: 90, tSectorsTiming: [30, null], tDay: null, BPitIn: false, BPitOut: true },
        { NLapRun: 2, tLapMax: 999, tSectorsTiming: [30], tDay: null, BPitIn: true, BPitOut: false },
      ],
    },
    { NRun: 2, laps: [] },
  ]);
  const stored = [
    { NRun: 1, laps: Array(5) },
    { NRun: 2, laps: Array(1) },
    { NRun: 3, laps: Array(9) },
  ];
  // Run 1 loses 5 - 2 = 3 laps and run 2 loses 1 - 0 = 1. Run 4 has nothing stored, and stored run
  // 3 is not counted because the import doesn't contain it.
  expect(countLapsToBeRemoved([...runs, { NRun: 2, laps: [] }, { NRun: 4, laps: [] }], stored)).toBe(4);
});

test('a run that the car has left out is named, unless it stays empty or nobody can know', () => {
  const [{ runs }] = parseTimingCsv('\n?,carLap,7,A,1,90,1,30\n?,carLap,7,A,2,90,1,30');
  const sheet = (NRun: number, ...laps: object[]) => ({ NRun, NRunTiming: NRun, laps });
  const [driven, planned] = [
    { tLapManual: 90, NLapRunManual: 1 },
    { tLapManual: 90, NLapRunManual: 0 },
  ];
  const named = (imported: typeof runs, ...sheets: ReturnType<typeof sheet>[]) =>
    skippedRuns(imported, sheets).map(({ NRun }) => NRun);
  const typed = [sheet(1, driven), sheet(2, planned), sheet(3, driven)];
  expect(named(runs, ...typed)).toEqual([2]);
  // The empty run becomes run 2 and pushes the lap on to run 3, which has a driven lap.
  expect(named(insertImportedRunBefore(runs, 1), ...typed)).toEqual([]);
  expect(named(runs, ...typed.with(2, sheet(3, planned)))).toEqual([]);
});
