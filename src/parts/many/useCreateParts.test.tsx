/*
 * Runs `useCreateParts` against a mocked fetcher and tells from the recorded calls which parts
 * were sent. One hook instance goes through three batches in a fixed order: a partly failed one,
 * its corrected repeat and a double click. Each step builds on what the one before left in the
 * hook.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import { useCreateParts } from './useCreateParts.ts';

const send = vi.hoisted(() => vi.fn());
vi.mock('../../api/fetcher.ts', () => ({
  fetcher:
    (_: unknown, { record }: { record: CreateOnePartInput }) =>
    () =>
      send(record),
}));
vi.spyOn(logger, 'error').mockReturnValue();

test('a second attempt creates only what the first one could not', async () => {
  const client = new QueryClient();
  const { result } = renderHook(useCreateParts, {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  });
  const batch = (notes: string) => ['A', 'B', 'B', 'C'].map((reference) => ({ reference, notes }));
  const create = (notes: string) => act(() => result.current.create(batch(notes)));
  // `splice(0)` empties the recorded calls, so each check sees only what was sent since the last
  // one.
  const sent = () => send.mock.calls.splice(0).map(([{ reference, notes }]) => `${reference} ${notes}`);

  send.mockImplementation(async ({ reference }) => {
    if (reference === 'C') throw new Error('No');
  });
  expect(await create('first')).toEqual([{ reference: 'C', notes: 'first' }]);
  // Equal parts are parts of their own.
  expect(sent()).toEqual(['A first', 'B first', 'B first', 'C first']);
  send.mockResolvedValue({});
  expect(await create('corrected')).toEqual([]);
  expect(sent()).toEqual(['C corrected']);
  // Clicked twice
  await act(() => Promise.all([result.current.create(batch('next')), result.current.create(batch('next'))]));
  // Four and not eight: the second call finds the keys of the first and passes on the same part
  // objects.
  expect(sent()).toHaveLength(4);
});
