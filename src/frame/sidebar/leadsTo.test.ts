/*
 * Checks leadsTo with single pointer moves around one fixed pop-up, each given as from, to and the
 * expected answer.
 */
import { expect, test } from 'vitest';
import { leadsTo } from './leadsTo.ts';

/**
 * For the move down along the menu, 10px down demand 10 * 0.25 = 2.5px to the right, and 1px is
 * too little.
 */
const popup = { left: 208, right: 432, top: 100, bottom: 220 };

test.each([
  ['straight to its last row', [100, 114], [110, 123], true],
  ['in a bow that begins along the menu', [100, 114], [102, 121], true],
  ['steeply, from right beside it', [204, 114], [205, 140], true],
  ['up to one that had to move up', [100, 300], [106, 290], true],
  ['down along the menu', [100, 114], [101, 124], false],
  ['back to the left', [100, 114], [94, 118], false],
  ['past its lower edge', [150, 250], [156, 260], false],
  ['back to it from the one beside it', [470, 240], [458, 236], true],
  ['back to it past its corner', [430, 240], [420, 236], true],
  ['out of it at the right', [425, 150], [440, 150], false],
])('%s', (_, [x, y], [toX, toY], isTowards) => {
  expect(leadsTo(popup, { x, y }, { x: toX, y: toY })).toBe(isTowards);
});
