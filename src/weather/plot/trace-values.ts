import type { AllWeatherDataScalarVars } from '../../api/generated/types.ts';
import { roundDecimal } from '../../domain/numbers.ts';
import { pressureFromSI, temperatureFromSI } from '../../domain/si.ts';
import type { WeatherPlotUnits } from './plot-units.ts';
import { type WeatherTraceKey, weatherTraces } from './weather-channels.ts';

type Read = (reading: Partial<AllWeatherDataScalarVars>) => number;

/** Reads what a trace shows of a reading; not-a-number where the reading doesn't have it. */
export function traceValue(key: WeatherTraceKey, units: WeatherPlotUnits): Read {
  const { quantity, value: name } = weatherTraces[key];
  const read: Read = (reading) => (reading[name] as number | null | undefined) ?? Number.NaN;
  if (quantity === 'ratio') return (reading) => read(reading) * 100;
  if (quantity === 'pressure') return (reading) => pressureFromSI(read(reading), units.pressure);
  // A station without a sensor reports 0 K, which would press all other temperatures into one line.
  if (quantity === 'temperature') return (reading) => temperatureFromSI(read(reading) || Number.NaN, units.temperature);
  return read;
}

/** The same with as many decimals as a station measures. */
export function roundedTraceValue(key: WeatherTraceKey, units: WeatherPlotUnits): Read {
  const read = traceValue(key, units);
  const { quantity } = weatherTraces[key];
  if (quantity !== 'temperature' && quantity !== 'pressure') return read;
  const decimals = quantity === 'temperature' ? 1 : units.pressure === 'INCHES_OF_MERCURY' ? 2 : 0;
  return (reading) => roundDecimal(read(reading), decimals);
}
