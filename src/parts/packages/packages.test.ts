/*
 * Checks the rules for packages against one small chassis specification: which editor a key gets,
 * which specifications its parts may have, which keys the tree offers and what they are called.
 * The comparison of setups, the nesting of differences and the run tree have their own data inside
 * their tests. Most cases are tables of a key and its expected result, so a new kind of key is
 * covered by adding a row.
 */
import { expect, test } from 'vitest';
import type { RunSheetForEventSelectionVars as Run } from '../../api/generated/types.ts';
import { specificationsOfPartKey } from './package-choices.ts';
import { diffOfSetups, keyToTitle, nestDiff } from './package-diff.ts';
import { labelOfKey, type PackageChassisSpec, packageKeys } from './package-keys.ts';
import { groupRunSheetsForPackageTree } from './package-run-tree.ts';
import { type ValueKind, valueKindOf } from './package-value.ts';

/**
 * Its own id serves as name and root unless more says otherwise, which works because more is
 * spread last.
 */
const element = (id: string, more = {}) => ({
  _id: id,
  name: id,
  rootSpecificationID: id,
  decommissioned: false,
  ...more,
});
/**
 * Makes a specification fit at the front left; the spring called rear overrides the reading to fit
 * elsewhere.
 */
const atFront = { allowableSockets: [], readingsAllowable: ['FRONT_LEFT'] };
/**
 * The type name and the field of the block are built from the same word: Length gives
 * AdjustableLengthProperty and adjustableLength, the pair that kindOfAdjustable relies on.
 */
const property = (kind: string, index: number, values = {}) => ({
  __typename: `Adjustable${kind}Property`,
  name: kind,
  index,
  [`adjustable${kind}`]: values,
});

/**
 * Holds just the fields that the tests need, hence the cast. The entries differ on purpose: a
 * spring that fits, a decommissioned one and one for the rear, a rubber with another root, and a
 * disc in its second version, which is found by either id in iterationIDs. The pump belongs to a
 * group and the disc doesn't.
 */
const spec = {
  measurements: { lengths: 'MILLIMETRES', angles: 'DEGREES' },
  springSpecs: [
    element('soft', atFront),
    element('old', { ...atFront, decommissioned: true }),
    element('rear', { ...atFront, readingsAllowable: ['REAR_LEFT'] }),
  ],
  bumpRubberSpecs: [element('rubber', { ...atFront, rootSpecificationID: 'firstRubber' })],
  antiRollBarSpecs: [
    element('bar', {
      antiRollBarDisplayLocation: 'FRONT',
      antiRollBarConfigs: [{ position1: 'P1' }, { position1: 'P2' }],
    }),
  ],
  aeroPackageSpecs: [
    { aeroElementSpecs: [element('wing2', { name: 'Rear wing', rootSpecificationID: 'wing', positions: [3, 4] })] },
  ],
  powertrain: { gearSpecs: [element('13/37', { allowableGearNums: [1] })] },
  customSpecs: [
    {
      ...element('disc2', { rootSpecificationID: 'disc', iterationIDs: ['disc', 'disc2'] }),
      adjustableProperties: [
        property('Length', 0),
        property('Length', 1, { valueNames: ['thin', 'thick'], values: [28, 32] }),
        property('String', 2, { valueNames: ['75W'] }),
        property('Boolean', 3),
        property('Location', 4),
      ],
    },
    element('pump', { specificationGroupID: 'group', adjustableProperties: [property('Angle', 0)] }),
  ],
} as unknown as PackageChassisSpec;

/**
 * The unit follows from the measurements of the specification above.
 */
const length = { type: 'LENGTH', unit: 'MILLIMETRES' };
const choices = (...texts: string[]) => texts.map((text) => ({ label: text, value: text }));

