/*
 * Tests the plain functions behind the assembly page, without rendering or requests: rolling up
 * highlights, building and sorting the rows of the tree, working out mileages and checking
 * required parts. Small builders turn a short plan into assemblies, and results are reduced to
 * names or text so that an expectation reads like the screen. Several tests share one car, which
 * none of them changes.
 */
import { expect, test } from 'vitest';
import type { LimitState } from '../../domain/limits.ts';
import { type Assembly, instancesOf, type PartInstance, type SubAssembly, subAssembliesOf } from './assembly.ts';
import { type Composition, compositionRows, groupKey } from './composition-rows.ts';
import { rollUpAssemblyHighlights } from './highlights.ts';
import { emptyMileage, getPartMileage, type PartTracking } from './part-mileage.ts';
import { checkRequiredParts } from './required-parts.ts';
import { sortCompositionRows } from './sortCompositionRows.ts';

/**
 * The reference doubles as part ID, so tests can name a part by what it is called. Fields in more
 * win over the defaults.
 */
const instance = (reference: string, more: Partial<PartInstance> = {}): PartInstance => ({
  _id: `at ${reference}`,
  partID: reference,
  readingLocation: null,
  specificationID: null,
  specification: null,
  part: { _id: reference, reference, specification: { name: 'Spec' }, userEnumPartTypeID: null },
  ...more,
});

/** Cars and sub-assemblies by name, each with its parts and what is built into it. */
function built(plan: Record<string, { parts?: string[]; subs?: string[] }>) {
  // A sub-assembly as its parent lists it, with IDs but no contents. A name without parts in the
  // plan gets an ID that belongs to no loaded instance, which is how "spare" comes to be shown as
  // loading.
  const listed = (name: string): SubAssembly => ({
    _id: name,
    name,
    partInstanceIDs: plan[name]?.parts ?? ['not read yet'],
    subAssemblyIDs: plan[name]?.subs ?? [],
  });
  const assemblies = Object.entries(plan).map(
    ([name, { parts = [], subs = [] }], index): Assembly => ({
      __typename: index ? 'SubAssembly' : 'ChassisAssembly',
      _id: name,
      name,
      reference: name,
      carSetup: null,
      assemblyTemplateID: null,
      chassisSpecID: null,
      userEnumAssemblyTypeID: null,
      nestedPartInstances: [],
      partInstances: parts.map((reference) => instance(reference)),
      subAssemblies: subs.map(listed),
      subAssemblyIDs: subs,
    }),
  );
  // The first name in the plan is the root and the one typed as ChassisAssembly, so the order of
  // the keys matters.
  return { root: assemblies[0], assemblies: new Map(assemblies.map((one) => [one._id, one])) };
}

/** The states of parts, as their mileages have them. */
const withStates = (states: Record<string, [now: LimitState, atEnd?: LimitState]>) =>
  new Map(
    Object.entries(states).map(([partID, [currentHighlight, referenceHighlight]]) => [
      partID,
      { ...emptyMileage, currentHighlight, referenceHighlight },
    ]),
  );

/**
 * Draws a row as text: two spaces for each level, " v" if it is opened and " ..." if it is still
 * loading. What the composition brings along replaces the empty defaults.
 */
const drawn = (composition: Partial<Composition> & Pick<Composition, 'root' | 'assemblies'>) =>
  compositionRows({ mileages: new Map(), highlights: new Map(), expanded: new Set(), ...composition }).map(
    ({ name, depth, isExpanded, isLoading }) =>
      `${'  '.repeat(depth)}${name}${isExpanded ? ' v' : ''}${isLoading ? ' ...' : ''}`,
  );

/**
 * The wings are listed with 10 before 9 to show that sorting takes place. "spare" is built in but
 * has no entry of its own, so it isn't in the map.
 */
const car = built({
  car: { parts: ['wing 10', 'wing 9'], subs: ['front', 'rear', 'spare'] },
  front: { parts: ['disc'], subs: ['caliper'] },
  caliper: { parts: ['pads'] },
  rear: { parts: ['disc rear'] },
});

