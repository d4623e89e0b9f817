/*
 * Runs each list of items through distanceItem and, wrapped as tracking entries, through
 * distanceEntry, and expects both to pick the item of the same name, or both to pick nothing.
 */
import { expect, test } from 'vitest';
import { distanceEntry, distanceItem } from './distance-item.ts';

const runs = { name: 'RunDistance' };
const hours = { name: 'RunTime' };

test.each([
  [
    'whatever it is called',
    [
      { name: 'h', trackingSource: hours },
      { name: 'km', ...sums(runs) },
    ],
    'km',
  ],
  [
    'the one of that name, of several',
    [
      { name: 'km', ...sums(runs) },
      { name: 'RunDistance', trackingSource: runs },
    ],
    'RunDistance',
  ],
  [
    'else the first that adds up',
    [
      { name: 'last run', trackingSource: runs },
      { name: 'km', ...sums(runs) },
    ],
    'km',
  ],
  ['one that is kept by hand', [{ name: 'h', ...sums(hours) }, { name: 'RunDistance' }], 'RunDistance'],
  ['none', [{ name: 'h', ...sums(hours) }], undefined],
])('a part has run what its item of the runs says: %s', (_, items, expected) => {
  const tracking = items.map((trackingItem) => ({ trackingItem }));
  expect([distanceItem(items)?.name, distanceEntry(tracking)?.trackingItem.name]).toEqual([expected, expected]);
});

/**
 * Gives an item both fields that the second choice of distanceItem looks at. With the source of
 * hours the mark alone isn't enough, as the row of none shows.
 */
function sums(trackingSource: { name: string }) {
  return { trackingSource, cumulativeCalculation: true };
}
