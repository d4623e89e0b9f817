import type { WeatherForWeatherPageVarsForSelector } from '../../api/generated/types.ts';
import { isKnownZone } from '../../domain/zones.ts';

export type ListedWeather = WeatherForWeatherPageVarsForSelector;

/** When a document was made, on the clock of the plots and without its seconds; what follows them may be "PM". */
export function returnDocLabel({ time }: Pick<ListedWeather, 'time'>, zone: string) {
  if (!time) return 'NoTimestamp';
  const timeZone = isKnownZone(zone) ? zone : undefined;
  return new Date(time).toLocaleString(undefined, { timeZone }).replace(/^([^:]*:\d+):\d+/, '$1');
}
