/*
 * Checks how blocks move and close up on a grid of six columns. Layouts are compared as short
 * strings with one digit per number, so the fixtures must keep to places and widths below ten.
 */
import { expect, test } from 'vitest';
import { arranged, moveBlock } from './arrange-blocks.ts';

const block = (_id: string, x: number, y: number, width: number, height = 1) => ({ _id, x, y, width, height });
const places = (blocks: readonly Partial<ReturnType<typeof block>>[]) =>
  blocks.map(({ _id, x, y, width }) => `${_id}${x}${y}${width}`).join(' ');
const two = [block('a', 0, 0, 3), block('b', 3, 0, 3, 2), block('c', 0, 2, 6)];

// Expected places read id, column, row: c goes up to row 0, so a and b slip to row 1.
test.each([
  ['c', { y: -1 }, 'a01 b31 c00'],
  ['a', { y: 1 }, 'a03 b30 c02'],
  ['a', { x: -1 }, 'a00 b30 c02'],
  ['a', { x: 1 }, 'a10 b31 c03'],
  ['b', { height: -1 }, 'a00 b30 c01'],
])('block %s moved by %j', (id, step, expected) => {
  const moved = moveBlock(two, id, step);
  expect(moved.map(({ _id, x, y }) => `${_id}${x}${y}`).join(' ')).toBe(expected);
});

test('blocks without places stand below each other, over the whole width', () => {
  const blocks = [{ _id: 'a' }, { _id: 'b', width: 0 }];
  expect(places(arranged(blocks))).toBe('a006 b016');
  expect(arranged(two)).toBe(two);
});
