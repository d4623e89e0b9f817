/*
 * Builds everything that the plots of one view share: the trace sets of the documents, the markers
 * of the run sheets and the range of time. The range over all sets goes to useLinkedRange, which
 * decides between it and a zoom. Each step is memoised on the values it depends on, so a change of
 * theme rebuilds the markers but not the sets of the documents.
 */
import { useMemo } from 'react';
import { useThemeContext } from '../../frame/base/theme.tsx';
import type { XRange } from '../../ui/domain/TracePlot.tsx';
import { type RunSheetWeather, runSheetMarkers } from './run-sheet-markers.ts';
import { useLinkedRange } from './useLinkedRange.ts';
import type { WeatherDocument } from './weather-documents.ts';
import { type WeatherTraceOptions, type WeatherTraceSet, weatherTraceSets } from './weather-traces.ts';

type Given = WeatherTraceOptions & {
  autoUpdate: boolean;
  weatherItems: readonly WeatherDocument[];
  runSheets?: readonly RunSheetWeather[];
};

/**
 * One constant array: a new one as the default would rebuild the markers on each render.
 */
const none: readonly RunSheetWeather[] = [];

/** What the plots of one view draw, and the range of time that they share */
export function useWeatherPlotTraces({ autoUpdate, runSheets = none, weatherItems, ...options }: Given) {
  const { isDarkMode } = useThemeContext();
  // The rest object is new on each render, so the memos depend on its single values instead.
  const { endTime, gapTimeMinutes, resetDays, startTime, timeZone, units } = options;
  const weatherDataArray = useMemo(
    () => weatherTraceSets(weatherItems, { endTime, gapTimeMinutes, resetDays, startTime, timeZone, units }),
    [weatherItems, endTime, gapTimeMinutes, resetDays, startTime, timeZone, units],
  );
  const runSheetData = useMemo(
    () => runSheetMarkers(runSheets, { timeZone, units, isDarkMode }, weatherItems),
    [runSheets, timeZone, units, isDarkMode, weatherItems],
  );
  const whole = useMemo(() => rangeOf([...weatherDataArray, runSheetData]), [weatherDataArray, runSheetData]);
  // The content names the documents by their IDs and the run sheets by their number, so a new
  // reading in a known document doesn't count as new content.
  const { handleUpdate, x0, x1 } = useLinkedRange({
    autoUpdate,
    whole,
    content: JSON.stringify([weatherItems.map(({ _id }) => _id), runSheets.length]),
    axis: JSON.stringify([timeZone, resetDays, startTime, endTime]),
  });
  return { weatherDataArray, runSheetData, timeZone, x0, x1, handleUpdate };
}

/** The first and the last place of all points; those of a set go with the time. Wall-clock texts sort as times do. */
function rangeOf(sets: readonly Pick<WeatherTraceSet, 'x'>[]): XRange | undefined {
  const ends = sets.flatMap(({ x }) => (x.length ? [x[0], x[x.length - 1]] : [])).sort();
  const [first] = ends;
  const last = ends[ends.length - 1];
  // Without points, or with all of them at one time, there is no range to show.
  return first < last ? [first, last] : undefined;
}
