import { createContext, useContext } from 'react';
import type { ChassisMeasurementVars } from '../../api/generated/types.ts';
import type { Quantity, TypedUnit } from '../../domain/units.ts';

export type Measurements = Partial<ChassisMeasurementVars>;

/** The choices of a specification: what each is about, and the unit while none is chosen. */
const choices = {
  angles: ['ANGLE', 'DEGREES'],
  angularCompliances: ['ANGULAR_COMPLIANCE', 'RADIANS_PER_NEWTON'],
  angularTorqueCompliances: ['ANGULAR_TORQUE_COMPLIANCE', 'RADIANS_PER_NEWTON_METRE'],
  compliances: ['COMPLIANCE', 'METRES_PER_NEWTON'],
  forces: ['FORCE', 'NEWTONS'],
  inertias: ['INERTIA', 'KILOGRAM_METRES_SQUARED'],
  lengths: ['LENGTH', 'METRES'],
  masses: ['MASS', 'KILOGRAMS'],
  powers: ['POWER', 'WATTS'],
  pressures: ['PRESSURE', 'BAR'],
  ratios: ['RATIO', 'RATIO'],
  springRates: ['SPRING_RATE', 'NEWTONS_PER_METRE'],
  steeringRackRatios: ['STEERING_RACK_RATIO', 'DEGREES_PER_MILLIMETRES'],
  temperatures: ['TEMPERATURE', 'CELSIUS'],
  torques: ['TORQUE', 'NEWTON_METRES'],
  torsionRates: ['TORSION_RATE', 'POUNDS_FEET_PER_RADIAN'],
  volumes: ['VOLUME', 'LITRES'],
} as const satisfies Partial<Record<keyof Measurements, readonly [Quantity, string]>>;

export type UnitChoice = keyof typeof choices;

export const quantityOf = (choice: UnitChoice): Quantity => choices[choice][0];

export function unitIn(measurements: Measurements | null | undefined, choice: UnitChoice, fallback?: string) {
  const [type, unit] = choices[choice];
  return { type, unit: measurements?.[choice] || fallback || unit } as TypedUnit;
}

/** What the version on the screen has chosen, saved or not. */
export const MeasurementsContext = createContext<Measurements | null>(null);

/** The unit in which a quantity shows on the pages of this version; the store holds SI. */
export const useSpecUnit = (choice: UnitChoice, fallback?: string) =>
  unitIn(useContext(MeasurementsContext), choice, fallback);