// toMatchObject passes over fields that aren't listed, such as former, but arrays must agree in
// length. If the decommissioned spring were among the choices, its row would fail.
test.each<[string, Partial<ValueKind> | object]>([
  ['frontLeft.hRide', { type: 'number', typedUnit: length }],
  ['frontLeft.spring.specification', { type: 'select', choices: choices('soft') }],
  ['frontLeft.bumpStop.specification', { type: 'select', choices: choices('rubber') }],
  ['front.antiRollBar.position1', { type: 'select', choices: choices('P1', 'P2') }],
  ['aero.Rear wing.positions', { type: 'select', choices: choices('3', '4') }],
  // It has no names to choose from.
  ['aero.Rear wing.positionNames', { type: 'text' }],
  ['powertrainCentral.gears.1', { type: 'select', choices: choices('13/37') }],
  ['specGroup.group.specification', { type: 'select', choices: choices('pump') }],
  ['specGroup.group.adjustables.0.SINGLE', { type: 'number', typedUnit: { type: 'ANGLE', unit: 'DEGREES' } }],
  ['spec.disc.adjustables.0.FRONT', { type: 'number', typedUnit: length }],
  [
    'spec.disc2.adjustables.1.FRONT',
    {
      type: 'select',
      typedUnit: length,
      choices: [
        { label: 'thin', value: '28' },
        { label: 'thick', value: '32' },
      ],
    },
  ],
  ['spec.disc2.adjustables.2.FRONT', { type: 'select', choices: choices('75W') }],
  ['spec.disc2.adjustables.3.FRONT', { type: 'boolean' }],
  ['spec.disc2.adjustables.4.FRONT', { type: 'axes', axes: ['x', 'y', 'z'] }],
  ['part.custom.disc.FRONT', { type: 'part' }],
  ['info.tyreCompound', { type: 'text' }],
  ['somebodys.own.key', { type: 'any' }],
])('the value of %s is edited as %j', (path, kind) => expect(valueKindOf(path, spec)).toMatchObject(kind));

// A place doesn't narrow the list: FRONT_LEFT takes old and rear as well. The other rows show ids
// led back to their root, wing2 to wing and rubber to firstRubber.
test.each([
  ['part.custom.disc.FRONT', ['disc']],
  ['part.aero.wing2', ['wing']],
  ['part.springSpecs.FRONT_LEFT', ['soft', 'old', 'rear']],
  ['part.droopStopSpecs.FRONT_LEFT', ['firstRubber']],
])('%s takes parts that are made to %j', (path, ids) => expect(specificationsOfPartKey(path, spec)).toEqual(ids));

test('a package chooses a stop, and no value that follows from it', () => {
  // Collects the values of entries without children, as these are the keys that can be set.
  const leaves = (entries: ReturnType<typeof packageKeys>): string[] =>
    entries.flatMap(({ value, children }) => (children ? leaves(children) : [value]));
  const keys = leaves(packageKeys(spec));
  expect(keys).toContain('frontLeft.bumpStop.specification');
  expect(keys).toContain('part.custom.disc.SINGLE');
  // A key that ends in "specification" passes; one that goes on below it would be a value that the
  // chosen stop brings along.
  expect(keys.filter((key) => /specification\./.test(key))).toEqual([]);
});

// The three ways to a name: the label from the tree, a path made of group and specification, and
// the readable form of the key. The path leaves out the place when the key has none.
test.each([
  ['part.custom.disc.SINGLE', 'disc2.SINGLE'],
  // The tree doesn't offer parts of a group.
  ['part.custom.pump.SINGLE', 'parts/Custom/Pumps/pump/SINGLE'],
  ['part.custom.pump', 'parts/Custom/Pumps/pump'],
  ['somebodys.own.key', 'somebodys.own.key'],
])('an item with the key %s is called %s', (key, label) => {
  // The shared specification has no groups, so a copy names the one that the pump belongs to.
  const named = { ...spec, specificationGroups: [{ _id: 'group', name: 'Pumps' }] } as unknown as PackageChassisSpec;
  expect(labelOfKey(key, packageKeys(named), named)).toBe(label);
});

