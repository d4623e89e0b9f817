import type { AllWeatherDataScalarVars } from '../../api/generated/types.ts';

type Quantity = 'temperature' | 'pressure' | 'ratio';

type TraceKind = {
  /** The value of a reading that it shows */
  value: keyof AllWeatherDataScalarVars;
  /** What its value is converted from; others are drawn as they are stored. */
  quantity?: Quantity;
  /** What names it beside the other traces of its plot */
  words?: string;
  /** The name of its markers, one a run sheet */
  marker: string;
};

const trace = (
  value: TraceKind['value'],
  marker: string,
  more: Omit<TraceKind, 'value' | 'marker'> = {},
): TraceKind => ({ value, marker, ...more });
const temperature = (words: string) => ({ quantity: 'temperature' as const, words });

export const weatherTraces = {
  TAir: trace('TAir', 'Air', temperature('Air')),
  TTrack: trace('TTrack', 'Track', temperature('Track')),
  pAmbient: trace('pAmbient', 'Ambient', { quantity: 'pressure' }),
  rHumidity: trace('rHumidity', 'Humidity', { quantity: 'ratio' }),
  TWindChill: trace('TWindChill', 'Wind Chill', temperature('Wind Chill')),
  TDewPoint: trace('TDewPoint', 'Dew Point', temperature('Dew Point')),
  DAir: trace('DAir', 'Air Density'),
  aWind: trace('aWind', 'Wind Direction'),
  vWind: trace('vWind', 'Wind Speed'),
  vWindAverage: trace('vWindAverage', 'Wind Speed (avg)', { words: 'Avg' }),
  vWindPeak: trace('vWindPeak', 'Wind Speed (peak)', { words: 'Peak' }),
  globalRadiation: trace('globalRadiation', 'Global Radiation'),
  rainIntensity: trace('rainIntensity', 'Rain Intensity'),
  rainProbability: trace('rainProbability', 'Rain Probability'),
  vBattery: trace('VBattery', 'Battery'),
  TInternal: trace('TInternal', 'Internal Temp', temperature('Internal')),
  TAirOfficial: trace('TAirOfficial', 'Air Official', temperature('Air Official')),
  TTrackOfficial: trace('TTrackOfficial', 'Track Official', temperature('Track Official')),
} satisfies Record<string, TraceKind>;
export type WeatherTraceKey = keyof typeof weatherTraces;

const channel = (label: string, ...traces: WeatherTraceKey[]) => ({ label, traces });

/** Dashes and gaps of the traces of one plot, by their places in it; the first one is a whole line. */
export const lineStyles = [
  undefined,
  '9px,3px,3px,3px',
  '3px,3px',
  '6px,6px',
  '16px,4px',
  '16px,3px,3px,3px',
  '9px,3px,3px,3px,3px,3px',
];

/** What one weather plot shows. The keys stand in saved layouts. */
export const WeatherChannels = {
  AMBIENT: channel('Ambient', 'TAir', 'TTrack', 'TWindChill', 'TDewPoint', 'rHumidity', 'pAmbient', 'DAir'),
  TEMPERATURE: channel('Temperature', 'TAir', 'TTrack', 'TWindChill', 'TDewPoint'),
  HUMIDITY: channel('Humidity', 'rHumidity'),
  PRESSURE: channel('Pressure', 'pAmbient'),
  WIND: channel('Wind', 'aWind', 'vWind', 'vWindAverage', 'vWindPeak'),
  RADIATION: channel('Global Radiation', 'globalRadiation'),
  RAIN: channel('Rain', 'rainIntensity', 'rainProbability'),
  STATION: channel('Station health', 'vBattery', 'TInternal'),
  OFFICIAL: channel('Official', 'TAirOfficial', 'TTrackOfficial'),
};
export type WeatherChannel = keyof typeof WeatherChannels;

export const weatherChannelKeys = Object.keys(WeatherChannels) as [WeatherChannel, ...WeatherChannel[]];
export const weatherChannelOptions = weatherChannelKeys.map((value) => ({
  value,
  label: WeatherChannels[value].label,
}));
