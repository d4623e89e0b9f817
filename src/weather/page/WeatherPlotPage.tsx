/*
 * Plots the chosen weather documents in three stacked charts over one time axis. The chosen ids
 * are followed and read, the readings become traces together with the run sheets, and all three
 * charts draw from the same traces, configuration and update handler. If there is nothing to draw,
 * a notice says whether documents are still missing, none are chosen, or the time range leaves
 * nothing.
 */
import { useMemo } from 'react';
import type { ConstantLine } from '../../domain/plot/plot-config.ts';
import { useThemeContext } from '../../frame/base/theme.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useFollowedWeather } from '../data/useFollowedWeather.ts';
import { useRunSheetWeather } from '../data/useRunSheetWeather.ts';
import { useWeatherDocuments } from '../data/useWeatherDocuments.ts';
import { buildWeatherPlotConfig } from '../plot/buildWeatherPlotConfig.ts';
import type { WeatherPlotUnits } from '../plot/plot-units.ts';
import { useWeatherPlotTraces } from '../plot/useWeatherPlotTraces.ts';
import { WeatherChannelPlot } from '../plot/WeatherChannelPlot.tsx';
import { weatherSessionRanges } from '../plot/weather-sessions.ts';

type WeatherPlotPageProps = {
  autoUpdate: boolean;
  eventIDs: readonly string[];
  gapTimeMinutes: number;
  resetDays: boolean;
  selectedWeatherIDs: readonly string[];
  showRunSheets: boolean;
  showSessions: boolean;
  startTime: string | null;
  endTime: string | null;
  timeZone: string;
  units: WeatherPlotUnits;
};

const noRanges: ConstantLine[] = [];

/** The chosen weather documents as they grow: temperatures, humidity and pressure over the same time */
export function WeatherPlotPage({
  eventIDs,
  selectedWeatherIDs,
  showRunSheets,
  showSessions,
  ...options
}: WeatherPlotPageProps) {
  useFollowedWeather(selectedWeatherIDs);
  const { isError, isLoading, weatherItems } = useWeatherDocuments(selectedWeatherIDs);
  const { isDarkMode } = useThemeContext();
  const { timeZone } = options;
  // The session ranges take their colours and times from the theme and the zone, so both are
  // dependencies besides the documents. With sessions off, an empty list of ranges goes in.
  const plotConfig = useMemo(
    () =>
      buildWeatherPlotConfig(
        showSessions ? weatherSessionRanges(weatherItems, { timeZone, isDarkMode }) : noRanges,
        timeZone,
      ),
    [showSessions, weatherItems, timeZone, isDarkMode],
  );
  const runSheets = useRunSheetWeather(eventIDs, showRunSheets);
  // The remaining options carry the range, gap, units, zone and overlay settings straight into the
  // traces, so an option added to the props reaches this hook without being named here.
  const { handleUpdate, weatherDataArray, ...traces } = useWeatherPlotTraces({ ...options, weatherItems, runSheets });

  // These returns come after the hooks, whose order must not vary between renders. No documents
  // can mean that they are being read, that reading failed, or that none is ticked; the first two
  // go to DataState, the last gets its own notice.
  if (!weatherItems.length) {
    const isComing = isLoading || isError;
    return isComing ? (
      <DataState data={undefined} isError={isError} />
    ) : (
      <WarningMessage level="neutral" text="No Data Selected" />
    );
  }
  // Documents are there, but no traces came out of them, so this must follow the check for missing
  // documents to give the right reason.
  if (!weatherDataArray.length) return <NothingInRange {...options} />;
  const plot = { ...traces, weatherDataArray, plotConfig, onUpdate: handleUpdate };
  // An error at this point means that some documents were read and others weren't, so the plots
  // stay and a warning goes above them. The heights are shared 3 to 1 to 1, temperature having the
  // most.
  return (
    <div className="flex size-full min-h-170 flex-col *:min-h-0">
      {isError && <WarningMessage condensed text="Not all data sets could be read." />}
      <div className="flex-3">
        <WeatherChannelPlot channel="TEMPERATURE" {...plot} />
      </div>
      <div className="flex-1">
        <WeatherChannelPlot channel="HUMIDITY" {...plot} />
      </div>
      <div className="flex-1">
        <WeatherChannelPlot channel="PRESSURE" {...plot} />
      </div>
    </div>
  );
}

/** The range of one event may still be set when another one is chosen. */
const NothingInRange = ({ endTime, startTime }: Pick<WeatherPlotPageProps, 'startTime' | 'endTime'>) => (
  <WarningMessage
    level="neutral"
    text={startTime || endTime ? 'No readings in the time range. Change or clear it to see them.' : 'No readings yet'}
  />
);
