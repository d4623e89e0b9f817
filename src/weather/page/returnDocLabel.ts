import type { WeatherForWeatherPageVarsForSelector } from '../../api/generated/types.ts';

export type ListedWeather = WeatherForWeatherPageVarsForSelector;

/** When a document was made, on this machine's clock and without its seconds; what follows them may be "PM". */
export const returnDocLabel = ({ time }: Pick<ListedWeather, 'time'>) =>
  time ? new Date(time).toLocaleString().replace(/^([^:]*:\d+):\d+/, '$1') : 'NoTimestamp';
