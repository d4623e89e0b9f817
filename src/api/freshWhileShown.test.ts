/*
 * Checks with a real `QueryClient` that `freshWhileShown` reads old data again for the first
 * observer that asks, and not for a second one beside it.
 */
import { QueryClient, QueryObserver, type QueryObserverOptions } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { freshWhileShown } from './freshWhileShown.ts';

test('what was shown before is read again, but for those who show it at the same time', async () => {
  const client = new QueryClient();
  const read = vi.fn(async () => 'new');
  const show = (options: Partial<QueryObserverOptions>) =>
    new QueryObserver(client, { queryKey: ['a'], queryFn: read, ...options }).subscribe(() => {});
  client.setQueryData(['a'], 'old');
  // A part of a screen is there before the screen itself.
  show({ staleTime: Number.POSITIVE_INFINITY });
  show({ enabled: false });
  expect(read).not.toHaveBeenCalled();
  show({ staleTime: freshWhileShown });
  await expect.poll(() => client.getQueryData(['a'])).toBe('new');
  // Now two observers ask, so `staleTime` becomes infinite and the one read suffices. The first
  // two never counted.
  show({ staleTime: freshWhileShown });
  expect(read).toHaveBeenCalledOnce();
});