test('the worst part colours every assembly around it, however deep it sits', () => {
  const rolledUp = (states: Parameters<typeof withStates>[0], plan = car) =>
    Object.fromEntries(
      rollUpAssemblyHighlights({
        assemblies: plan.assemblies,
        mileages: withStates(states),
        instancesOf: (id) => instancesOf(plan.assemblies.get(id)),
        subAssembliesOf: (id) => subAssembliesOf(plan.assemblies.get(id)),
      }),
    );
  // toEqual ignores properties that are undefined, so this asks for no colour but doesn't insist
  // that the keys exist.
  const none = { car: undefined, front: undefined, caliper: undefined, rear: undefined };
  expect(rolledUp({})).toEqual(none);
  // The pads sit three levels down and colour caliper, front and car. The car also holds the rear
  // with its warning, but critical is worse and wins.
  expect(rolledUp({ pads: ['critical'], 'disc rear': ['warning'] })).toEqual({
    car: 'critical',
    front: 'critical',
    caliper: 'critical',
    rear: 'warning',
  });
  // What it will have run at the end of the run counts as well.
  expect(rolledUp({ disc: ['warning', 'critical'] })).toEqual({ ...none, car: 'critical', front: 'critical' });
  // Here a and b hold each other, so a walk that doesn't remember where it has been would not end.
  // The worn part must still reach the car by way of a and b.
  const loop = built({ car: { subs: ['a'] }, a: { subs: ['b'] }, b: { parts: ['worn'], subs: ['a'] } });
  expect(rolledUp({ worn: ['warning'] }, loop).car).toBe('warning');
});

// The car's own parts stand under a "Parts" row, opened by groupKey. Wing 9 comes before wing 10,
// so numbers in names are compared as numbers. Searching ignores case and outer spaces, and opens
// the way to a hit without anything in expanded. Sorting backwards turns the sub-assemblies round
// but leaves "Parts" on top.
test.each<[string, Partial<Composition>, string[]]>([
  ['closed', {}, ['Parts', 'front', 'rear', 'spare ...']],
  [
    'opened',
    { expanded: new Set([groupKey('car'), 'front', 'caliper', 'spare']) },
    ['Parts v', '  wing 9', '  wing 10', 'front v', '  disc', '  caliper v', '    pads', 'rear', 'spare v ...'],
  ],
  [
    'searched, with the way down to what was found',
    { search: ' DISC ' },
    ['front v', '  disc', 'rear v', '  disc rear'],
  ],
  ['each part by itself', { flat: true, search: 'd' }, ['disc', 'disc rear', 'pads']],
  ['backwards', { sort: { colId: 'name', dir: 'desc' } }, ['Parts', 'spare ...', 'rear', 'front']],
])('the tree of a car, %s', (_, options, expected) => {
  expect(drawn({ ...car, ...options })).toEqual(expected);
});

test('an assembly that holds itself, or one that is listed twice, is opened once', () => {
  const loop = built({ car: { subs: ['a', 'a'] }, a: { parts: ['bolt'], subs: ['car'] } });
  const rows = compositionRows({
    ...loop,
    mileages: new Map(),
    highlights: new Map(),
    expanded: new Set(['a', 'car']),
  });
  // Both a and car are marked as opened, yet the bolt appears once.
  expect(rows.map(({ name }) => name)).toEqual(['a', 'bolt', 'car', 'a']);
  // Two rows are called a and stand for the same assembly, so its bare ID wouldn't do as the ID of
  // both rows.
  expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length);
});

test('rows without a mileage stand behind the others in both directions', () => {
  const rows = [{ currentMileageValue: 2 }, {}, { currentMileageValue: 10 }, { currentMileageValue: 1 }];
  const sorted = (dir: 'asc' | 'desc') =>
    sortCompositionRows(rows, { colId: 'currentMileage', dir }).map((row) => row.currentMileageValue);
  // As text, 10 would come before 2. The row without a value stays last both times, so descending
  // is more than ascending reversed.
  expect(sorted('asc')).toEqual([1, 2, 10, undefined]);
  expect(sorted('desc')).toEqual([10, 2, 1, undefined]);
});

