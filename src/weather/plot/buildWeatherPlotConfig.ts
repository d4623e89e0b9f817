import type { ConstantLine, PlotConfig } from '../../domain/plot/plot-config.ts';

const threeHours = 3 * 3_600_000;

/** Where the marks are further apart, several show the same hour of other days. */
const tickformatstops = [
  { dtickrange: [null, threeHours], value: '%H:%M' },
  { dtickrange: [threeHours + 1, null], value: '%d.%m. %H:%M' },
];

/** What all plots of one view have in common */
export const buildWeatherPlotConfig = (sessionRanges: readonly ConstantLine[], timeZone: string): PlotConfig => ({
  constantLines: sessionRanges,
  xAxis: { label: `Time (${timeZone})`, tickformatstops },
  // The same for all: one looks for the same time in the plot above.
  margin: { l: 76, r: 18, t: 10, b: 44 },
});
