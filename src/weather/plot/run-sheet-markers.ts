/*
 * Turns the weather noted on run sheets into a trace set of markers, so that a plot can treat it
 * like the set of a weather document. The places on the time axis are worked out once, and each
 * trace reads its own values for them.
 */
import type { GetRunSheetWeatherForWeatherPageQuery } from '../../api/generated/types.ts';
import { sortByStartTime } from '../../domain/sorting.ts';
import type { WeatherPlotUnits } from './plot-units.ts';
import { plotClock } from './plotClock.ts';
import { traceValue } from './trace-values.ts';
import { weatherTraces } from './weather-channels.ts';
import type { WeatherDocument } from './weather-documents.ts';
import type { WeatherTraceSet } from './weather-traces.ts';

export type RunSheetWeather = NonNullable<
  NonNullable<NonNullable<GetRunSheetWeatherForWeatherPageQuery['runSheets']>['items']>[number]
>;

type Options = { timeZone: string; units: WeatherPlotUnits; isDarkMode: boolean };

/** What the run sheets have noted of the weather, at their start, on the clock of the plot with these documents */
export function runSheetMarkers(
  runSheets: readonly RunSheetWeather[],
  { isDarkMode, timeZone, units }: Options,
  documents: readonly WeatherDocument[] = [],
): WeatherTraceSet {
  // Without a start time there is no place on the axis. The order matters to whoever takes the
  // first and last x as the ends of the set; filter has made a new array, so sorting leaves the
  // given one alone.
  const begun = runSheets.filter(({ startTime }) => !!startTime).sort(sortByStartTime());
  const clockOf = plotClock(documents, timeZone);
  const x = begun.map(({ startTime }) => clockOf(startTime));
  const marker = { color: isDarkMode ? '#999999' : '#222222' };
  return {
    x,
    traceOf: (key) => {
      const read = traceValue(key, units);
      // A run sheet without weather keeps its place as not-a-number, so that x and y stay equally
      // long.
      const y = begun.map(({ weather }) => (weather ? read(weather) : Number.NaN));
      return { name: weatherTraces[key].marker, x, y, z: [], marker, mode: 'markers' };
    },
  };
}
