/*
 * Feeds mileageGraph one tyre set with three runs in two sessions, and checks the points, tick
 * labels and dividing lines it returns.
 */
import { expect, test } from 'vitest';
import { mileageGraph } from './mileage-graph.ts';

/**
 * Each run covers 16,093.44 m, which is ten miles.
 */
const run = (sessionID: string, NRunConsecutive: number, NRunTiming: number, startMileage: number) => ({
  runSheetID: `run ${NRunConsecutive}`,
  sessionID,
  NRunConsecutive,
  NRunTiming,
  NRun: NRunTiming,
  startMileage,
  endMileage: startMileage + 16_093.44,
  runMileage: 16_093.44,
});
/**
 * The first run starts at 8,046.72 m, or five miles, so y begins at 5 and then takes the end of
 * each run: 15, 25 and 35.
 */
const runs = [run('a', 1, 1, 8_046.72), run('a', 2, 2, 24_140.16), run('b', 3, 1, 40_233.6)];
const set = { _id: '1', eventStartMileage: 0, eventEndMileage: 0, eventTotalMileage: 0, sessionMileages: [] };
const answer = {
  tyreMileageGraph: { eventMileages: [{ tyreSets: [{ ...set, name: 'S1', runMileages: runs }] }] },
  sessions: {
    items: [
      { _id: 'a', name: 'Free Practice 1', shortName: 'FP1' },
      { _id: 'b', name: 'Qualifying', shortName: 'Q' },
    ],
  },
};

test('the runs are named and parted by session, and mileages are in the unit of the person', () => {
  const { plotData, config } = mileageGraph(answer, 'MILES');
  expect(plotData).toMatchObject([{ name: 'S1', x: [0, 1, 2, 3], y: [5, 15, 25, 35] }]);
  expect(config.xAxis).toMatchObject({
    tickvals: [0, 1, 2, 3],
    ticktext: ['Event Start', 'FP1 Run 1', 'FP1 Run 2', 'Q Run 1'],
  });
  // The lines fall halfway between points: 0.5 parts the event start from FP1, and 2.5 parts FP1
  // from Q.
  expect(config.constantLines?.map(({ value }) => value?.[0])).toEqual([0.5, 2.5]);
  expect(config.yAxis?.title).toBe('Cumulative end-of-run mileage [mls]');
});
