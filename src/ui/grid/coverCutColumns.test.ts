/*
 * Checks which strips at the two edges of a frame get covered because a column is cut there. Each
 * row lists columns as left edge, right edge and text, and expects a span for the first and the
 * last cut column, or undefined where nothing is covered.
 */
import { expect, test } from 'vitest';
import { findRemains } from './coverCutColumns.ts';

/** Columns of a frame that shows from 100 to 300 px between those that stay. */
const remainsOf = (...columns: [left: number, right: number, text: string, align?: string][]) =>
  findRemains({
    left: 100,
    right: 300,
    room: 200,
    columns: columns.map(([left, right, text, align = 'left']) => {
      const cell = document.createElement('td');
      cell.textContent = text;
      cell.style.textAlign = align;
      return { left, right, cells: () => [cell] };
    }),
  });

// The frame shows 100 to 300, so a figure from 60 to 120 leaves the strip 100 to 120. A column of
// 220 px can't fit the room of 200 and stays uncovered. In the last row covering both columns
// would leave nothing in sight, so only the first is.
test.each([
  [
    'figures are covered at both ends',
    [
      [60, 120, '1:42.3'],
      [120, 260, 'Soft'],
      [260, 310, '807'],
    ],
    [100, 120],
    [260, 300],
  ],
  [
    'so are codes, and figures that are still to come',
    [
      [60, 120, 'PR'],
      [120, 260, '1'],
      [260, 310, '-', 'right'],
    ],
    [100, 120],
    [260, 300],
  ],
  [
    'words are not',
    [
      [60, 120, 'Traffic in T3'],
      [120, 260, '1'],
      [260, 310, ''],
    ],
    undefined,
    undefined,
  ],
  [
    'nor is a column of which only the padding is out of sight',
    [
      [97, 200, '1'],
      [200, 303, '2'],
    ],
    undefined,
    undefined,
  ],
  ['nor one that never has room', [[90, 310, '54.0 54.0 65.0']], undefined, undefined],
  [
    'something stays in sight',
    [
      [50, 180, '1'],
      [180, 350, '2'],
    ],
    [100, 180],
    undefined,
  ],
] as const)('%s', (_, columns, first, last) => {
  // The cast names three values, but the copy keeps a fourth, so the "right" of the second row
  // still reaches the cell's alignment.
  expect(remainsOf(...columns.map((column) => [...column] as [number, number, string]))).toEqual({ first, last });
});
