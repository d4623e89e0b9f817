/*
 * Turns simulation results into traces, one for each y channel of each result whose type matches
 * the plot's `dataScope`. Scaled values are remembered for each source array and scale, so drawing
 * again with other colours or line styles reuses them.
 */
import { onceFor } from '../../domain/onceFor.ts';
import type { PlotChannel } from '../../domain/plot/plot-config.ts';
import { effectiveSimResultColor } from '../data/colouring.ts';
import type { LoadedSimResult } from '../data/overview-data.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';
import { scaleChannelValue } from './scaleChannelValue.ts';

/** The values of each channel as plots have shown them, by their scale: another eye or colour changes none of them. */
const scaledValues = onceFor((_values: object) => new Map<string, number[]>());

function valuesOf({ data }: LoadedSimResult, channel: PlotChannel) {
  const values = data?.find((one) => one?.channelName === channel.name)?.channelValue;
  if (!values) return undefined;
  // Channels with the same source and scale share one array, so callers must not change what they
  // get.
  const known = scaledValues(values);
  // Unset parts leave their place empty: a gain of 3.6 alone gives `3.6,,`, which differs from an
  // offset of 3.6, `,3.6,`.
  const scale = [channel.gain, channel.offset, channel.decimals].join();
  const scaled = known.get(scale) ?? values.map(scaleChannelValue(channel));
  known.set(scale, scaled);
  return scaled;
}

/** Channels of simulation results, sample by sample. The labels of their runs tell them apart. */
export function buildSimTimeBasePlotData(
  results: readonly LoadedSimResult[],
  runLabels: readonly string[],
  { dataScope, xChannel, yChannel }: PlotTabConfig,
) {
  // `index` counts all results, including those skipped below, so `runLabels` must have the same
  // order and length as `results`.
  return results.flatMap((result, index) => {
    const x = result.simType === dataScope && valuesOf(result, xChannel);
    if (!x) return [];
    return yChannel.flatMap((channel) => {
      const { decimals, lineStyle, markerSymbol, mode, name } = channel;
      const y = valuesOf(result, channel);
      if (!y) return [];
      // The hover text shows two decimal places where a channel sets none.
      const places = [xChannel.decimals ?? 2, decimals ?? 2];
      return {
        name: `${name} :: ${runLabels[index]} :: ${result._id}`,
        x,
        y,
        mode: mode ?? (markerSymbol === 'none' ? 'lines' : 'lines+markers'),
        line: { dash: lineStyle ?? 'solid' },
        marker: { color: effectiveSimResultColor(result), symbol: markerSymbol ?? 'circle', size: 5 },
        hovertemplate: `${name}: (%{x:.${places[0]}f},%{y:.${places[1]}f})<extra></extra>`,
      };
    });
  });
}
