/*
 * Runs `assignmentsOf` and `assignmentText` together on one set and compares the texts for both
 * kinds.
 */
import { expect, test } from 'vitest';
import { assignmentsOf, assignmentText, type WarehouseRow } from './warehouse-rows.ts';

/**
 * At `e1`, `c2` holds the set in two entries but must appear once, and `c3` holds only another
 * set. Nobody holds it at `e2`, which still has to be listed, with a dash. `c3` has no start
 * number and shows as `#?` in its season.
 */
const row = {
  _id: 'set',
  assignment: {
    seasons: [
      { _id: 's26', name: '2026' },
      { _id: 's27', name: '2027' },
    ],
    seasonContestants: [
      { _id: 'c1', startNumber: '7', seasonID: 's26' },
      { _id: 'c2', startNumber: '12', seasonID: 's27' },
      { _id: 'c3', startNumber: null, seasonID: 's27' },
    ],
    events: [
      {
        _id: 'e1',
        name: 'Alps',
        contestants: [
          { _id: 'c2', tyreSetIDs: ['other', 'set'] },
          { _id: 'c2', tyreSetIDs: ['set'] },
          { _id: 'c3', tyreSetIDs: ['other'] },
        ],
      },
      { _id: 'e2', name: 'Coast', contestants: [{ _id: 'c2', tyreSetIDs: [] }] },
    ],
    eventContestants: [{ _id: 'c2', startNumber: '12' }],
  },
} as unknown as WarehouseRow;

test.each([
  ['season', ['2026 - #7', '2027 - #12, #?']],
  ['event', ['Alps - #12', 'Coast - -']],
] as const)('who has a set, by %s', (kind, texts) =>
  expect(assignmentsOf(row, kind).map(assignmentText)).toEqual(texts),
);
