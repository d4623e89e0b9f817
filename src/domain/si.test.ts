/*
 * Checks conversion to and from SI against factors worked out from base definitions, then the zero
 * points of temperatures, errors for foreign units, the lookup of units by quantity name, and the
 * schema for stored units. The conversion cases are drawn from the units module and not from the
 * table of definitions, so a unit without a definition here fails its case.
 */
import { expect, test } from 'vitest';
import { fromSI, pressureFromSI, toSI } from './si.ts';
import { typedUnitsSchema } from './typed-unit-schema.ts';
import { getUnits, type Quantity, unitsOfQuantity } from './units.ts';

// The international definitions, from which each unit follows.
const inch = 0.0254;
const foot = 12 * inch;
/**
 * 5280 * 0.3048 = 1609.344 metres.
 */
const mile = 5280 * foot;
const pound = 0.45359237;
const gravity = 9.80665;
/**
 * About 4.44822 newtons, the weight of one pound under standard gravity.
 */
const poundForce = pound * gravity;
const degree = Math.PI / 180;
/**
 * 231 cubic inches make about 0.00378541 cubic metres: the US gallon, not the larger imperial one.
 */
const gallon = 231 * inch ** 3;

/**
 * Each number says how many SI units one of the unit makes. Only the size of a step counts, not
 * where a scale has its zero, so CELSIUS is 1 and FAHRENHEIT 1 / 1.8.
 */
const definitions: { [Q in Quantity]: Record<string, number> } = {
  ACCELERATION: { METRES_PER_SECOND_SQUARED: 1, FEET_PER_SECOND_SQUARED: foot, GFORCE: gravity },
  ANGLE: { RADIANS: 1, DEGREES: degree, MINUTES: degree / 60 },
  ANGULAR_ACCELERATION: { RADIANS_PER_SECOND_SQUARED: 1, DEGREES_PER_SECOND_SQUARED: degree },
  ANGULAR_COMPLIANCE: { RADIANS_PER_NEWTON: 1, DEGREES_PER_POUND: degree / poundForce },
  ANGULAR_TORQUE_COMPLIANCE: { RADIANS_PER_NEWTON_METRE: 1, DEGREES_PER_FOOT_POUND: degree / (foot * poundForce) },
  ANGULAR_VELOCITY: { RADIANS_PER_SECOND: 1, DEGREES_PER_SECOND: degree },
  COMPLIANCE: { METRES_PER_NEWTON: 1, MILLIMETRES_PER_NEWTON: 0.001, INCHES_PER_POUND_FORCE: inch / poundForce },
  ENERGY: { JOULES: 1, KILOJOULES: 1000, KILOWATT_HOURS: 1000 * 3600, POUND_FOOT_ENERGY: foot * poundForce },
  FORCE: { NEWTONS: 1, POUNDS_FORCE: poundForce },
  INERTIA: { KILOGRAM_METRES_SQUARED: 1, POUND_FOOT_SECONDS_SQUARED: poundForce * foot },
  LENGTH: {
    MICROMETRES: 1e-6,
    MILLIMETRES: 1e-3,
    CENTIMETRES: 1e-2,
    METRES: 1,
    KILOMETRES: 1e3,
    THOU: inch / 1000,
    INCHES: inch,
    FEET: foot,
    MILES: mile,
  },
  MASS: { MILLIGRAMS: 1e-6, GRAMS: 1e-3, KILOGRAMS: 1, OUNCES: pound / 16, POUNDS: pound },
  POWER: { WATTS: 1, KILOWATTS: 1000, HORSEPOWER_MECHANICAL: 550 * foot * poundForce },
  PRESSURE: {
    PASCALS: 1,
    MILLIBAR: 100,
    BAR: 1e5,
    KILOPASCALS: 1000,
    PSI: poundForce / inch ** 2,
    INCHES_OF_MERCURY: 13595.1 * gravity * inch,
  },
  RATIO: { RATIO: 1, PERCENT: 0.01 },
  SPRING_RATE: { NEWTONS_PER_METRE: 1, NEWTONS_PER_MILLIMETRE: 1000, POUNDS_PER_INCH: poundForce / inch },
  STEERING_RACK_RATIO: { DEGREES_PER_MILLIMETRES: degree / 0.001, DEGREES_PER_INCHES: degree / inch },
  TEMPERATURE: { KELVIN: 1, CELSIUS: 1, FAHRENHEIT: 1 / 1.8 },
  TIME: { SECONDS: 1, MILLISECONDS: 0.001, HOURS: 3600, DAYS: 86400 },
  TORQUE: {
    NEWTON_METRES: 1,
    NEWTON_MILLIMETRES: 0.001,
    POUND_FORCE_INCHES: poundForce * inch,
    POUND_FORCE_FEET: poundForce * foot,
  },
  TORSION_RATE: {
    NEWTON_METRES_PER_RADIAN: 1,
    NEWTON_METRES_PER_DEGREE: 1 / degree,
    POUNDS_INCHES_PER_RADIAN: poundForce * inch,
    POUNDS_INCHES_PER_DEGREE: (poundForce * inch) / degree,
    POUNDS_FEET_PER_RADIAN: poundForce * foot,
    POUNDS_FEET_PER_DEGREE: (poundForce * foot) / degree,
  },
  VELOCITY: {
    METRES_PER_SECOND: 1,
    FEET_PER_SECOND: foot,
    KILOMETRES_PER_HOUR: 1000 / 3600,
    MILES_PER_HOUR: mile / 3600,
  },
  VOLUME: { METRES_CUBED: 1, LITRES: 1e-3, MILLILITRES: 1e-6, GALLONS: gallon },
};

