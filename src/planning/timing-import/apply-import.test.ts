import { expect, test } from 'vitest';
import { countLapsToBeRemoved, toApplyTimingImportRuns } from './apply-import.ts';
import { connectedCar } from './connectedCar.ts';
import { parseTimingCsv } from './parseTimingCsv.ts';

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
  expect(countLapsToBeRemoved([...runs, { NRun: 2, laps: [] }, { NRun: 4, laps: [] }], stored)).toBe(4);
});
