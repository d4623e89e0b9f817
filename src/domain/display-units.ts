/*
 * Holds how each display unit is written and rounded, and turns unit names into typed units that
 * carry their quantity. One table gives the texts, and a reverse map built from the units of each
 * quantity tells where a unit belongs. Some lookups are lenient and answer an unknown unit with a
 * fallback, while others treat it as an error; which one a caller picks decides whether bad data
 * is shown or stops the work. The last part finds the unit for adjustable properties, from the
 * settings of a chassis specification or from a default.
 */
import type { EnumDisplayUnit } from '../api/generated/enumerations/EnumDisplayUnit.ts';
import { assertUnreachable, notNullish } from './guards.ts';
import { isWithoutUnit, type Quantity, type TypedUnit, type UnitOf, unitsOfQuantity } from './units.ts';

type DisplayUnit = {
  /**
   * Not optional, so every row has to state its choice; undefined means that the unit has no
   * rounding of its own.
   */
  decimals: number | undefined;
  /** printed beside a value */
  label: string;
  /** after the text of an input, where it differs */
  suffix?: string;
  /** beside a part's tracking value, where it differs */
  tracking?: string;
};

/**
 * The Record type demands a row for each member of the enum, so a new unit doesn't compile until
 * it has one. The three texts may all differ: MILES_PER_HOUR is 'mls/h' beside a value, 'mph' in
 * an input and 'mi/h' in tracking.
 */
