import { present } from '../../domain/guards.ts';
import { convertUtcToLocalTime } from '../../domain/zones.ts';
import type { ListedWeather } from './returnDocLabel.ts';

/** From the start of the first event to the end of the last one, as wall-clock texts up to the minute */
export function eventRange(documents: readonly ListedWeather[], timeZone: string): [string, string] | undefined {
  const events = documents.flatMap(({ events }) => present(events));
  const timesOf = (name: 'tEventStart' | 'tEventEnd') => events.flatMap((event) => event[name] || []).sort();
  const start = timesOf('tEventStart')[0];
  const end = timesOf('tEventEnd').at(-1);
  const textOf = (time: string) => convertUtcToLocalTime(time, timeZone).slice(0, 16);
  return start && end ? [textOf(start), textOf(end)] : undefined;
}
