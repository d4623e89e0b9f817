export const AxisScalingOptions = { FULL: 'FULL', MANUAL: 'MANUAL' } as const;
export type AxisScalingOptions = keyof typeof AxisScalingOptions;

export const plotLineStyles = ['solid', 'dot', 'dash', 'longdash', 'dashdot', 'longdashdot'] as const;
export type PlotLineStyle = (typeof plotLineStyles)[number];

export const plotLineModes = ['lines', 'markers', 'lines+markers', 'none'] as const;
export type PlotLineMode = (typeof plotLineModes)[number];

export const plotMarkerSymbols = ['none', 'circle', 'square', 'diamond', 'triangle-up', 'cross', 'x', 'star'] as const;
export type PlotMarkerSymbol = (typeof plotMarkerSymbols)[number];

/** Lap fields by which a person can leave laps out of a plot */
export const CUSTOM_FILTER_NAME_OPTIONS = ['tDay', 'tLapMax', 'NLapRun', 'NLapSession'] as const;

export const availablePlotTimeBase = {
  Run: 'Run KPI / Setup Data / Sim KPI',
  Lap: 'Lap KPI Plot',
  Sim: 'Simulation Plot',
} as const;
export type PlotTimeBase = keyof typeof availablePlotTimeBase;

export type PlotValue = number | string;

export type ConstantLine = {
  id?: string;
  color?: string;
  value?: readonly (PlotValue | Date | null | undefined)[] | null;
  /** X: upright, at an x value. Y, and without one: lying, at a y value. */
  orientation?: 'X' | 'Y' | null;
  /** LOWER fills everything below the value, UPPER everything above it. */
  limit?: 'LINE' | 'RANGE' | 'LOWER' | 'UPPER' | null;
  lineStyle?: PlotLineStyle | null;
  lineWidth?: number | null;
};

export type PlotAnnotation = {
  x?: PlotValue;
  y?: PlotValue;
  text: string;
  font?: { color?: string };
  showarrow?: boolean;
  /** "paper" for a fraction of the plot's height */
  yref?: string;
  xanchor?: 'left' | 'center' | 'right';
  yanchor?: 'top' | 'middle' | 'bottom';
};

export type AxisScale = { method?: AxisScalingOptions | null; min?: number | null; max?: number | null };
/** Title and whatever else the plot library's axes understand */
export type PlotAxis = { title?: unknown; label?: string; [property: string]: unknown };

/** How a plot is drawn */
export type PlotConfig = {
  constantLines?: readonly ConstantLine[] | null;
  xScale?: AxisScale | null;
  yScale?: AxisScale | null;
  /** The legend lies over the traces, unless they fill the plot and the margin has room for it. */
  options?: { showAllToolTips?: boolean; showDataInLegend?: boolean; isLegendBelow?: boolean } | null;
  margin?: { l?: number; b?: number; t?: number; r?: number } | null;
  xAxis?: PlotAxis | null;
  yAxis?: PlotAxis | null;
  yAxis2?: PlotAxis | null;
};

export type PlotChannel = {
  /** A path to the value, or a special x axis such as NLapConsecutive */
  name: string;
  label?: string | null;
  gain?: number | null;
  offset?: number | null;
  decimals?: number | null;
  lineStyle?: PlotLineStyle | null;
  markerSymbol?: PlotMarkerSymbol | null;
  mode?: PlotLineMode | null;
};

/** What a plot shows */
export type PlotDataConfig = {
  timeBase?: PlotTimeBase | null;
  xChannel: PlotChannel;
  /** TIME, DATA, or another kind of the caller's */
  xAxisType?: string | null;
  yChannel: readonly PlotChannel[];
  markerSizeConfig?: {
    referenceChannel?: string | null;
    data?: readonly { value: number; markerSize?: number | null }[] | null;
  } | null;
  showSessionsInPlot?: boolean | null;
};

export type CustomLapFilter = {
  enabled?: boolean | null;
  filterName: string;
  operator: '>=' | '<=' | '==' | '!=' | (string & {});
  filterInput: number;
};
