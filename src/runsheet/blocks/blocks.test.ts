/*
 * Checks the pure functions behind several blocks, without rendering anything: converting blocks
 * for saving, counting laps, averaging weather and summing up jobs. The casts let the samples
 * carry only the properties that matter to each test.
 */
import { expect, test } from 'vitest';
import { jobSummary } from '../../jobs/jobSummary.ts';
import { countLaps } from './LapTypeCountBlockView.tsx';
import { type RunSheetStyleBlock, toRunSheetStyleBlocksInput } from './run-sheet-style.ts';
import { pointsOfRun, weatherMeans } from './weather/weather-means.ts';

test('a saved style keeps everything that the server takes', () => {
  const blocks = [
    { __typename: 'FuelBlock', _id: '1', style: 'FE', energyType: null, colorMap: { backgroundColor: '#123456' } },
    null,
    { __typename: 'TyreTableBlock', _id: '2', treadDepthUnit: null, staggerSettings: { unit: null, decimals: 1 } },
  ] as (RunSheetStyleBlock | null)[];
  // The null block and the `_id`s are gone. `energyType` keeps its null, whereas the two null
  // units became undefined, which the trip through JSON removes.
  expect(JSON.parse(JSON.stringify(toRunSheetStyleBlocksInput(blocks)))).toEqual([
    { type: 'FUEL', style: 'FE', energyType: null, colorMap: { backgroundColor: '#123456' } },
    { type: 'TYRE_TABLE', staggerSettings: { decimals: 1 } },
  ]);
  expect(() => toRunSheetStyleBlocksInput([{ __typename: 'Other' } as never])).toThrow('got: Other');
});

test('laps are counted by type and by flag', () => {
  const laps = [
    { lapType: 'PUSH' },
    { lapType: 'PUSH' },
    { lapType: 'OUT' },
    { lapType: 'SAFETYCAR' },
    { lapType: null },
  ];
  // The untyped lap is in none of the counts, and a null field counts like GREEN.
  expect(['PUSH', 'GREEN', 'NOTGREEN', null].map((field) => countLaps(laps as never, field))).toEqual([2, 3, 1, 3]);
});

test('the weather of a run is the mean of what was measured around it', () => {
  const point = (time: string, TAir: number | null, TTrack: number | null) => ({
    time: `2026-09-12T${time}:00Z`,
    TAir,
    TTrack,
    pAmbient: null,
    rHumidity: 0.5,
  });
  const points = [point('10:00', 290, 0), point('10:20', null, 0), point('10:30', 294, null), point('11:00', 400, 400)];
  const run = { startTime: '2026-09-12T10:10:00Z', endTime: '2026-09-12T10:40:00Z' };
  // The air temperature is (290 + 294) / 2 = 292: the point at 10:00, before the start, counts,
  // the null at 10:20 is skipped and the 400 at 11:00 is out. No track temperature is expected,
  // although two points read 0.
  expect(weatherMeans(pointsOfRun(points, run))).toEqual({ TAir: 292, rHumidity: 0.5 });
  // Without an end time there are no means at all.
  expect(weatherMeans(pointsOfRun(points, { startTime: run.startTime }))).toEqual({});
});

test('jobs in one line', () => {
  expect(jobSummary([{ closedAt: 'now' }])).toBe('1 Job | 0 Open | 0 Acknowledged | 1 Closed');
  const jobs = [{}, { cancelledAt: 'now' }, { acknowledgedAt: 'now' }];
  expect(jobSummary(jobs)).toBe('3 Jobs | 2 Open | 1 Acknowledged | 0 Closed');
});
