/*
 * These tests pin down two sides of the same dotted keys: the trees that offer them for a chassis
 * specification, and the readers that look them up in a setup. The tree tests build small
 * specifications by hand and compare labels, order and key values. The reading tests share one
 * assembly with a measured custom part and a spring, and go through it by formula references and
 * by setup keys. What is expected for a missing part or property is fixed as exactly as what is
 * expected for a found one, since callers get a text or undefined and not an exception.
 */
import { expect, test } from 'vitest';
import { buildFormulaFunction } from './formula/buildFormulaFunction.ts';
import { adjustableNamesByIndex, customSpecKeys, partKeys, trackingItemKeys } from './key-trees.ts';
import { convertSpecsToValues, getAdjustablePropertyValueFromPartInstance } from './measurements.ts';
import { getValueFromPart } from './part-fields.ts';

/**
 * The order matters: the tree must list the positions of a part read at its corners in just this
 * order.
 */
const corners = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];

/**
 * Index 1 is left out on purpose of the lookups below: an index is a property's own number, not
 * its place in the list.
 */
const adjustableProperties = [
  { index: 0, name: 'Length', __typename: 'AdjustableLengthProperty' },
  { index: 2, name: 'Fitted', __typename: 'AdjustableBooleanProperty' },
  { index: 3, name: 'Point', __typename: 'AdjustableLocationProperty' },
  { index: 4, name: 'Inertia', __typename: 'AdjustableInertiaProperty' },
];
/**
 * The own id A and the root id R differ, so a key built from the wrong one of the two fails a
 * test.
 */
const link = {
  _id: 'A',
  name: 'Link',
  rootSpecificationID: 'R',
  readingsRequired: 'CORNERS',
  adjustableProperties,
} as const;

// Five specifications go in and three come out, sorted by label. The one in a group is left to its
// group, and the one without adjustable properties would have nothing to offer.
test('adjustable properties by specification, at each position', () => {
  const single = { _id: 'B', name: 'Box', adjustableProperties: [{ index: 0, name: 'Gear' }] };
  const motor = { ...single, _id: 'C', name: 'Motor', readingsRequired: 'POWERTRAIN' } as const;
  const grouped = { ...single, specificationGroupID: 'G' };
  const tree = customSpecKeys({ spec: { customSpecs: [motor, link, single, grouped, { _id: 'D', name: 'Empty' }] } });
  expect(tree.map((entry) => entry.label)).toEqual(['Box', 'Link', 'Motor']);
  // A specification that names no required readings gets the single position SINGLE.
  expect(tree[0].children).toEqual([{ label: 'Gear.SINGLE', value: 'spec.B.adjustables.0.SINGLE' }]);
  // Only the first four children belong to Length, since each property is repeated for all four
  // corners before the next one begins.
  expect(tree[1].children?.slice(0, 4)).toEqual(
    corners.map((corner) => ({ label: `Length.${corner}`, value: `spec.A.adjustables.0.${corner}` })),
  );
  expect(tree[2].children?.map((entry) => entry.label).join()).toBe(
    'MGU_IN,MGU_OUT,GBX_IN,GBX_OUT,ENGINE_IN,ENGINE_OUT',
  );
});

// A name is added to an index only if the text there does not contain it yet. Gap Front after Gap
// gives both, while Gap after Gap Front adds nothing. An empty name keeps its place in the list.
test('the specifications of a group share their indices', () => {
  const named = (...names: string[]) => ({ adjustableProperties: names.map((name, index) => ({ name, index })) });
  const group = (...specifications: object[]) => ({ _id: 'G', name: 'Pads', specifications });
  expect(adjustableNamesByIndex(group(named('Gap'), named('Gap Front')))).toEqual(['Gap,Gap Front']);
  expect(adjustableNamesByIndex(group(named('Gap Front'), named('Gap')))).toEqual(['Gap Front']);
  expect(adjustableNamesByIndex(group(named('a', '', 'c')))).toEqual(['a', '', 'c']);
  // The nameless index 1 yields no entry, yet c stays at index 2, so keys already stored for c
  // still fit.
  expect(customSpecKeys({ spec: { specificationGroups: [group(named('a', '', 'c'))] } })).toEqual([
    {
      label: 'Pads',
      value: 'specGroup.Pads',
      children: [
        { label: 'Select Pads', value: 'specGroup.G.specification' },
        { label: 'a.SINGLE', value: 'specGroup.G.adjustables.0.SINGLE' },
        { label: 'c.SINGLE', value: 'specGroup.G.adjustables.2.SINGLE' },
      ],
    },
  ]);
});

test('parts by kind and position', () => {
  expect(partKeys({ spec: {} })).toEqual([]);
  // FRONT_LEFT comes twice to show that each position makes one child only.
  const readingsAllowable = ['FRONT_LEFT', 'FRONT_RIGHT', 'FRONT_LEFT'];
  // The empty aero list still gives an Aero branch, while the lists left out give none.
  const tree = partKeys({
    spec: { bumpRubberSpecs: [{ readingsAllowable }], customSpecs: [link], aeroPackageSpecs: [] },
  });
  expect(tree.map((entry) => entry.label)).toEqual([
    'Aero',
    'Bump Stops',
    'Droop Stop',
    'External Bump Stop',
    'Custom',
  ]);
  // One list of bump rubbers feeds three branches, so the droop stop has the same two positions as
  // the others.
  expect(tree[2].children?.map((entry) => entry.value)).toEqual([
    'part.droopStopSpecs.FRONT_LEFT',
    'part.droopStopSpecs.FRONT_RIGHT',
  ]);
  expect(tree[2].children?.[0].children).toHaveLength(11);
  // The path goes from Custom to Link, its fourth corner and the first field there. The key holds
  // the root id R, not A.
  expect(tree[4].children?.[0].children?.[3].children?.[0].value).toBe('part.custom.R.REAR_RIGHT.select');
});

