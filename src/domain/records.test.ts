/*
 * Checks the small helpers for records, paths, guards, colours, sorting and names, mostly by
 * running a list of edge cases through one function and comparing the whole result.
 */
import { expect, test } from 'vitest';
import { getContrastYIQ, getTrackingHighlightStyle, returnRunColormap } from './colours.ts';
import { fieldNotNullish, isValidationSchema, notNullish, numberOrNull } from './guards.ts';
import { returnRunNameFromRunSheet, returnSimNameFromSimResult } from './names.ts';
import { pathReader } from './paths.ts';
import { cleanUnionType, prepareUpdate, removeEmptyStringFromObject, setDefaultValuesForObject } from './records.ts';
import { sortByIsInEventAndName, sortByName, sortBySessionTimeAndRunNumber, sortByStartTime } from './sorting.ts';
import { typedUnitsSchema } from './typed-unit-schema.ts';

test('an update carries no ids and types, and the cached record keeps them', () => {
  // A Date among the fields shows that objects which aren't plain records come through unchanged.
  const since = new Date();
  const cached = {
    _id: '1',
    __typename: 'CarSetup',
    since,
    cornerFL: { __typename: 'Corner', mCorner: 0, note: null },
    parts: [{ _id: '2', name: 'Wing' }, null],
  };
  // The deep copy is what lets the last check notice a change inside cornerFL or parts, which a
  // shallow copy would share with the cached record.
  const before = structuredClone(cached);
  expect(prepareUpdate(cached)).toEqual({
    since,
    cornerFL: { mCorner: 0, note: null },
    parts: [{ name: 'Wing' }, null],
  });
  expect(cached).toEqual(before);
});

test('a path finds a value under names that hold dots themselves, and nothing that every object has', () => {
  // The key 'vCar.max' stands beside an object vCar that has no max, so a reader that split at
  // every dot would miss 81.
  const lap = { lapKPI: { 'vCar.max': 81, vCar: { min: 12 }, list: [3] }, 'a.b': 1 };
  // The last two paths must give undefined: toString is only inherited, and vCar.min is a number
  // with nothing beneath it.
  const paths = ['lapKPI.vCar.max', 'lapKPI.vCar.min', 'lapKPI.list[0]', 'a.b', 'lapKPI.toString', 'lapKPI.vCar.min.x'];
  expect(paths.map((path) => pathReader(path)(lap))).toEqual([81, 12, 3, 1, undefined, undefined]);
});

test('values that say nothing', () => {
  // The first five inputs become null, even the number 5, while undefined stays undefined.
  expect([{}, [], '', 5, null, undefined, { a: 1 }].map(cleanUnionType)).toEqual([
    ...[null, null, null, null, null],
    undefined,
    { a: 1 },
  ]);
  // Only null gives way to the default; 0 and the empty string count as values.
  expect(setDefaultValuesForObject({ a: null, b: 0, c: '' }, '-')).toEqual({ a: '-', b: 0, c: '' });
  expect(removeEmptyStringFromObject({ a: '', b: 0, c: null })).toEqual({ b: 0, c: null });
  expect([0, false, '', null, undefined].filter(notNullish)).toEqual([0, false, '']);
  expect([1, null, {}, 'a', true, undefined].map(numberOrNull)).toEqual([true, true, true, false, false, false]);
  expect([{ runSheet: {} }, { runSheet: null }, {}].filter(fieldNotNullish('runSheet'))).toEqual([{ runSheet: {} }]);
  // An object that merely has a parse method doesn't pass for a schema.
  expect([typedUnitsSchema, { parse() {} }, null].map(isValidationSchema)).toEqual([true, false, false]);
});

test('the text on a coloured ground', () => {
  expect(getContrastYIQ('#ffffff', 'hard')).toBe('black');
  // Without a second argument the ground's colour makes up 10% of the mix, with 'softer' 15%, and
  // 'hard' gives a plain colour name.
  expect(getContrastYIQ('#000000')).toBe('color-mix(in lch, white, #000000 10%)');
  expect(getContrastYIQ('fed700', 'softer')).toBe('color-mix(in lch, black, fed700 15%)');
  expect(getContrastYIQ('#fff', 'hard')).toBe('white');
  expect(getTrackingHighlightStyle(null)).toBeUndefined();
  expect([returnRunColormap().length, returnRunColormap()[0]]).toEqual([7, '#66ff33']);
});

test('lists in their order', () => {
  const session = { tSessionStart: '2024-06-15T14:00:00Z' };
  // The runs share one session, so their numbers alone decide their order; the run of the day
  // before comes first despite its number 9.
  const runs = [{ session }, { session, NRunTiming: 3 }, { session, NRunTiming: 1 }, { session, NRunTiming: 0 }];
  const earlier = { session: { tSessionStart: '2024-06-14T14:00:00Z' }, NRunTiming: 9 };
  // A run without the field shows up as false. Like the run numbered 0, it comes after runs 1 and
  // 3.
  const order = [...runs, earlier]
    .sort(sortBySessionTimeAndRunNumber)
    .map((run) => 'NRunTiming' in run && run.NRunTiming);
  expect(order).toEqual([9, 1, 3, false, 0]);
  const starts = [{ startTime: '2024-01-01' }, {}, { startTime: '2999-01-01' }];
  // The list is copied because sort works in place and the expectation refers to the original
  // indices. The entry without a start time lands between 2024 and 2999.
  expect([...starts].sort(sortByStartTime('desc'))).toEqual([starts[2], starts[1], starts[0]]);
  expect([{ name: 'b' }, { name: ' A' }].sort(sortByName)[0].name).toBe(' A');
  const members = [{ name: 'a' }, { name: 'c', isInEvent: true }, { name: 'b', isInEvent: true }];
  // Members in the event come first, and names decide within each group, so a comes last.
  expect(members.sort(sortByIsInEventAndName).map(({ name }) => name)).toEqual(['b', 'c', 'a']);
});

test('names of runs and simulations', () => {
  const event = { name: 'Spa', season: { raceSeries: { name: 'GT' } } };
  const run = { NRunTiming: 4, contestant: { startNumber: 12 }, session: { shortName: 'FP1', event } };
  // The space at the end stays when a run has no info to follow it.
  expect(returnRunNameFromRunSheet(run)).toBe('GT - Spa - FP1 - #12 Run 4 ');
  expect(returnRunNameFromRunSheet({ info: 'wet' })).toBe(
    'Unknown RaceSeries - Unknown Event - Unknown Session - #Unknown Contestant Run Unknown Run wet',
  );
  // The date is built from local parts, where month 2 is March, so the expected text holds in
  // whatever zone the test runs.
  const result = {
    simType: 'KNC',
    updatedAt: new Date(2024, 2, 5, 14, 7, 9),
    simulationDriveFile: { name: 'Base' },
  } as const;
  expect(returnSimNameFromSimResult(result)).toBe('K&C @ 2024-03-05 14:07 | Base');
});