const displayUnits: Record<EnumDisplayUnit, DisplayUnit> = {
  BAR: { decimals: 2, label: 'bar' },
  CELSIUS: { decimals: 1, label: '°C' },
  CENTIMETRES: { decimals: 1, label: 'cm' },
  DAYS: { decimals: 0, label: 'days', suffix: 'd' },
  DEGREES: { decimals: 2, label: 'deg', suffix: '°', tracking: '°' },
  DEGREES_PER_FOOT_POUND: { decimals: 2, label: 'deg/lb-ft', suffix: 'deg/lbf', tracking: '°/ft-lb' },
  DEGREES_PER_INCHES: { decimals: 2, label: 'deg/in', tracking: '°/in' },
  DEGREES_PER_MILLIMETRES: { decimals: 2, label: 'deg/mm', tracking: '°/mm' },
  DEGREES_PER_POUND: { decimals: 2, label: 'deg/lb', tracking: '°/lb' },
  DEGREES_PER_SECOND: { decimals: 0, label: 'deg/s', tracking: '°/s' },
  DEGREES_PER_SECOND_SQUARED: { decimals: 0, label: 'deg/s²', tracking: '°/s²' },
  FAHRENHEIT: { decimals: 1, label: '°F' },
  FEET: { decimals: 1, label: 'ft' },
  FEET_PER_SECOND: { decimals: 2, label: 'ft/s' },
  FEET_PER_SECOND_SQUARED: { decimals: 2, label: 'ft/s²' },
  GALLONS: { decimals: 2, label: 'gal' },
  GFORCE: { decimals: 1, label: 'g' },
  GRAMS: { decimals: 0, label: 'g' },
  HORSEPOWER_MECHANICAL: { decimals: 0, label: 'hp' },
  HOURS: { decimals: 0, label: 'h' },
  INCHES: { decimals: 2, label: 'in' },
  INCHES_OF_MERCURY: { decimals: 0, label: 'Hg', suffix: 'inHg', tracking: 'inHg' },
  INCHES_PER_POUND_FORCE: { decimals: 0, label: 'in/lbf', tracking: 'in/lb' },
  JOULES: { decimals: 0, label: 'J' },
  KELVIN: { decimals: 1, label: '°K', suffix: 'K' },
  KILOGRAMS: { decimals: 1, label: 'kg' },
  KILOGRAM_METRES_SQUARED: { decimals: 0, label: 'kgm²', tracking: 'kg-m²' },
  KILOJOULES: { decimals: 0, label: 'kJ' },
  KILOMETRES: { decimals: 1, label: 'km' },
  KILOMETRES_PER_HOUR: { decimals: 1, label: 'km/h', suffix: 'kph' },
  KILOPASCALS: { decimals: 2, label: 'kPa' },
  KILOWATTS: { decimals: 1, label: 'kW' },
  KILOWATT_HOURS: { decimals: 0, label: 'kw/h', suffix: 'kWh', tracking: 'kWh' },
  LITRES: { decimals: 1, label: 'l' },
  METRES: { decimals: 0, label: 'm' },
  METRES_CUBED: { decimals: 3, label: 'm³' },
  METRES_PER_NEWTON: { decimals: 2, label: 'm/N' },
  METRES_PER_SECOND: { decimals: 1, label: 'm/s' },
  METRES_PER_SECOND_SQUARED: { decimals: 2, label: 'm/s²' },
  MICROMETRES: { decimals: 0, label: 'µm', suffix: 'μm' },
  MILES: { decimals: 1, label: 'mile', suffix: 'mls', tracking: 'mi' },
  MILES_PER_HOUR: { decimals: 1, label: 'mls/h', suffix: 'mph', tracking: 'mi/h' },
  MILLIBAR: { decimals: 0, label: 'mbar' },
  MILLIGRAMS: { decimals: 0, label: 'mg' },
  MILLILITRES: { decimals: 0, label: 'ml' },
  MILLIMETRES: { decimals: 1, label: 'mm' },
  MILLIMETRES_PER_NEWTON: { decimals: 1, label: 'mm/N' },
  MILLISECONDS: { decimals: 0, label: 'ms' },
  MINUTES: { decimals: 2, label: "'" },
  NEWTONS: { decimals: 1, label: 'N' },
  NEWTONS_PER_METRE: { decimals: 1, label: 'N/m' },
  NEWTONS_PER_MILLIMETRE: { decimals: 2, label: 'N/mm' },
  NEWTON_METRES: { decimals: 1, label: 'Nm', suffix: 'N·m' },
  NEWTON_METRES_PER_DEGREE: { decimals: 1, label: 'Nm/deg', suffix: 'N·m/°', tracking: 'Nm/°' },
  NEWTON_METRES_PER_RADIAN: { decimals: 2, label: 'Nm/rad', suffix: 'N·m/rad' },
  NEWTON_MILLIMETRES: { decimals: 2, label: 'Nmm', suffix: 'N·mm' },
  NONE: { decimals: undefined, label: '' },
  NUMBER: { decimals: 0, label: '' },
  OUNCES: { decimals: 0, label: 'oz' },
  PASCALS: { decimals: 0, label: 'Pa' },
  PERCENT: { decimals: 1, label: '%' },
  POUNDS: { decimals: 0, label: 'lb' },
  POUNDS_FEET_PER_DEGREE: { decimals: 0, label: 'lb ft/deg', suffix: 'lb·ft/°', tracking: 'lb-ft/°' },
  POUNDS_FEET_PER_RADIAN: { decimals: 0, label: 'lb ft/rad', suffix: 'lb·ft/rad', tracking: 'lb-ft/rad' },
  POUNDS_FORCE: { decimals: 0, label: 'lbf', tracking: 'lb' },
  POUNDS_INCHES_PER_DEGREE: { decimals: 0, label: 'lb in/deg', suffix: 'lb·in/°', tracking: 'lb-in/°' },
  POUNDS_INCHES_PER_RADIAN: { decimals: 0, label: 'lb in/rad', suffix: 'lb·in/rad', tracking: 'lb-in/rad' },
  POUNDS_PER_INCH: { decimals: 0, label: 'lb/in' },
  POUND_FOOT_ENERGY: { decimals: 0, label: 'lb/ft', suffix: 'lb-ft', tracking: 'lb-ft' },
  POUND_FOOT_SECONDS_SQUARED: { decimals: 0, label: 'lbfs²', tracking: 'lb-ft²' },
  POUND_FORCE_FEET: { decimals: 0, label: 'lb ft', suffix: 'lbf·ft', tracking: 'lb-ft' },
  POUND_FORCE_INCHES: { decimals: 0, label: 'lb in', suffix: 'lbf·in', tracking: 'lb-in' },
  PSI: { decimals: 0, label: 'PSI', suffix: 'psi', tracking: 'psi' },
  RADIANS: { decimals: 0, label: 'rad' },
  RADIANS_PER_NEWTON: { decimals: 0, label: 'rad/N' },
  RADIANS_PER_NEWTON_METRE: { decimals: 0, label: 'rad/Nm' },
  RADIANS_PER_SECOND: { decimals: 0, label: 'rad/s' },
  RADIANS_PER_SECOND_SQUARED: { decimals: 0, label: 'rad/s²' },
  RATIO: { decimals: 0, label: '[-]', suffix: '', tracking: '' },
  SECONDS: { decimals: 0, label: 's' },
  STRING: { decimals: 0, label: '' },
  THOU: { decimals: 0, label: 'mil', suffix: 'thou', tracking: 'thou' },
  WATTS: { decimals: 0, label: 'W' },
};

