import type { AxisScale, ConstantLine, PlotAxis, PlotConfig } from '../../domain/plot/plot-config.ts';
import { plotLayout } from '../plot-theme.ts';

type Trace = { readonly x?: ArrayLike<unknown>; readonly y?: ArrayLike<unknown>; readonly mode?: string };

/** A line or a filled range over the whole height (X) or width (Y) of the plot, below its traces. */
function shape({ color, limit, lineStyle, lineWidth, orientation, value }: ConstantLine) {
  const isLine = limit === 'LINE';
  const from = value[0];
  const to = isLine ? value[0] : value[1];
  const place =
    orientation === 'X'
      ? { xref: 'x', yref: 'paper', x0: from, x1: to, y0: 0, y1: 1 }
      : { xref: 'paper', yref: 'y', x0: 0, x1: 1, y0: from, y1: to };
  return isLine
    ? { type: 'line', layer: 'below', ...place, line: { color, dash: lineStyle || 'solid', width: lineWidth || 2 } }
    : { type: 'rect', layer: 'below', ...place, fillcolor: color, opacity: 0.5, line: { width: 0 } };
}

const rangeOf = (scale: AxisScale | null | undefined) =>
  scale?.method === 'MANUAL' ? { range: [scale.min ?? null, scale.max ?? null], autorange: false } : {};

type ThemeAxis = ReturnType<typeof plotLayout>['xaxis'];

function axis(theme: ThemeAxis, config: PlotAxis | null | undefined, defaults: object) {
  const { label, title = label, ...given } = config ?? {};
  const isText = typeof title === 'string' || typeof title === 'number';
  const text = isText ? { text: String(title) } : (title as object | undefined);
  return { ...theme, ...defaults, ...given, title: { ...theme.title, ...text } };
}

/** A format for times makes the plot library print other numbers in full length. */
const isTime = (value: unknown) =>
  value instanceof Date || /^\d{4}-\d\d-\d\d/.test(typeof value === 'string' ? value : '');

/** What labels and titles need: with less, the plot library makes room for them by drawing everything twice. */
const marginFor = ({ xAxis, yAxis }: PlotConfig) => ({
  l: yAxis?.title || yAxis?.label ? 60 : 50,
  b: xAxis?.title || xAxis?.label ? 46 : 32,
  t: 14,
  r: 10,
});

/** The legend lies over the traces without a ground of its own. */
const halo = (color: string) => Array(4).fill(`0 0 3px ${color}`).join(', ');

type LayoutOptions = {
  config: PlotConfig;
  annotations?: readonly object[];
  plotData: readonly Trace[];
  isDarkMode: boolean;
  x0?: number | string | Date | null;
  x1?: number | string | Date | null;
};

export function tracePlotLayout({ annotations, config, isDarkMode, plotData, x0, x1 }: LayoutOptions) {
  const { constantLines, margin, options, xAxis, xScale, yAxis, yAxis2, yScale } = config;
  const theme = plotLayout(isDarkMode);
  const xRange = x0 && x1 ? { range: [x0, x1], autorange: false } : rangeOf(xScale);
  const format = isTime(plotData.find((trace) => trace.x?.length)?.x?.[0]) ? { tickformat: '%H:%M' } : {};
  return {
    ...theme,
    margin: margin ?? marginFor(config),
    hovermode: options?.showAllToolTips ? 'x' : 'closest',
    showlegend: !!options?.showDataInLegend,
    legend: { ...theme.legend, font: { shadow: halo(isDarkMode ? 'black' : 'white') } },
    xaxis: axis(theme.xaxis, xAxis, { ...format, ...xRange }),
    yaxis: axis(theme.yaxis, yAxis, rangeOf(yScale)),
    ...(yAxis2 && { yaxis2: axis(theme.yaxis, yAxis2, { overlaying: 'y', side: 'right', ...rangeOf(yScale) }) }),
    shapes: (constantLines ?? []).map(shape),
    annotations: annotations ?? [],
    // New laps must not undo what a person has zoomed into, unless the axis shows something else.
    uirevision: JSON.stringify([xAxis?.title ?? xAxis?.label, yAxis?.title ?? yAxis?.label, format, xRange, yScale]),
  };
}

/** Drawing a marker takes twenty times as long as its piece of the line. */
const markerLimit = 20_000;

export function drawableTraces(plotData: readonly Trace[]): object[] {
  const markers = plotData.reduce((sum, { mode, y }) => sum + (mode === 'lines' ? 0 : (y?.length ?? 0)), 0);
  return plotData.map((trace) =>
    markers > markerLimit && trace.mode === 'lines+markers' ? { ...trace, mode: 'lines' } : trace,
  );
}
