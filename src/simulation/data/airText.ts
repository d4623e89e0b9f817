/*
 * Joins the known ambient values of a simulation into one short line, converting each to its
 * display unit on the way.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import type { AmbientConditions } from './simulation-data.ts';

/**
 * The order of the keys is the order in the text.
 */
const kinds: Record<keyof AmbientConditions, { typedUnit: TypedUnit; limitDecimals: number; label: string }> = {
  TAmbient: { typedUnit: { type: 'TEMPERATURE', unit: 'CELSIUS' }, limitDecimals: 1, label: '°C' },
  pAmbient: { typedUnit: { type: 'PRESSURE', unit: 'MILLIBAR' }, limitDecimals: 0, label: 'mbar' },
  rHumidity: { typedUnit: { type: 'RATIO', unit: 'PERCENT' }, limitDecimals: 0, label: '%' },
};

/** The air in which a car was simulated: "21.5 °C, 1013 mbar, 55 %". Equal cars have other curves in another one. */
export const airText = (air: Partial<AmbientConditions>): string =>
  Object.entries(kinds)
    .flatMap(([name, { label, ...kind }]) => {
      const value = air[name as keyof AmbientConditions];
      // A missing or null value drops out together with its unit, while 0 is still shown; with no
      // values the text is empty.
      return typeof value === 'number' ? `${convertServerValueToDisplayString({ ...kind, value })} ${label}` : [];
    })
    .join(', ');
