/*
 * Runs the real `ProvideAuth` with the real settings and query client, and replaces only the
 * network: `fetch` is answered by the variable `answer`, and the subscription client does nothing.
 * The tests act through `signin`, `signout` or the stored token, then compare what the context
 * says with what the settings hold.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '../api/queryClient.ts';
import { ProvideAuth, useAuth } from './AuthContext.tsx';
import { config_default } from './base/settings.ts';

vi.mock('../api/subscriptions.ts', () => ({ reinitializeSubscriptionClient() {}, reconnectNow() {} }));

/**
 * Three parts joined by dots, of which only the middle one says anything: base64 of the JSON with
 * the person's id and role.
 */
const token = (sub: string) => `x.${btoa(JSON.stringify({ sub, role: 'MECHANIC' }))}.x`;

/** What the server answers: its data, or the reason why not. */
let answer: (request: { query: string; authorization: string }) => object;

beforeEach(() => {
  localStorage.clear();
  answer = () => ({ data: { person: { editableContestantIDs: ['c1'], visibleContestantIDs: null } } });
  // `answer` is looked up at each request, so a test can replace it after rendering. It gets the
  // authorization header as well, to tell whose token a request carries.
  vi.stubGlobal('fetch', async (_: string, { headers, body }: { headers: Record<string, string>; body: string }) =>
    Response.json(answer({ query: JSON.parse(body).query, authorization: headers.authorization })),
  );
});
afterEach(() => vi.unstubAllGlobals());

/**
 * The result is a holder whose `current` changes with each render, so the tests read
 * `auth.current` anew after every step. The query client has to be the shared one, as that is what
 * a sign-out clears.
 */
const draw = () =>
  renderHook(useAuth, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <MemoryRouter>
        <QueryClientProvider client={queryClient}>
          <ProvideAuth>{children}</ProvideAuth>
        </QueryClientProvider>
      </MemoryRouter>
    ),
  }).result;

test('a sign-in stores token and contestants together, and a sign-out takes them away', async () => {
  const auth = draw();
  await act(() => auth.current.signin(token('p1')));
  expect(auth.current.isLoggedIn).toBe(true);
  expect(config_default.get('security.editableContestantIDs')).toEqual(['c1']);
  // The server's null for the visible contestants is stored as an empty list, while null is what a
  // sign-out leaves for the editable ones.
  expect(config_default.get('security.visibleContestantIDs')).toEqual([]);

  queryClient.setQueryData(['Mine'], 1);
  config_default.set('activeLogins', [{ serverAddress: 'a', username: 'b', token: token('p1') }]);
  // `signout` empties the stored token last. The listener on that setting then runs `leave`, which
  // clears the query cache and the user.
  act(() => auth.current.signout());
  expect(auth.current.isLoggedIn).toBe(false);
  expect(config_default.get('security.editableContestantIDs')).toBeNull();
  // The entry of the past login stays in the list, without its token.
  expect(config_default.get('activeLogins')[0].token).toBe('');
  expect(queryClient.getQueryData(['Mine'])).toBeUndefined();
});

test('a sign-in that the server refuses leaves the last one in use', async () => {
  config_default.set('security.jwt', token('p1'));
  config_default.set('api.address', 'team.example');
  const auth = draw();
  // Only requests with the new token are refused, so the failure comes from checking that token
  // before it is adopted.
  answer = ({ authorization }) => (authorization === token('p2') ? { errors: [{ message: 'No' }] } : { data: {} });
  // `signin` awaits `adoptToken` before it sets the user, so a rejection skips all that follows.
  await expect(auth.current.signin(token('p2'), undefined, 'other.example')).rejects.toThrow('No');
  expect(auth.current.user).toBe(token('p1'));
  expect(config_default.get('security.jwt')).toBe(token('p1'));
  expect(config_default.get('api.address')).toBe('team.example');
});

test('whoever empties the token signs the person out', async () => {
  // The token has to be stored before rendering, since `ProvideAuth` takes its first user from the
  // settings.
  config_default.set('security.jwt', token('p1'));
  const auth = draw();
  expect(auth.current.isLoggedIn).toBe(true);
  act(() => config_default.set('security.jwt', ''));
  expect(auth.current.isLoggedIn).toBe(false);
});

test('without an answer about KPIs they stay hidden', async () => {
  config_default.set('security.jwt', token('p1'));
  answer = () => ({ data: { person: { isTimeTracker: true, isTimeTrackerAdmin: null, hideKPIs: null } } });
  const auth = draw();
  expect(auth.current.isLoading).toBe(true);
  await waitFor(() => expect(auth.current.isLoading).toBe(false));
  // A missing right falls to the stricter side: null becomes false for the administrator, but true
  // for hiding KPIs.
  expect(auth.current.restrictions.person).toEqual({ isTimeTracker: true, isTimeTrackerAdmin: false, hideKPIs: true });
});
