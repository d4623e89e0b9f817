/*
 * Checks that settle comes to an end in two cases where it could wait forever: a query that keeps
 * failing, and a browser without an idle moment.
 */
import { expect, test, vi } from 'vitest';
import { queryClient } from '../api/queryClient.ts';
import { settle } from './settle.ts';

test('what this machine has kept is not waited for while the server is out of reach', async () => {
  const queryKey = ['GetRunSheetByID'];
  queryClient.setQueryData(queryKey, 'kept');
  const queryFn = () => Promise.reject(new Error('No connection'));
  void queryClient.fetchQuery({ queryKey, queryFn, retry: true, retryDelay: 60_000 }).catch(() => {});
  // With endless patience, only the kept data together with a failed try can end this wait.
  await settle(Number.POSITIVE_INFINITY);
  expect(queryClient.isFetching()).toBe(1);
  await queryClient.cancelQueries();
});

test('a browser that is never idle keeps nobody waiting', async () => {
  // Runs the work only if a timeout was given.
  const ask = (work: () => void, { timeout }: IdleRequestOptions = {}) => timeout && setTimeout(work, timeout);
  vi.stubGlobal('requestIdleCallback', ask);
  await expect(settle(10)).resolves.toBeUndefined();
  vi.unstubAllGlobals();
});
