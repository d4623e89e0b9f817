/*
 * Plays the server's messages about jobs by hand and checks what they make of cached lists. The
 * subscription client is replaced by one that only stores the callbacks, so the hook, its module
 * and the query cache run as they are, without a socket. The first test covers which jobs a list
 * holds, the second what a row keeps.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { JobAddedDocument } from '../api/generated/operations/JobAdded.ts';
import { JobRemovedDocument } from '../api/generated/operations/JobRemoved.ts';
import { JobUpdatedDocument } from '../api/generated/operations/JobUpdated.ts';
import { queryClient } from '../api/queryClient.ts';
import { subscriptionClient } from '../api/subscriptions.ts';
import { useJobSubscriptions } from './useJobSubscriptions.ts';

/**
 * The callback of each subscription by its document; a test calls it to deliver a message.
 */
const listeners = new Map<string, (message: { data: object }) => void>();
vi.spyOn(subscriptionClient, 'subscription').mockImplementation((query) => ({
  subscribe(next) {
    listeners.set(query, next as never);
    return { unsubscribe() {} };
  },
}));

const filtered = (filter: object) => ['GetAllJobsForAllJobsPage', { filter }];

// The columns are the title, the key of the cached list, the IDs expected in it afterwards, and
// whether it must be marked as out of date.
test.each([
  ['the list of a run sheet', ['GetJobsForRunSheet', { runSheetID: 'r1' }], ['j1', 'j2'], false],
  ['the list of another one', ['GetJobsForRunSheet', { runSheetID: 'r2' }], [], false],
  ["a person's list", ['GetMyJobs', { userId: 'ann' }], ['j2'], false],
  ['a filter by run sheet', filtered({ _operators: { runSheetID: { in: ['r1'] } } }), ['j1', 'j2'], false],
  ['a filter by another run sheet', filtered({ _operators: { runSheetID: { in: ['r2'] } } }), [], false],
  [
    "a person's jobs and what their sub-tasks hang on",
    filtered({ OR: [{ _operators: { assigneeIDs: { in: ['ann'] } } }, { _operators: { _id: { in: ['j1'] } } }] }),
    ['j1', 'j2'],
    false,
  ],
  [
    'a filter that only the server understands',
    filtered({ _operators: { description: { regex: 'a' } } }),
    ['j1', 'j3'],
    true,
  ],
])('%s follows added, changed and removed jobs', (_, key, ids, isAsked) => {
  // The cache is shared by the whole module, so the lists of an earlier case have to go first.
  queryClient.clear();
  // Of these, j1 is updated into run r1, j3 is updated without a run, and j4 is removed; j2 comes
  // new, for ann. A list for r1 thus ends with j1 and j2, and one for r2 with none.
  queryClient.setQueryData(key, { jobs: { count: 1, items: [{ _id: 'j1' }, { _id: 'j3' }, { _id: 'j4' }] } });
  // The ID only switches the listening on. The cases for other runs and for a person use the same
  // one.
  renderHook(() => useJobSubscriptions({ runSheetIDs: ['r1'] }));
  const job = { runSheetID: 'r1', assigneeIDs: [] };
  listeners.get(JobAddedDocument)?.({ data: { jobAdded: { ...job, _id: 'j2', assigneeIDs: ['ann'] } } });
  listeners.get(JobUpdatedDocument)?.({ data: { jobUpdated: { ...job, _id: 'j1' } } });
  listeners.get(JobUpdatedDocument)?.({ data: { jobUpdated: { _id: 'j3', assigneeIDs: [] } } });
  listeners.get(JobRemovedDocument)?.({ data: { jobRemoved: { _id: 'j4', assigneeIDs: [] } } });

  const shown = queryClient.getQueryData<{ jobs: { count: number; items: { _id: string }[] } }>(key);
  expect(shown?.jobs.items.map(({ _id }) => _id)).toEqual(ids);
  // The count stays at the 1 set above, whether two rows are left or none.
  expect(shown?.jobs.count).toBe(1);
  // With a filter that can't be decided here, j2 isn't added and j3 isn't taken out; the list is
  // invalidated instead.
  expect(queryClient.getQueryState(key)?.isInvalidated).toBe(isAsked);
});

test('a changed job keeps what only the list has read of it, and a new one gets it from its run', () => {
  queryClient.clear();
  const key = filtered({ _operators: { runSheetID: { in: ['r1'] } } });
  const runSheet = { _id: 'r1', NRunTiming: 3, session: { shortName: 'FP2' } };
  queryClient.setQueryData(key, { jobs: { items: [{ _id: 'j1', runSheetID: 'r1', runSheet }, { _id: 'j9' }] } });
  // Kept to compare by identity at the end, where an equal copy would not do.
  const [, untouched] = queryClient.getQueryData<{ jobs: { items: object[] } }>(key)?.jobs.items ?? [];
  renderHook(() => useJobSubscriptions({ runSheetIDs: ['r1'] }));
  // Has neither NRunTiming nor the session's shortName, which are in the cached row only.
  const pushed = { runSheetID: 'r1', runSheet: { _id: 'r1', session: { _id: 's', name: 'Free Practice 2' } } };
  listeners.get(JobUpdatedDocument)?.({ data: { jobUpdated: { ...pushed, _id: 'j1' } } });
  listeners.get(JobAddedDocument)?.({ data: { jobAdded: { ...pushed, _id: 'j2' } } });
  const items = queryClient.getQueryData<{ jobs: { items: object[] } }>(key)?.jobs.items;
  expect(items?.[0]).toMatchObject({
    runSheet: { NRunTiming: 3, session: { shortName: 'FP2', name: 'Free Practice 2' } },
  });
  // Only the rows of changed jobs are drawn again.
  expect(items?.[1]).toBe(untouched);
  // The pushed job came without NRunTiming; the 3 is from j1, which is in the same run.
  expect(items?.[2]).toMatchObject({ _id: 'j2', runSheet: { NRunTiming: 3 } });
});
