/*
 * Checks that isSame passes over what only the stored entry has, here _id, __typename and
 * specification, but notices a changed positionName.
 */
import { expect, test } from 'vitest';
import { isSame } from './record-path.ts';

test('a list that was sent is the same one when it comes back with the records that its entries name', () => {
  const sent = [{ specificationID: 'w', positionName: 'P5' }];
  const stored = { _id: '1', __typename: 'AeroElement', specification: { _id: 'w', name: 'Wing' } };
  expect(isSame(sent, [{ ...stored, ...sent[0] }])).toBe(true);
  expect(isSame(sent, [{ ...stored, ...sent[0], positionName: 'P7' }])).toBe(false);
});
