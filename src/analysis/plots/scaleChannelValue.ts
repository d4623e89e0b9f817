import { roundDecimal } from '../../domain/numbers.ts';
import type { PlotChannel } from '../../domain/plot/plot-config.ts';

/** A sample of a simulation as a plot shows it. A missing one is not-a-number, which leaves a gap. */
export const scaleChannelValue =
  ({ decimals, gain, offset }: PlotChannel) =>
  (value: number | null | undefined) =>
    value === null || value === undefined
      ? Number.NaN
      : roundDecimal(value * (gain ?? 1) + (offset ?? 0), decimals ?? 2);
