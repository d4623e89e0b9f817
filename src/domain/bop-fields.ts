/** The fields that a balance-of-performance record sets for a car, in the order in which they are offered. */
export const BopFieldLabelConfig = {
  xAirRestrictorMax: { label: 'Air restrictor max', unit: 'mm' },
  rLambdaMin: { label: 'Lambda min' },
  xFuelRestrictorMax: { label: 'Fuel restrictor max', unit: 'mm' },
  xRefuelRestrictorMax: { label: 'Refuel restrictor max', unit: 'mm' },
  pEngineBoost: { label: 'Engine boost', unit: 'psi' },
  mCarBallastMin: { label: 'BoP ballast min', unit: 'kg' },
  mCarWeightEmptyMin: { label: 'Min empty car weight', unit: 'kg' },
  mCarWeightTotalMin: { label: 'Min total car weight', unit: 'kg' },
  mFuelMassCapacityMax: { label: 'Max fuel capacity (mass)', unit: 'kg' },
  mRefuelMassMax: { label: 'Max refuel (mass)', unit: 'kg' },
  VFuelVolumeCapacityMax: { label: 'Max fuel capacity (vol)', unit: 'L' },
  VRefuelVolumeMax: { label: 'Max refuel (vol)', unit: 'L' },
  PEngineMax: { label: 'Max engine power', unit: 'kW' },
  nEngineMax: { label: 'Max engine RPM', unit: 'rpm' },
  vCarMax: { label: 'Max car speed', unit: 'km/h' },
  rPowerCurveReference: { label: 'Max power curve ref velocity', unit: 'kph' },
  vPowerCurveBelowRefVelocity: { label: 'Max power curve below X kph', unit: 'peak' },
  vPowerGainReference: { label: 'Power gain ref velocity', unit: 'kph' },
  rPowerGainAboveRefVelocity: { label: 'Power gain above Y kph', unit: '%' },
  EStintMax: { label: 'Maximum stint energy', unit: 'MJ' },
  hRideFmin: { label: 'Min front ride height', unit: 'mm' },
  hRideRmin: { label: 'Min rear ride height', unit: 'mm' },
  aRakeMin: { label: 'Min rake', unit: 'deg' },
  aRakeMax: { label: 'Max rake', unit: 'deg' },
  aWingRmin: { label: 'Min rear wing', unit: 'deg' },
  aWingRmax: { label: 'Max rear wing', unit: 'deg' },
  zWingMin: { label: 'Min Z rear wing', unit: 'mm' },
  aCamberFmin: { label: 'Min front camber', unit: 'deg' },
  aCamberFmax: { label: 'Max front camber', unit: 'deg' },
  aCamberRmin: { label: 'Min rear camber', unit: 'deg' },
  aCamberRmax: { label: 'Max rear camber', unit: 'deg' },
  carSpec: { label: 'Car spec' },
  make: { label: 'Manufacturer' },
  modelYear: { label: 'Model year' },
  homologation: { label: 'Homologation' },
  highlightColour: { label: 'Car label colour' },
  _id: { label: 'Internal ID' },
} as const satisfies Record<string, { label: string; unit?: string }>;

/**
 * A change of these is neither a gain nor a loss for the car, so it only gets marked as a change.
 */
const referenceFields = ['rPowerCurveReference', 'vPowerGainReference', 'zWingMin'];
/** A car gains when these rise. */
const maximumFields = [
  ...['xAirRestrictorMax', 'xFuelRestrictorMax', 'xRefuelRestrictorMax', 'pEngineBoost', 'mFuelMassCapacityMax'],
  ...['mRefuelMassMax', 'VFuelVolumeCapacityMax', 'VRefuelVolumeMax', 'PEngineMax', 'nEngineMax', 'vCarMax'],
  ...['rPowerGainAboveRefVelocity', 'aRakeMax', 'aWingRmax', 'aCamberFmax', 'aCamberRmax', 'EStintMax'],
];
/** A car gains when these fall. */
const minimumFields = [
  ...['rLambdaMin', 'mCarBallastMin', 'mCarWeightEmptyMin', 'mCarWeightTotalMin', 'hRideFmin', 'hRideRmin'],
  ...['aRakeMin', 'aWingRmin', 'aCamberFmin', 'aCamberRmin', 'vPowerCurveBelowRefVelocity'],
];

const changeColors = { gain: '#008000', loss: '#ff0000', other: '#ffff00' };

/** Green where a limit changed in a car's favour since the session before, red where it didn't. */
export function getCellColorBopTracker(value: unknown, previous: unknown, field: string): string | undefined {
  // Null and undefined count as the same, so a field that is missing in both sessions stays
  // without colour.
  if ((value ?? undefined) === (previous ?? undefined)) return undefined;
  // This has to come before the check for numbers: a reference that goes from null to 180 turns
  // yellow, whereas `vCarMax` going from null to 280 gets no colour.
  if (referenceFields.includes(field)) return changeColors.other;
  // A limit that is new or gone has no direction to judge, and neither has a text such as a
  // manufacturer.
  if (typeof value !== 'number' || typeof previous !== 'number') return undefined;
  // Equal values have returned above, so a number that isn't greater has fallen: `nEngineMax` from
  // 7500 to 7200 is red, and from 7200 to 7500 green.
  if (maximumFields.includes(field)) return value > previous ? changeColors.gain : changeColors.loss;
  // Here the comparison is turned round: `mCarWeightTotalMin` from 1300 to 1285 is green, and
  // `hRideFmin` from 50 to 55 red.
  if (minimumFields.includes(field)) return value < previous ? changeColors.gain : changeColors.loss;
  // Numbers of a field in none of the three lists end here, such as `modelYear`. A field added to
  // the labels above stays without colour too until one of the lists names it, and no type check
  // points that out, as the lists hold plain strings.
  return undefined;
}
