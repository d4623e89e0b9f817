import { notNullish } from '../guards.ts';
import { lapReader } from '../lap-values.ts';
import { parseNumericValue, roundDecimal } from '../numbers.ts';
import { readFieldValue, type SetupReaders } from '../setup-values.ts';
import { isOfRun } from './channels.ts';
import type { PreparedLap, PreparedRun } from './loaded-runs.ts';
import type { PlotChannel } from './plot-config.ts';

type Value = number | undefined;

const scaled = ({ decimals, gain, offset }: PlotChannel) => {
  const places = decimals ?? 3;
  return (value: number) => roundDecimal(value * (gain ?? 1) + (offset ?? 0), places);
};

/** A channel's value in a lap; what is there but no number, is not-a-number. */
export function lapValueReader(channel: PlotChannel): (lap: PreparedLap) => Value {
  const read = lapReader(channel.name);
  const scale = scaled(channel);
  return (lap) => {
    const value = read(lap);
    if (!notNullish(value)) return undefined;
    return typeof value === 'number' ? scale(value) : Number.NaN;
  };
}

/** A channel's value in a run, read as in the comparison of setups. */
export function runValueReader(channel: PlotChannel, readers: SetupReaders): (run: PreparedRun) => Value {
  // Older settings name values of the run sheet without saying so.
  const key = isOfRun(channel.name) ? channel.name : `runSheet.${channel.name}`;
  const scale = scaled(channel);
  return (run) => {
    const { number, value } = readFieldValue(key, run, readers);
    const read = number ?? parseNumericValue(value);
    return Number.isFinite(read) ? scale(read) : undefined;
  };
}

/** The mean of those that are numbers */
export function meanOf(values: readonly Value[], decimals = 3): Value {
  const numbers = values.filter((value): value is number => Number.isFinite(value));
  return numbers.length > 0
    ? roundDecimal(numbers.reduce((sum, value) => sum + value, 0) / numbers.length, decimals)
    : undefined;
}
