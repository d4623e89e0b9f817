import { buildSimTimeBasePlotData } from '../../analysis/plots/buildSimTimeBasePlotData.ts';
import type { PlotTabConfig } from '../../analysis/plots/plot-tab-config.ts';
import type { DrawnResult } from './drawn-results.ts';

/** Channels of simulation results, sample by sample. Each trace is named after its channel, its setup and its result. */
export const buildSimulationPlotTraces = (config: PlotTabConfig, results: readonly DrawnResult[]) =>
  buildSimTimeBasePlotData(
    results,
    results.map(({ carSetupID }) => carSetupID ?? ''),
    config,
  );
