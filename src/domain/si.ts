/*
 * Converts values between SI and other units through a table of conversion pairs, keyed by
 * quantity and then by unit. Both directions share one lookup, which throws for a quantity or unit
 * that the table lacks. A pair passes the value through, scales it by a constant or, for
 * temperatures, also moves its zero point. The exports at the end only fix the quantity.
 */
import { assertUnreachable } from './guards.ts';
import type { Quantity, UnitOf } from './units.ts';

/**
 * Holds two functions and not one factor, because a shift such as that of CELSIUS can't be written
 * as a factor.
 */
type Conversion = { toSI: (value: number) => number; fromSI: (value: number) => number };

const same: Conversion = { toSI: (value) => value, fromSI: (value) => value };
// Each way uses the same constant, so that a typed value comes back as it was typed.
const times = (factor: number): Conversion => ({
  // With a factor of 1000, 5 kilometres become 5000 metres, and 5000 / 1000 gives 5 again.
  toSI: (value) => value * factor,
  fromSI: (value) => value / factor,
});
/**
 * The mirror of `times`, for constants that say how many of the unit make one SI unit: with 1000,
 * 250 millimetres become 0.25 metres. Dividing by 1000 also avoids the factor 0.001, which binary
 * floating point can't hold exactly.
 */
const over = (divisor: number): Conversion => ({
  toSI: (value) => value / divisor,
  fromSI: (value) => value * divisor,
});

/**
 * About 57.29578, and the next one about 0.0174533. Dividing by one and multiplying by the other
 * can differ in the last bit, so exchanging them in the table may change results slightly.
 */
const degreesPerRadian = 180 / Math.PI;
const radiansPerDegree = Math.PI / 180;

// The server and stored records use these very constants: a more exact one would move values that are already stored.
const conversions: { [Q in Quantity]: Record<UnitOf<Q>, Conversion> } = {
  ACCELERATION: { METRES_PER_SECOND_SQUARED: same, FEET_PER_SECOND_SQUARED: times(0.3048), GFORCE: times(9.806) },
  ANGLE: { RADIANS: same, DEGREES: over(degreesPerRadian), MINUTES: over(60 * degreesPerRadian) },
  ANGULAR_ACCELERATION: { RADIANS_PER_SECOND_SQUARED: same, DEGREES_PER_SECOND_SQUARED: times(radiansPerDegree) },
  ANGULAR_COMPLIANCE: { RADIANS_PER_NEWTON: same, DEGREES_PER_POUND: times(radiansPerDegree * (1 / 4.448)) },
  ANGULAR_TORQUE_COMPLIANCE: {
    RADIANS_PER_NEWTON_METRE: same,
    DEGREES_PER_FOOT_POUND: over(1.3558179483314 * degreesPerRadian),
  },
  ANGULAR_VELOCITY: { RADIANS_PER_SECOND: same, DEGREES_PER_SECOND: times(radiansPerDegree) },
  COMPLIANCE: {
    METRES_PER_NEWTON: same,
    MILLIMETRES_PER_NEWTON: over(1000),
    INCHES_PER_POUND_FORCE: times(0.0254 / 4.4482216152605),
  },
  ENERGY: {
    JOULES: same,
    KILOJOULES: times(1000),
    KILOWATT_HOURS: times(3_600_000),
    POUND_FOOT_ENERGY: times(1.3558179483),
  },
  FORCE: { NEWTONS: same, POUNDS_FORCE: times(4.4482216152605) },
  INERTIA: { KILOGRAM_METRES_SQUARED: same, POUND_FOOT_SECONDS_SQUARED: times(1.355817961893) },
  LENGTH: {
    MICROMETRES: over(1_000_000),
    MILLIMETRES: over(1000),
    CENTIMETRES: over(100),
    METRES: same,
    KILOMETRES: times(1000),
    THOU: times(0.0000254),
    INCHES: times(0.0254),
    FEET: times(0.3048),
    MILES: times(1609.344),
  },
  MASS: {
    MILLIGRAMS: over(1_000_000),
    GRAMS: over(1000),
    KILOGRAMS: same,
    OUNCES: over(35.2739619496),
    POUNDS: times(0.45359237),
  },
  POWER: { WATTS: same, KILOWATTS: times(1000), HORSEPOWER_MECHANICAL: times(745.6998715822702) },
  PRESSURE: {
    PASCALS: same,
    MILLIBAR: times(100),
    BAR: times(100_000),
    KILOPASCALS: times(1000),
    PSI: times(6894.757),
    INCHES_OF_MERCURY: times(3386.389),
  },
  RATIO: { RATIO: same, PERCENT: over(100) },
  SPRING_RATE: { NEWTONS_PER_METRE: same, NEWTONS_PER_MILLIMETRE: times(1000), POUNDS_PER_INCH: times(175.1268) },
  STEERING_RACK_RATIO: { DEGREES_PER_MILLIMETRES: times(17.4533), DEGREES_PER_INCHES: times(0.687138) },
  TEMPERATURE: {
    KELVIN: same,
    CELSIUS: { toSI: (value) => value + 273.15, fromSI: (value) => value - 273.15 },
    FAHRENHEIT: {
      // The 32 goes first, then the scale: 212 gives 180 / 1.8 = 100, and with 273.15 added
      // 373.15.
      toSI: (value) => (value - 32) / 1.8 + 273.15,
      // The same steps backwards: 373.15 gives 100 * 1.8 = 180, and with 32 added 212. Adding 32
      // before scaling would give a wrong result.
      fromSI: (value) => (value - 273.15) * 1.8 + 32,
    },
  },
  TIME: { SECONDS: same, MILLISECONDS: over(1000), HOURS: times(60 * 60), DAYS: times(60 * 60 * 24) },
  TORQUE: {
    NEWTON_METRES: same,
    NEWTON_MILLIMETRES: over(1000),
    POUND_FORCE_INCHES: times(0.1129848290276167),
    POUND_FORCE_FEET: times(1.3558179483314003),
  },
  TORSION_RATE: {
    NEWTON_METRES_PER_RADIAN: same,
    NEWTON_METRES_PER_DEGREE: times(degreesPerRadian),
    POUNDS_INCHES_PER_DEGREE: times(0.1129848290276167 * degreesPerRadian),
    POUNDS_INCHES_PER_RADIAN: times(0.1129848290276167),
    POUNDS_FEET_PER_DEGREE: times(1.3558179483314 * degreesPerRadian),
    POUNDS_FEET_PER_RADIAN: times(1.3558179483314),
  },
  VELOCITY: {
    METRES_PER_SECOND: same,
    KILOMETRES_PER_HOUR: times(1000 / 60 / 60),
    FEET_PER_SECOND: times(0.3048),
    MILES_PER_HOUR: times(1609.344 / 60 / 60),
  },
  VOLUME: { METRES_CUBED: same, LITRES: times(0.001), MILLILITRES: times(0.000001), GALLONS: times(0.00378541) },
};

