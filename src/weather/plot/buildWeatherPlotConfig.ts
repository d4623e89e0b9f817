import type { ConstantLine, PlotConfig } from '../../domain/plot/plot-config.ts';

const threeHours = 3 * 3_600_000;
const day = 24 * 3_600_000;

/** Where the marks are further apart, several show the same hour of other days. A longer text would stand aslant. */
const tickformatstops = [
  { dtickrange: [null, threeHours], value: '%H:%M' },
  { dtickrange: [threeHours + 1, day - 1], value: '%a %H:%M' },
  { dtickrange: [day, null], value: '%d.%m.' },
];

/** What all plots of one view have in common */
export const buildWeatherPlotConfig = (sessionRanges: readonly ConstantLine[], timeZone: string): PlotConfig => ({
  constantLines: sessionRanges,
  xAxis: { label: `Time (${timeZone})`, tickformatstops },
  // The same for all: one looks for the same time in the plot above. On the right there is room for half of a day with its
  // time: with less, the plot library would draw all twice whenever a zoom brings it to the edge.
  margin: { l: 76, r: 32, t: 12, b: 44 },
});
