import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { JobAddedDocument } from '../api/generated/operations/JobAdded.ts';
import { JobUpdatedDocument } from '../api/generated/operations/JobUpdated.ts';
import { subscriptionClient } from '../api/subscriptions.ts';
import { useJobSubscriptions } from './useJobSubscriptions.ts';

const listeners = new Map<string, (message: { data: object }) => void>();
vi.spyOn(subscriptionClient, 'subscription').mockImplementation((query) => ({
  subscribe(next) {
    listeners.set(query, next as never);
    return { unsubscribe() {} };
  },
}));

test.each([
  ['a filter by run sheet takes what matches', { _operators: { runSheetID: { in: ['r1'] } } }, ['j1', 'j2'], false],
  ['a filter by another run sheet drops it', { _operators: { runSheetID: { in: ['r2'] } } }, [], false],
  ['a combined filter is left to the server', { OR: [{ runSheetID: 'r2' }] }, ['j1'], true],
])('%s', (_, queryFilter, ids, isAsked) => {
  const client = new QueryClient();
  const key = ['GetAllJobsForAllJobsPage', { filter: queryFilter }];
  client.setQueryData(key, { jobs: { count: 1, items: [{ _id: 'j1' }] } });
  renderHook(() => useJobSubscriptions({ runSheetIDs: ['r1'], queryFilter }), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });
  listeners.get(JobAddedDocument)?.({ data: { jobAdded: { _id: 'j2', runSheetID: 'r1', assigneeIDs: ['ann'] } } });
  listeners.get(JobUpdatedDocument)?.({ data: { jobUpdated: { _id: 'j1', runSheetID: 'r1', assigneeIDs: [] } } });

  const list = client.getQueryData<{ jobs: { count: number; items: { _id: string }[] } }>(key);
  expect(list?.jobs.items.map(({ _id }) => _id)).toEqual(ids);
  expect(list?.jobs.count).toBe(1);
  expect(client.getQueryState(key)?.isInvalidated).toBe(isAsked);
});
