/*
 * Shows one channel of the dashboard's weather in a panel. The panel reports itself to the shared
 * context as an open plot, which makes the context read the documents, and shows a notice until
 * they arrive. Then the inner component turns them into traces by the shared settings and draws
 * the channel that the tab is configured for.
 */
import { useDeferredValue, useEffect, useMemo } from 'react';
import { useWhileShown } from '../../analysis/plots/useWhileShown.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { PanelLoading, PanelNotice } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { buildWeatherPlotConfig } from '../plot/buildWeatherPlotConfig.ts';
import { useWeatherPlotTraces } from '../plot/useWeatherPlotTraces.ts';
import { WeatherChannelPlot } from '../plot/WeatherChannelPlot.tsx';
import type { WeatherDocument } from '../plot/weather-documents.ts';
import { chooseEventNotice } from './chooseEventNotice.tsx';
import { useWeatherDataSelectorContext } from './WeatherDataSelectorContext.tsx';
import { weatherPlotPanelConfigSchema } from './weather-settings.ts';

/** One group of channels of the weather that the dashboard shows */
export function WeatherPlotPanel() {
  const eventID = useWeatherDataSelectorContext((weather) => weather.eventID);
  const openPlot = useWeatherDataSelectorContext((weather) => weather.openPlot);
  const weatherItems = useWeatherDataSelectorContext((weather) => weather.weatherItems);
  const isLoading = useWeatherDataSelectorContext((weather) => weather.isLoading);
  const isError = useWeatherDataSelectorContext((weather) => weather.isError);
  // This must run here and not in WeatherPlot: the readings are requested only while a plot is
  // open, and WeatherPlot is mounted only when there are readings, so each would wait for the
  // other. The returned function closes the plot on unmounting.
  useEffect(() => openPlot(), [openPlot]);
  if (!eventID) return chooseEventNotice;
  // Readings come before the loading and error checks, so what is already there stays on screen
  // while more is read or when another document fails.
  if (weatherItems) return <WeatherPlot weatherItems={weatherItems} />;
  if (isLoading) return <PanelLoading text="Loading..." />;
  if (isError) return <WarningMessage text="The weather could not be read." classNames="m-4" />;
  // What is left is an event with settings, nothing on the way and no error, so no document of it
  // is chosen.
  return <PanelNotice text="Select weather datasets in the Weather Data Selector tab." />;
}

/**
 * A component of its own, so that its hooks run only once there are documents, after the early
 * returns of the panel.
 */
function WeatherPlot({ weatherItems }: { weatherItems: readonly WeatherDocument[] }) {
  // A tab without a configuration, or with one that names no channel, shows the temperature.
  const { channel = 'TEMPERATURE' } = useTabConfig(weatherPlotPanelConfigSchema) ?? {};
  const { autoUpdate, gapTimeMinutes, resetDays } = useWeatherDataSelectorContext((weather) => weather.settings);
  const units = useWeatherDataSelectorContext((weather) => weather.plotUnits);
  const timeZone = useWeatherDataSelectorContext((weather) => weather.timeZone);
  const runSheets = useWeatherDataSelectorContext((weather) => weather.runSheets);
  const constantLines = useWeatherDataSelectorContext((weather) => weather.constantLines);
  // Clicks and keys go before a new reading.
  const shown = useDeferredValue(useWhileShown(weatherItems));
  // The traces are built from the deferred documents, while the settings, zone and run sheets come
  // straight from the context. A changed option therefore shows without waiting for the deferred
  // readings.
  const { handleUpdate, ...traces } = useWeatherPlotTraces({
    autoUpdate,
    gapTimeMinutes,
    resetDays,
    runSheets,
    timeZone,
    units,
    weatherItems: shown,
  });
  // Kept until the session ranges or the zone change, so a new reading that leaves both alone
  // doesn't build the configuration again.
  const plotConfig = useMemo(() => buildWeatherPlotConfig(constantLines, timeZone), [constantLines, timeZone]);
  return <WeatherChannelPlot {...traces} channel={channel} plotConfig={plotConfig} onUpdate={handleUpdate} />;
}
