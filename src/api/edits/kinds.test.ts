/*
 * Feeds edits to `wayOf` of a record kind and compares the variables that the chosen way builds,
 * or tells the server afterwards, with what the server should get; no request leaves the test.
 * Most cases lay one value into a small record and hand over the record with and without it. The
 * fixtures hold little more than the chosen way reads, so a way that comes to read more needs more
 * here. The last test compares the schema files on disk with what the queries of the views read.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { pathsReadBy } from '../read-paths.ts';
import type { Edit } from './edit.ts';
import { kinds } from './kinds.ts';
import { chassisPointPath, partValuePath } from './part-values.ts';
import { DEFAULT_TYRE_PRESSURE_SETTINGS } from './pressure-settings.ts';
import { lay, type Path, pathOf, type Value } from './record-path.ts';

/**
 * One member for each shape that is sent in its own way: a map with a `__typename` that must not
 * go along, a map that is still null, a key with a dot in it, a list, and an object with a single
 * filled value.
 */
const setup = {
  powertrain: { rGearRatios: { __typename: 'Map', gear1: 3.1, gear2: 2.2 }, hEngineBlanking: null },
  mBallasts: { 'front.left': 1 },
  frontLeft: { damper: { adjusters: [{ value: 4 }, { value: 5 }] } },
  customSimulationPayload: { aero: { drag: 1 }, notes: [] },
};
/**
 * The group has to be named apart from the path: `mBallasts.front.left` alone doesn't tell that
 * `front.left` is one key. `$pairs` is what the setup kind has as its `groups`.
 */
const inGroup = (name: string, group: string) => pathOf(name, group, '$pairs');

function requestFor(
  kind: keyof typeof kinds,
  record: object,
  edit: { path: Path; value: Value; isForwarded?: boolean },
) {
  const whole: Edit = { kind, id: 's1', server: '', person: '', ...edit };
  // The order counts: `variables` takes the record with the edit in it before the one without.
  // Swapped, the old value would be sent.
  return kinds[kind].wayOf(whole).variables([whole], lay(record, edit.path, edit.value), record);
}

test.each<[string, Path, Value, object]>([
  ['a plain value goes alone', ['front', 'hRide'], 0.05, { front: { hRide: 0.05 } }],
  [
    'a map goes whole, as pairs',
    inGroup('powertrain.rGearRatios.gear2', 'powertrain.rGearRatios'),
    2.3,
    {
      powertrain: {
        rGearRatios: [
          ['gear1', 3.1],
          ['gear2', 2.3],
        ],
      },
    },
  ],
  [
    'the first entry of a map',
    inGroup('powertrain.hEngineBlanking.top', 'powertrain.hEngineBlanking'),
    0.1,
    { powertrain: { hEngineBlanking: [['top', 0.1]] } },
  ],
  ['a key with a dot', inGroup('mBallasts.front.left', 'mBallasts'), 2, { mBallasts: [['front.left', 2]] }],
  [
    'a list goes whole, as a list',
    inGroup('frontLeft.damper.adjusters[1].value', 'frontLeft.damper.adjusters'),
    6,
    { frontLeft: { damper: { adjusters: [{ value: 4 }, { value: 6 }] } } },
  ],
  [
    'nothing is left of an object when all of it is empty',
    pathOf('customSimulationPayload.aero.drag', 'customSimulationPayload', '$filled'),
    null,
    { customSimulationPayload: null },
  ],
])('%s', (_, path, value, record) => {
  // No row is forwarded, so all of them take the plain way of the setup. Where one entry changes,
  // its neighbours have to be in the record too: gear2 becomes 2.3, and gear1 goes along with 3.1.
  expect(requestFor('UpdateCarSetupMutation', setup, { path, value })).toEqual({ id: 's1', record });
});

test('a point that was measured on the chassis goes to its assembly, beside the others', () => {
  const measured = {
    chassisAssemblyID: 'a1',
    chassisAssembly: { chassisMeasurements: [{ chassisSpecMeasurementID: 'p1', location: { coordinates: { x: 1 } } }] },
  };
  // Though marked as forwarded, these edits go to the assembly, because `wayOf` asks for assembly
  // values before it looks at `isForwarded`. So the id is a1, from the record, and not the s1 of
  // the edit.
  const change = (point: string, name: string) => {
    const edit = { path: chassisPointPath(point, name), value: 0, isForwarded: true };
    return requestFor('UpdateCarSetupMutation', measured, edit);
  };
  expect(change('p1', 'location.coordinates.y')).toEqual({
    id: 'a1',
    record: {
      chassisMeasurements: [{ chassisSpecMeasurementID: 'p1', location: { coordinates: { x: 1, y: 0 } } }],
    },
  });
  // p1 has no `y` here: `lay` has left `measured` as it was in the request before. A point without
  // an entry gets a new one behind the others.
  expect(change('p2', 'orientation.rotation.I').record).toEqual({
    chassisMeasurements: [
      { chassisSpecMeasurementID: 'p1', location: { coordinates: { x: 1 } } },
      { chassisSpecMeasurementID: 'p2', orientation: { rotation: { I: 0 } } },
    ],
  });
});

