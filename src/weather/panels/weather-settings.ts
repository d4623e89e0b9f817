import { z } from 'zod';
import { readLocalStorage } from '../../frame/base/storage.ts';
import { weatherUnitSystems } from '../plot/plot-units.ts';
import { weatherChannelKeys } from '../plot/weather-channels.ts';
import { defaultGapTimeMinutes } from '../plot/weather-traces.ts';

/** What is missing, or says nothing, is as if nobody had set it. */
const or = <Kind extends z.ZodType>(kind: Kind, fallback: z.output<Kind>) =>
  kind.nullish().transform((value) => value ?? fallback);

/** Days that lie over each other leave no room for what belongs to one of them. */
export const weatherDataSelectorSchema = z
  .object({
    selectedWeatherIDs: or(z.array(z.string()), []),
    autoUpdate: or(z.boolean(), true),
    resetDays: or(z.boolean(), false),
    showRunSheets: or(z.boolean(), false),
    showSessions: or(z.boolean(), true),
    gapTimeMinutes: or(z.number(), defaultGapTimeMinutes),
    units: or(z.enum(weatherUnitSystems), 'Metric'),
  })
  .transform((settings) =>
    settings.resetDays ? { ...settings, showRunSheets: false, showSessions: false } : settings,
  );
export type WeatherDataSelectorSettings = z.output<typeof weatherDataSelectorSchema>;

export const weatherDataSelectorDefaults = weatherDataSelectorSchema.parse({});

/** For whoever has set nothing here yet: as the weather page was left */
export const settingsOfWeatherPage = (): WeatherDataSelectorSettings =>
  weatherDataSelectorSchema.safeParse({
    ...Object.fromEntries(
      ['autoUpdate', 'resetDays', 'showRunSheets', 'gapTimeMinutes'].map((name) => [
        name,
        readLocalStorage(`weatherPage-${name}`, undefined),
      ]),
    ),
    units:
      readLocalStorage('weatherPage-weatherPlotUnits', { temperature: '' }).temperature === 'FAHRENHEIT'
        ? 'Imperial'
        : 'Metric',
  }).data ?? weatherDataSelectorDefaults;

export const weatherPlotPanelConfigSchema = z.object({ channel: z.enum(weatherChannelKeys).default('TEMPERATURE') });
