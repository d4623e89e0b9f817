/*
 * Draws the tabs of a chosen layout one after the other. kpiPage flattens the layout with tabsOf,
 * loads the runs once for all plots and hands each tab to its panel in bopPanels or to drawn.
 * drawn prepares the runs by the settings of its tab and notes in isPlotted whether a plot came of
 * it, which decides about the legend at the end.
 */
import { uniqBy } from 'es-toolkit';
import type { LoadedRunSheet } from '../../../src/analysis/data/overview-data.ts';
import { configWithGlobalOrLocalXAxis } from '../../../src/analysis/plots/configWithGlobalOrLocalXAxis.ts';
import { isBadConfig, plotOf, readFields, usedCalculations } from '../../../src/analysis/plots/plot-data.ts';
import type { PlotTabConfig } from '../../../src/analysis/plots/plot-tab-config.ts';
import { runPreparer } from '../../../src/domain/plot/prepareCompileDataData.ts';
import type { Fields } from '../../store.ts';
import { ask } from '../ask.ts';
import { breathe } from '../breathe.ts';
import { loadRuns } from '../loadRuns.ts';
import type { Content } from '../markup.ts';
import { legend } from '../plots.ts';
import { readSetups } from '../readSetups.ts';
import type { Report } from '../report.ts';
import { block, empty } from '../table.ts';
import { bopPanels } from './bop-panels.ts';

interface Tab {
  name: string;
  component: string;
  config: Fields;
}

/** The tabs of a workspace in their order, those of the layouts within it among them. */
export function tabsOf(node: Fields | null | undefined): Tab[] {
  if (!node) return [];
  // Whatever is not a tab only holds others, so its children take its place in their order.
  if (node.type !== 'tab') return (node.children ?? []).flatMap(tabsOf);
  const { name, component, config = {} } = node;
  // A layout within a tab is replaced by its own tabs, and its name is lost: A, a layout with B
  // and C, then D gives A, B, C, D.
  return component === 'subLayout' ? tabsOf(config.model?.layout) : [{ name, component, config }];
}

const timeOfDay = { name: 'tDay', gain: 1, offset: 0, type: 'TIME' as const };

/** The colours that the lines of all plots have. */
const carsOf = (runs: readonly LoadedRunSheet[]) =>
  uniqBy(runs, ({ runSheet }) => runSheet.contestantID).map(({ color, runSheet }) => ({
    name: `Car ${runSheet.contestant?.startNumber ?? ''}`,
    marker: { color },
  }));

/** The plots and tables of the chosen layout, with the runs of the event or those that were picked. */
export async function kpiPage(report: Report): Promise<Content[]> {
  const { context, runs, config, plot } = report;
  const { layout, onlyLapTypes, onlyRunSheetIds, showSessionLines } = config.pageConfigs.kpi;
  // Tabs of other kinds are dropped here, which lets the loop below take whatever has no panel for
  // a plot.
  const tabs = tabsOf(layout?.model.layout as Fields).filter(
    ({ component }) => component === 'newPlot' || bopPanels[component],
  );
  // Leaves before the runs and calculations are asked for, as nothing would use them.
  if (!tabs.length) return [];

  // An empty choice means all runs of the report, not none.
  const loaded = await loadRuns(report, onlyRunSheetIds?.length ? onlyRunSheetIds : runs.map(({ _id }) => _id));
  const calculations = await ask(context, 'GetCalculationsForLapKPI', {});

  // Set by drawn, so it may be read only after the loop over the tabs has ended.
  let isPlotted = false;
  async function drawn(tabConfig: Fields): Promise<Content> {
    if (isBadConfig(tabConfig)) return empty;
    const own = configWithGlobalOrLocalXAxis({ config: tabConfig as PlotTabConfig, globalXAxis: timeOfDay });
    const settings = { ...own, showSessionsInPlot: !!showSessionLines };
    const prepare = runPreparer({
      lapTypesToInclude: onlyLapTypes,
      customLapFilter: settings.customFilters,
      calculationData: usedCalculations(calculations, settings, []),
    });
    // Setups are read only for plots with one run as their base; the others do without them.
    const setupReaders =
      settings.timeBase === 'Run' ? await readSetups(report, readFields(settings), loaded) : undefined;
    const { plotData, ...rest } = plotOf({
      config: settings,
      runs: prepare(loaded),
      setupReaders,
      simResults: [],
      runLabels: [],
      coloringMethod: 'CONTESTANT',
      isDarkMode: false,
      timeZone: 'TRACK',
      memory: new WeakMap(),
    });
    await breathe();
    // Returns before isPlotted is set, so a layout whose plots are all empty gets no legend.
    if (!plotData.length) return empty;
    isPlotted = true;
    return plot({ plotData, ...rest });
  }
  const blocks: Content[] = [];
  // A panel returns a promise, which is never null or undefined, so drawn is called only for
  // components without a panel. Each block is awaited before the next begins, which keeps the
  // order of the tabs.
  for (const { name, component, config } of tabs)
    blocks.push(block(name, await (bopPanels[component]?.(report, config) ?? drawn(config))));
  // The legend stands first although it is decided last. Without a plot the entry is false, which
  // shows as nothing.
  return [isPlotted && legend(carsOf(loaded)), ...blocks];
}
