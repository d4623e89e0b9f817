/*
 * Sends 300 rows through the hook with a `send` that fails for some, then repeats the run once it
 * no longer fails. The counts of calls show which rows were sent, and `most` how many were open at
 * once.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { logger } from '../frame/base/log.ts';
import { useManyWrites } from './useManyWrites.ts';

vi.spyOn(logger, 'error').mockReturnValue();

test('many rows go a few at a time, each keeps its outcome, and a second press sends the rest', async () => {
  const rows = Array.from({ length: 300 }, (_, index) => ({ index }));
  let [open, most, isBroken] = [0, 0, true];
  const send = vi.fn(async ({ index }: { index: number }) => {
    most = Math.max(most, ++open);
    // Keeps the call open for a moment, so that calls running side by side are counted in `most`.
    await Promise.resolve();
    open--;
    if (isBroken && index % 100 === 7) throw new Error(`No room for ${index}`);
    return index;
  });
  const client = new QueryClient();
  const { result } = renderHook(() => useManyWrites({ send, failed: (count, all) => `${count} of ${all} failed` }), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });

  // A second click comes before the button is blocked.
  const clicks = () => Promise.all([result.current.run(rows), result.current.run(rows)]);
  // Of the indexes 0 to 299, these leave 7 when divided by 100. The second click sends nothing,
  // waits for the first and gets the same rows.
  const refused = [rows[7], rows[107], rows[207]];
  expect(await act(clicks)).toEqual([refused, refused]);
  expect(send).toHaveBeenCalledTimes(300);
  expect(most).toBeLessThan(6);
  await waitFor(() => expect(result.current.isPending).toBe(false));
  expect([6, 7].map((index) => result.current.outcomeOf(rows[index]))).toEqual([
    { answer: 6 },
    { reason: 'No room for 7', error: expect.any(Error) },
  ]);

  isBroken = false;
  expect(await act(() => result.current.run(rows))).toEqual([]);
  // 300 from the first run and the 3 refused ones.
  expect(send).toHaveBeenCalledTimes(303);
  expect(result.current.outcomeOf(rows[7])).toEqual({ answer: 7 });
});
