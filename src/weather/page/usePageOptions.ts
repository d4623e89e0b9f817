/*
 * Keeps the options of the weather page in local storage, one key for each, and returns them with
 * their setters. Two of the setters do more than store one value: choosing events also clears the
 * chosen documents, and the time range is written as a pair.
 */
import { useLocalStorage } from '../../frame/base/storage.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { type WeatherPlotUnits, weatherPlotUnitsFor } from '../plot/plot-units.ts';
import { defaultGapTimeMinutes } from '../plot/weather-traces.ts';

/**
 * The defaults live outside the hook, so each render hands over the same arrays and the same
 * units.
 */
const noEvents: SelectedEntry[] = [];
const noIDs: string[] = [];
const metric = weatherPlotUnitsFor('Metric');

/** What the weather page keeps for the next visit, and shares with the other windows */
export function usePageOptions() {
  // The plain setter stays inside under another name; callers get setSelectedEvents, which also
  // resets the documents.
  const [selectedEvents, storeEvents] = useLocalStorage('weatherPage-selectedEvents', noEvents);
  const [selectedWeatherIDs, setSelectedWeatherIDs] = useLocalStorage('weatherPage-selectedWeatherIDs', noIDs);
  const [resetDays, setResetDays] = useLocalStorage('weatherPage-resetDays', false);
  const [showRunSheets, setShowRunSheets] = useLocalStorage('weatherPage-showRunSheets', false);
  const [autoUpdate, setAutoUpdate] = useLocalStorage('weatherPage-autoUpdate', true);
  const [gapTimeMinutes, setGapTimeMinutes] = useLocalStorage('weatherPage-gapTimeMinutes', defaultGapTimeMinutes);
  const [startTime, setStartTime] = useLocalStorage<string | null>('weatherPage-startTime', null);
  const [endTime, setEndTime] = useLocalStorage<string | null>('weatherPage-endTime', null);
  const [units, setUnits] = useLocalStorage<WeatherPlotUnits>('weatherPage-weatherPlotUnits', metric);

  return {
    selectedEvents,
    selectedWeatherIDs,
    resetDays,
    showRunSheets,
    autoUpdate,
    gapTimeMinutes,
    startTime,
    endTime,
    units,
    setSelectedWeatherIDs,
    setResetDays,
    setShowRunSheets,
    setAutoUpdate,
    setGapTimeMinutes,
    setUnits,
    // The ticked documents belong to the events chosen before, so they are unticked with any
    // change of events, even when one is just added.
    setSelectedEvents(events: SelectedEntry[]) {
      storeEvents(events);
      setSelectedWeatherIDs(noIDs);
    },
    // Either end may be null, which leaves that side open. The single setters aren't returned, so
    // callers have to give both ends.
    setRange(start: string | null, end: string | null) {
      setStartTime(start);
      setEndTime(end);
    },
  };
}
export type PageOptions = ReturnType<typeof usePageOptions>;
