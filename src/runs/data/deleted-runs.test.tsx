/*
 * Checks that the text for a deleted run names a person only where the removal is newer than the
 * cached run.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { noteDeleted, useDeletedRun } from './deleted-runs.ts';

test.each([
  ['marked by whoever deletes it', '2027-01-02T05:00:01Z', 'Run 3 was deleted by Ann.'],
  ['as it was last changed', '2027-01-02T05:00:00Z', 'Run 3 was deleted.'],
])('a run that the server sends %s', (_, updatedAt, text) => {
  // updatedAt doubles as the ID, which keeps the rows apart. 05:00:01 is later than the cached
  // 05:00:00 and names Ann; an equal time does not.
  const runSheet = { _id: updatedAt, NRunTiming: 3, updatedAt: '2027-01-02T05:00:00Z' };
  queryClient.setQueryData(['GetRunSheetByID', { id: updatedAt }], { runSheet });
  const { result } = renderHook(() => useDeletedRun(updatedAt));
  act(() => noteDeleted({ _id: updatedAt, updatedAt, lastModifiedBy: { _id: 'ann', name: 'Ann' } }));
  expect(result.current).toBe(text);
});
