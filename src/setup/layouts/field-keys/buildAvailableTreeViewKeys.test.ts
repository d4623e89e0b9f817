/*
 * Checks which field keys the tree offers for small, hand-made specifications. Each test builds a
 * tree from just the fields that matter to it, walks down by labels and compares labels or keys in
 * order. Together they cover the powertrain layout, the places where parts and readings are
 * allowed, the sorting of entries and the effect of the options.
 */
import { expect, test } from 'vitest';
import type { TreeEntry } from '../../../domain/reading-positions.ts';
import { buildAvailableTreeViewKeys, findLabelByValue } from './buildAvailableTreeViewKeys.ts';

type Options = Parameters<typeof buildAvailableTreeViewKeys>[0]['options'];
type Spec = Parameters<typeof buildAvailableTreeViewKeys>[0]['spec'];

/**
 * Follows the labels one level at a time and gives the children found at the end. A label that
 * does not exist gives an empty list, so an expected `[]` cannot tell a missing branch from an
 * empty one.
 */
const branchOf = (tree: readonly TreeEntry[], ...labels: string[]): TreeEntry[] =>
  labels.reduce((below, label) => below.find((entry) => entry.label === label)?.children ?? [], [...tree]);
const values = (entries: readonly TreeEntry[]) => entries.map(({ value }) => value);
const labels = (entries: readonly TreeEntry[]) => entries.map(({ label }) => label);
const keysOf = (spec: Spec, ...branch: string[]) => branchOf(buildAvailableTreeViewKeys({ spec }), ...branch);

// The second letter decides between front and rear, and "4" gives all three places. An engine in
// front adds nothing by itself, so "FR" has only the rear.
test.each([
  [undefined, []],
  ['FF', ['powertrainFront']],
  ['FR', ['powertrainRear']],
  ['MR', ['powertrainCentral', 'powertrainRear']],
  ['R4', ['powertrainFront', 'powertrainCentral', 'powertrainRear']],
])('a car with the powertrain layout %s', (layout, expected) => {
  const tree = buildAvailableTreeViewKeys({ spec: { powertrain: { layout, numGears: 10 } } });
  // These branches are there even when the specification says nothing about them.
  const always = ['aero', 'front', 'rear', 'frontLeft', 'frontRight', 'rearLeft', 'rearRight', 'carInfo'];
  const gearbox = expected.length ? ['gearbox'] : [];
  expect(labels(tree)).toEqual([...always, ...expected, ...gearbox, 'parts']);
  const gears = branchOf(tree, 'gearbox');
  // Ten gears and R make eleven entries sorted as text: "Gear 1", "Gear 10", "Gear 2" and so on,
  // with "Gear R" last at index 10.
  if (layout)
    expect([gears[1].label, gears[2].label, gears[10].value]).toEqual([
      'Gear 10',
      'Gear 2',
      'powertrainCentral.gears.R',
    ]);
});

test('a spring stands where its readings or its socket allow it', () => {
  // The socket "Chassis" matches none of the places checked here, so only the reading can bring
  // the spring to the front left. The rebound spring is the opposite case, with a socket and no
  // readings.
  const springSpecs = [{ allowableSockets: ['Chassis'], readingsAllowable: ['FRONT_LEFT'] }];
  const spec = { springSpecs, reboundSpringSpecs: [{ allowableSockets: ['Rear Right'], readingsAllowable: [] }] };
  expect(values(keysOf(spec, 'frontLeft', 'spring'))).toContain('frontLeft.spring.specification');
  expect(labels(keysOf(spec, 'frontRight'))).toEqual(['Target Pressure']);
  expect(labels(keysOf(spec, 'front'))).toEqual([]);
  expect(labels(keysOf(spec, 'rearRight'))).toEqual(['reboundSpring', 'Target Pressure']);
});

