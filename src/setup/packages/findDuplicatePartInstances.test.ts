/*
 * Checks which parts count as duplicates and in which order the groups come.
 */
import { expect, test } from 'vitest';
import { findDuplicatePartInstances } from './findDuplicatePartInstances.ts';

test('parts that stand twice at the same place, in the order in which that shows', () => {
  // The second spring at FL has index 3 and the second disc index 4, so the springs come first
  // although a disc opens the list. FR has a single disc, and the last two springs have no place,
  // so none of these are reported.
  const parts = ['discs FL', 'discs FR', 'springs FL', 'springs FL', 'discs FL', 'springs FL', 'springs', 'springs'];
  const nestedPartInstances = parts.map((name, index) => {
    const [specificationID, readingLocation = null] = name.split(' ');
    return { _id: String(index), specificationID, readingLocation };
  });
  const found = findDuplicatePartInstances({ nestedPartInstances } as never);
  expect([...found].map(([key, instances]) => [key, ...instances.map(({ _id }) => _id)])).toEqual([
    ['springs FL', '2', '3', '5'],
    ['discs FL', '0', '4'],
  ]);
  expect(findDuplicatePartInstances(null).size).toBe(0);
});

test('two specifications of one group, and two versions of one specification', () => {
  const at = { readingLocation: 'FRONT' };
  const nestedPartInstances = [
    { _id: 'a', specificationID: '17.8 mm', specificationGroupID: 'cylinder', ...at },
    { _id: 'b', specificationID: '19.1 mm', specificationGroupID: 'cylinder', ...at },
    { _id: 'c', specificationID: 'duct1', ...at },
    { _id: 'd', specificationID: 'duct2', ...at },
  ];
  // The ducts differ in id, but both are iterations of duct3, so c and d form a group; a and b
  // share theirs by `specificationGroupID`.
  const chassisSpec = { customSpecs: [{ _id: 'duct3', iterationIDs: ['duct1', 'duct2', 'duct3'] }] };
  const found = findDuplicatePartInstances({ nestedPartInstances } as never, chassisSpec);
  expect([...found.values()].map((instances) => instances.map(({ _id }) => _id).join())).toEqual(['a,b', 'c,d']);
});
