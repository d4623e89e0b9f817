/*
 * Checks the whole way from loaded runs to plotted traces: `run` builds the records, `compile`
 * prepares them and hands them to `compileData`, and the tests look at the resulting values, names
 * and session marks. A few tests call the preparation alone, to see which laps remain and what
 * formulas yield. The records are small and regular, so that expected numbers can be worked out by
 * hand. Warnings are replaced by a silent spy for each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { runSheetName } from '../names.ts';
import { type ColoringMethod, compileData } from './compileData.ts';
import type { LoadedRun } from './loaded-runs.ts';
import type { PlotDataConfig } from './plot-config.ts';
import { prepareCompileDataData } from './prepareCompileDataData.ts';

/**
 * Paris is two hours ahead of UTC in June, so 09:00Z is expected as 11:00 at the track.
 */
const paris = { track: { timeZone: 'Europe/Paris' } };
const session = (id: string, from: string, to: string) => ({
  _id: id,
  shortName: id,
  event: paris,
  tSessionStart: `2024-06-15T${from}:00Z`,
  tSessionEnd: `2024-06-15T${to}:00Z`,
});
/**
 * The four hours between the end of A and the start of B are what the shifted time axis has to
 * close.
 */
const sessions = { A: session('A', '09:00', '10:00'), B: session('B', '14:00', '15:00') };

/** One lap for each time; each lap is ten minutes after the last. */
function run(car: string, number: number, times: (number | null)[], of: 'A' | 'B' = 'A', more = {}): LoadedRun {
  // Laps count from the start of the session, whatever the number of the run, so two runs in one
  // session overlap in time. Only their start times differ, by a second for each number. NRun is
  // ten more than NRunTiming, which lets a test tell which of the two is shown.
  const start = Date.parse(sessions[of].tSessionStart);
  return {
    color: `#00000${number}`,
    NRunConsecutive: number,
    runSheet: {
      _id: `${car}-${number}`,
      contestantID: car,
      contestant: { startNumber: car },
      sessionID: of,
      session: sessions[of],
      NRunTiming: number,
      NRun: number + 10,
      startTime: new Date(start + number * 1000).toISOString(),
      laps: times.map((tLapMax, index) => ({
        tLapMax,
        NLapRun: index + 1,
        lapKPI: { vCar: { MeanNan: 10 * index } },
        tDay: new Date(start + index * 600_000).toISOString(),
        ...more,
      })),
    },
  };
}

/**
 * The same options go to both steps, so a filter, a time zone or formulas can't differ between
 * preparing and plotting. Without a config, lap times are drawn over the consecutive lap number.
 */
const compile = (sourceData: LoadedRun[], config: Partial<PlotDataConfig>, options: object = {}) =>
  compileData({
    sourceDataWithFilteredLapsAndCalcData: prepareCompileDataData({ sourceData, ...options }),
    config: { timeBase: 'Lap', xChannel: { name: 'NLapConsecutive' }, yChannel: [{ name: 'tLapMax' }], ...config },
    ...options,
  });
const xOf = (result: ReturnType<typeof compile>) => result.plotData.map((trace) => trace.x);

// Keeps expected warnings out of the output and lets a test count them.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

test('laps go on through the runs of a car, those left out counted too', () => {
  const runs = [run('7', 1, [90, 91, 92]), run('7', 2, [93, 94]), run('8', 1, [95])];
  const customLapFilter = [{ enabled: true, filterName: 'NLapRun', operator: '>=', filterInput: 2 }];
  // The first run of car 7 takes the numbers 1 to 3 and the second 4 and 5. The filter removes the
  // first lap of each run but not its number, and car 8 has no lap left and so no trace.
  expect(xOf(compile(runs, {}, { customLapFilter }))).toEqual([[2, 3], [5]]);
});

