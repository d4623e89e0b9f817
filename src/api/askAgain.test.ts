/*
 * Runs `askAgain` against a real QueryClient on fake time: a first read fails, and a later round
 * repeats it. One test goes through `fetch` and `useApiQuery` to see what a screen shows between
 * failure and recovery; the other changes the person while a repeated read is under way.
 */
import { QueryClient, QueryClientProvider, QueryObserver } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { config_default } from '../frame/base/settings.ts';
import { askAgain } from './askAgain.ts';
import { fetcher } from './fetcher.ts';
import { useApiQuery } from './hooks.ts';
import type { AnyOperation } from './operation.ts';

afterEach(() => void vi.useRealTimers());

const lost = { message: 'getaddrinfo ENOTFOUND db.team.com' };

test.each([
  ['nothing', { errors: [lost] }, undefined],
  ['a part', { data: { team: null, tracks: ['Spa'] }, errors: [{ ...lost, path: ['team'] }] }, { tracks: ['Spa'] }],
  ['a refusal', { errors: [{ message: 'The database is busy' }] }, undefined],
])('what came as %s is read once it can be, and counts as failed until then', async (_, failure, part) => {
  vi.useFakeTimers();
  let answer: object = failure;
  vi.stubGlobal('fetch', async () => Response.json(answer));
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  // What somebody has typed lies over what the server says.
  client.setQueryDefaults(['A'], {
    // A read that fails rejects here before `info` is added, so the part that came is expected
    // without it.
    persister: async (read, context) => ({ ...Object(await read(context)), info: 'Mine' }),
  });
  // Has to listen before the first render, since it is the event of an error that plans a round.
  askAgain(client);
  const wrapper = ({ children }: { children: ReactNode }) => createElement(QueryClientProvider, { client }, children);
  const seen: string[] = [];
  const { result } = renderHook(
    () => {
      const query = useApiQuery(['A'], fetcher('query A { a }' as AnyOperation));
      seen.push(query.status);
      return query;
    },
    { wrapper },
  );
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  // After a ServerRefusal the pause doubles, so rounds come at 5, 15 and 35 s, and the second wait
  // of 30 s reaches the third.
  await wait(30_000);
  expect(result.current.data).toEqual(part);
  // Quiet reads go past the query's own fetch, so a screen with an error doesn't fall back to
  // loading.
  expect(seen.slice(seen.indexOf('error'))).not.toContain('pending');
  expect(result.current.status).toBe('error');
  answer = { data: { team: 'Halden', tracks: ['Spa'] } };
  await wait(30_000);
  expect(result.current).toMatchObject({ status: 'success', data: { team: 'Halden', info: 'Mine' } });
});

test('an answer that comes when its person has left reaches nobody', async () => {
  vi.useFakeTimers();
  const signIn = (sub: string) => config_default.set('security.jwt', `.${btoa(JSON.stringify({ sub, exp: 4e9 }))}.`);
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  askAgain(client);
  signIn('tom');
  const read = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 3000, "Tom's")));
  read.mockRejectedValueOnce(new Error('Lost'));
  // A round asks for active queries alone, so somebody has to observe this one.
  const stop = new QueryObserver(client, { queryKey: ['A'], queryFn: read }).subscribe(() => {});
  // The read fails at once, is repeated at 5 s and answers at 8 s, so at 6 s it is still open.
  await vi.advanceTimersByTimeAsync(6000);
  expect(read).toHaveBeenCalledTimes(2);
  stop();
  client.clear();
  signIn('marta');
  await vi.advanceTimersByTimeAsync(3000);
  expect(client.getQueryData(['A'])).toBeUndefined();
});
