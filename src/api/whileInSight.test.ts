/*
 * Drives one QueryObserver with fake timers, so minutes of polling and the window's focus can be
 * played through at once.
 */
import { focusManager, QueryClient, QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { whileInSight } from './whileInSight.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  focusManager.setFocused(undefined);
  vi.useRealTimers();
});

test('it is read once a minute while its window is in sight, and at once when that comes back after longer', async () => {
  const client = new QueryClient();
  client.mount();
  const read = vi.fn(async () => 1);
  const stop = new QueryObserver(client, { queryKey: ['a'], queryFn: read, ...whileInSight }).subscribe(() => {});
  /** How often it is read in these seconds, and when the window then comes back or goes. */
  async function readsIn(seconds: number, isInSight: boolean) {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    focusManager.setFocused(isInSight);
    await vi.advanceTimersByTimeAsync(0);
    // Taking the calls out resets the count, so each step counts only its own reads.
    return read.mock.calls.splice(0).length;
  }
  // Reads fall at 0, 60 and 120 s.
  expect(await readsIn(125, false)).toBe(3);
  // The answer from 120 s is 35 s old at the return, under the minute.
  expect(await readsIn(30, true)).toBe(0);
  expect(await readsIn(10, false)).toBe(0);
  expect(await readsIn(600, true)).toBe(1);
  stop();
  client.unmount();
});
