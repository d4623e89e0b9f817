/*
 * Covers the stored form of a table and the functions that change it: which texts count as a
 * table, how marks follow their cells, and that a table never loses its last row or column.
 */
import { expect, test } from 'vitest';
import {
  defaultTableNote,
  emptyTableText,
  parseTableNote,
  serializeTableNote,
  withBackground,
  withCentred,
  withColumn,
  withoutColumn,
  withoutRow,
  withRow,
} from './table-note.ts';

test('a new table is stored in one form, by which an empty note is known', () => {
  expect(emptyTableText).toBe('{"hasHeaderRow":false,"columnWeights":[1,1],"rows":[["",""],["",""]]}');
  expect(parseTableNote(emptyTableText)).toEqual(defaultTableNote);
});

// Two texts are no JSON; the others each break one rule: a row with three cells for two columns, a
// weight of 0, two rows of marks for one row, a border above 10.
test.each([
  '',
  'Text',
  '{"hasHeaderRow":false,"columnWeights":[1,1],"rows":[["",""],["","",""]]}',
  '{"hasHeaderRow":false,"columnWeights":[0,1],"rows":[["",""]]}',
  '{"hasHeaderRow":false,"columnWeights":[1],"rows":[[""]],"cellTextCentered":[[true],[true]]}',
  '{"hasHeaderRow":false,"columnWeights":[1],"rows":[[""]],"borderWidth":11}',
])('no table: %s', (text) => {
  expect(parseTableNote(text)).toBeUndefined();
});

test('colours and centred cells move with rows and columns, and leave nothing behind', () => {
  const marked = withCentred(withBackground(defaultTableNote, [1, 1], '#ff0000'), [0, 0], true);
  // The colour goes from [1, 1] to [2, 1] with the new row, then to [2, 2] with the new column.
  // The centred cell goes from [0, 0] to [1, 0].
  const larger = withColumn(withRow(marked, 0), 1);
  expect(larger).toEqual({
    hasHeaderRow: false,
    columnWeights: [1, 1, 1],
    rows: Array(3).fill(['', '', '']),
    cellBackgrounds: [
      [null, null, null],
      [null, null, null],
      [null, null, '#ff0000'],
    ],
    cellTextCentered: [
      [false, false, false],
      [true, false, false],
      [false, false, false],
    ],
  });
  expect(parseTableNote(serializeTableNote(larger))).toEqual(larger);
  const smaller = withoutRow(withoutColumn(larger, 2), 1);
  // The keys are compared because toEqual would overlook a grid left as undefined.
  expect(Object.keys(smaller)).toEqual(['hasHeaderRow', 'columnWeights', 'rows']);
  expect(serializeTableNote(withBackground(withBackground(smaller, [0, 0], 'red'), [0, 0], null))).toBe(emptyTableText);
});

test('the last row and column stay', () => {
  const single = withoutRow(withoutColumn(defaultTableNote, 0), 0);
  // The same object, not just an equal one.
  expect(withoutRow(withoutColumn(single, 0), 0)).toBe(single);
});