test('second runs of all cars start side by side', () => {
  const runs = [run('7', 1, Array(12).fill(90)), run('8', 1, Array(9).fill(90)), run('7', 2, [91]), run('8', 2, [92])];
  // The first two traces are the first runs, of 12 and 9 laps. Both second runs are expected at
  // 12, although car 8 has driven less.
  expect(xOf(compile(runs, { xChannel: { name: 'NLapReset' } })).slice(2)).toEqual([[12], [12]]);
});

test('sessions move together, on the clock of the track', () => {
  const runs = [run('7', 1, [90, 91]), run('7', 2, [92], 'B')];
  const config = { xAxisType: 'TIME', showSessionsInPlot: true };
  const day = '2024-06-15T';
  const shifted = compile(runs, { ...config, xChannel: { name: 'tDaySessionShift' } });
  // Session A ends at 12:00 on the track's clock, and B follows a quarter of an hour later, at
  // 12:15 instead of 16:00.
  expect(xOf(shifted)).toEqual([[`${day}11:00:00.000`, `${day}11:10:00.000`], [`${day}12:15:00.000`]]);
  expect(shifted.sessionAnnotations.map(({ x, text }) => [x, text])).toEqual([
    [`${day}11:00:00.000`, 'A'],
    [`${day}12:15:00.000`, 'B'],
  ]);
  const plain = compile(runs, { ...config, xChannel: { name: 'tDay' } }, { userTimeZoneSetting: 'UTC' });
  expect(plain.constantLines[1]).toMatchObject({ id: 'B', value: [`${day}14:00:00.000`, `${day}15:00:00.000`] });
  // With tDayReset all laps lie on one fixed day and keep their time of day. Bands of sessions
  // would have no place there, so none are expected.
  const reset = compile(runs, { ...config, xChannel: { name: 'tDayReset' } });
  expect(xOf(reset)[1]).toEqual(['2015-11-21T16:00:00.000']);
  expect(reset.constantLines).toEqual([]);
});

test('in the night when clocks go back, a session has one clock', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  // The clocks in Paris go back at 01:00Z, in the middle of this session. Converted one by one,
  // the laps at 00:50Z and 01:10Z would read 02:50 and 02:10, the later one first.
  const night = { ...session('N', '', ''), tSessionStart: '2026-10-25T00:30Z', tSessionEnd: '2026-10-25T02:00Z' };
  const { runSheet, ...rest } = run('7', 1, [90, 91]);
  const laps = ['00:50', '01:10'].map((time) => ({ tLapMax: 90, tDay: `2026-10-25T${time}Z` }));
  const runs = prepareCompileDataData({ sourceData: [{ ...rest, runSheet: { ...runSheet, session: night, laps } }] });
  // Shared by both calls, so that points remembered under one clock would show up wrongly under
  // the other.
  const memory = new WeakMap();
  const shownAt = (now: string) => {
    vi.setSystemTime(now);
    const config = {
      timeBase: 'Lap',
      xAxisType: 'TIME',
      xChannel: { name: 'tDay' },
      yChannel: [{ name: 'tLapMax' }],
    } as const;
    const { plotData } = compileData({ sourceDataWithFilteredLapsAndCalcData: runs, config, memory });
    return plotData[0].x.map((time) => `${time}`.slice(11, 16));
  };
  // During the session both laps are read with summer time, and weeks later both with winter time;
  // in either case they stay twenty minutes apart.
  expect(shownAt('2026-10-25T00:55Z')).toEqual(['02:50', '03:10']);
  expect(shownAt('2026-12-01T00:00Z')).toEqual(['01:50', '02:10']);
  // Restoring the mocks after each test doesn't bring back the real clock.
  vi.useRealTimers();
});

