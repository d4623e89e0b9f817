import { notNullish } from '../../domain/guards.ts';
import type { AxisScale, PlotAxis, PlotConfig } from '../../domain/plot/plot-config.ts';
import { plotLayout } from '../plot-theme.ts';
import { constantLineShapes, type Trace } from './constant-line-shapes.ts';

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

function firstOf(values: ArrayLike<unknown> = []) {
  for (let at = 0; at < Math.min(values.length, 100); at++) if (notNullish(values[at])) return values[at];
}

/** Else the plot library looks through all values at each drawing to find out. */
function typeOf(axis: 'x' | 'y', traces: readonly Trace[]) {
  const values = traces.map((trace) => firstOf(trace[axis])).filter(notNullish);
  if (values.length === 0) return {};
  if (values.every(isTime)) return { type: 'date' };
  return values.every((value) => typeof value === 'number') ? { type: 'linear' } : {};
}

/** What labels and titles need: with less, the plot library makes room for them by drawing everything twice. */
const marginFor = ({ xAxis, yAxis }: PlotConfig) => ({
  l: yAxis?.title || yAxis?.label ? 64 : 52,
  b: xAxis?.title || xAxis?.label ? 48 : 36,
  t: 14,
  // Half of the last time of day
  r: 18,
});

/** The legend lies over the traces without a ground of its own. */
const halo = (color: string) => Array(4).fill(`0 0 3px ${color}`).join(', ');

const below = {
  orientation: 'h',
  x: 0.5,
  xanchor: 'center',
  y: 0,
  yref: 'container',
  yanchor: 'bottom',
  tracegroupgap: 0,
};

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
  const onLeft = plotData.filter(({ yaxis }) => yaxis !== 'y2');
  const { shapes, ...open } = constantLineShapes(constantLines ?? [], plotData);
  const format = isTime(plotData.find((trace) => trace.x?.length)?.x?.[0]) ? { tickformat: '%H:%M' } : {};
  return {
    ...theme,
    margin: margin ?? marginFor(config),
    hovermode: options?.showAllToolTips ? 'x' : 'closest',
    showlegend: !!options?.showDataInLegend,
    legend: {
      ...theme.legend,
      font: { shadow: halo(isDarkMode ? 'black' : 'white') },
      ...(options?.isLegendBelow && below),
    },
    xaxis: axis(theme.xaxis, xAxis, { ...typeOf('x', plotData), ...format, ...open.xRange, ...xRange }),
    yaxis: axis(theme.yaxis, yAxis, { ...typeOf('y', onLeft), ...open.yRange, ...rangeOf(yScale) }),
    // With ticks of its own: at those of the other axis stand odd figures.
    ...(yAxis2 && {
      yaxis2: axis(theme.yaxis, yAxis2, { overlaying: 'y', side: 'right', tickmode: 'auto', ...rangeOf(yScale) }),
    }),
    shapes,
    annotations: annotations ?? [],
    // New laps must not undo what a person has zoomed into, unless the axis shows something else. An explicit range needs
    // no word here: a new one wins anyway, and leaves the other axis alone.
    uirevision: JSON.stringify([xAxis?.title ?? xAxis?.label, yAxis?.title ?? yAxis?.label, format, xScale, yScale]),
  };
}
