/*
 * Draws the tread depth over the tyre's width, one line for each handling with at least one
 * measured depth. The handlings become traces in the chosen unit, and the config sets the
 * direction of the width. Traces and config are memoized apart, so turning the direction leaves
 * the traces alone.
 */
import { useMemo } from 'react';
import { dateClockText } from '../../domain/clock-text.ts';
import { notNullish } from '../../domain/guards.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { wearMarkerNames } from '../wear-markers.ts';
import { hasWear, type TyreHandling, timeOrNow } from './handlings.ts';

import { depthIn, type WearUnit, wearUnits } from './wear-units.tsx';

interface TyreWearPlotProps {
  /** Oldest first. */
  handlings: readonly TyreHandling[];
  lengthUnit: WearUnit;
  wearLR?: boolean;
  noDataMessage?: string;
}

/**
 * Markers are numbered from 1 on the axis, while the stored list counts from 0.
 */
const places = wearMarkerNames.map((_, index) => index + 1);

/** One line over the tyre's width for each time that it was measured. */
export const wearTraces = (handlings: readonly TyreHandling[], unit: WearUnit, locale: string) =>
  handlings.filter(hasWear).map(({ handledAt, wearMeasurements }) => ({
    type: 'scatter',
    mode: 'lines+markers',
    name: dateClockText(timeOrNow(handledAt), { locale }),
    x: places,
    y: places.map((_, index) => {
      // The stored list may end early: [0.003] in thou gives 118 and four nulls, so each depth
      // keeps its marker. A depth of 0 is a measurement and is drawn.
      const depth = wearMeasurements?.[index];
      return notNullish(depth) ? depthIn(depth, unit) : null;
    }),
  }));

/**
 * The range leaves 0.2 beside markers 1 and 5. Swapping min and max turns the axis round without
 * touching the traces.
 */
const plotConfig = (unit: WearUnit, wearLR: boolean): PlotConfig => ({
  options: { showDataInLegend: true, isLegendBelow: true },
  xAxis: { title: 'Wear Marker', type: 'linear', dtick: 1, tickformat: 'd' },
  // The other way round, the outer shoulder of a right-hand tyre stands at the right.
  xScale: { method: 'MANUAL', min: wearLR ? 0.8 : 5.2, max: wearLR ? 5.2 : 0.8 },
  yAxis: { title: `Tyre Wear [${wearUnits[unit]}]` },
});

export function TyreWearPlot({
  handlings,
  lengthUnit,
  wearLR = true,
  noDataMessage = 'No tyre wear measured yet.',
}: TyreWearPlotProps) {
  const clock = useClock();
  const traces = useMemo(() => wearTraces(handlings, lengthUnit, clock.locale), [handlings, lengthUnit, clock]);
  const config = useMemo(() => plotConfig(lengthUnit, wearLR), [lengthUnit, wearLR]);
  // Has to come after the hooks, which React needs to run in the same order on every render.
  if (!traces.length) return <NoData text={noDataMessage} />;
  return <LazyTracePlot plotData={traces} config={config} />;
}

/** It needs nothing of the plot's large code. */
export const NoData = ({ text }: { text: string }) => (
  <p className="flex size-full items-center justify-center text-muted italic">{text}</p>
);
