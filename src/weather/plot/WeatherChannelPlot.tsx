/*
 * Draws one channel as a legend above a plot. The traces come from the sets of the weather
 * documents and of the run sheets; the legend lists them all, and the plot gets those that are not
 * hidden. The range comes in through the props and a zoom goes out through onUpdate, so the owner
 * can share one range between several plots.
 */
import { useMemo, useState } from 'react';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import type { XRange } from '../../ui/domain/TracePlot.tsx';
import { lookOf, WeatherLegend } from './WeatherLegend.tsx';
import {
  lineStyles,
  type WeatherChannel,
  WeatherChannels,
  type WeatherTraceKey,
  weatherTraces,
} from './weather-channels.ts';
import type { WeatherTraceSet } from './weather-traces.ts';

type WeatherChannelPlotProps = {
  channel: WeatherChannel;
  /** What it has in common with the other plots of its view */
  plotConfig: PlotConfig;
  weatherDataArray: readonly WeatherTraceSet[];
  runSheetData: WeatherTraceSet;
  x0?: string | number;
  x1?: string | number;
  onUpdate: (range: XRange | undefined) => void;
};

/** Several traces of a plot can't all go by the name of their document. */
const wordsFor = (key: WeatherTraceKey, { length }: readonly WeatherTraceKey[]) =>
  length > 1 ? (weatherTraces[key].words ?? weatherTraces[key].marker) : undefined;

const isNumber = (value: number) => !Number.isNaN(value);

/** The traces of one group of channels */
export function WeatherChannelPlot({
  channel,
  onUpdate,
  plotConfig,
  runSheetData,
  weatherDataArray,
  ...range
}: WeatherChannelPlotProps) {
  const { label, traces: keys } = WeatherChannels[channel];
  // The documents come first, then the run sheets. Within each the order goes key by key: with two
  // documents, TAir of both stands before TTrack of both. The place of a key picks its line style,
  // so the same quantity looks alike in each document.
  const traces = useMemo(
    () =>
      [weatherDataArray, [runSheetData]]
        .flatMap((sets) =>
          keys.flatMap((key, place) => sets.map(({ traceOf }) => traceOf(key, wordsFor(key, keys), lineStyles[place]))),
        )
        // What a station doesn't measure would only stand in the legend.
        .filter(({ y }) => y.some(isNumber)),
    [weatherDataArray, runSheetData, keys],
  );
  // Holds looks rather than places in the list, so a trace stays hidden when new readings rebuild
  // the traces. Traces of the same look hide together.
  const [hidden, setHidden] = useState<readonly string[]>([]);
  const plotData = useMemo(() => traces.filter((trace) => !hidden.includes(lookOf(trace))), [traces, hidden]);
  const config = useMemo((): PlotConfig => ({ ...plotConfig, yAxis: { label } }), [plotConfig, label]);
  return (
    <div className="flex size-full flex-col">
      <WeatherLegend traces={traces} hidden={hidden} setHidden={setHidden} />
      <div className="min-h-0 flex-1">
        <LazyTracePlot
          {...range}
          plotData={plotData}
          config={config}
          onZoom={onUpdate}
          noDataMessage={traces.length ? 'All traces are hidden' : `${label}: not measured`}
        />
      </div>
    </div>
  );
}
