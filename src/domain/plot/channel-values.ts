import { notNullish } from '../guards.ts';
import { roundDecimal } from '../numbers.ts';
import { pathReader } from '../paths.ts';
import { firstLapTime } from '../time.ts';
import type { PreparedLap } from './loaded-runs.ts';
import type { PlotChannel } from './plot-config.ts';

type Value = number | undefined;

const scaled = ({ decimals, gain, offset }: PlotChannel) => {
  const places = decimals ?? 3;
  return (value: number) => roundDecimal(value * (gain ?? 1) + (offset ?? 0), places);
};

/** A channel's value in a lap; what is there but no number, is not-a-number. */
export function lapValueReader(channel: PlotChannel): (lap: PreparedLap) => Value {
  const read = pathReader(channel.name);
  const scale = scaled(channel);
  const isLapTime = channel.name === 'tLapMax';
  return (lap) => {
    const value = isLapTime ? firstLapTime(lap.tLapMax, lap.tLapManual) : read(lap);
    if (!notNullish(value)) return undefined;
    return typeof value === 'number' ? scale(value) : Number.NaN;
  };
}

/** The value at a path of a run. */
export function runValueReader(channel: PlotChannel, path = channel.name): (record: unknown) => Value {
  const read = pathReader(path);
  const scale = scaled(channel);
  return (record) => {
    const value = read(record);
    return typeof value === 'number' ? scale(value) : undefined;
  };
}

/** The mean of those that are numbers */
export function meanOf(values: readonly Value[], decimals = 3): Value {
  const numbers = values.filter((value): value is number => Number.isFinite(value));
  return numbers.length > 0
    ? roundDecimal(numbers.reduce((sum, value) => sum + value, 0) / numbers.length, decimals)
    : undefined;
}
