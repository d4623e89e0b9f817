/*
 * Turns a plot's settings and the loaded data into what is drawn. `plotOf` sends the simulation
 * time base to `buildSimTimeBasePlotData` and everything else to `compileData`, and gives both
 * answers the same shape. The helpers beside it look at settings before drawing: whether they are
 * usable at all, which formulas they need and which fields they read.
 */
import type { GetCalculationsForLapKpiQuery } from '../../api/generated/types.ts';
import { isLapMean } from '../../domain/plot/channels.ts';
import { type ColoringMethod, compileData } from '../../domain/plot/compileData.ts';
import type { PreparedRun } from '../../domain/plot/loaded-runs.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import type { PointMemory } from '../../domain/plot/points.ts';
import type { SetupReaders } from '../../domain/setup-values.ts';
import type { LoadedSimResult } from '../data/overview-data.ts';
import { buildSimTimeBasePlotData } from './buildSimTimeBasePlotData.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

/** No settings, or those of a whole layout that ended up in a plot */
export const isBadConfig = (config: object | null | undefined) =>
  !config || Object.keys(config).length === 0 || 'model' in config;

/** Formulas take their time, so only those are calculated that the plot asks for. */
export function usedCalculations(
  answer: GetCalculationsForLapKpiQuery | undefined,
  { customFilters, markerSizeConfig, xChannel, yChannel }: Partial<PlotTabConfig>,
  pageFilters: readonly { filterName: string }[],
): GetCalculationsForLapKpiQuery | undefined {
  // Collects every channel name that the plot refers to: axes, marker size, and filters of the
  // page and of the plot. Filters count even while switched off. Unset channels add undefined,
  // which matches no calculation.
  const names = new Set([
    xChannel?.name,
    markerSizeConfig?.referenceChannel,
    ...(yChannel ?? []).map(({ name }) => name),
    ...[...pageFilters, ...(customFilters ?? [])].map(({ filterName }) => filterName),
  ]);
  // Channels name a formula by its parameter behind a prefix: parameter `a` is kept if
  // `calculations.a` is in the set.
  const items = answer?.calculations?.items?.filter((one) => names.has(`calculations.${one?.parameter}`));
  // No match gives undefined, the same as an answer that has not arrived, so callers have one
  // empty case to handle.
  return items?.length ? ({ calculations: { items } } as GetCalculationsForLapKpiQuery) : undefined;
}

/** The values that a plot of runs reads, as the comparison of setups names them */
export const readFields = ({ xChannel, yChannel = [] }: Partial<PlotTabConfig>) => ({
  fields: [{ elements: [xChannel, ...yChannel].map((channel) => ({ field: channel?.name ?? '' })) }],
});

/**
 * `runLabels` is matched to `simResults` by position on the simulation time base, so both need the
 * same order. `runs` must already be filtered and hold their calculated values.
 */
type Source = {
  runs: readonly PreparedRun[];
  simResults: readonly LoadedSimResult[];
  runLabels: readonly string[];
  config: PlotTabConfig & { showSessionsInPlot?: boolean };
  coloringMethod?: ColoringMethod;
  isDarkMode: boolean;
  timeZone: string;
  memory: PointMemory;
  setupReaders?: SetupReaders;
};

/**
 * `isFilteredOut` tells a plot emptied by its filters from one without data. It stays unset for
 * simulation results, which have no laps to filter.
 */
type DrawnPlot = { plotData: object[]; annotations?: object[]; config: PlotConfig; isFilteredOut?: boolean };

/** Whether a plot of laps is empty only since its filters leave none. */
const isFilteredOut = (runs: readonly PreparedRun[], { timeBase, yChannel }: PlotTabConfig) =>
  (timeBase === 'Lap' || yChannel.every(({ name }) => isLapMean(name))) &&
  runs.some(({ preFilterLapCount }) => preFilterLapCount > 0) &&
  runs.every(({ runSheet }) => runSheet.laps.length === 0);

/** What `TracePlot` draws for a plot's settings. */
export function plotOf({ config, runs, ...source }: Source): DrawnPlot {
  // Simulation plots leave here, without using the runs, the memory or the setup readers.
  if (config.timeBase === 'Sim') {
    return { plotData: buildSimTimeBasePlotData(source.simResults, source.runLabels, config), config };
  }
  const { constantLines, plotData, sessionAnnotations } = compileData({
    sourceDataWithFilteredLapsAndCalcData: runs,
    config,
    lapColoringMethod: source.coloringMethod,
    isDarkMode: source.isDarkMode,
    userTimeZoneSetting: source.timeZone,
    memory: source.memory,
    setupReaders: source.setupReaders,
  });
  // The lines from the settings come first, then those that `compileData` worked out. They go into
  // a new array and a copied config, so drawing again does not pile them up in the stored
  // settings.
  const lines = [...(config.constantLines ?? []), ...constantLines];
  // Runs that had 12 laps before filtering and have none now count as filtered out, provided no
  // trace was drawn. One lap left in any run is enough to make it false.
  return {
    plotData,
    annotations: sessionAnnotations,
    config: { ...config, constantLines: lines },
    isFilteredOut: plotData.length === 0 && isFilteredOut(runs, config),
  };
}
