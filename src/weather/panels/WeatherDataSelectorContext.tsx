/*
 * Holds the weather state that the panels of a dashboard share, and reads only what an open panel
 * needs. Panels report themselves through openPlot and openSelector; these counts decide whether
 * the document list and the readings are requested. The stored settings are narrowed to the
 * documents of the current event, and from them come the ids to read, the run sheets, the session
 * ranges and the units. Everything is then published as one view, from which a panel picks single
 * values with a selector.
 */
import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { useOverviewDataByIntention } from '../../analysis/useOverviewDataByIntention.ts';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { useGetWeatherForWeatherPageWeatherSelectorQuery } from '../../api/generated/operations/GetWeatherForWeatherPageWeatherSelector.ts';
import type { GetWeatherForWeatherPageWeatherSelectorQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import type { ConstantLine } from '../../domain/plot/plot-config.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { useThemeContext } from '../../frame/base/theme.tsx';
import { type Clock, useClock } from '../../ui/domain/useClock.ts';
import { useFollowedWeather, useRemovedWeather } from '../data/useFollowedWeather.ts';
import { useRunSheetWeather } from '../data/useRunSheetWeather.ts';
import { useWeatherDocuments } from '../data/useWeatherDocuments.ts';
import { type ListedWeather, returnDocLabel } from '../page/returnDocLabel.ts';
import { type WeatherPlotUnits, weatherPlotUnitsFor } from '../plot/plot-units.ts';
import type { RunSheetWeather } from '../plot/run-sheet-markers.ts';
import type { WeatherDocument } from '../plot/weather-documents.ts';
import { weatherSessionRanges } from '../plot/weather-sessions.ts';
import { weatherTimeZone } from '../plot/weatherTimeZone.ts';
import { useKeptSettings } from './useKeptSettings.ts';
import { type WeatherDataSelectorSettings, weatherDataSelectorDefaults } from './weather-settings.ts';

interface WeatherData {
  /** Of the chosen documents only those of the event */
  settings: WeatherDataSelectorSettings;
  setSettings: (settings: WeatherDataSelectorSettings) => void;
  weatherOptions: readonly { value: string; label: string }[];
  /**
   * Undefined rather than an empty array when no document has been read, so a panel can test it
   * directly.
   */
  weatherItems: readonly WeatherDocument[] | undefined;
  runSheets: readonly RunSheetWeather[] | undefined;
  constantLines: readonly ConstantLine[];
  plotUnits: WeatherPlotUnits;
  timeZone: string;
  eventID: string | null | undefined;
  /**
   * Also true as long as there are no stored settings.
   */
  isLoading: boolean;
  isError: boolean;
  /** Called by each plot, which gives back what ends it: without one the readings needn't be here. */
  openPlot: () => () => void;
  /** The same for a list of the event's documents. */
  openSelector: () => () => void;
}

/** Tells whether something is open, and the function by which it says so and gives back what ends it. */
function useIsOpen(): [boolean, () => () => void] {
  // A count and not a flag, because several panels can be open at once: with two plots it is 2,
  // and closing one leaves 1, which is still open.
  const [count, setCount] = useState(0);
  // The updates work from the previous count, so the callback needs no dependencies and keeps its
  // identity. Panels have it as an effect dependency; if it changed with the count, each opening
  // would run their effects again and change the count once more.
  const open = useCallback(() => {
    setCount((count) => count + 1);
    return () => setCount((count) => count - 1);
  }, []);
  return [count > 0, open];
}

/**
 * One empty array for all lists, whatever their element type. Its fixed identity keeps hooks and
 * memos that take it from seeing a change on each render.
 */
const none: never[] = [];

const { LiveProvider, useLive } = createLive<WeatherData>({
  settings: weatherDataSelectorDefaults,
  setSettings() {},
  weatherOptions: none,
  weatherItems: undefined,
  runSheets: undefined,
  constantLines: none,
  plotUnits: weatherPlotUnitsFor('Metric'),
  timeZone: 'UTC',
  eventID: undefined,
  isLoading: true,
  isError: false,
  // Even the defaults give back a function, since the panels return the result as the cleanup of
  // an effect.
  openPlot: () => () => {},
  openSelector: () => () => {},
});

/** One value of what the weather panels of a page share: `(weather) => weather.settings` */
export const useWeatherDataSelectorContext = useLive;

/**
 * A missing type or station is left out of the label, but a missing source shows as a question
 * mark: a MEASUREMENT with neither source nor station reads "MEASUREMENT · ? · " and then its
 * time.
 */
const optionOf = (timeZone: string) => (document: ListedWeather) => ({
  value: document._id,
  label: [document.type, document.source || '?', returnDocLabel(document, timeZone), document.weatherStationID]
    .filter(Boolean)
    .join(' · '),
});
/**
 * Takes the clock first and returns the selector for the query. The zone is worked out from all
 * documents of the result together, so the labels of one list share a clock.
 */
const optionsOn =
  (clock: Clock) =>
  ({ weatherAll }: GetWeatherForWeatherPageWeatherSelectorQuery) => {
    const documents = present(weatherAll?.items);
    return documents.map(optionOf(weatherTimeZone(documents, clock)));
  };

type ProviderProps = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

/** Holds which weather of the event is shown, and reads it while a plot is open. */
export function WeatherDataSelectorContextProvider({ intendedFor, children }: ProviderProps) {
  const eventID = useOverviewDataByIntention(intendedFor, (data) => data.primarySelection.eventID);
  const [stored, setSettings] = useKeptSettings(intendedFor);
  const [isPlotOpen, openPlot] = useIsOpen();
  const [isSelectorOpen, openSelector] = useIsOpen();
  const { isDarkMode } = useThemeContext();
  const clock = useClock();
  // React Query runs a select function again when its identity changes, so a stable one spares
  // building the options on each render.
  const optionsOf = useMemo(() => optionsOn(clock), [clock]);

  // Either kind of open panel is enough to request the list: the selector shows it, and the plots
  // need it to sort out ids of other events. The null stands in the variables when there is no
  // event, but then the query is disabled.
  const { data: options } = useGetWeatherForWeatherPageWeatherSelectorQuery(
    { eventIDs: [eventID ?? null] },
    { enabled: !!eventID && (isPlotOpen || isSelectorOpen), select: optionsOf },
  );
  // Until the options are there the stored choice is passed on as it is. After that, ids that
  // aren't among the event's documents are hidden: a and b stored with b and c on offer gives b.
  // Nothing is written back here, so the stored choice keeps both until new settings are applied.
  const settings = useMemo(() => {
    const all = stored ?? weatherDataSelectorDefaults;
    if (!options) return all;
    const ids = new Set(options.map(({ value }) => value));
    return { ...all, selectedWeatherIDs: all.selectedWeatherIDs.filter((id) => ids.has(id)) };
  }, [stored, options]);

  // With no plot open the list of ids is empty, so no readings are followed or fetched, even if
  // the selector is open.
  const ids = isPlotOpen ? settings.selectedWeatherIDs : none;
  useFollowedWeather(ids);
  useRemovedWeather();
  const { isError, isLoading, weatherItems } = useWeatherDocuments(ids);
  // Run sheets need an open plot as well as the setting, so a dashboard without plots doesn't ask
  // for them.
  const runSheets = useRunSheetWeather(eventID ? [eventID] : none, isPlotOpen && settings.showRunSheets);
  const timeZone = weatherTimeZone(weatherItems, clock);
  // Both branches give a stable array as long as the inputs stay the same, which lets the panels
  // memoise their plot configuration on it.
  const constantLines = useMemo(
    () => (settings.showSessions ? weatherSessionRanges(weatherItems, { timeZone, isDarkMode }) : none),
    [settings.showSessions, weatherItems, timeZone, isDarkMode],
  );

  // Some values change shape on the way out: no readings becomes undefined, missing options become
  // an empty list, and the name of the unit system becomes the units themselves. Missing settings
  // count as loading, so a panel doesn't ask for a selection before the stored one is known.
  const view = {
    settings,
    setSettings,
    runSheets,
    constantLines,
    timeZone,
    eventID,
    isError,
    openPlot,
    openSelector,
    weatherOptions: options ?? none,
    weatherItems: weatherItems.length ? weatherItems : undefined,
    plotUnits: weatherPlotUnitsFor(settings.units),
    isLoading: isLoading || !stored,
  };
  return <LiveProvider view={view}>{children}</LiveProvider>;
}