/**
 * The cast to `never` lets a unit pass for that of whichever quantity it is paired with, as the
 * compiler can't link the two here.
 */
const units = Object.entries(unitsOfQuantity).flatMap(([quantity, members]) =>
  Object.keys(members).map((unit) => [quantity as Quantity, unit as never] as const),
);

test.each(units)('%s in %s follows its definition, and a typed value comes back', (quantity, unit) => {
  // Subtracting what 0 converts to removes the shift of temperature scales: for CELSIUS, 274.15 -
  // 273.15 leaves 1. For the other units this is 0.
  const zero = toSI(quantity, 0, unit);
  // The deviation below is relative to this, so one limit fits micrometres and miles alike.
  // GFORCE, 9.806 against 9.80665, is off by about 6.6e-5 and passes.
  const defined = definitions[quantity][unit];
  // The stored constants are rounded, at worst to four digits (GFORCE).
  expect(Math.abs((toSI(quantity, 1, unit) - zero) / defined - 1)).toBeLessThan(1e-4);
  for (const typed of [1.85, -12.5, 0.1, 273.15, 123456.789]) {
    const back = fromSI(quantity, toSI(quantity, typed, unit), unit);
    // Rounding to six decimals takes away floating-point noise from the way there and back.
    expect(Number(back.toFixed(6))).toBe(typed);
  }
});

test('temperatures have their own zero', () => {
  expect(toSI('TEMPERATURE', 20, 'CELSIUS')).toBe(293.15);
  expect(toSI('TEMPERATURE', 212, 'FAHRENHEIT')).toBeCloseTo(373.15, 10);
  // (233.15 - 273.15) * 1.8 + 32 = -72 + 32 = -40.
  expect(fromSI('TEMPERATURE', 233.15, 'FAHRENHEIT')).toBeCloseTo(-40, 10);
});

test('a unit of another quantity is an error, also when it names a member of every object', () => {
  // METRES belongs to LENGTH, 'toString' would be found on the prototype by a plain lookup, and
  // null is a unit that was never set.
  for (const unit of ['METRES', 'toString', null]) {
    expect(() => pressureFromSI(1, unit as never)).toThrow(`Didn't expect to get here, got: ${unit}`);
  }
});

test('units are found by any writing of their quantity', () => {
  const springs = ['NEWTONS_PER_METRE', 'NEWTONS_PER_MILLIMETRE', 'POUNDS_PER_INCH'];
  for (const name of ['springRate', 'SPRING_RATE', 'Spring_Rate']) expect(getUnits(name)).toEqual(springs);
  // Part of a name, such as 'spring', doesn't match.
  for (const name of ['boolean', '', 'spring']) expect(getUnits(name)).toEqual([]);
});

test('a stored typed unit is accepted only with a unit of its quantity', () => {
  // The unknown key `more` is dropped from the result, not refused.
  expect(typedUnitsSchema.parse({ type: 'PRESSURE', unit: 'PSI', more: 1 })).toEqual({ type: 'PRESSURE', unit: 'PSI' });
  expect(typedUnitsSchema.safeParse({ type: 'NUMBER', unit: null }).success).toBe(true);
  for (const wrong of [
    { type: 'LENGTH', unit: 'BAR' },
    { type: 'NUMBER', unit: 'BAR' },
    { type: 'LENGTH', unit: null },
  ]) {
    expect(typedUnitsSchema.safeParse(wrong).success).toBe(false);
  }
});