test('a trace for each run, each car in a session, or each car', () => {
  const runs = [run('7', 1, [90, null, 92, null]), run('7', 2, [93]), run('7', 3, [94], 'B')];
  const traces = (lapColoringMethod: ColoringMethod) =>
    compile(runs, {}, { lapColoringMethod }).plotData.map(({ marker, name, y }) => [name, marker.color, y]);
  expect(traces('RAINBOW')).toEqual([
    // a lap without a time breaks the line, at the end it is left out
    ['7 - A - 1 - tLapMax', '#000001', [90, null, 92]],
    ['7 - A - 2 - tLapMax', '#000002', [93]],
    ['7 - B - 3 - tLapMax', '#000003', [94]],
  ]);
  // Within the joined trace the last gap of run 1 stays, because a value of run 2 follows it. The
  // name is that of run 2, the last one shown.
  expect(traces('SESSION').map(([name, , y]) => [name, y])).toEqual([
    ['7 - A - 2 - tLapMax', [90, null, 92, null, 93]],
    ['7 - B - 3 - tLapMax', [94]],
  ]);
  expect(traces('CONTESTANT')).toEqual([['#7 - tLapMax', '#000003', [90, null, 92, null, 93, null, 94]]]);
  // A method that the types don't know has to fail loudly instead of joining traces in some way.
  expect(() => traces('TYRE' as never)).toThrow('got: TYRE');
});

test('laps are left out by type and by their values', () => {
  const shown = (options: object, more = {}) =>
    prepareCompileDataData({ sourceData: [run('7', 1, [90, 91, 92], 'A', more)], ...options })[0].runSheet.laps.length;
  const filter = (operator: string, filterInput: number, filterName = 'tLapMax') => ({
    customLapFilter: [{ enabled: true, filterName, operator, filterInput }],
  });
  // The laps carry no type and are expected to count as PUSH.
  expect([shown({ lapTypesToInclude: ['PUSH'] }), shown({ lapTypesToInclude: ['IN'] })]).toEqual([3, 0]);
  // An operator that isn't known leaves all three laps in.
  expect(['>=', '<=', '==', '!=', '~'].map((operator) => shown(filter(operator, 91)))).toEqual([2, 2, 1, 2, 3]);
  // Timed by hand, and not at all
  expect([
    shown(filter('<=', 95), { tLapMax: 999, tLapManual: 94 }),
    shown(filter('>=', 95), { tLapMax: 999 }),
  ]).toEqual([3, 0]);
  // Only planned
  expect(shown({}, { tLapMax: null, tDay: null, tLapManual: 94, NLapRunManual: 0 })).toBe(0);
  // The hour of the day: the second lap ends at 9:10, which is 11:10 at the track.
  const early = filter('<=', 9.5, 'tDay');
  expect([shown(early), shown({ ...early, userTimeZoneSetting: 'UTC' })]).toEqual([0, 3]);
  // The laps are at 11.0, 11.17 and 11.33 hours, so two pass. A lap that lacks the value fails
  // even "!=".
  expect([shown(filter('>=', 11.1, 'tDay')), shown(filter('!=', 1, 'none'))]).toEqual([2, 0]);
  const calculationData = {
    calculations: { items: [{ parameter: 'twice', functionString: 'return lap.tLapMax * 2' }] },
  };
  // The formula gives 180, 182 and 184; filters can use it only because formulas are worked out
  // before laps are left out.
  expect(shown({ ...filter('>=', 182, 'calculations.twice'), calculationData })).toBe(2);
});

test('a formula gets the lap time that plots show, and is a gap without one', () => {
  const items = [{ parameter: 'pace', functionString: 'return lap.tLapMax + lap.fuel' }];
  const options = { calculationData: { calculations: { items } } };
  // Null counts as 0 in a sum, so the formula gives the lap time itself. For the lap without a
  // time it would come to 0, where a gap is expected.
  const source = run('7', 1, [90, 999, null, 92], 'A', { fuel: null });
  Object.assign(source.runSheet?.laps?.[1] ?? {}, { tLapManual: 91 });
  const { plotData } = compile([source], { yChannel: [{ name: 'calculations.pace' }] }, options);
  expect(plotData.map(({ y }) => y)).toEqual([[90, 91, null, 92]]);
});