/**
 * Turns the table of units per quantity round, from unit to quantity. A Map keeps the last entry
 * for a key, so a unit listed under two quantities would belong to the later one only, and
 * suffixIn would refuse it for the other.
 */
const quantityOfUnit = new Map(
  Object.entries(unitsOfQuantity).flatMap(([quantity, units]) =>
    Object.keys(units).map((unit) => [unit, quantity as Quantity] as const),
  ),
);

/**
 * Accepts anything, since units come from stored data too. The own-key check keeps a name such as
 * 'constructor' from finding something on the prototype.
 */
const rowOf = (unit: unknown): DisplayUnit | undefined =>
  typeof unit === 'string' && Object.hasOwn(displayUnits, unit) ? displayUnits[unit as EnumDisplayUnit] : undefined;
/**
 * The strict counterpart of rowOf: the types say that a unit without a row can't occur, and the
 * cast to never lets the check still be made when the program runs.
 */
const knownRowOf = (unit: unknown): DisplayUnit => rowOf(unit) ?? assertUnreachable(unit as never);

/**
 * This object and the next are handed out to callers as they are, not copied, so nobody may change
 * them in place.
 */
const text: TypedUnit = { type: 'STRING', unit: null };
const number: TypedUnit = { type: 'NUMBER', unit: null };

/** For tracking values and specifications: what has no unit, a bare number too, shows as it is stored. */
export function returnUnitTypeForDisplayUnit(displayUnit: string | null | undefined): TypedUnit {
  // A missing unit takes the same way as one that belongs to no quantity: no error, just the text
  // type.
  const quantity = quantityOfUnit.get(displayUnit ?? '');
  return quantity ? ({ type: quantity, unit: displayUnit } as TypedUnit) : text;
}

/** For setup sheets and screens: a bare number is rounded like one, and an unknown unit is an error. */
export function returnUnitTypeForDisplayUnitEnum(displayUnit: EnumDisplayUnit): TypedUnit {
  // Called only for its error; the row isn't used. Without it an unknown unit would quietly become
  // text in the lenient lookup below.
  knownRowOf(displayUnit);
  // NUMBER has to be picked out first, because the lenient lookup would give text for it and the
  // value would go unrounded.
  return displayUnit === 'NUMBER' ? number : returnUnitTypeForDisplayUnit(displayUnit);
}

/** No number for NONE: the caller's own choice applies. */
export const returnDefaultDecimalsForDisplayUnitEnum = (displayUnit: EnumDisplayUnit) =>
  knownRowOf(displayUnit).decimals;

/** The label beside a value; what is no unit comes back as it is. */
export const returnReadableUnitString = <T extends string | null | undefined>(unit: T): T | string =>
  rowOf(unit)?.label ?? unit;

/**
 * Falls back to the common label where tracking has no text of its own: BAR gives 'bar', PSI gives
 * 'psi' instead of 'PSI'.
 */
export function trackingUnitLabel(displayUnit: EnumDisplayUnit): string {
  const { tracking, label } = knownRowOf(displayUnit);
  // An empty text is a choice too: RATIO has '' here and must not fall back to '[-]', as it would
  // with ||.
  return tracking ?? label;
}

function suffixIn(quantity: Quantity, unit: unknown): string {
  // The unit must belong to the quantity that the caller names. A null unit fails here as well,
  // since it is found under no quantity.
  if (quantityOfUnit.get(unit as string) !== quantity) return assertUnreachable(unit as never);
  const row = knownRowOf(unit);
  // As with tracking, only an absent suffix falls back to the label, so RATIO keeps its empty one.
  return row.suffix ?? row.label;
}

/**
 * Types without a unit have to be sorted out before suffixIn, which would treat their null unit as
 * an error.
 */
export const suffixForTypedUnit = (typedUnit?: TypedUnit | null): string =>
  !typedUnit || isWithoutUnit(typedUnit.type) ? '' : suffixIn(typedUnit.type as Quantity, typedUnit.unit);
/** All that a person may type behind such a value. */
export function spellingsOfUnit({ unit }: TypedUnit): string[] {
  // An unknown unit has no row, which leaves just its own name, and a null unit leaves an empty
  // list. Repeats stay in: DEGREES gives 'DEGREES', 'deg', '°' and '°'. The two texts of
  // MICROMETRES look alike but start with different characters, so both are needed.
  const { label, suffix, tracking } = rowOf(unit) ?? {};
  return [unit, label, suffix, tracking].filter(notNullish);
}
/**
 * The unit's type is already limited to lengths; suffixIn checks it again when the program runs.
 */
