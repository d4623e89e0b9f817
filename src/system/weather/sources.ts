/*
 * Holds what each weather source can be asked for and which credentials it takes, along with
 * lookups that also accept a config without a source. `sources` is the one table behind the labels
 * and the offered choices. The website link is worked out apart from it, from the source, the
 * request type and the place of a config.
 */
import type { EnumWeatherServiceConfigRequestType } from '../../api/generated/enumerations/EnumWeatherServiceConfigRequestType.ts';
import type { EnumWeatherServiceConfigSource } from '../../api/generated/enumerations/EnumWeatherServiceConfigSource.ts';
import type { EnumWeatherServiceConfigType } from '../../api/generated/enumerations/EnumWeatherServiceConfigType.ts';
import type { WeatherServiceConfigVars } from '../../api/generated/types.ts';

type RequestType = EnumWeatherServiceConfigRequestType;
/**
 * These names are also the field names of the config form, which builds its empty values and its
 * resets from them.
 */
export type Credential = 'apiKey' | 'apiSecret' | 'username' | 'password';

interface Source {
  label: string;
  /** What one signs in with there. */
  credentials: readonly Credential[];
  /**
   * The request types this source can answer, a location or a station.
   */
  requestTypes: readonly RequestType[];
  types: readonly EnumWeatherServiceConfigType[];
}

/**
 * Spread into an entry first, so that a later property can narrow it: OPEN_WEATHER_MAP keeps both
 * types but ends with `LOCATION` as its only request type.
 */
const anyRequest = { requestTypes: ['LOCATION', 'WEATHER_STATION'], types: ['PREDICTION', 'MEASUREMENT'] } as const;
const stationsOnly = { requestTypes: ['WEATHER_STATION'], types: ['MEASUREMENT'] } as const;

/** Where weather data comes from, and what can be asked there. */
export const sources: Record<EnumWeatherServiceConfigSource, Source> = {
  METEOMATICS: { label: 'Meteomatics (not implemented)', credentials: ['username', 'password'], ...anyRequest },
  CHRONALIS: { label: 'Chronalis', credentials: [], ...stationsOnly },
  OPEN_WEATHER_MAP: { label: 'Open Weather Map', credentials: ['apiKey'], ...anyRequest, requestTypes: ['LOCATION'] },
  TOMORROW_IO: { label: 'Tomorrow', credentials: ['apiKey'], ...anyRequest },
  WEATHER_LINK: { label: 'Weather Link', credentials: ['apiKey', 'apiSecret'], ...anyRequest },
  WEATHER_UNDERGROUND: { label: 'Weather Underground', credentials: ['apiKey'], ...stationsOnly },
};

/**
 * No source gives an empty text, so a table cell stays blank.
 */
export const sourceLabel = (source: EnumWeatherServiceConfigSource | null) => (source ? sources[source].label : '');

/**
 * Before a source is chosen, all request types and types are on offer and no credentials are asked
 * for.
 */
export const offeredBy = (source: EnumWeatherServiceConfigSource | null): Omit<Source, 'label'> =>
  source ? sources[source] : { credentials: [], ...anyRequest };

type Place = Pick<WeatherServiceConfigVars, 'source' | 'requestType' | 'weatherStationID' | 'requestLocation'>;

/** The page of the provider that shows the same place. */
export function weatherSourceWebsiteUrl({ source, requestType, weatherStationID, requestLocation }: Place) {
  // Anything but `LOCATION`, null included, is treated as a station.
  const isLocation = requestType === 'LOCATION';
  // A general map page, without the coordinates; a station has no page here.
  if (source === 'OPEN_WEATHER_MAP') return isLocation ? 'https://openweathermap.org/weathermap' : undefined;
  // From here on there is only Weather Underground.
  if (source !== 'WEATHER_UNDERGROUND') return undefined;
  // Longitude comes first in the stored pair: `[8.5, 47.4]` ends up as `lat=47.4&lon=8.5&zoom=13`.
  const [lon, lat] = requestLocation?.coordinates ?? [];
  // The station id goes into the path, so it is encoded; a slash in it would otherwise start a new
  // segment.
  return isLocation
    ? `https://www.wunderground.com/wundermap?${new URLSearchParams({ lat: `${lat}`, lon: `${lon}`, zoom: '13' })}`
    : `https://www.wunderground.com/dashboard/pws/${encodeURIComponent(weatherStationID ?? '')}`;
}