test('a forwarded value goes under its name, and never what would empty the field', () => {
  const path = inGroup('frontLeft.damper.adjusters[1].value', 'frontLeft.damper.adjusters');
  const forward = (value: Value, to = path) =>
    requestFor('UpdateCarSetupMutation', setup, { path: to, value, isForwarded: true });
  const field = 'frontLeft.damper.adjusters[1].value';
  expect(forward(6)).toEqual({ carSetupId: 's1', field, value: 6 });
  expect(forward('soft')).toEqual({ carSetupId: 's1', field, stringValue: 'soft' });
  // Null is neither number, string nor boolean, so none of the three value members is added.
  expect(forward(null)).toEqual({ carSetupId: 's1', field });
  // A list can't be forwarded, so it falls back to the plain way, which sends a `record`.
  expect(forward([1], ['tagIDs'])).toEqual({ id: 's1', record: { tagIDs: [1] } });
  // These are texts and could be forwarded by their type, but they belong to one run. A `record`
  // in the variables shows that the plain way was taken.
  for (const name of ['title', 'setupInfo', 'info.setupComments', 'info.NIssue'])
    expect(forward('of this run', name.split('.')), name).toHaveProperty('record');
});

// Zero is a reading like any other, so 0 to 5000 gives 5000, while a missing one gives null. So
// does an end below the start: 1030 to 1000 is not sent as -30.
test.each([
  [1000, 5000, 4000],
  [0, 5000, 5000],
  [null, 5000, null],
  [1000, undefined, null],
  [1030, 1000, null],
])('from %s m to %s m a run is %s m long', async (manualStartMileage, manualEndMileage, value) => {
  // Only the source with the alias type `Manual` may be written to, so another one stands before
  // it.
  const source = { name: 'RunDistance', sources: [{ _id: 'kpi' }, { _id: 'typed', aliasType: 'Manual' }] };
  const ask = async () => ({ carSetup: { chassisSpec: { trackingSources: [source] } } });
  const record = { _id: 's1', chassisAssemblyID: 'car', manualStartMileage, manualEndMileage };
  const edit = { kind: 'UpdateCarSetupMutation', id: 's1', server: '', person: '' };
  // The path alone selects the way here; `tells` takes both readings from the record.
  const way = kinds.UpdateCarSetupMutation.wayOf({ ...edit, path: ['manualEndMileage'], value: manualEndMileage });
  const told = await way.tells?.(record, ask);
  expect(told?.variables).toEqual({ assemblyID: 'car', trackingSourceAliasID: 'typed', value });
});

test('a value of a lap goes to the lap, and does not bring back one that was deleted', () => {
  const runSheet = { laps: [{ _id: 'l1', tSectorsManual: [30, 31] }] };
  // The third step names the lap, and the request takes its id from there instead of from the run
  // sheet's s1.
  const change = (...path: string[]) =>
    requestFor('UpdateRunsheetMutation', runSheet, { path: ['laps', '$items', '_id=l1', ...path], value: 32 });
  expect(change('tSectorsManual', '$list', '1')).toEqual({
    id: 'l1',
    record: { tSectorsManual: [30, 32] },
  });
  // `data` as the fourth step leads to the other mutation. Six steps are cut off before the input
  // is built, and the lap needs no `data` yet.
  const manual = change('data', '$items', 'source=MANUAL', 'mFuelLapEnd');
  expect(manual).toEqual({ id: 'l1', record: { mFuelLapEnd: 32 }, source: 'MANUAL' });
  // A step by `_id` that finds no entry changes nothing. If it added one, a late comment would
  // show a deleted lap again.
  expect(lay(runSheet, ['laps', '$items', '_id=l2', 'lapComment'], 'late')).toEqual(runSheet);
});

