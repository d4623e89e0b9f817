/*
 * Pins down the shape of the key trees on small records: how paths are joined, labels sorted, keys
 * left out and prefixes added.
 */
import { expect, test } from 'vitest';
import { buildKeyTree, buildSimResultKeyTree, prefixRunSheetKeys } from './record-key-tree.ts';

test('the paths of a record, sorted as people read them', () => {
  // The key laps is gone at both depths, and c stays a leaf because null has no children.
  expect(buildKeyTree({ b: 1, A: { c: null, laps: [] }, laps: [1] }, 'setup', ['laps'])).toEqual([
    { label: 'A', value: 'setup.A', children: [{ label: 'c', value: 'setup.A.c' }] },
    { label: 'b', value: 'setup.b' },
  ]);
  // An array's indices serve as labels, and an empty prefix puts no dot before them.
  expect(buildKeyTree([5])).toEqual([{ label: '0', value: '0' }]);
});

test('data channels stand under their own names', () => {
  // Sorting puts _id before data, hence index 1 below.
  const results = { LAP: { _id: '1', data: [{ channelName: 'vCar' }, { channelName: 'aSteer' }] } };
  expect(buildSimResultKeyTree(results, 'simResults')[0].children?.[1]).toEqual({
    label: 'data',
    value: 'simResults.LAP.data',
    children: [
      { label: 'vCar', value: 'vCar' },
      { label: 'aSteer', value: 'aSteer' },
    ],
  });
});

test('a prefix comes once', () => {
  const tree = [{ label: 'a', value: 'weather.TAir', children: [{ label: 'b', value: 'runSheet.weather' }] }];
  expect(prefixRunSheetKeys(tree)).toEqual([
    { label: 'a', value: 'runSheet.weather.TAir', children: [{ label: 'b', value: 'runSheet.weather' }] },
  ]);
});
