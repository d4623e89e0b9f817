/*
 * Checks how the compare tree reads, compares, orders and copies runs. Small builders make runs
 * with just the properties a case needs, cast to the full type. Values are read by the real
 * reader, so the expected texts cover the conversion of units too. The last cases write a role and
 * the editable contestants to the settings, and local storage is emptied after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import {
  type CompareTreeNode,
  compareTreeRows,
  compareTreeSchema,
  orderCompareRuns,
  packageItemsOf,
  setupCopyEligibility,
} from './compare-tree.ts';
import { readCompareTreeValue } from './readCompareTreeValue.ts';

const instance = (readingLocation: string, more: object) => ({ specificationID: 'disc', readingLocation, ...more });
/**
 * `more` is spread last, so a case can also replace what is set before it.
 */
const run = (id: string, setup: object | null, more: object = {}) =>
  ({ runSheet: { _id: id, setupID: `setup ${id}`, setup, ...more } }) as unknown as LoadedRunSheet;

/**
 * `index` ties a property to the measurement with the same `idx`: 0 is a length, 1 a location with
 * coordinates.
 */
const adjustableProperties = [
  { __typename: 'AdjustableLengthProperty', index: 0 },
  { __typename: 'AdjustableLocationProperty', index: 1 },
];
/**
 * Lengths are held in metres and shown in this unit, so 0.05 becomes 50.
 */
const chassisSpec = {
  customSpecs: [{ _id: 'disc', adjustableProperties }],
  measurements: { lengths: 'MILLIMETRES' },
};
const spec = (index: number, place: string) => `runSheet.setup.spec.disc.adjustables.${index}.${place}`;
const part = (place: string, field: string) => `runSheet.setup.part.custom.disc.${place}.${field}`;

/**
 * The nulls matter: an empty `xToe` and a part without notes read differently from something that
 * is missing altogether.
 */
const first = run('a', {
  chassisSpec,
  front: { hRide: 0.05, xToe: null, name: 'P2', spring: { specificationID: 's', specification: { name: '220' } } },
  chassisAssembly: {
    nestedPartInstances: [
      instance('FRONT', {
        partID: 'p1',
        part: { reference: 'R1', notes: null },
        measurements: [
          { idx: 0, value: 0.032 },
          { idx: 1, coordinates: { x: 1, y: 2, z: 3, __typename: 'Coordinates' } },
        ],
      }),
    ],
  },
});
/**
 * Differs from the first run in three values of the front and has no parts at all.
 */
const second = run('b', { chassisSpec, front: { hRide: 0.052, xToe: 0.001, name: 'P3' } });

test('what a run has at a path, for the eye and to be copied', () => {
  // The order counts: the expected values follow it, and `slice(5)` below starts at the second
  // adjustable of the front.
  const paths = [
    ...['runSheet.setup.front.hRide', 'runSheet.setup.front.xToe', 'runSheet.setup.front', 'runSheet.info'],
    ...[spec(0, 'FRONT'), spec(1, 'FRONT'), spec(2, 'FRONT'), spec(0, 'REAR')],
    ...[part('FRONT', 'select'), part('FRONT', 'notes'), part('REAR', 'select')],
    'runSheet.setup.front.spring.specification.name',
  ];
  // The group's path is left out because a whole object would be read there.
  const shown = paths.map((path) => (path.endsWith('front') ? '' : readCompareTreeValue(first, path)));
  expect(shown).toEqual([0.05, '-', '', '', 0.032, '1,2,3', '-', '-', 'R1', '??', 'No Instance', '220']);
  // Without a setup even the paths that gave "No Instance" or "??" read as a dash.
  const ofNone = paths.slice(5).map((path) => readCompareTreeValue(run('none', null), path));
  expect(new Set(ofNone)).toEqual(new Set(['-']));
  // A copy needs other values than the eye: the ID of the part and not its reference, the ID of
  // the spring's specification and not its name, and coordinates without `__typename`. The empty
  // `xToe` gives no item.
  const children = paths.filter((path) => !path.endsWith('front')).map((path) => ({ label: path, path }));
  // The group's own path would take over all that is below it.
  expect(packageItemsOf([{ label: 'Front', path: 'runSheet.setup.front', children }], first)).toEqual([
    { path: 'front.hRide', value: 0.05 },
    { path: 'spec.disc.adjustables.0.FRONT', value: 0.032 },
    { path: 'spec.disc.adjustables.1.FRONT', value: { x: 1, y: 2, z: 3 } },
    { path: 'part.custom.disc.FRONT.select', value: 'p1' },
    { path: 'front.spring.specification', value: 's' },
  ]);
  // Another car has a disc of its own, and weighs something else.
  const weighed = run('w', { massTeam: { mCarFL: 300 }, chassisAssembly: first.runSheet.setup?.chassisAssembly });
  // Both paths are bound to the car, one as a part and one as a weight, so both are dropped for
  // another car.
  const ofCar = [part('FRONT', 'select'), 'runSheet.setup.massTeam.mCarFL'].map((path) => ({ label: path, path }));
  expect([true, false].map((isSameCar) => packageItemsOf(ofCar, weighed, isSameCar).length)).toEqual([2, 0]);
});

