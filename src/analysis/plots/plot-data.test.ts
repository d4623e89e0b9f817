/*
 * Tests the steps between page data and a drawn plot, each by a direct call on small hand-made
 * records: which runs are plotted, which x axis applies, which formulas are needed, and how
 * simulation samples become traces. The records hold only the fields that the functions read,
 * which is why they are cast to the full types.
 */
import { expect, test } from 'vitest';
import type { LoadedSimResult, OverviewData } from '../data/overview-data.ts';
import { buildSimTimeBasePlotData } from './buildSimTimeBasePlotData.ts';
import { configWithGlobalOrLocalXAxis } from './configWithGlobalOrLocalXAxis.ts';
import { usedCalculations } from './plot-data.ts';
import { plottedRuns } from './plot-source.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

/**
 * The name doubles as id, and `more` adds settings such as gain or marker.
 */
const channel = (name: string, more = {}) => ({ id: name, name, ...more });
const config = (more: Partial<PlotTabConfig>): PlotTabConfig => ({ xChannel: { name: 'x' }, yChannel: [], ...more });

test('ticked and selected runs are plotted, the compared one only while comparing', () => {
  const run = (_id: string) => [_id, { runSheet: { _id } }];
  const data = {
    loadedRunSheets: Object.fromEntries(['a', 'b', 'c', 'd'].map(run)),
    selectedRuns: [
      { label: '', value: 'd' },
      { label: '', value: 'missing' },
    ],
    primarySelection: { runSheetID: 'b' },
    secondarySelection: { runSheetID: 'a' },
  } as unknown as OverviewData;
  // Run `c` is loaded but neither ticked nor selected, and `missing` is ticked but not loaded, so
  // neither may appear. Only `secondarySelectionOn` changes between the two calls.
  const shown = (secondarySelectionOn: boolean) =>
    plottedRuns({ ...data, secondarySelectionOn }).map(({ runSheet }) => runSheet._id);
  expect(shown(false)).toEqual(['b', 'd']);
  // Run `a` comes first as in `loadedRunSheets`, not last as the one added by comparing.
  expect(shown(true)).toEqual(['a', 'b', 'd']);
});

test('the x axis of the page takes the place of "global" alone', () => {
  const globalXAxis = { name: 'NLapRun', gain: 2, offset: 1, type: 'DATA' } as const;
  const own = config({});
  // `toBe` demands the same object, not an equal copy: settings with an x channel of their own
  // pass through untouched.
  expect(configWithGlobalOrLocalXAxis({ config: own, globalXAxis })).toBe(own);
  const global = config({ xChannel: { name: 'global', label: 'Lap' }, xAxisType: 'TIME' });
  // Name, gain, offset and axis type come from the page, while the plot's own label stays.
  expect(configWithGlobalOrLocalXAxis({ config: global, globalXAxis })).toMatchObject({
    xChannel: { name: 'NLapRun', gain: 2, offset: 1, label: 'Lap' },
    xAxisType: 'DATA',
  });
  // The settings passed in must still say `global`, or the plot would stop following the page
  // after its first drawing.
  expect(global.xChannel.name).toBe('global');
});

test('only those formulas are calculated that a plot shows or filters by', () => {
  const calculation = (parameter: string) => ({ parameter, functionString: '' });
  const answer = { calculations: { items: ['a', 'b', 'c'].map(calculation) } } as never;
  const plot = config({ yChannel: [channel('calculations.a')] });
  // `a` is plotted, `c` is used by a filter of the page, and `b` by neither, so `b` drops out.
  const used = usedCalculations(answer, plot, [{ filterName: 'calculations.c' }]);
  expect(used?.calculations?.items?.map((one) => one?.parameter)).toEqual(['a', 'c']);
  // With nothing in use the answer is undefined, not an empty list.
  expect(usedCalculations(answer, config({}), [])).toBeUndefined();
});

test('samples of simulations are scaled, with gaps where one is missing', () => {
  const data = [
    { channelName: 'vCar', channelValue: [10.123, 20] },
    { channelName: 'hRide', channelValue: [null, 0.05] },
  ];
  const result = (_id: string, simType: string) => ({ _id, simType, data, color: '#111111' }) as LoadedSimResult;
  const plot = config({
    dataScope: 'DEVELOPMENT',
    xChannel: { name: 'vCar', gain: 3.6 },
    yChannel: [channel('hRide', { gain: 1000, markerSymbol: 'none' }), channel('missing')],
  });
  // The second result has another type than `dataScope` and gives no trace, and neither does the y
  // channel that the data lacks.
  const results = [result('1', 'DEVELOPMENT'), result('2', 'KNC')];
  // 10.123 × 3.6 = 36.4428 is rounded to 36.44, and 0.05 × 1000 gives 50. The null sample becomes
  // NaN and keeps its place, so each y still belongs to its x.
  expect(buildSimTimeBasePlotData(results, ['FP1 - Run 3', ''], plot)).toMatchObject([
    { name: 'hRide :: FP1 - Run 3 :: 1', mode: 'lines', x: [36.44, 72], y: [Number.NaN, 50], marker: { size: 5 } },
  ]);
  // Without values for x there is nothing to draw against, so the result is skipped as a whole.
  expect(buildSimTimeBasePlotData(results, [], { ...plot, xChannel: { name: 'none' } })).toEqual([]);
});
