/*
 * Checks which label the loading indicator shows as runs and tracking load in turn, and how long
 * the last one lingers. Fake timers let the steps stop just before and just after the 400 ms of
 * lingering.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useOverviewLoadingIndicator } from './useOverviewLoadingIndicator.ts';

afterEach(() => void vi.useRealTimers());

test('runs are named first, and the last label stays for a moment', async () => {
  vi.useFakeTimers();
  const client = new QueryClient();
  const { result, rerender } = renderHook((isLoading: boolean) => useOverviewLoadingIndicator(isLoading), {
    initialProps: true,
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });
  const later = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  // Replaced once the query runs; calling it then ends the tracking request.
  let answer = (_: unknown) => {};
  const queryFn = () => new Promise((resolve) => (answer = resolve));
  void client.fetchQuery({ queryKey: ['GetPartTrackingForSetupOverviewTable', {}], queryFn });
  await later(10);
  expect(result.current).toEqual({ isLoading: true, label: 'Loading runs…' });
  rerender(false);
  expect(result.current.label).toBe('Loading tracking…');
  answer(1);
  await later(390);
  expect(result.current.label).toBe('Loading tracking…');
  // A short load in between starts the wait anew. Without that, the old timer would run out 10 ms
  // later.
  rerender(true);
  rerender(false);
  await later(390);
  expect(result.current).toEqual({ isLoading: true, label: 'Loading runs…' });
  // Now 410 ms have passed since the runs were done, so the label is gone.
  await later(20);
  expect(result.current).toEqual({ isLoading: false, label: '' });
});
