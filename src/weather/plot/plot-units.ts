/*
 * Maps the two unit systems that a user can choose to the temperature and pressure units of the
 * plots. The keys of that map also serve as the list of valid names.
 */
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { EnumTemperatureUnit } from '../../api/generated/enumerations/EnumTemperatureUnit.ts';

export type WeatherPlotUnits = { temperature: EnumTemperatureUnit; pressure: EnumPressureUnit };
type WeatherUnitSystem = 'Metric' | 'Imperial';

const unitsOf: Record<WeatherUnitSystem, WeatherPlotUnits> = {
  Metric: { temperature: 'CELSIUS', pressure: 'MILLIBAR' },
  Imperial: { temperature: 'FAHRENHEIT', pressure: 'INCHES_OF_MERCURY' },
};
/**
 * Object.keys gives plain strings; the cast makes them the non-empty tuple that z.enum takes.
 */
export const weatherUnitSystems = Object.keys(unitsOf) as [WeatherUnitSystem, ...WeatherUnitSystem[]];

/**
 * Anything but the exact text 'Imperial', also null, means Metric.
 */
export const weatherPlotUnitsFor = (system: string | null | undefined): WeatherPlotUnits =>
  unitsOf[system === 'Imperial' ? 'Imperial' : 'Metric'];
