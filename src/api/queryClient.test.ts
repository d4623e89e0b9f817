/*
 * Checks two rules of the shared client: how many unwatched answers stay in memory, and that a
 * write goes out whatever the browser says of the network.
 */
import { MutationObserver, QueryObserver } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { queryClient } from './queryClient.ts';

test('of the answers that no screen shows, the longest unused go first', () => {
  const watch = (id: number) =>
    new QueryObserver(queryClient, { queryKey: [id], initialData: id, staleTime: Infinity }).subscribe(() => {});
  const leaveShown = watch(-1);
  // Query 0 is used again after each other one, so it stays beside the latest 299, which are 101
  // to 399.
  for (let id = 0; id < 400; id++) {
    watch(id)();
    watch(0)();
  }
  const kept = (id: number) => queryClient.getQueryData([id]) !== undefined;
  expect([-1, 0, 50, 150, 399].map(kept)).toEqual([true, true, false, true, true]);
  leaveShown();
});

test("without a network a write fails at once and doesn't wait for hours", async () => {
  queryClient.mount();
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  // The client's own listener ignores this event. Otherwise the mutation would pause, and the
  // promise below would not settle.
  window.dispatchEvent(new Event('offline'));
  const mutationFn = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'));
  await expect(new MutationObserver(queryClient, { mutationFn }).mutate(undefined)).rejects.toThrow('Failed to fetch');
  queryClient.unmount();
});
