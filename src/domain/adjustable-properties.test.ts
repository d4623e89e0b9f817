/*
 * Checks how the type name of an adjustable property, or the key of a setup entry, leads to an
 * editing field and a unit. The first tests follow a type name to its enumeration value, and from
 * there to the field and its units. The later ones ask for the unit in which a value is shown,
 * given the settings of a chassis specification.
 */
import { expect, test } from 'vitest';
import {
  adjustableTypeToType,
  findAdjustableTypeNameForSetupEntry,
  returnUnitForAdjustableProperty,
  typenameToAdjustableFieldName,
  typeToAdjustableType,
} from './adjustable-properties.ts';
import { unitsOfQuantity } from './units.ts';

test.each([
  ['AdjustableSteeringRackRatioProperty', 'STEERING_RACK_RATIO', 'adjustableSteeringRackRatio', 'STEERING_RACK_RATIO'],
  ['AdjustableLocationProperty', 'LOCATION', 'adjustableLength', 'LENGTH'],
  ['AdjustableOrientationProperty', 'ORIENTATION', 'adjustableAngle', null],
  ['AdjustableStringProperty', 'STRING', 'adjustableString', null],
] as const)('%s', (name, type, someAdjustable, quantity) => {
  expect(typeToAdjustableType(name)).toBe(type);
  // A null `quantity` passes through `&&`, so an orientation expects angle fields with no units to
  // choose from.
  expect(adjustableTypeToType(type)).toEqual({ someAdjustable, typeUnit: quantity && unitsOfQuantity[quantity] });
});

test('an unknown type is an error where it would be edited, and nothing where it is shown', () => {
  expect(() => typeToAdjustableType('AdjustableColourProperty')).toThrow('Unsupported type: AdjustableColourProperty');
  expect(typenameToAdjustableFieldName('AdjustableColourProperty')).toBeUndefined();
});

// Empty settings still give an angle its degrees, but undefined settings give a plain number
// whatever the type.
test.each([
  ['AdjustableLocationProperty', { lengths: 'INCHES' }, 'LENGTH', 'INCHES'],
  ['AdjustableOrientationProperty', {}, 'ANGLE', 'DEGREES'],
  // As setup sheets show and read them.
  ['AdjustableRatioProperty', { ratios: 'RATIO' }, 'RATIO', 'PERCENT'],
  ['AdjustableBooleanProperty', {}, 'NUMBER', null],
  ['AdjustableMassProperty', undefined, 'NUMBER', null],
])('%s is shown as %o wants it', (name, settings, type, unit) => {
  expect(returnUnitForAdjustableProperty(name, settings)).toEqual({ type, unit });
});

// In the `spec.` key, `duct` picks the custom specification and 3 the property by its `index`, not
// by its position, which is 0 here. `kSpring` fits no pattern and has no unit.
test.each([
  ['frontLeft.suspension.aCamber', 'ANGLE'],
  ['front.hRideMeasurement', 'LENGTH'],
  ['massSetup.mCarFL', 'MASS'],
  ['powertrainFront.dAirRestrictor', 'LENGTH'],
  ['powertrain.rGearRatios.gear1', 'RATIO'],
  ['front.spring.kSpring', undefined],
  ['spec.duct.adjustables.3.REAR', 'PRESSURE'],
  ['', undefined],
])('"%s" measures %s', (key, type) => {
  const adjustableProperties = [{ __typename: 'AdjustablePressureProperty', index: 3 }];
  const chassisSpec = { measurements: {}, customSpecs: [{ _id: 'duct', adjustableProperties }] };
  expect(findAdjustableTypeNameForSetupEntry(key, chassisSpec)?.type).toBe(type);
});