/**
 * Loosens the keys to plain strings for the lookup at runtime. The typed table above still makes
 * the compiler demand an entry for each unit.
 */
const tables = conversions as Record<Quantity, Record<string, Conversion>>;

/** Units come from stored records too: one that the quantity doesn't know is an error, never a silent factor of 1. */
function conversion(quantity: Quantity, unit: string): Conversion {
  // Accepts own keys only: a plain lookup of 'toString' would find the function that objects
  // inherit and take it for a table.
  const table = Object.hasOwn(tables, quantity) ? tables[quantity] : assertUnreachable(quantity as never);
  // BAR is an entry of PRESSURE, so asking for it under LENGTH ends in the error.
  return Object.hasOwn(table, unit) ? table[unit] : assertUnreachable(unit as never);
}

/**
 * `UnitOf` ties the unit to the quantity, so LENGTH with BAR doesn't compile. Values whose type
 * was cast are caught by the lookup.
 */
export const toSI = <Q extends Quantity>(quantity: Q, value: number, unit: UnitOf<Q>) =>
  conversion(quantity, unit as string).toSI(value);
/**
 * 250000 pascals in BAR are 250000 / 100000 = 2.5.
 */
export const fromSI = <Q extends Quantity>(quantity: Q, value: number, unit: UnitOf<Q>) =>
  conversion(quantity, unit as string).fromSI(value);

/**
 * Like the other shorthands below, it throws for a unit of another quantity, since the lookup
 * still runs.
 */
export const lengthToSI = (value: number, unit: UnitOf<'LENGTH'>) => toSI('LENGTH', value, unit);
export const lengthFromSI = (value: number, unit: UnitOf<'LENGTH'>) => fromSI('LENGTH', value, unit);
export const massFromSI = (value: number, unit: UnitOf<'MASS'>) => fromSI('MASS', value, unit);
export const pressureToSI = (value: number, unit: UnitOf<'PRESSURE'>) => toSI('PRESSURE', value, unit);
export const pressureFromSI = (value: number, unit: UnitOf<'PRESSURE'>) => fromSI('PRESSURE', value, unit);
export const temperatureFromSI = (value: number, unit: UnitOf<'TEMPERATURE'>) => fromSI('TEMPERATURE', value, unit);
