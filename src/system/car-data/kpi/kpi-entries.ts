import { plainText } from '../../../domain/numbers.ts';
import { typedFactor } from '../channel-map/parameter-map.ts';
import { EMPTY } from '../editor/config-record.ts';

export const scopes = ['Run', 'Stint', 'Lap'];

export const statistics = [
  ...['Min', 'Max', 'Mean', 'Start', 'End', 'Diff', 'Integral', 'Mean0', 'MeanNan'],
  ...['Range', 'StdDev', 'StdDev0', 'StdDevNan', 'Median', 'Median0', 'MedianNan'],
];

const nameOf = (entry: string) => entry.split('.')[0];

/** The KPIs of a list of "vCar.Run.Max", by name, each with its "Run.Max" in one text. */
export function kpiRows(entries: readonly string[]): [name: string, ticked: string][] {
  const rows = new Map<string, string[]>();
  for (const entry of entries) {
    const name = nameOf(entry);
    rows.set(name, [...(rows.get(name) ?? []), entry.slice(name.length + 1)]);
  }
  return [...rows]
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([name, ticked]) => [name, ticked.join(' ')] as [string, string]);
}

export const withKpi = (entries: readonly string[], name: string) =>
  !name || entries.some((entry) => nameOf(entry) === name) ? [...entries] : [...entries, `${name}.${EMPTY}`];

export const withoutKpi = (entries: readonly string[], name: string) =>
  entries.filter((entry) => !entry.startsWith(`${name}.`));

export const toggled = (entries: readonly string[], entry: string) =>
  entries.includes(entry) ? entries.filter((one) => one !== entry) : [...entries, entry];

/** One side of a condition as the agent reads it: a number has a decimal point. */
export function operandOf(typed: string): string {
  const number = typedFactor(typed, Number.NaN);
  return Number.isNaN(number) ? typed.trim() : plainText(number);
}