test('two events beside each other have places and names of their own', () => {
  const of = (event: string) => {
    const one = run('7', 1, [90]);
    const session = { ...sessions.A, _id: event, event: { ...paris, _id: event, name: event } };
    return { ...one, runSheet: { ...one.runSheet, sessionID: event, session } };
  };
  // Car, run number and short name of the session are equal; only the ids and the events' names
  // tell the two apart.
  const runs = [of('Monza'), of('Spa')];
  const byRun = { timeBase: 'Run', xChannel: { name: 'RunName' }, yChannel: [{ name: 'NRun' }] } as const;
  expect(xOf(compile(runs, byRun))).toEqual([['Monza A - Run 1', 'Spa A - Run 1']]);
  expect(compile(runs, {}).plotData.map(({ name }) => name)).toEqual([
    ...['7 - Monza A - 1 - tLapMax', '7 - Spa A - 1 - tLapMax'],
  ]);
});

test('formulas may call the lap by its name or setup', () => {
  const items = [
    { parameter: 'old', functionString: 'return setup.tLapMax * 2' },
    { parameter: 'new', functionString: 'return lap.tLapMax + runsheet.NRunTiming' },
    { parameter: 'wrong', functionString: 'return driver.name' },
  ];
  const calculationData = { calculations: { items } };
  const [prepared] = prepareCompileDataData({ sourceData: [run('7', 1, [90, 91])], calculationData });
  expect(prepared.runSheet.laps.map((lap) => lap.calculations)).toEqual([
    { old: 180, new: 91 },
    { old: 182, new: 92 },
  ]);
  // The formula fails in both laps but is reported once.
  expect(console.warn).toHaveBeenCalledOnce();
  const result = compile(
    [run('7', 1, [90])],
    { yChannel: [{ name: 'calculations.new', gain: 2, offset: 0.12345 }] },
    { calculationData },
  );
  // 91 * 2 + 0.12345 is 182.12345, rounded to the usual three decimals.
  expect(result.plotData[0].y).toEqual([182.123]);
});

test('one point a run', () => {
  const runs = [run('7', 1, [90, 91, 92]), run('7', 2, [93])];
  const config = { timeBase: 'Run', xChannel: { name: 'RunName' } } as const;
  const yChannel = ['lapKPI.vCar.MeanNan', 'lapKPI.vCar', 'runSheet.NRun', 'NRun'].map((name) => ({ name }));
  const { plotData } = compile(runs, { ...config, yChannel });
  // The means of the laps 0, 10 and 20 give 10. `lapKPI.vCar` is no number and gets no trace, and
  // a bare NRun is read from the run sheet.
  expect(plotData.map(({ name, x, y }) => [name, x, y])).toEqual([
    ['#7 - lapKPI.vCar.MeanNan', ['A - Run 1', 'A - Run 2'], [10, 0]],
    ['#7 - runSheet.NRun', ['A - Run 1', 'A - Run 2'], [11, 12]],
    ['#7 - NRun', ['A - Run 1', 'A - Run 2'], [11, 12]],
  ]);
  const sideways = compile(runs, {
    timeBase: 'Run',
    xChannel: { name: 'runSheet.NRun' },
    yChannel: [{ name: 'NRun' }],
  });
  expect(xOf(sideways)).toEqual([[11, 12]]);
});

test('markers by the value of another channel', () => {
  const data = [
    { value: 92, markerSize: 20 },
    { value: 91, markerSize: 5 },
  ];
  const markerSizeConfig = { referenceChannel: 'tLapMax', data };
  const { plotData } = compile([run('7', 1, [90, 91, 92])], { markerSizeConfig });
  // The thresholds are given out of order. The lap of 90 gets the size of 91, the lap of 91 that
  // of 92, and 92 has none above it and keeps the default of 10.
  expect(plotData[0].marker.size).toEqual([5, 20, 10]);
});

test('the name of a run in lists', () => {
  expect(runSheetName(run('7', 1, []).runSheet ?? {})).toBe('#7 - A Run 1 (11)');
});
