/*
 * Ties each measurable quantity to its generated unit enumeration and derives the types and
 * lookups from that one table. An entry added to unitsOfQuantity thereby joins Quantity,
 * TypedUnit, EnumTypedUnit and the map behind getUnits. Quantities without a unit stand in a list
 * of their own and carry null instead. getUnits hands out a new array on each call, so callers may
 * change it without touching the shared map, and gives an empty one for a name it doesn't know.
 */
import { EnumAccelerationUnit } from '../api/generated/enumerations/EnumAccelerationUnit.ts';
import { EnumAngleUnit } from '../api/generated/enumerations/EnumAngleUnit.ts';
import { EnumAngularAccelerationUnit } from '../api/generated/enumerations/EnumAngularAccelerationUnit.ts';
import { EnumAngularComplianceUnit } from '../api/generated/enumerations/EnumAngularComplianceUnit.ts';
import { EnumAngularTorqueComplianceUnit } from '../api/generated/enumerations/EnumAngularTorqueComplianceUnit.ts';
import { EnumAngularVelocityUnit } from '../api/generated/enumerations/EnumAngularVelocityUnit.ts';
import { EnumComplianceUnit } from '../api/generated/enumerations/EnumComplianceUnit.ts';
import { EnumEnergyUnit } from '../api/generated/enumerations/EnumEnergyUnit.ts';
import { EnumForceUnit } from '../api/generated/enumerations/EnumForceUnit.ts';
import { EnumInertiaUnit } from '../api/generated/enumerations/EnumInertiaUnit.ts';
import { EnumLengthUnit } from '../api/generated/enumerations/EnumLengthUnit.ts';
import { EnumMassUnit } from '../api/generated/enumerations/EnumMassUnit.ts';
import { EnumPowerUnit } from '../api/generated/enumerations/EnumPowerUnit.ts';
import { EnumPressureUnit } from '../api/generated/enumerations/EnumPressureUnit.ts';
import { EnumRatioUnit } from '../api/generated/enumerations/EnumRatioUnit.ts';
import { EnumSpringRateUnit } from '../api/generated/enumerations/EnumSpringRateUnit.ts';
import { EnumSteeringRackRatioUnit } from '../api/generated/enumerations/EnumSteeringRackRatioUnit.ts';
import { EnumTemperatureUnit } from '../api/generated/enumerations/EnumTemperatureUnit.ts';
import { EnumTimeUnit } from '../api/generated/enumerations/EnumTimeUnit.ts';
import { EnumTorqueUnit } from '../api/generated/enumerations/EnumTorqueUnit.ts';
import { EnumTorsionRateUnit } from '../api/generated/enumerations/EnumTorsionRateUnit.ts';
import { EnumVelocityUnit } from '../api/generated/enumerations/EnumVelocityUnit.ts';
import { EnumVolumeUnit } from '../api/generated/enumerations/EnumVolumeUnit.ts';

/** The units of each quantity that has any, in the order in which a person chooses among them. */
export const unitsOfQuantity = {
  ACCELERATION: EnumAccelerationUnit,
  ANGLE: EnumAngleUnit,
  ANGULAR_ACCELERATION: EnumAngularAccelerationUnit,
  ANGULAR_COMPLIANCE: EnumAngularComplianceUnit,
  ANGULAR_TORQUE_COMPLIANCE: EnumAngularTorqueComplianceUnit,
  ANGULAR_VELOCITY: EnumAngularVelocityUnit,
  COMPLIANCE: EnumComplianceUnit,
  ENERGY: EnumEnergyUnit,
  FORCE: EnumForceUnit,
  INERTIA: EnumInertiaUnit,
  LENGTH: EnumLengthUnit,
  MASS: EnumMassUnit,
  POWER: EnumPowerUnit,
  PRESSURE: EnumPressureUnit,
  RATIO: EnumRatioUnit,
  SPRING_RATE: EnumSpringRateUnit,
  STEERING_RACK_RATIO: EnumSteeringRackRatioUnit,
  TEMPERATURE: EnumTemperatureUnit,
  TIME: EnumTimeUnit,
  TORQUE: EnumTorqueUnit,
  TORSION_RATE: EnumTorsionRateUnit,
  VELOCITY: EnumVelocityUnit,
  VOLUME: EnumVolumeUnit,
} as const;

/**
 * A name belongs either here or in unitsOfQuantity, not in both: TypedUnit gives these null as
 * their unit, and the others a key of their enumeration.
 */
export const quantitiesWithoutUnit = ['BOOLEAN', 'LOCATION', 'NUMBER', 'ORIENTATION', 'STRING'] as const;

/**
 * The list is widened to plain strings because `includes` on the literal tuple would not accept an
 * arbitrary string.
 */
export const isWithoutUnit = (type: string) => (quantitiesWithoutUnit as readonly string[]).includes(type);

export type Quantity = keyof typeof unitsOfQuantity;
/**
 * Units are the keys of an enumeration, not its values, and getUnits lists keys as well.
 */
export type UnitOf<Q extends Quantity> = keyof (typeof unitsOfQuantity)[Q];
export type EnumTypedUnit = Quantity | (typeof quantitiesWithoutUnit)[number];
/**
 * Type and constant share a name, so one import serves both. Each name maps to itself, and sorting
 * mixes the two lists: BOOLEAN comes before COMPLIANCE. The cast restores the exact keys, which
 * fromEntries loses.
 */
export const EnumTypedUnit = Object.freeze(
  Object.fromEntries([...Object.keys(unitsOfQuantity), ...quantitiesWithoutUnit].sort().map((name) => [name, name])),
) as { readonly [K in EnumTypedUnit]: K };

/** What a value measures, and the unit in which it is shown and typed. */
export type TypedUnit =
  | { [Q in Quantity]: { type: Q; unit: UnitOf<Q> } }[Quantity]
  | { type: (typeof quantitiesWithoutUnit)[number]; unit: null };

/**
 * "SPRING_RATE", "spring_rate" and "SpringRate" all become "springrate".
 */
const plainName = (text: string) => text.toLowerCase().replaceAll('_', '');
/**
 * Built once, when the module loads. Keys pass through plainName just as the lookup does; if only
 * one side did, no name would be found.
 */
const unitNames = new Map(
  Object.entries(unitsOfQuantity).map(([quantity, units]) => [plainName(quantity), Object.keys(units)]),
);

/** The units of a quantity, named in any letter case and with or without "_". */
export const getUnits = (quantity: string): string[] => [...(unitNames.get(plainName(quantity)) ?? [])];