test('what is set on a part goes to the part, with all axes of a place, also where the car has no entry of it yet', () => {
  const rotation = { I: 0, J: 0, K: 1 };
  const measurements = [{ idx: 1, coordinates: { x: 1, y: 2, z: 3 }, rotation }];
  const part = { specificationID: 'wing', readingLocation: 'REAR', parentID: 'sub', measurements };
  const car = { chassisAssemblyID: 'car', chassisAssembly: { nestedPartInstances: [part] } };
  const request = (readingLocation: string, isForwarded = false) => {
    const path = partValuePath({
      specificationID: 'wing',
      readingLocation,
      index: 1,
      member: 'coordinates',
      axis: 'y',
    });
    return requestFor('UpdateCarSetupMutation', car, { path, value: 5, isForwarded });
  };
  const where = { specificationId: 'wing', measurementIndex: 1 };
  expect(request('REAR')).toEqual({
    ...where,
    readingLocation: 'REAR',
    carSetupId: 's1',
    parentId: 'sub',
    measurements: { coordinates: { x: 1, y: 5, z: 3 } },
  });
  // No part is fitted at FRONT, so the parent falls back to the car's assembly, and only the typed
  // axis is known.
  expect(request('FRONT')).toMatchObject({ parentId: 'car', measurements: { coordinates: { y: 5 } } });
  expect(request('REAR', true)).toEqual({
    ...where,
    readingLocation: 'REAR',
    chassisAssemblyId: 'car',
    measurements: { coordinates: { x: 1, y: 5, z: 3 } },
  });
});

test('of a pressure sheet goes what was changed, and of the corners and coefficients what stands beside it', () => {
  const corners = { FL: 1, FR: 2, RL: 3, RR: 4 };
  const sheet = {
    tyrePressureSettings: { rColdToHotTeam: 0.7, TRimReference: 290 },
    sessions: [{ sessionID: 's', tyreSetupData: [{ tyreSetID: 'one' }, { tyreSetID: 'two', pTyreTarget: corners }] }],
  };
  const request = (path: Path, value: Value) => {
    // The id holds both variables that find a sheet, with a blank between: `e c` is split into
    // event e and contestant c.
    const edit: Edit = { kind: 'UpdateTyrePressureSheetMutation', id: 'e c', server: '', person: '', path, value };
    return kinds.UpdateTyrePressureSheetMutation.wayOf(edit).variables([edit], lay(sheet, path, value), sheet);
  };
  const where = { eventID: 'e', contestantID: 'c' };
  expect(request(pathOf('tyrePressureSettings.rColdToHotTeam', 'tyrePressureSettings'), 0.8)).toEqual({
    ...where,
    record: { tyrePressureSettings: { ...DEFAULT_TYRE_PRESSURE_SETTINGS, rColdToHotTeam: 0.8, TRimReference: 290 } },
  });
  const plan = ['sessions', '$items', 'sessionID=s', 'tyreSetupData', '$items', 'tyreSetID=two'];
  const set = { ...where, sessionID: 's', tyreSetID: 'two' };
  // Only `selected` goes, without the corners beside it, and false must not get lost as if it were
  // empty.
  expect(request([...plan, 'selected'], false)).toEqual({ ...set, record: { selected: false } });
  expect(request([...plan, 'pTyreTarget', '$map', 'FR'], 9)).toEqual({
    ...set,
    record: { pTyreTarget: { ...corners, FR: 9 } },
  });
});

test.each([
  ['UpdateTyreMutation', 'UpdateByIdTyreInput'],
  ['UpdateTyreSetMutation', 'UpdateByIdTyreSetInput'],
  ['UpdateRunPlanMutation', 'UpdateByIdRunPlanInput'],
] as const)(
  '%s looks at all that can be typed, or it would not find out that somebody else has changed it',
  (kind, input) => {
    const { field, views } = kinds[kind];
    // The paths are relative, so the tests have to be started from the folder that holds `src`.
    const schema = ['tyres', 'run-plans']
      .map((name) => readFileSync(`src/api/schema/${name}.graphql`, 'utf8'))
      .join('');
    const [, fields = ''] = new RegExp(`^input ${input} {([^}]*)`, 'm').exec(schema) ?? [];
    // Corners and statuses are chosen, not typed.
    const names = [...fields.matchAll(/^ +(?!tyreID|userEnum)(\w+):/gm)].map(([, name]) => name);
    const reads = Object.values(views).map(({ read }) => pathsReadBy(read));
    // If the pattern found no such input, the list of names would be empty and the next check
    // would pass without having compared anything.
    expect(names.length).toBeGreaterThan(2);
    // It is enough that one view reads a field. Comparing with an empty list makes a failure show
    // the names that are missing.
    expect(names.filter((name) => !reads.some((isRead) => isRead(`${field}.${name}`)))).toEqual([]);
  },
);
