/*
 * Checks with a fake clock that saved tyre values reach a cached list at once, survive a reading
 * that was already under way, and lead to one new reading after the last save.
 */
import { QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '../api/queryClient.ts';
import { showSavedTyre } from './invalidateTyreQueries.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  queryClient.clear();
  vi.useRealTimers();
});

test('saved values show at once, and the lists are read again once, after the last of them', async () => {
  const stored = { _id: 'a', name: 'old', compound: 'Soft' };
  let reads = 0;
  const queryFn = async () => {
    reads++;
    // Copied before the wait, so a reading answers with what was stored when it began, like a slow
    // server.
    const answer = { tyres: { items: [{ ...stored }, { _id: 'b', name: 'other' }] } };
    await new Promise((resolve) => setTimeout(resolve, 500));
    return answer;
  };
  const queryKey = ['GetTyreInfosByIds', { ids: ['a', 'b'] }];
  const stop = new QueryObserver(queryClient, { queryKey, queryFn }).subscribe(() => {});
  const shown = () => queryClient.getQueryData<Awaited<ReturnType<typeof queryFn>>>(queryKey)?.tyres.items[0];
  await vi.advanceTimersByTimeAsync(600);

  // A reading that began before the save answers with the old name.
  void queryClient.invalidateQueries({ queryKey });
  await vi.advanceTimersByTimeAsync(100);
  for (const name of ['new', 'newer']) {
    stored.name = name;
    showSavedTyre({ _id: 'a', name });
    expect(shown()).toEqual({ _id: 'a', name, compound: 'Soft' });
    await vi.advanceTimersByTimeAsync(2000);
    expect(shown()?.name).toBe(name);
  }
  // The saves come at 700 and 2700 ms. The second moves the new reading from 3700 to 5700 ms, so
  // at 4700 ms there are still two; by 6700 ms the third has begun and answered.
  expect(reads).toBe(2);
  stored.compound = 'Hard';
  await vi.advanceTimersByTimeAsync(2000);
  expect(reads).toBe(3);
  expect(shown()).toEqual({ _id: 'a', name: 'newer', compound: 'Hard' });
  stop();
});
