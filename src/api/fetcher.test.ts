/*
 * Runs `fetcher` against a stubbed `fetch` and checks both sides of a request: the headers and
 * body that go out, and what the caller gets for each kind of answer. A failure may reject as a
 * refusal, as a plain error or as a filter error, or may still yield the data that came. Address,
 * sign-in and page are global state, so they are set anew before each test.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { logger } from '../frame/base/log.ts';
import { config_default } from '../frame/base/settings.ts';
import { FilterErrorException, fetcher, ServerRefusal } from './fetcher.ts';
import { useApiQuery } from './hooks.ts';
import * as offer from './offerServer.ts';
import type { AnyOperation } from './operation.ts';

const send = vi.fn<typeof fetch>();
/**
 * Keeps expected failures out of the real log, and lets the test on passwords read the line that
 * would be written.
 */
const error = vi.spyOn(logger, 'error').mockReturnValue();
const offered = vi.spyOn(offer, 'offerServer').mockReturnValue();

/**
 * Makes a new `Response` for each call, since a body can be read only once and several tests send
 * more than one request.
 */
const answer = (body: object, status = 200) => send.mockImplementation(async () => Response.json(body, { status }));
/**
 * Without `data` the JSON has no such key at all, which is not the same as `data: null`. Without a
 * status it is 200.
 */
const failure = (message: string, data?: object, status?: number) => answer({ errors: [{ message }], data }, status);
const headers = () => send.mock.lastCall?.[1]?.headers as Record<string, string>;

beforeEach(() => {
  vi.stubGlobal('fetch', send);
  // Tests below change the address, the token and the page, and would otherwise hand them on to
  // the next one.
  config_default.set('api.address', 'http://team.com');
  config_default.set('security.jwt', '');
  location.hash = '#/protocol/runsheets/7?tab=1';
});
// Forgets the calls but keeps what the mocks do. Otherwise `lastCall` could still show a request
// of an earlier test.
afterEach(() => vi.clearAllMocks());

test('a request says who asks and from which page', async () => {
  answer({ data: { a: 1 } });
  const ask = fetcher('query A { a }' as AnyOperation, { id: 7 });
  // `fetcher` only prepares the request; it goes out when the returned function is called.
  expect(send).not.toHaveBeenCalled();
  expect(await ask()).toEqual({ a: 1 });
  expect(send.mock.lastCall?.[0]).toBe('http://team.com:8347/graphql');
  // Compares the whole text, so an additional member such as `extensions` would fail here.
  expect(send.mock.lastCall?.[1]?.body).toBe('{"query":"query A { a }","variables":{"id":7}}');
  expect(headers()).toMatchObject({
    authorization: 'null',
    'VLM-PAGE': '/protocol/runsheets/:id',
    'VLM-PAGE-VIEW': '1',
  });

  config_default.set('security.jwt', 'token');
  // Only the tab differs. The page is still '/protocol/runsheets/:id', so this request doesn't
  // count as another view.
  location.hash = '#/protocol/runsheets/7?tab=2';
  await ask();
  expect(headers()).toMatchObject({ authorization: 'token' });
  expect(headers()).not.toHaveProperty('VLM-PAGE-VIEW');

  location.hash = '#/nowhere';
  await ask();
  expect(headers()).toMatchObject({ 'VLM-PAGE': 'other', 'VLM-PAGE-VIEW': '1' });
});

// The steps build on each other: what a server has offered in one answer decides what the next
// write to it carries.
test('only a server that has offered to know writes by an id gets one', async () => {
  const bodyOf = async (document: string) => {
    await fetcher(document as AnyOperation, { id: 7 })();
    return `${send.mock.lastCall?.[1]?.body}`;
  };
  const write = 'mutation A { a }';
  const plain = JSON.stringify({ query: write, variables: { id: 7 } });
  // This answer offers nothing, so the write goes out plain.
  answer({ data: { a: 1 } });
  expect(await bodyOf(write)).toBe(plain);
  // From here on answers carry the offer, and it is a query that learns of it before the first
  // write with an id.
  answer({ data: { a: 1 }, extensions: { takesWriteIDs: true } });
  await bodyOf('query A { a }');
  // Two separate writes of the same text and variables must get two ids, or the server could take
  // the second for a repetition.
  const ids = [await bodyOf(write), await bodyOf(write)].map((body) => JSON.parse(body).extensions.writeID);
  expect(new Set(ids).size).toBe(2);
  // What is answered with a token is not to be kept anywhere.
  expect(await bodyOf('mutation Login { login { token } }')).not.toContain('extensions');
  // Queries get no id, even from a server that takes them.
  expect(await bodyOf('query A { a }')).not.toContain('extensions');

  // The offer belongs to the address it came from and doesn't hold for another server.
  config_default.set('api.address', 'http://other.com');
  answer({ data: { a: 1 } });
  expect(await bodyOf(write)).toBe(plain);
  // Another program may answer at the address by now.
  config_default.set('api.address', 'http://team.com');
  // This answer comes without the offer, which ends the earlier one for the same address.
  await bodyOf('query A { a }');
  expect(await bodyOf(write)).toBe(plain);
});