export const suffixForLength = (unit: UnitOf<'LENGTH'>) => suffixIn('LENGTH', unit);
export const suffixForMass = (unit: UnitOf<'MASS'>) => suffixIn('MASS', unit);

/**
 * Setting is the key in the specification's settings; a kind without one can't be changed there
 * and keeps its unit. Unit is a plain string, so the compiler doesn't notice a misspelt default.
 */
type Property = { quantity: Quantity; setting?: string; unit: string };

/** Where a chassis specification keeps the unit of a kind of property, and the unit while it has chosen none. */
const adjustableKinds: Record<string, Property> = {
  adjustableAngle: { quantity: 'ANGLE', setting: 'angles', unit: 'DEGREES' },
  adjustableAngularCompliance: {
    quantity: 'ANGULAR_COMPLIANCE',
    setting: 'angularCompliances',
    unit: 'RADIANS_PER_NEWTON',
  },
  adjustableAngularTorqueCompliance: {
    quantity: 'ANGULAR_TORQUE_COMPLIANCE',
    setting: 'angularTorqueCompliances',
    unit: 'RADIANS_PER_NEWTON_METRE',
  },
  adjustableCompliance: { quantity: 'COMPLIANCE', setting: 'compliances', unit: 'MILLIMETRES_PER_NEWTON' },
  adjustableForce: { quantity: 'FORCE', setting: 'forces', unit: 'NEWTONS' },
  adjustableInertia: { quantity: 'INERTIA', setting: 'inertias', unit: 'KILOGRAM_METRES_SQUARED' },
  adjustableLength: { quantity: 'LENGTH', setting: 'lengths', unit: 'MILLIMETRES' },
  adjustableMass: { quantity: 'MASS', setting: 'masses', unit: 'KILOGRAMS' },
  adjustablePower: { quantity: 'POWER', setting: 'powers', unit: 'WATTS' },
  adjustablePressure: { quantity: 'PRESSURE', setting: 'pressures', unit: 'PSI' },
  // Setup sheets always show ratios in percent.
  adjustableRatio: { quantity: 'RATIO', unit: 'PERCENT' },
  adjustableSpringRate: { quantity: 'SPRING_RATE', setting: 'springRates', unit: 'NEWTONS_PER_METRE' },
  adjustableSteeringRackRatio: {
    quantity: 'STEERING_RACK_RATIO',
    setting: 'steeringRackRatios',
    unit: 'DEGREES_PER_MILLIMETRES',
  },
  adjustableTemperature: { quantity: 'TEMPERATURE', setting: 'temperatures', unit: 'CELSIUS' },
  adjustableTorque: { quantity: 'TORQUE', setting: 'torques', unit: 'NEWTON_METRES' },
  adjustableTorsionRate: { quantity: 'TORSION_RATE', setting: 'torsionRates', unit: 'NEWTON_METRES_PER_DEGREE' },
  adjustableVolume: { quantity: 'VOLUME', setting: 'volumes', unit: 'METRES_CUBED' },
};

/** The unit in which a chassis specification wants a kind of adjustable property ("adjustableLength"). */
export function findUnitByAdjustableTypeName(kind: string, settings: object | null | undefined): TypedUnit {
  // Comes before the checks of the kind, so without settings even adjustableBoolean and
  // adjustableString are bare numbers.
  if (!settings) return number;
  if (kind === 'adjustableBoolean') return { type: 'BOOLEAN', unit: null };
  if (kind === 'adjustableString') return text;
  // A kind that isn't in the table is shown as a bare number, not treated as an error.
  if (!Object.hasOwn(adjustableKinds, kind)) return number;
  const { quantity, setting, unit } = adjustableKinds[kind];
  // Ratios have no setting, so nothing is looked up and PERCENT stays.
  const chosen = setting ? (settings as Record<string, unknown>)[setting] : undefined;
  // With lengths set to 'INCHES', adjustableLength gives LENGTH in INCHES; with null or no entry
  // it gives MILLIMETRES. The chosen unit is taken as it stands, and one of another quantity
  // becomes an error only when its suffix is asked for.
  return { type: quantity, unit: chosen ?? unit } as TypedUnit;
}
