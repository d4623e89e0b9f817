import { groupBy } from 'es-toolkit';
import { convertUtcToLocalTime } from '../../../src/domain/zones.ts';
import { plotColors } from '../../../src/ui/plot-theme.ts';
import { buildWeatherPlotConfig } from '../../../src/weather/plot/buildWeatherPlotConfig.ts';
import { weatherPlotUnitsFor } from '../../../src/weather/plot/plot-units.ts';
import {
  type WeatherChannel,
  WeatherChannels,
  type WeatherTraceKey,
  weatherTraces,
} from '../../../src/weather/plot/weather-channels.ts';
import type { WeatherDocument } from '../../../src/weather/plot/weather-documents.ts';
import { weatherSessionRanges } from '../../../src/weather/plot/weather-sessions.ts';
import { type WeatherTraceSet, weatherTraceSets } from '../../../src/weather/plot/weather-traces.ts';
import { ask } from '../ask.ts';
import { type Content, html } from '../markup.ts';
import { dayOf, only, type Report } from '../report.ts';
import { block } from '../table.ts';

/**
 * What each plot measures its values in. "Ambient" would show most of them once more, and nobody hands over the state of
 * the station.
 */
const channels: Partial<Record<WeatherChannel, string>> = {
  TEMPERATURE: '°C',
  HUMIDITY: '%',
  PRESSURE: 'mbar',
  WIND: 'm/s',
  RADIATION: 'W/m²',
  RAIN: 'mm/h',
  OFFICIAL: '°C',
};
/** A direction and a chance can't be read from the scale of their plot. */
const left: readonly WeatherTraceKey[] = ['aWind', 'rainProbability'];

const HOUR = 3_600_000;
/** px: two stand beside each other. */
const size = { width: 500, height: 200 };
/** The day stands under the first time of each. */
const timeAxis = { tickangle: 0, nticks: 7, tickformat: '%H:%M\n%-d %b' };
const margin = { l: 44, r: 18, t: 8, b: 38 };

/** What is not there, such as rain, needs no plot. */
const isThere = (value: number) => !!value;

interface Series {
  /** How it is known beside what the team's own station has measured. */
  origin?: string;
  set: WeatherTraceSet;
}

const FORECAST = 'forecast';

function originOf({ source, type }: WeatherDocument): string | undefined {
  if (type === 'PREDICTION') return FORECAST;
  if (type === 'HISTORICAL') return 'archive';
  return source === 'MANUAL' ? 'by hand' : undefined;
}

function tracesOf(channel: WeatherChannel, series: readonly Series[]) {
  const keys = WeatherChannels[channel].traces.filter((key) => !left.includes(key));
  const traces = keys.flatMap((key) => {
    const { words, marker } = weatherTraces[key] as { words?: string; marker: string };
    return series.map(({ origin, set }) => ({
      ...set.traceOf(key),
      // A forecast has the name and the colour of what it was for.
      name: [words ?? marker, origin !== FORECAST && origin].filter(Boolean).join(', '),
      ...(origin === FORECAST && { line: { dash: 'dot' } }),
    }));
  });
  const shown = traces.filter(({ y }) => y.some(isThere));
  const names = [...new Set(shown.map(({ name }) => name))];
  return shown.map((trace) => ({
    ...trace,
    marker: { color: plotColors[names.indexOf(trace.name) % plotColors.length] },
  }));
}

/** What was measured and forecast around the sessions of the event. */
export async function weatherPage(report: Report): Promise<Content[]> {
  const { context, store, event, sessions, timeZone, config, plot } = report;
  const { onlyWeatherIds, splitDataByDays } = config.pageConfigs.weather;
  const ids = only(
    store.all('Weather').filter(({ eventIDs }) => eventIDs?.includes(event._id)),
    onlyWeatherIds,
  ).map(({ _id }) => _id);
  if (!ids.length || !sessions.length) return [];
  const { weatherAll } = await ask(context, 'GetWeatherForPlotPage', { ids });
  const documents: WeatherDocument[] = (weatherAll?.items ?? []).filter(Boolean);
  const bands = weatherSessionRanges(documents, { isDarkMode: false, timeZone });

  const clock = (time: number) => convertUtcToLocalTime(time, timeZone);
  const days = groupBy(
    sessions.filter(({ tSessionStart, tSessionEnd }) => tSessionStart && tSessionEnd),
    ({ tSessionStart }) => (splitDataByDays ? clock(Date.parse(tSessionStart)).slice(0, 10) : ''),
  );
  const drawn = Object.values(days).flatMap((ofDay) => {
    const start = Date.parse(ofDay[0].tSessionStart) - HOUR;
    const end = Math.max(...ofDay.map(({ tSessionEnd }) => Date.parse(tSessionEnd))) + HOUR;
    const options = {
      timeZone,
      units: weatherPlotUnitsFor('Metric'),
      resetDays: false,
      startTime: clock(start),
      endTime: clock(end),
    };
    // The bands of other days would make the axis longer.
    const ownBands = bands.filter(({ id }) => ofDay.some(({ _id }) => _id === id));
    const common = { ...buildWeatherPlotConfig(ownBands, timeZone), xAxis: timeAxis, margin };
    const series = documents.flatMap((document) =>
      weatherTraceSets([document], options, documents).map((set): Series => ({ origin: originOf(document), set })),
    );
    const blocks = (Object.keys(channels) as WeatherChannel[]).flatMap((channel) => {
      const plotData = tracesOf(channel, series);
      if (!plotData.length) return [];
      const drawn = plot({
        plotData,
        config: common,
        hasLegend: plotData.some(({ name }) => name !== plotData[0].name),
        ...size,
      });
      return [block(html`${WeatherChannels[channel].label} <small>${channels[channel]}</small>`, drawn)];
    });
    const day = splitDataByDays && html`<h3 class="day">${dayOf(ofDay[0].tSessionStart, timeZone)}</h3>`;
    return blocks.length ? [html`${day}<div class="half">${blocks}</div>`] : [];
  });
  if (!drawn.length) return [];
  const hasForecast = documents.some((document) => originOf(document) === FORECAST);
  const key = html`<p class="legend empty"><span>Times of the track</span>
${bands[0] && html`<span><i class="band" style="background:${bands[0].color}"></i>Session</span>`}
${hasForecast && html`<span><i style="border-top:.6mm dotted"></i>Forecast</span>`}</p>`;
  return [key, ...drawn];
}
