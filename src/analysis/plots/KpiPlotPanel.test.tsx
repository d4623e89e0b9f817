/*
 * Renders the plot panel on a small store with Plotly mocked, and reads from the mock what was
 * drawn and how often. Tests change the store or the tab's visibility through drawn, which waits
 * for the drawing queue before it counts. The store is shared and not reset, so runs pushed by one
 * test are still there in the next.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { createStore } from 'zustand';
import { drawInTurn } from '../../ui/domain/drawInTurn.ts';
import { TabIsShownContext, TabNodeContext } from '../../workspace/TabNodeContext.ts';
import { KpiOverviewContext } from '../data/contexts.tsx';
import { initialOverview, type LoadedRunSheet, type OverviewData } from '../data/overview-data.ts';
import { KpiPlotPanel } from './KpiPlotPanel.tsx';

vi.mock('../../frame/base/dashboardDatabase.ts', () => ({}));
vi.mock('../../frame/base/theme.tsx', () => ({ useThemeContext: () => ({ isDarkMode: false }) }));
/**
 * vi.mock calls are moved above the imports, so the spy that a factory uses has to be hoisted as
 * well.
 */
const draw = vi.hoisted(() => vi.fn((_place: HTMLElement, _traces: { y: number[] }[]) => Promise.resolve()));
vi.mock('plotly.js-basic-dist-min', () => ({ default: { react: draw, purge() {} } }));

/**
 * Laps are numbered from 1: run('a', [90, 91]) has lap 1 with 90 and lap 2 with 91.
 */
const run = (_id: string, times: number[]) =>
  ({
    runSheet: { _id, NRunTiming: 1, laps: times.map((tLapMax, at) => ({ tLapMax, NLapRun: at + 1 })) },
  }) as unknown as LoadedRunSheet;

const channel = { id: 'y', name: 'tLapMax' };
const config = { timeBase: 'Lap', xAxisType: 'DATA', xChannel: { name: 'NLapRun' }, yChannel: [channel] };
const tab = (settings: unknown) => ({ node: { getConfig: () => settings } }) as never;

/**
 * Both runs are loaded but just 'a' is selected, which lets a test change a run that the plot
 * doesn't show.
 */
const store = createStore<OverviewData>(() => ({
  ...initialOverview,
  selectedRuns: [{ label: '', value: 'a' }],
  loadedRunSheets: { a: run('a', [90, 91]), b: run('b', [80]) },
}));
/**
 * Queries are disabled, so the panel renders without any request.
 */
const plot = (isShown: boolean, settings: unknown = config) => (
  <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { enabled: false } } })}>
    <KpiOverviewContext value={store}>
      <TabIsShownContext value={isShown}>
        <TabNodeContext value={tab(settings)}>
          <KpiPlotPanel />
        </TabNodeContext>
      </TabIsShownContext>
    </KpiOverviewContext>
  </QueryClientProvider>
);

/**
 * Builds a new run object even for the same times, so a plot that compared objects alone would
 * draw again.
 */
const push = (id: string, times: number[]) =>
  store.setState(({ loadedRunSheets }) => ({ loadedRunSheets: { ...loadedRunSheets, [id]: run(id, times) } }));
/** Lap times of each drawing since the last time. */
async function drawn(change: () => void) {
  draw.mockClear();
  await act(async () => change());
  // A drawing waits for its turn, and this one comes after it.
  await new Promise<void>((resolve) => drawInTurn({}, resolve));
  // The nesting is drawings, traces, values: [[[90, 91, 92]]] is one drawing with one trace of
  // three laps, and [] is no drawing.
  return draw.mock.calls.map(([, traces]) => traces.map(({ y }) => y));
}

test('a plot draws when what it shows has changed, and somebody sees it', async () => {
  const page = render(plot(true));
  await expect.poll(() => draw).toHaveBeenCalledOnce();
  expect(draw.mock.calls[0][1]).toMatchObject([{ y: [90, 91] }]);
  // Run 'b' isn't selected, so its new lap draws nothing.
  expect(await drawn(() => push('b', [80, 81]))).toEqual([]);
  // The run has changed, but not its lap times.
  expect(await drawn(() => push('a', [90, 91]))).toEqual([]);
  expect(await drawn(() => push('a', [90, 91, 92]))).toEqual([[[90, 91, 92]]]);
  // While the tab is hidden a change draws nothing; once shown again, the plot draws a single
  // time, with the latest laps.
  page.rerender(plot(false));
  expect(await drawn(() => push('a', [93]))).toEqual([]);
  expect(await drawn(() => page.rerender(plot(true)))).toEqual([[[93]]]);
});

// No lap of the run comes near the 200 that the filter asks for, so the plot is left without any.
test('a plot whose filters leave no lap says so', () => {
  const slow = { id: 'f', enabled: true, filterName: 'tLapMax', operator: '>=', filterInput: 200 };
  render(plot(true, { ...config, customFilters: [slow] }));
  expect(screen.getByText(/The filters leave no lap/)).toBeTruthy();
});

// The first two are turned down by the check in the panel itself. The third passes it, and the
// other text shows that the failure came later, when the plot was calculated.
test.each([
  [{}, 'Error. Please check your config.'],
  [{ model: {}, ...config }, 'Error. Please check your config.'],
  [{ timeBase: 'Lap' }, 'Error setting the plot data. Please check the config.'],
])('settings that say no plot are told: %o', (settings, text) => {
  render(plot(true, settings));
  expect(screen.getByText(text)).toBeTruthy();
});
