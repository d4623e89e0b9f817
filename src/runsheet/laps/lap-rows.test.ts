/*
 * Checks the sums behind the lap table with runs small enough to work out by hand. In
 * `calculateLapEnergyRows` the end of a row is the start of the next, so an expected value rests
 * on the laps before it. Rows made by `appendGhostLaps` also go through that calculation, to see
 * that typed laps not yet saved count as driven. The other tests cover empty rows, the session
 * clock and planned times.
 */
import { describe, expect, test } from 'vitest';
import type { Lap } from '../../runs/data/run-sheet.ts';
import { appendGhostLaps, calculateLapEnergyRows, type ShownLap, wholePushLaps } from './lap-rows.ts';
import { getSessionTimeRemaining, isPlannedTime } from './lap-times.ts';

const manual = (values: object) => ({ data: [{ source: 'MANUAL', ...values }] as Lap['data'] });
/**
 * The `_id` makes a row count as a lap of the run: `countDriven` passes over rows with neither an
 * `_id` nor a `NLapRunManual`.
 */
const lap = (values: ShownLap) => ({ _id: 'lap', ...values }) as Lap;
const rounded = (value: number) => Number(value.toFixed(6));

describe('a run, lap by lap', () => {
  const event = {
    consumptions: [{ trackLayoutID: 'gp', fuelRequired: { PUSH: 2.5 }, SoCRequired: { PUSH: 0.08 } }],
  };

  test('carries fuel and charge on, and a value typed for the end of a lap', () => {
    const laps = [
      lap({ lapType: 'PUSH' }),
      lap({ lapType: 'PUSH', ...manual({ mFuelLapEnd: 0 }) }),
      lap({ lapType: 'PUSH' }),
      lap({ trackLayoutID: 'unknown' }),
    ];
    // Fuel goes from 10 to 7.5, then the typed 0 replaces the calculated 5 and the third lap
    // starts from it. The last layout has no consumption, so that lap takes nothing.
    const rows = calculateLapEnergyRows(event, laps, { mFuelRunStart: 10, rSOCRunStart: 0.21 });
    expect(rows.map((row) => [row.mFuelLapStartCalculated, row.mFuelLapEndCalculated])).toEqual([
      [10, 7.5],
      [7.5, 0],
      [0, -2.5],
      [-2.5, -2.5],
    ]);
    // Charge stops at 0 where fuel goes below it: 0.05 less 0.08 gives 0.
    expect(rows.map(({ rSoCLapEndCalculated }) => rounded(rSoCLapEndCalculated))).toEqual([0.13, 0.05, 0, 0]);
    expect(rows.map(({ pushLapsRemainingFuel }) => wholePushLaps(pushLapsRemainingFuel))).toEqual([
      3,
      0,
      -1,
      undefined,
    ]);
  });

  test('takes nothing for laps that nobody drove, once it is over', () => {
    const [driven, planned] = [1, 0].map((NLapRunManual) => lap({ lapType: 'PUSH', NLapRun: 1, NLapRunManual }));
    const ends = (laps: ShownLap[], isClosed = true, startTime?: string) =>
      calculateLapEnergyRows(event, laps, { mFuelRunStart: 10, startTime }, isClosed).map((row) => [
        row.mFuelLapEndCalculated,
        row.usePushLapFuel,
      ]);
    const [used, unused] = [
      [7.5, false],
      [5, false],
    ];
    const empty = { lapType: null };
    // While the run is open all three rows take fuel, and the one without a type is taken for a
    // push lap. Once closed, the first alone does, and the others carry its 7.5 on.
    expect(ends([driven, planned, empty], false)).toEqual([used, unused, [2.5, true]]);
    expect(ends([driven, planned, empty])).toEqual([used, used, used]);
    // A lap that waits for the connection was driven, though nothing but its type is known, and so were those before it.
    const entries = [{ typed: { lapType: 'PUSH' as const } }, {}];
    // The typed entry becomes lap 2 with `NLapRunManual` 2, so three laps take 7.5 of the 10 kg,
    // and the untyped row after them takes nothing.
    expect(ends(appendGhostLaps({ laps: [driven, planned], entries }))[3]).toEqual([2.5, false]);
    // Nobody has noted what it drove.
    expect(ends([planned, planned, empty], true, '2026-05-01T10:00:00Z')).toEqual([used, unused, unused]);
    expect(ends([planned, planned])).toEqual([
      [10, false],
      [10, false],
    ]);
  });

  test('an electric car has its energy and its charge, which both end at nothing', () => {
    const energy = { trackLayoutID: 'gp', energyRequired: { PUSH: 4 }, SoCRequired: { PUSH: 0.25 } };
    const laps = [lap({ lapType: 'PUSH' }), lap({ lapType: 'PUSH' }), lap({ lapType: 'PUSH' })];
    // The third lap needs 4 with 2 left, yet the energy ends at 0, not at -2.
    const rows = calculateLapEnergyRows({ consumptions: [energy] }, laps, { rEnergyRunStart: 10, rSOCRunStart: 1 });
    expect(rows.map((row) => row.rEnergyLapEndCalculated)).toEqual([6, 2, 0]);
    expect(rows.map((row) => row.pushLapsRemainingEnergy)).toEqual([1.5, 0.5, 0]);
    expect(rows.map((row) => row.pushLapsRemainingSoC)).toEqual([3, 2, 1]);
  });

  test.each([
    [2.9999999, 3],
    [1.99, 1],
    [2, 2],
    [Number.POSITIVE_INFINITY, undefined],
    [Number.NaN, undefined],
  ])('%d push laps are %s', (laps, whole) => expect(wholePushLaps(laps)).toBe(whole));

  // The run starts five minutes before the default session end. To leave the end out, pass null:
  // undefined would bring the default back.
  const flags = (laps: ShownLap[], tSessionEnd: string | null = '2026-05-01T10:05:00Z') =>
    calculateLapEnergyRows(null, laps, { startTimeManual: '2026-05-01T10:00:00Z', session: { tSessionEnd } }).map(
      (row) => [row.lapStartsAfterSessionEnd, row.lapEndsAfterSessionEnd],
    );

  test('tells which laps start and end after the session', () => {
    const typed = { tLapManual: 120 };
    expect(flags([typed, typed, typed])).toEqual([
      [false, false],
      [false, false],
      [false, true],
    ]);
    expect(flags([typed, typed, typed], null).flat()).not.toContain(true);
    // 999 stands for a time that is missing.
    expect(flags([{ tLapMax: 999 }, typed, typed]).flat()).not.toContain(true);
    // A lap out of the pits starts at the pit exit, else where the lap before it ended: its time includes the stop.
    const stop = { tLapMax: 600, tDay: '2026-05-01T10:11:00Z', lapType: 'OUT' as const };
    // Without a pit exit the lap starts at 10:02, where the one before ended; with an exit at
    // 10:09 it starts late, too.
    expect(flags([typed, stop])[1]).toEqual([false, true]);
    expect(flags([typed, { ...stop, tDayPitOut: '2026-05-01T10:09:00Z' }])[1]).toEqual([true, true]);
  });
});