test('tracking items by specification', () => {
  const specs = [
    { _id: '1', name: 'a', trackingItemIDs: ['km'] },
    { _id: '2', name: 'B', trackingItemIDs: ['km', 'h'] },
  ];
  const trackingItems = [
    { _id: 'h', name: 'Hours' },
    { _id: 'km', name: 'Distance' },
  ];
  // Capitals sort before small letters, so B precedes a. The items follow the order of
  // trackingItems, not that of the ids in the specification.
  const tree = trackingItemKeys({ spec: { customSpecs: specs }, trackingItems });
  expect(tree.map((entry) => entry.label)).toEqual(['B', 'a']);
  expect(tree[0].children?.map((entry) => entry.label)).toEqual(['Hours', 'Distance']);
  expect(tree[1].children?.[0].children).toEqual([{ label: 'SINGLE', value: 'tracking.1.km.SINGLE' }]);
  // Without a list of items the entry has no children at all, which differs from an empty list of
  // them.
  expect(trackingItemKeys({ spec: { customSpecs: specs } })[0]).toEqual({ label: 'B', value: '2' });
});

/**
 * Index 5 is measured but has no adjustable property in the specification, and index 1 is in
 * neither, so the two failures can be told apart.
 */
const measurements = [
  { idx: 0, value: -0.0125 },
  { idx: 2, booleanValue: true },
  { idx: 3, coordinates: { x: 1, y: 2, z: 3 } },
  { idx: 4, value: 2 },
  { idx: 5, value: 9 },
];
/**
 * The second part has no specification id and is found by its elastic type instead.
 */
const nestedPartInstances = [
  { specificationID: 'A', readingLocation: 'FRONT_LEFT', measurements, part: { reference: 'L-1', partNumber: '77' } },
  { readingLocation: 'FRONT_LEFT', specification: { elasticType: 'SPRING' }, part: { reference: 'S-1' } },
];
const chassisSpec = { customSpecs: [link] };

// The brackets around a reference go with it. A negative number gets a space before it, because
// 1--0.0125 would not parse, while 1- -0.0125 gives 1.0125. A true boolean reads as 1, and what
// cannot be read as a number becomes the word undefined.
test.each([
  ['2 * ($spec.A.4.FRONT_LEFT)', '2 * 2', 4],
  ['1-($spec.A.0.FRONT_LEFT)', '1- -0.0125', 1.0125],
  ['Math.Abs($spec.A.0.FRONT_LEFT)', 'Math.Abs( -0.0125)', 0.0125],
  ['1; if ($spec.A.2.FRONT_LEFT) return 2', '1; if (1) return 2', 1],
  ['($spec.A.2.FRONT_LEFT)+($spec.A.2.FRONT_LEFT)', '1+1', 2],
  ['($spec.A.0.REAR_LEFT)', 'undefined', undefined],
  ['($spec.A)', 'undefined', undefined],
  ['($spec.A.3.FRONT_LEFT)', 'undefined', undefined],
])('%s reads %s', (formula, text, value) => {
  expect(convertSpecsToValues(formula, nestedPartInstances, chassisSpec, false)).toBe(text);
  // Running the text proves that it is still a valid formula, not just the expected string.
  expect(buildFormulaFunction(`return ${text}`)()).toBe(value);
});

// The last argument decides between these messages and the word undefined of the test before. A
// location is no error here: its reference stays in the text as it was.
test('with errors kept, the formula says what is missing', () => {
  const read = (formula: string) => convertSpecsToValues(formula, nestedPartInstances, chassisSpec, true);
  expect(read('($spec.A)')).toBe('Invalid spec: ($spec.A)');
  expect(read('($spec.A.0.REAR_LEFT)')).toBe('Part instance not found, spec: A location: REAR_LEFT');
  expect(read('($spec.A.1.FRONT_LEFT)')).toBe('Measurement not found, spec: A location: FRONT_LEFT measurement: 1');
  expect(read('($spec.A.5.FRONT_LEFT)')).toContain('Adjustable property not found, spec: A');
  expect(read('($spec.A.3.FRONT_LEFT)')).toBe('($spec.A.3.FRONT_LEFT)');
});

test('values at setup keys', () => {
  const setup = { chassisAssembly: { nestedPartInstances }, chassisSpec };
  const measured = (key: string) => getAdjustablePropertyValueFromPartInstance(key, setup);
  expect(measured('spec.A.adjustables.4.FRONT_LEFT')).toBe(2);
  // The measured 9 is not handed out, since the specification has no property with index 5.
  expect(measured('spec.A.adjustables.5.FRONT_LEFT')).toBeUndefined();
  expect(measured('spec.A.adjustables.0.REAR_LEFT')).toBe('Part instance not found, spec: A location: REAR_LEFT');
  expect(measured('spec')).toBe('Part instance not found, spec spec');
  // The field select reads the reference of the part.
  expect(getValueFromPart('part.springSpecs.FRONT_LEFT.select', setup)).toBe('S-1');
  expect(getValueFromPart('part.custom.A.FRONT_LEFT.partNumber', setup)).toBe('77');
  expect(getValueFromPart('part.custom.A.REAR_LEFT.partNumber', setup)).toBe(
    'Part instance not found, spec: A location: REAR_LEFT',
  );
  expect(getValueFromPart('part.custom.A.FRONT_LEFT.partNumber', {})).toBe('No Assembly');
});
