import { expect, test } from 'vitest';
import { findDuplicatePartInstances } from './findDuplicatePartInstances.ts';

test('parts that stand twice at the same place, in the order in which that shows', () => {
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
