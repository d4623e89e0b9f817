/*
 * Makes loaded runs in memory for the plot bench, with the same values on every call.
 */
import type { LoadedRun } from '../../src/domain/plot/loaded-runs.ts';

const start = Date.parse('2024-06-15T09:00:00Z');

/** Runs of twenty cars in one session */
export const makeRuns = (runs: number, laps: number): LoadedRun[] =>
  Array.from({ length: runs }, (_, run) => {
    // Run 23 belongs to car 3 and is its second run.
    const car = `${run % 20}`;
    // Runs start a minute apart but their laps take 90 seconds, so the runs of different cars
    // overlap in time.
    const runStart = start + run * 60_000;
    return {
      color: '#0077ff',
      NRunConsecutive: Math.floor(run / 20) + 1,
      runSheet: {
        _id: `${run}`,
        contestantID: car,
        contestant: { startNumber: car },
        NRunTiming: run,
        sessionID: 'FP1',
        session: { _id: 'FP1', shortName: 'FP1', event: { track: { timeZone: 'Europe/Paris' } } },
        startTime: new Date(runStart).toISOString(),
        laps: Array.from({ length: laps }, (_, lap) => ({
          NLapRun: lap + 1,
          lapType: 'PUSH',
          tLapMax: 90 + Math.sin(run + lap),
          tDay: new Date(runStart + lap * 90_000).toISOString(),
        })),
      },
    };
  });
