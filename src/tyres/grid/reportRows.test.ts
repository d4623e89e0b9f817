/*
 * Checks that a tyre shared by two sets is reported once when each tyre has its own row, and again
 * with each set otherwise.
 */
import { expect, test } from 'vitest';
import { reportRows } from './reportRows.ts';
import { tyreRow, tyreSetRow } from './tyre-rows.ts';

test('a report on each tyre has a tyre of two sets once', () => {
  const [shared, other, loose] = ['shared', 'other', 'loose'].map((_id) => ({ _id, name: _id }));
  const rows = [
    tyreSetRow({ _id: 'A', tyreFL: shared, tyreFR: other }, new Map()),
    tyreSetRow({ _id: 'B', tyreFL: shared }, new Map()),
    tyreRow(loose, new Map()),
  ];
  const idsOf = (isForEachTyre: boolean) => reportRows(rows, isForEachTyre, new Map()).map(({ tyreIDs }) => tyreIDs);
  // The first place counts: `shared` comes from set A, so B adds nothing.
  expect(idsOf(true)).toEqual([['shared'], ['other'], ['loose']]);
  expect(idsOf(false)).toEqual([['shared', 'other'], ['shared'], ['loose']]);
});
