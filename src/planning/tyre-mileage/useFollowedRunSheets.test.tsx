/*
 * Checks which pushed changes to a run sheet make the tyre mileages out of date. The subscription
 * hook is replaced by one that keeps the handlers, so the test can push a run itself and then look
 * at the state of the cached mileage query.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { queryClient } from '../../api/queryClient.ts';
import { useFollowedRunSheets } from './useFollowedRunSheets.ts';

/**
 * The handlers of the latest render, by the name of their subscription.
 */
const told: Record<string, (before: unknown, pushed: object) => void> = {};
vi.mock('../../api/subscriptions.ts', async (original) => ({
  ...(await original<object>()),
  useSubscription({ query }: { query: string }, hear: (typeof told)[string]) {
    told[/subscription (\w+)/.exec(query)?.[1] ?? ''] = hear;
  },
}));

const run = {
  _id: 'r',
  mileage: 9000,
  tyreSet: { _id: 's' },
  tyreFL: { tyreID: 'a', mileagePreRun: 0, pTyre: 180000 },
};

// The pressure is part of the run but not of what its mileage follows from, so it must leave the
// mileages alone.
test.each([
  ['another tyre on a corner', { tyreID: 'b' }, true],
  ['a tyre that has run elsewhere before', { mileagePreRun: 5000 }, true],
  ['a typed pressure', { pTyre: 190000 }, false],
])('after %s the mileages of all sets are read again: %o is %s', (_, change, isRead) => {
  vi.useFakeTimers();
  queryClient.clear();
  // The key has to equal the one the hook builds. Otherwise the run would be unknown, and even the
  // pressure would count as a change.
  queryClient.setQueryData(['GetRunSheetsForEventTyreMileageContext', { contestantID: 'c', sessionIDs: ['x'] }], {
    runSheets: { items: [run] },
  });
  const mileages = ['GetTyreMileagesAtSessionStartForEventTyreMileageContext', { tyreSetIDs: ['s'] }];
  // Only a query that is in the cache has a state to be marked as invalidated.
  queryClient.setQueryData(mileages, {});
  renderHook(() => useFollowedRunSheets('c', ['x'], false), {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });
  const runSheetInSessionsUpdated = { ...run, tyreFL: { ...run.tyreFL, ...change } };
  told.RunSheetInSessionsUpdatedForRunPlanner(undefined, { runSheetInSessionsUpdated });
  // Longer than the 500 milliseconds for which the reading is held back.
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect(queryClient.getQueryState(mileages)?.isInvalidated).toBe(isRead);
});