test('empty rows are numbered on and stay on the layout', () => {
  const shown = (values: Partial<Parameters<typeof appendGhostLaps>[0]>) =>
    appendGhostLaps({ laps: [], entries: [{}], ...values }).map(({ _id, NLapRun }) => [_id, NLapRun]);
  expect(shown({})).toEqual([[undefined, 1]]);
  // The highest number counts, not the last, so null is passed over and the next row is 5. The
  // layout does come from the last lap, hence the consumption for 'short' below.
  const laps = [lap({ NLapRun: 4, trackLayoutID: 'gp' }), lap({ NLapRun: null, trackLayoutID: 'short' })];
  expect(shown({ laps })).toEqual([
    ['lap', 4],
    ['lap', null],
    [undefined, 5],
  ]);
  expect(shown({ laps, entries: [] })).toHaveLength(2);
  // 10 kg are four laps, of which two are driven.
  const event = { consumptions: [{ trackLayoutID: 'short', fuelRequired: { PUSH: 2.5 } }] };
  const runSheet = { mFuelRunStart: 10 };
  expect(shown({ laps, entries: [], event, runSheet, showGhostLaps: true }).slice(2)).toEqual([
    [undefined, 5],
    [undefined, 6],
  ]);
});

test('the time that is left of the session', () => {
  const laps = [{ tLapMax: 100 }, {}, { tLapManual: 90 }];
  const left = (runSheet: Parameters<typeof getSessionTimeRemaining>[0], isClosed?: boolean) =>
    [0, 1, 2, 3].map((position) => getSessionTimeRemaining(runSheet, position, isClosed));
  // 1800 s less 100, then 1 for the lap without a time, 90, and 1 for the row after the laps.
  expect(left({ tSessionRemainingStartRun: 1800, laps })).toEqual([1_700_000, 1_699_000, 1_609_000, 1_608_000]);
  const session = { tSessionEnd: '2026-05-01T10:05:00Z' };
  const timed = [{ tDay: '2026-05-01T10:04:00Z' }, {}, { tDay: '2026-05-01T10:06:00Z' }];
  expect(left({ session, laps: timed })).toEqual([60_000, undefined, -60_000, undefined]);

  // The lap out of the pits holds the stop before the start, and the timing has missed the second one.
  const run = { tSessionRemainingStartRun: 1800, startTimeLTS: '2026-05-01T10:02:20Z' };
  const driven = [{ ...timed[0], tLapMax: 160 }, { tLapMax: 999 }, { ...timed[2], tLapMax: 999 }];
  // From the start to 10:04:00 are 100 s, not the 160 of the lap time. The third lap ends 220 s
  // after the start, which covers the missed time of the second.
  expect(left({ ...run, laps: driven })).toEqual([1_700_000, 1_699_000, 1_580_000, 1_579_000]);
  // The car has gone out again before the last two.
  const planned = { NLapRunManual: 0, tLapManual: 95 };
  // 100 s and two planned laps of 95 make 290; once the run is closed, the planned ones drop out
  // and 100 remain.
  expect(left({ ...run, laps: [driven[0], planned, planned] })[2]).toBe(1_510_000);
  expect(left({ ...run, laps: [driven[0], planned, planned] }, true)[2]).toBe(1_700_000);
});

test('a lap that is only planned shows no time of its own', () => {
  // It takes the 0 in `NLapRunManual` to make a typed time a planned one; without that field it
  // counts as the lap's own.
  const laps = [{ tLapManual: 100, NLapRunManual: 0 }, { tLapManual: 100, NLapRunManual: 1 }, { tLapManual: 100 }, {}];
  expect(laps.map(isPlannedTime)).toEqual([true, false, false, false]);
  expect(isPlannedTime({ tLapMax: 99, tLapManual: 100, NLapRunManual: 0 })).toBe(false);
});