// `expected` is either a class that the request rejects with, or the data that it yields in spite
// of the error. The status alone separates the first two rows. A run sheet is kept only if nothing
// else was asked for beside it, and a missing host is tolerated where just a nested part is null.
test.each<[string, string, object | undefined, number, unknown]>([
  ['an invalid filter', 'Variable "$filter" got invalid value 7', undefined, 400, FilterErrorException],
  ['the same without the status', 'Variable "$filter" got invalid value 7', undefined, 200, ServerRefusal],
  ['a refusal', 'No', { a: null }, 200, ServerRefusal],
  ['a run sheet with a part that failed', 'No', { runSheet: { _id: 7 } }, 200, { runSheet: { _id: 7 } }],
  ['a run sheet beside something else', 'No', { runSheet: {}, a: 1 }, 200, ServerRefusal],
  [
    'a part of a record that the server can’t find',
    'getaddrinfo ENOTFOUND x',
    { a: { b: null } },
    200,
    { a: { b: null } },
  ],
])('%s', async (_, message, data, status, expected) => {
  failure(message, data, status);
  const asked = fetcher('query A { a }' as AnyOperation)();
  if (typeof expected === 'function') await expect(asked).rejects.toBeInstanceOf(expected);
  else expect(await asked).toEqual(expected);
});

const lost = 'getaddrinfo ENOTFOUND db.team.com';

// Unlike the nested null in the table above, here the answer itself is missing, or the request is
// a write. One failed part fails a write even though `b` came, and so does an error inside its
// data.
test.each([
  ['a record', 'query A { a }', { data: { a: null }, errors: [{ message: lost, path: ['a'] }] }],
  ['everything', 'query A { a }', { errors: [{ message: lost }] }],
  ['a run sheet', 'query A { a }', { data: { runSheet: null }, errors: [{ message: lost }] }],
  ['a write', 'mutation A { a }', { data: { a: null, b: {} }, errors: [{ message: lost, path: ['a'] }] }],
  ['a write that answers its failure', 'mutation A { a }', { data: { a: { error: { message: lost } } } }],
])('%s has failed, and is not refused, when the server can’t find its database', async (_, document, body) => {
  answer(body);
  // Turns the rejection into a value to look at. If the request succeeded, its plain data would
  // fail the first check below.
  const failure = await fetcher(document as AnyOperation)().catch((error) => error);
  expect(failure).toBeInstanceOf(Error);
  expect(failure).not.toBeInstanceOf(ServerRefusal);
  expect(failure.message).toBe('Unable to connect to the database.');
});

test('of several things that a screen asks for, those that came show beside the one that has failed', async () => {
  answer({ data: { team: null, tracks: ['Spa'] }, errors: [{ message: lost, path: ['team'] }] });
  // By default a query is repeated several times with growing pauses, and `waitFor` would give up
  // before the error shows.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const wrapper = ({ children }: { children: ReactNode }) => createElement(QueryClientProvider, { client }, children);
  const { result } = renderHook(() => useApiQuery(['A'], fetcher('query A { a }' as AnyOperation)), { wrapper });
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(result.current.data).toEqual({ tracks: ['Spa'] });
});

test('passwords stay out of the log, and out of the refusal that quotes them', async () => {
  // The server quotes 'p4', which is also the `apiKey` in the variables below.
  failure('Variable "$a" got { apiKey: "p4" }');
  const variables = { newPassword: 'p1', person: { clientSecret: 'p2', apiKey: 'p4', token: 'p3', name: 'Ann' } };
  await expect(fetcher('mutation {\n  a\n}' as AnyOperation, variables)()).rejects.toThrow(
    'Variable "$a" got { apiKey: "***" }',
  );
  // Secrets are masked at any depth shown here, while the name stays readable.
  const masked = '{"newPassword":"***","person":{"clientSecret":"***","apiKey":"***","token":"***","name":"Ann"}}';
  expect(error.mock.lastCall).toEqual([
    `[GraphQL error]: Variable "$a" got { apiKey: "***" }, query: mutation {  a}, variables: ${masked}`,
  ]);
});

test('an ended sign-in leads to the logout page, but not from pages that need none', async () => {
  // The page is still the run sheet from `beforeEach`, which needs a sign-in.
  failure('You must be logged in');
  await expect(fetcher('{ a }' as AnyOperation)()).rejects.toThrow('You must be logged in');
  expect(location.hash).toBe('#/auth/logout');
  for (const page of ['#/auth/login', '#/resetpassword/7']) {
    // The request fails here as well, but whoever is signing in or resetting a password stays on
    // the page.
    location.hash = page;
    await expect(fetcher('{ a }' as AnyOperation)()).rejects.toThrow();
    expect(location.hash).toBe(page);
  }
});

test('a server that names another one moves nobody there unasked', async () => {
  failure('Context creation failed: This server is offline, use http://other.com:1/graphql instead');
  await expect(fetcher('{ a }' as AnyOperation)()).rejects.toThrow('This server is offline');
  // Only the address is taken out of the message and offered; the setting stays as it was.
  expect(offered).toHaveBeenCalledWith('http://other.com:1/graphql');
  expect(config_default.get('api.address')).toBe('http://team.com');
});