test.each(['position', 'positionName'])(
  'a wing is copied with its number and its name, whichever the tree has: %s',
  (name) => {
    // The wing under test is the second in the list, so a mix-up with the first would show as 1 or
    // P1. `slice(27)` cuts off "aeroPackage.aeroElements.1." and leaves the name of the field.
    const copied = (element: object) => {
      const path = `runSheet.setup.aeroPackage.aeroElements.1.${name}`;
      const source = run('a', { aeroPackage: { aeroElements: [{ position: 1, positionName: 'P1' }, element] } });
      return packageItemsOf([{ label: 'Wing', path }], source).map(({ path, value }) => [path.slice(27), value]);
    };
    expect(copied({ position: 7, positionName: 'P7' })).toEqual([
      ['position', 7],
      ['positionName', 'P7'],
    ]);
    // The other setup's name may not stay beside this number.
    expect(copied({ position: 7, positionName: null })).toEqual([
      ['position', 7],
      ['positionName', null],
    ]);
    // If neither is set, the pair is left out, and the other setup keeps its wing position.
    expect(copied({ position: null, positionName: null })).toEqual([]);
  },
);

const leaf = (name: string, more = {}) => ({ label: name, path: `runSheet.setup.front.${name}`, ...more });
/**
 * Neither run has anything at the rear, so that group tells whether rows without a difference are
 * hidden.
 */
const tree: CompareTreeNode[] = [
  {
    label: 'Front',
    path: 'front',
    isOpen: true,
    children: [leaf('hRide', { decimals: 1 }), leaf('xToe'), leaf('name')],
  },
  { label: 'Rear', path: 'rear', isOpen: true, children: [{ label: 'hRide', path: 'runSheet.setup.rear.hRide' }] },
];
/**
 * Writes a row as one line, with a star at each cell that differs from the first run: "hRide 50.0
 * 52.0*".
 */
const rowsOf = (runs: LoadedRunSheet[], changesOnly: boolean, delta = false) =>
  compareTreeRows(tree, { runs, changesOnly, delta, read: readCompareTreeValue, isOpen: (node) => !!node.isOpen }).map(
    ({ label, cells }) =>
      [label, ...cells.map(({ text, isDifferent }) => text + (isDifferent ? '*' : ''))].join(' ').trim(),
  );

test('the tree shows what differs, or all, as values or as differences to the first run', () => {
  const changes = ['Front', 'hRide 50.0 52.0*', 'xToe - 1*', 'name P2 P3*'];
  expect(rowsOf([first, second], true)).toEqual(changes);
  expect(rowsOf([first, second], false)).toEqual([...changes, 'Rear', 'hRide - -']);
  // 0.052 less 0.05 is 0.002 m, shown as +2.0. The first run has no `xToe` and a name is no
  // number, so these rows keep their plain values.
  expect(rowsOf([first, second], true, true)).toEqual(['Front', 'hRide 0.0 +2.0*', 'xToe - 1*', 'name P2 P3*']);
  // The other way round the first run has a number, which differs from itself by 0, while the dash
  // of the second stays a dash.
  expect(rowsOf([second, first], true, true)[2]).toBe('xToe 0 -*');
  // A run beside itself, or alone, has no differences, and the emptied groups go as well.
  expect([rowsOf([first, first], true), rowsOf([first], true)]).toEqual([[], []]);
  // Anything but a list falls back to an empty tree instead of throwing.
  expect(compareTreeSchema.parse({ not: 'a list' })).toEqual([]);
});

