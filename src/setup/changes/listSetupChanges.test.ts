/*
 * Checks the way from raw changes to the lines that a person reads, and from a change to the field
 * that shows it. The first table covers units, names and dropped lines, the second the filters of
 * a chassis specification, and the third the choice of a field in a small layout.
 */
import { expect, test } from 'vitest';
import type { LayoutBlock } from '../flex/layout-field.ts';
import type { SetupChange } from '../runtime/compareSetups.ts';
import { findFieldPlace, placesOf } from './field-places.ts';
import { listSetupChanges } from './listSetupChanges.ts';

type ChassisSpec = Parameters<typeof listSetupChanges>[1];

const measurements = { angles: 'DEGREES', lengths: 'MILLIMETRES' };
/**
 * Has the form of 24 hexadecimal digits that readableKey looks for; a shorter id would stay in the
 * name as it is.
 */
const duct = '65f000000000000000000001';
const chassisSpec: ChassisSpec = { measurements, customSpecs: [{ _id: duct, name: 'Brake duct' }] };

/** "group name prev -> current" of each line. */
const linesOf = (changes: SetupChange[], spec: ChassisSpec = chassisSpec) =>
  listSetupChanges(changes, spec).flatMap((group) =>
    group.changes.map(({ name, prev, current }) => `${group.name} ${name}: ${prev} -> ${current}`),
  );

// The first step of a key becomes the group and the rest the name. Angles are stored in radians:
// -0.03490658504 reads as -2.000 degrees. The unit stands once, after the current value, and moves
// to the previous one when the value was deleted. The last two rows give no line: one key is
// hidden by its name, and the other has no text on either side.
test.each<[string, SetupChange, string[]]>([
  [
    'an angle in degrees',
    { key: 'frontLeft.suspension.aCamber', prev: -0.03490658504, current: -0.05235987756 },
    ['frontLeft suspension.aCamber: -2.000 -> -3.000 deg'],
  ],
  ['a deleted value', { key: 'front.hRide', prev: 0.054 }, ['front hRide: 54.000 mm -> ']],
  [
    'a ratio in per cent',
    { key: 'powertrain.rGearRatios.gear1', prev: 0.5, current: 0.51 },
    ['powertrain rGearRatios.gear1: 50.000 -> 51.000 %'],
  ],
  ['a value without a quantity', { key: 'front.NPlates', prev: 3, current: 4.5 }, ['front NPlates: 3 -> 4.5']],
  [
    "a part's place",
    {
      key: 'front.Brake duct.Place',
      unit: 'AdjustableLocationProperty',
      prev: { x: 0, y: 0 },
      current: { x: 0.01, y: 0 },
    },
    ['front Brake duct.Place: 0.000, 0.000 -> 10.000, 0.000 mm'],
  ],
  [
    'another part',
    { key: `part.custom.${duct}.front.select`, prev: 'D1', current: 'D2' },
    ['part custom.Brake duct.front.select: D1 -> D2'],
  ],
  ['the id of a specification', { key: 'front.spring.specificationID', prev: 'a', current: 'b' }, []],
  ['nothing in place of an empty text', { key: 'setupInfo', prev: '' }, []],
])('%s', (_, change, expected) => expect(linesOf([change])).toEqual(expected));

// Patterns are tried on the single steps of a key and must fit a whole step: "front" leaves out
// frontLeft, while "front.*" takes it in. Spaces around an entry are trimmed in the white list but
// count in the black list, where " aCamber " therefore matches nothing. Empty entries are skipped,
// and an unfinished pattern such as "front(" must not stop the others from working.
test.each([
  [['aCamber'], [], ['front hRide', 'frontLeft hRide']],
  [['frontLeft'], [], ['front hRide']],
  [[' aCamber '], [], ['front hRide', 'frontLeft aCamber', 'frontLeft hRide']],
  [[], [' aCamber '], ['frontLeft aCamber']],
  [[], ['front'], ['front hRide']],
  [[], ['front.*'], ['front hRide', 'frontLeft aCamber', 'frontLeft hRide']],
  [[''], ['front(', 'hRide'], ['front hRide', 'frontLeft hRide']],
])('the black list %j and the white list %j leave %j', (blackListFilter, whiteListFilter, expected) => {
  // All three have the same values, so the key alone decides which ones stay.
  const changes = ['front.hRide', 'frontLeft.aCamber', 'frontLeft.hRide'].map((key) => ({ key, prev: 1, current: 2 }));
  const lines = linesOf(changes, { measurements, setupChangesFilter: { blackListFilter, whiteListFilter } });
  expect(lines.map((line) => line.split(':')[0])).toEqual(expected);
});

// A field for a specification also covers what lies beside it: without its ending,
// "frontLeft.damper.specification" is the root of "frontLeft.damper.adjusters.2.value". Roots are
// compared with a dot at the end, which keeps aCamberMeasurement from leading to aCamber. The
// field setupInfo is in none of the tabs here, and is found because placesOf adds the header's
// fields.
test.each([
  ['frontLeft.spring.specification.kSpring', 'frontLeft.spring.specification'],
  ['frontLeft.damper.adjusters.2.value', 'frontLeft.damper.specification'],
  ['frontLeft.aCamber', 'frontLeft.aCamber'],
  ['frontLeft.aCamberMeasurement', undefined],
  ['massSetup.mCarFL', 'massSetup'],
  ['setupInfo', 'setupInfo'],
])('the change %s leads to the field %s', (key, expected) => {
  const fields = ['frontLeft.spring.specification', 'frontLeft.damper.specification', 'frontLeft.aCamber'];
  const rows = [{ items: fields.map((fieldKey) => ({ fieldKey })) }];
  const tabs = [{ groups: [{ rows }] }, { type: 'MASS', massConfig: { massOption: 'massSetup' } }];
  const places = placesOf([{ _id: 'b', tabs }] as unknown as LayoutBlock[]);
  expect(findFieldPlace(places, key)?.fieldKey).toBe(expected);
});
