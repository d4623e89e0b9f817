/*
 * Checks a three-way merge: a change made here wins, a field left as it was keeps what is stored,
 * `teams` merge entry by entry, and `drivers` is taken whole from here.
 */
import { expect, test } from 'vitest';
import { onTopOf } from './write.ts';

test('two people write into the same tables, and both entries stay', () => {
  const before = { name: 'A', fuel: { PUSH: 1, COOL: 1 }, teams: [{ rank: 1 }, { rank: 2 }], drivers: ['a', 'b'] };
  const stored = { name: 'B', fuel: { PUSH: 3, COOL: 1 }, teams: [{ rank: 5 }, { rank: 2 }], drivers: ['a', 'b', 'c'] };
  const here = { name: 'A', fuel: { PUSH: 1, COOL: null }, teams: [{ rank: 1 }, { rank: 6 }], drivers: ['b'] };
  expect(onTopOf<unknown>(stored, before, here)).toEqual({
    name: 'B',
    fuel: { PUSH: 3, COOL: null },
    teams: [{ rank: 5 }, { rank: 6 }],
    drivers: ['b'],
  });
});