// Temperatures are held in kelvin: 350 is 76.85 °C and shown as 76.9. A difference may only be
// scaled, as taking 273.15 off the 5 would give the -268.15 of the title.
test('five degrees more are +5, and not -268.15', () => {
  const chassisSpec = {
    customSpecs: [{ _id: 'oil', adjustableProperties: [{ __typename: 'AdjustableTemperatureProperty', index: 0 }] }],
    measurements: { temperatures: 'CELSIUS' },
  };
  const at = (value: number) =>
    run(`${value}`, {
      chassisSpec,
      chassisAssembly: {
        nestedPartInstances: [{ specificationID: 'oil', readingLocation: 'SINGLE', measurements: [{ idx: 0, value }] }],
      },
    });
  const node = { label: 'Oil', path: 'runSheet.setup.spec.oil.adjustables.0.SINGLE', decimals: 1 };
  const view = { runs: [at(350), at(355)], read: readCompareTreeValue, changesOnly: true, isOpen: () => true };
  const texts = (delta: boolean) => compareTreeRows([node], { ...view, delta })[0].cells.map(({ text }) => text);
  expect([texts(false), texts(true)]).toEqual([
    ['76.9', '81.9'],
    ['0.0', '+5.0'],
  ]);
});

test('the main run comes first, then the second, then the cars in their order', () => {
  const car = (id: string, startNumber: string, NRunTiming: number | null) =>
    run(id, null, { contestant: { startNumber }, NRunTiming });
  // The start numbers are text, and "11" sorts before "2" as such. Car a coming last below shows
  // that they are compared as numbers. Cars b and c share a number, so `NRunTiming` decides and c
  // goes first.
  const runs = [car('a', '11', 1), car('b', '2', 2), car('c', '2', 1), car('d', '5', 1), car('e', '3', 1)];
  const loaded = Object.fromEntries(runs.map((one) => [one.runSheet._id, one]));
  // Takes the parameters of `orderCompareRuns` without the first, which is the same in each case.
  const order = (...of: Parameters<typeof orderCompareRuns> extends [unknown, ...infer Rest] ? Rest : never) =>
    orderCompareRuns(loaded, ...of)
      .map(({ runSheet }) => runSheet._id)
      .join('');
  expect(order('d', undefined, ['a', 'b', 'c', 'd'])).toBe('dcba');
  // The second selection stands before a although its number isn't what puts it there, appears
  // once although it is also selected, and the main run needn't be in the selection.
  expect(order('d', 'e', ['a', 'e'])).toBe('dea');
  // IDs that aren't loaded are skipped.
  expect(order('gone', null, [])).toBe('');
});

afterEach(() => localStorage.clear());

const gt = { chassisSpecID: 'gt 2', chassisSpecRootID: 'gt' };
/**
 * A setup into which copying is allowed; most cases below change one thing about it.
 */
const open = { ...gt, chassisAssemblyID: 'x', isLocked: false };

// Some cases have several obstacles at once and so fix which is named: a missing right comes
// before a missing assembly, and that before a lock. The last two differ by the root: the same
// root makes it another version, no root another specification.
test.each([
  ['CAR_ENGINEER', { setup: open }, ''],
  ['CAR_ENGINEER', { setup: { ...open, isLocked: true } }, '(setup locked)'],
  ['CAR_ENGINEER', { setup: { chassisAssemblyID: null, isLocked: true } }, '(no chassis assembly)'],
  ['CAR_ENGINEER', { setupID: null, setup: null }, '(no setup)'],
  ['READ_ONLY', { setup: { chassisAssemblyID: 'x', isLocked: true } }, '(not allowed)'],
  ['CAR_ENGINEER', { setup: { ...open, chassisSpecID: 'gt 1' } }, '(other version of the chassis specification)'],
  [
    'CAR_ENGINEER',
    { setup: { ...open, chassisSpecID: 'formula', chassisSpecRootID: null } },
    '(other chassis specification)',
  ],
])('%s may copy into a setup: %j %s', (role, more, reason) => {
  // The claims of a JWT are the base64 JSON in its middle part, so the other two can be any text.
  // The team here and the contestant below match those of the run sheet, which leaves the role to
  // decide.
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role, team: 't' }))}.c`);
  config_default.set('security.editableContestantIDs', ['c']);
  const runSheet = { contestantID: 'c', teamID: 't', setupID: 's', ...more } as never;
  expect(setupCopyEligibility(runSheet, gt)).toEqual({ disabled: !!reason, reason });
});
