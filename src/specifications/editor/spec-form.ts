/*
 * Turns a stored chassis specification into the starting values of the editor's form, and holds
 * the starting values for a new one. The conversion copies a fixed list of fields and then sets by
 * hand those that need a fallback or only a part of what is stored.
 */
import type { FieldValues } from 'react-hook-form';
import type { ChassisSpec } from '../version/chassis-spec.ts';
import type { Measurements } from '../version/units.ts';

/**
 * Copied under their own names, without any change. A field that is neither listed here nor set in
 * formValuesOf does not reach the form.
 */
const fields = [
  ...['name', 'version', 'releaseDate', 'decommissioned', 'simulationAvailable', 'canopyVersion', 'modelTypes'],
  ...['setupSheetStyleIDs', 'buildSheetStyleIDs', 'copyReferencePackageID', 'calculationIDs', 'setupChangesFilter'],
  ...['mass', 'measurements', 'rBrakeBias', 'sockets', 'regulationSets', 'powerUnits', 'customSimulationModels'],
] as (keyof ChassisSpec)[];

/** What the one form of the editor holds. All that a specification is built of is stored by dialogs of its own. */
export type SpecFormValues = FieldValues & Pick<ChassisSpec, '_id' | 'name' | 'measurements'>;

/** While a stored specification has chosen none. */
const formerMeasurements = {
  lengths: 'MILLIMETRES',
  masses: 'GRAMS',
  springRates: 'NEWTONS_PER_METRE',
  pressures: 'BAR',
  angles: 'DEGREES',
  torques: 'NEWTON_METRES',
  torsionRates: 'NEWTON_METRES_PER_DEGREE',
  toeMeasurementMethod: 'LENGTH',
  toeTotal: false,
  inverseCamber: false,
} as const satisfies Measurements;

/**
 * The keys after the spread win over the copied ones. The measurements fall back as a whole: a
 * specification that has stored only some units keeps just those, with no gaps filled in.
 */
export function formValuesOf(spec: ChassisSpec): SpecFormValues {
  // A missing powertrain, layout or gear count becomes null, so the form gets both keys in every
  // case.
  const { layout = null, numGears = null } = spec.powertrain ?? {};
  return {
    ...Object.fromEntries(fields.map((name) => [name, spec[name]])),
    _id: spec._id,
    name: spec.name,
    measurements: spec.measurements ?? (formerMeasurements as unknown as ChassisSpec['measurements']),
    powertrain: { layout, numGears },
  };
}

/**
 * The units differ from the fallback for stored specifications: masses begin here as KILOGRAMS and
 * not GRAMS, spring rates as NEWTONS_PER_MILLIMETRE and not NEWTONS_PER_METRE. Swapping the two
 * sets would put other units to the same numbers.
 */
export const newSpecValues = {
  decommissioned: false,
  simulationAvailable: false,
  name: '',
  version: '',
  canopyVersion: '',
  rBrakeBias: { minValue: 45, maxValue: 65, step: 0.01, sign: false },
  sockets: [
    ...['Front', 'Rear', 'Front Left', 'Front Right', 'Rear Left', 'Rear Right'],
    ...['Front Aero', 'Rear Aero', 'Powertrain', 'Cockpit'],
  ].map((name) => ({ name })),
  measurements: {
    angles: 'DEGREES',
    bumpPlateMeasurementMethod: 'LENGTH',
    compliances: 'METRES_PER_NEWTON',
    forces: 'NEWTONS',
    inertias: 'KILOGRAM_METRES_SQUARED',
    inverseCamber: false,
    lengths: 'MILLIMETRES',
    masses: 'KILOGRAMS',
    powers: 'WATTS',
    pressures: 'BAR',
    ratios: 'RATIO',
    springRates: 'NEWTONS_PER_MILLIMETRE',
    steeringRackRatios: 'DEGREES_PER_MILLIMETRES',
    toeMeasurementMethod: 'LENGTH',
    torques: 'NEWTON_METRES',
    torsionRates: 'NEWTON_METRES_PER_DEGREE',
    volumes: 'LITRES',
  } satisfies Measurements,
};