test('two setups are compared both ways, without what is no value of the car', () => {
  // Each side has blocks that the other lacks: mBallasts is here alone, while massTeam and
  // aeroPackage are only in the candidate.
  const baseline = {
    title: 'a',
    contestantID: 'a',
    front: { hRide: 0.05, aToe: 1 },
    rear: null,
    mBallasts: { nose: 2 },
  };
  // The null name under bump must not show up, since it is nothing on both sides, and kID goes
  // because its key contains "ID".
  const candidate = {
    title: 'b',
    setupInfo: 'b',
    contestantID: 'b',
    front: { hRide: 0.06, aToe: 1 },
    massTeam: { mCarFL: 300 },
    rear: { hRide: 0.07, bump: { kID: 1, name: null } },
    aeroPackage: { specificationID: 'x', name: 'wet' },
  };
  // No chassis specification is given, so the keys are compared as they stand.
  const lines = (one: object, other: object) =>
    diffOfSetups(one, other, null).map(([key, value]) => `${key}: ${value.baseline} -> ${value.candidate}`);
  // The cars differ, so massTeam is left out, but mBallasts stays because its key doesn't begin
  // with "mass". Rear is listed by its values and not once more as a whole.
  expect(lines(baseline, candidate)).toEqual([
    'front.hRide: 0.05 -> 0.06',
    'mBallasts.nose: 2 -> undefined',
    'rear.hRide: undefined -> 0.07',
    'aeroPackage.name: undefined -> wet',
  ]);
  // The weights stay on their car.
  expect(lines({ ...baseline, contestantID: 'b' }, candidate)).toContain('massTeam.mCarFL: undefined -> 300');
  // A setup compared with itself has no differences.
  expect(lines(baseline, baseline)).toEqual([]);
});

test('a difference stands under the steps of its key', () => {
  const value = { baseline: 1, candidate: 2 };
  // Two keys begin with frontLeft and must end in one group, although the deeper one comes first.
  const { values, groups } = nestDiff([
    ['steering', value],
    ['frontLeft.spring.x', value],
    ['frontLeft.hRide', value],
  ]);
  // A key of a single step has no group and stands at the top.
  expect(values).toEqual([{ name: 'steering', value }]);
  expect(groups).toEqual([
    {
      name: 'frontLeft',
      values: [{ name: 'hRide', value }],
      groups: [{ name: 'spring', values: [{ name: 'x', value }], groups: [] }],
    },
  ]);
  // A space goes before each capital, then each word gets a capital: mBallasts turns into "m
  // Ballasts" and then "M Ballasts".
  expect(['massTeam', 'mBallasts', 'front'].map(keyToTitle)).toEqual(['Mass Team', 'M Ballasts', 'Front']);
});

// An empty setupID becomes null, which makes a run that can't be chosen.
test('runs stand by session and car, in the order in which they were driven', () => {
  // People often give a session a short name alone.
  const run = (session: string, start: string, startNumber: string | null, NRunTiming: number | null, setupID = 's') =>
    ({
      NRunTiming,
      NRun: 9,
      setupID: setupID || null,
      contestant: { _id: `c${startNumber}`, startNumber },
      session: { _id: session, name: null, shortName: session[0], tSessionStart: start },
    }) as unknown as Run;
  // Given out of order on purpose: the later session comes first, and run 2 before run 1.
  const tree = groupRunSheetsForPackageTree([
    run('Race', '2', '8', 1),
    run('Practice', '1', '8', 2),
    run('Practice', '1', '8', 1),
    run('Practice', '1', '7', null),
    run('Practice', '1', '7', 1, ''),
  ]);
  const text = tree.map(({ label, children }) => [
    label,
    ...(children ?? []).map((car) => `${car.label}: ${car.children?.map((one) => one.label).join()}`),
  ]);
  // Practice starts at "1" and so precedes Race, and car 7 precedes car 8. Of the two runs of car
  // 7 the one without a setup is gone; the other has no number, which leaves two spaces in its
  // label.
  expect(text).toEqual([
    ['P', '#7: Run  (9)', '#8: Run 1 (9),Run 2 (9)'],
    ['R', '#8: Run 1 (9)'],
  ]);
});