test('how far a part has run, and how far it may still run', () => {
  // Kilometres go in and metres are stored: 900 becomes a cumulative value of 900,000.
  const record = (dateResolved: string, kilometres: number) => ({
    dateResolved,
    value: 1,
    cumulativeValue: kilometres * 1000,
    valueString: null,
  });
  // Limits are given in kilometres as well, and one that is left out becomes null, meaning there
  // is no such limit.
  const tracking = (limits: { warning?: number; critical?: number }): PartTracking[] => [
    {
      trackingItem: {
        name: 'Engine km',
        trackingSource: { name: 'RunDistance', displayUnit: 'KILOMETRES' },
        operator: 'GREATER_THAN',
        cumulativeCalculation: true,
        warningValue: null,
        criticalValue: null,
        warningCumulativeValue: limits.warning ? limits.warning * 1000 : null,
        criticalCumulativeValue: limits.critical ? limits.critical * 1000 : null,
        displayUnit: 'KILOMETRES',
        NDecimals: 0,
      },
      history: [record('2027-05-01T10:00:00Z', 900), record('2027-05-02T10:00:00Z', 1500)],
    },
  ];
  // Lies between the two records, two hours after the first. The value at the end of the run is
  // thus 900 km, while the current one is 1500 km.
  const end = '2027-05-01T12:00:00Z';
  const both = tracking({ warning: 1000, critical: 2000 });
  // Counted from the current value: 1,000,000 - 1,500,000 = -500,000, so the warning is passed,
  // and 2,000,000 - 1,500,000 = 500,000 is left until critical. At the reference date 900 km was
  // still below both limits, hence no highlight.
  expect(getPartMileage(both, end, 'total')).toMatchObject({
    currentValue: 1_500_000,
    currentHighlight: 'warning',
    referenceValue: 900_000,
    referenceHighlight: undefined,
    toWarningValue: -500_000,
    toCriticalValue: 500_000,
  });
  // Counted from the end of the run instead: 1,000,000 - 900,000 = 100,000 and 2,000,000 - 900,000
  // = 1,100,000.
  expect(getPartMileage(both, end, 'runEnd')).toMatchObject({ toWarningValue: 100_000, toCriticalValue: 1_100_000 });
  // One limit is enough.
  expect(getPartMileage(tracking({ critical: 1200 }), end, 'total').currentHighlight).toBe('critical');
  // Without an end date or limits the texts are empty strings, not undefined.
  expect(getPartMileage(tracking({}), undefined, 'total')).toMatchObject({ reference: '', toCritical: '' });
  expect(getPartMileage([], end, 'total')).toEqual(emptyMileage);
});

test('a template asks for part types at their places', () => {
  // Gives the placed part a type, since matching goes by part type and location and not by the
  // part's own ID.
  const at = (userEnumPartTypeID: string, readingLocation: PartInstance['readingLocation']) => {
    const placed = instance(userEnumPartTypeID, { readingLocation });
    return { ...placed, part: placed.part && { ...placed.part, userEnumPartTypeID } };
  };
  const required = [
    { location: 'FRONT', userEnumPartTypeID: 'disc' },
    { location: 'REAR', userEnumPartTypeID: 'disc' },
    { location: 'REAR', userEnumPartTypeID: 'gone' },
    // The same again: one part is enough for both.
    { location: 'FRONT', userEnumPartTypeID: 'disc' },
  ];
  // The one disc is at the front. The name map lacks "gone", which makes its label "Unknown part".
  const checked = checkRequiredParts(required, { partInstances: [at('disc', 'FRONT')] }, new Map([['disc', 'Disc']]));
  // The repeated front disc counts in the total, and one part satisfies both entries. Missing are
  // the two at the rear: a disc at the front doesn't help there.
  expect(checked).toMatchObject({ total: 4, missingCount: 2 });
  expect(
    checked.groups.map(({ location, parts }) => [location, ...parts.map(({ label, found }) => [label, found])]),
  ).toEqual([
    ['FRONT', ['Disc', true], ['Disc', true]],
    ['REAR', ['Disc', false], ['Unknown part', false]],
  ]);
});