test('readings are offered where they are taken', () => {
  const toe = (readingsRequired: string, axle?: string) => ({
    kinematicsExternalSpecs: [{ axle, aToe: { readingsRequired } }],
    measurements: { toeMeasurementMethod: 'BOTH' },
  });
  const words = ['aToe', 'aToeMeasurement', 'xToe', 'xToeMeasurement'];
  // A single reading belongs to the axle as a whole and so stands under "front".
  expect(labels(keysOf(toe('SINGLE', 'FRONT'), 'front'))).toEqual(['External Kinematics', ...words]);
  expect(labels(keysOf(toe('LEFT_RIGHT', 'FRONT'), 'front'))).toEqual(['External Kinematics']);
  // Readings left and right move to the corners of the axle that is named, here the front ones.
  expect(labels(keysOf(toe('LEFT_RIGHT', 'FRONT'), 'frontRight'))).toEqual(['Target Pressure', ...words]);
  expect(labels(keysOf(toe('LEFT_RIGHT', 'FRONT'), 'rearRight'))).toEqual(['Target Pressure']);
  // Without an axle, the reading is also offered at the rear.
  expect(labels(keysOf(toe('LEFT_RIGHT'), 'rearRight'))).toEqual(['Target Pressure', ...words]);
});

test('branches stand first, the fullest before others', () => {
  const anywhere = [{ readingsAllowable: ['FRONT'] }];
  const spec = {
    antiRollBarSpecs: [{ antiRollBarDisplayLocation: 'FRONT' }],
    bumpRubberSpecs: anywhere,
    damperSpecs: anywhere,
    springSpecs: anywhere,
  };
  // This is not the order in which the specification above lists its parts, so it has to come from
  // sorting.
  expect(labels(keysOf(spec, 'front'))).toEqual([
    ...['spring', 'bumpStop', 'droopStop', 'externalBumpStop'],
    ...['antiRollBar', 'damper'],
  ]);
});

// The extra entry "specification" takes both the option and a corner: the third row has the option
// but asks for an axle, and gets the same as without it.
test.each<[Options, string, string[]]>([
  [{}, 'frontLeft', ['name', 'kSpring', 'xFree']],
  [{ showSpecAsPath: true }, 'frontLeft', ['name', 'specification', 'kSpring', 'xFree']],
  [{ showSpecAsPath: true }, 'front', ['name', 'kSpring', 'xFree']],
])('with %j a stop of %s offers of its specification %j', (options, place, expected) => {
  // One bump rubber is allowed at both places, so that only the place and the options differ
  // between the rows.
  const spec = { bumpRubberSpecs: [{ readingsAllowable: ['FRONT', 'FRONT_LEFT'] }] };
  const tree = buildAvailableTreeViewKeys({ spec, options });
  expect(labels(branchOf(tree, place, 'bumpStop', 'specification'))).toEqual(expected);
});

test('a package names the part itself, by the first iteration of its specification', () => {
  const spec = {
    damperSpecs: [{ readingsAllowable: ['FRONT'] }],
    customSpecs: [{ _id: '2', name: 'Disc', rootSpecificationID: '1' }],
  };
  const parts = branchOf(buildAvailableTreeViewKeys({ spec, options: { onlyPartID: true } }), 'parts');
  expect(branchOf(parts, 'Damper')).toEqual([{ label: 'FRONT', value: 'part.damperSpecs.FRONT' }]);
  // The key holds the root id 1 and not the part's own id 2, so later iterations with the same
  // root share it.
  expect(branchOf(parts, 'Custom', 'Disc')).toEqual([{ label: 'Disc.SINGLE', value: 'part.custom.1.SINGLE' }]);
});

test('tracking is offered once its items are known, and a label is found by its key', () => {
  const spec = { springSpecs: [{ readingsAllowable: ['FRONT_LEFT'] }] };
  expect(labels(buildAvailableTreeViewKeys({ spec }))).not.toContain('tracking');
  // An empty list is enough for the branch; what counts is that the items are defined.
  const tree = buildAvailableTreeViewKeys({ spec, trackingItems: [] });
  expect(labels(tree)).toContain('tracking');
  expect(findLabelByValue('frontLeft.spring.specification', tree)).toBe('specification');
  expect(findLabelByValue('frontLeft.nothing', tree)).toBe('');
});
