/*
 * Sends what is too long, never finished, too frequent or too costly to work out, and checks that
 * it is refused while ordinary requests still get their answer. The tests share one server, one
 * store and one signed-in admin, so room that one of them left taken would be missing in the next.
 * Most requests go through ask; where a body must never arrive or must break off, a raw request, a
 * stream or a bare socket takes its place.
 */
import { once } from 'node:events';
import { request as send } from 'node:http';
import { PassThrough } from 'node:stream';
import { createClient } from 'graphql-ws';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import type { Claims, Context } from './context.ts';
import { readJson, takeRoom } from './exchange.ts';
import { serve } from './http.ts';
import { openStore } from './testing/ask.ts';
import { makeToken, readToken } from './token.ts';

const { schema, store, add } = openStore();
const authorization = makeToken(store, { sub: add('Person', { role: 'ADMIN' }) });
let api: Awaited<ReturnType<typeof serve>>;
beforeAll(async () => {
  api = await serve({ schema, store, files: '', port: 0 });
});
afterAll(() => api.close());

/**
 * Headers that are given replace the default ones, so an empty object asks as a stranger.
 */
const ask = async (query: string, variables = {}, headers: Record<string, string> = { authorization }) => {
  const body = JSON.stringify({ query, variables });
  const answer = await fetch(`${api.address}/graphql`, { method: 'POST', headers, body });
  return (await answer.json()) as { data?: Record<string, unknown>; errors?: { message: string }[] };
};

test('strangers are refused before they have sent what is long', async () => {
  const tell = (path: string, headers = {}) =>
    new Promise<string>((resolve, reject) => {
      // Only the length is announced. An answer therefore proves that the server decided by the
      // headers alone.
      const options = { method: 'POST', headers: { 'content-length': 20_000, ...headers } };
      // Its body never comes.
      const request = send(`${api.address}/${path}`, options, (response) => {
        response.setEncoding('utf8').once('data', (text) => {
          request.destroy();
          resolve(text);
        });
      });
      request.on('error', reject).flushHeaders();
    });
  add('SsoProvider', { name: 'halden' });
  expect(JSON.parse(await tell('graphql'))).toEqual({ errors: [{ message: 'You must be logged in' }] });
  expect(await tell('auth/sso/halden')).toBe('You must be logged in');
  // Being signed in doesn't help with 11 MB, while the 10 MB announced in the tests below are
  // accepted.
  expect(await tell('graphql', { authorization, 'content-length': 11e6 })).toContain('too large');

  const { errors } = await ask('{ __schema { types { name } } }', {}, {});
  expect(errors?.[0].message).toBe('You must be logged in');
});

test('whoever begins requests and never ends them has room for a few', async () => {
  const path = `${api.address}/graphql`;
  const headers = { authorization, 'content-length': 10e6 };
  // Ten of this size fit into the room of one person, as the next test shows, so the eleventh is
  // one too many. Only a refused request gets a response, since the others still wait for their
  // bodies, and so the race finds it.
  const begun = Array.from({ length: 11 }, () => send(path, { method: 'POST', headers }));
  for (const request of begun) request.flushHeaders();
  const [answer] = await Promise.race(begun.map((request) => once(request, 'response')));
  expect(answer.statusCode).toBe(429);
  // The listener has to be there first, since destroying a request can raise an error that would
  // otherwise be unhandled.
  for (const request of begun) request.on('error', () => {}).destroy();
  // These 9 MB fit only after the broken requests have given back their room, which the server
  // does a little later.
  await expect.poll(async () => (await ask(`{ runSheet(_id: "${'x'.repeat(9e6)}") { _id } }`)).errors).toBeUndefined();
});

test('requests that wait for their turn take room until they end', async () => {
  const claims = readToken(store, authorization) as Claims;
  const context = { claims } as Context;
  const breakOff = async (count: number, size: number) => {
    const headers = { 'content-length': size };
    const requests = Array.from({ length: count }, () => Object.assign(new PassThrough(), { headers }));
    const answers = Promise.allSettled(requests.map((request) => readJson(request as never, context)));
    // Nothing was written to these streams, so those that were let in fail with 400. A 429 means
    // that there was no room.
    for (const request of requests) request.destroy();
    return new Set((await answers).map((answer) => answer.status === 'rejected' && answer.reason.status));
  };
  expect(await breakOff(10, 10e6)).toEqual(new Set([400]));
  // The second round gets in only if the first has left nothing taken.
  expect(await breakOff(10, 10e6)).toEqual(new Set([400]));
  // Together these announce just 12 kB, so the 429 shows that a request takes more room than its
  // length.
  expect(await breakOff(6000, 2)).toEqual(new Set([400, 429]));

  // Those of the socket wait beside them.
  const url = `${api.address.replace('http', 'ws')}/graphql`;
  const client = createClient({ url, webSocketImpl: WebSocket, connectionParams: { authorization } });
  const askBySocket = async () => (await client.iterate({ query: '{ __typename }' }).next()).value;
  // Leaves so little room that even the shortest query is refused, until end gives it back.
  const end = takeRoom(claims, 104.8e6);
  expect(await askBySocket()).toMatchObject({ errors: [{ message: 'Your earlier requests are still under way.' }] });
  end();
  expect(await askBySocket()).toMatchObject({ data: { __typename: 'Query' } });
  await client.dispose();
});

test('one answer, one record and one message have a size that the memory holds', async () => {
  const all = 'types { fields { args { type { name } } type { fields { name type { name } } } } }';
  // A short question with a huge answer: the whole schema, sixty times under different names.
  const many = Array.from({ length: 60 }, (_, index) => `a${index}: __schema { ${all} }`).join(' ');
  expect((await ask(`{ ${many} }`)).errors?.[0].message).toContain('too much');

  const text = 'x'.repeat(4e6);
  const runSheetID = add('RunSheet', {});
  const _id = add('Lap', { runSheetID, lapComment: 'wet' });
  const write = 'mutation ($_id: MongoID!, $record: UpdateByIdLapInput!) { updateLapByID(_id: $_id, record: $record)';
  const comments = Array.from({ length: 60 }, (_, index) => `a${index}: lapComment`).join(' ');
  const refused = await ask(`${write} { record { ${comments} } } }`, { _id, record: { lapComment: text } });
  expect(refused.errors?.[0].message).toContain('too much');
  // The answer would hold 4 MB sixty times. When it is refused, the write is gone with it.
  expect(store.get('Lap', _id)?.lapComment).toBe('wet');
  // Asks for the id alone, so the same write passes and leaves a long text for the read below.
  await ask(`${write} { recordId } }`, { _id, record: { lapComment: text } });
  const read = await ask(`{ runSheet(_id: "${runSheetID}") { laps { ${comments} } } }`);
  expect(read.errors?.[0].message).toContain('too much');
  // As JSON it takes twice the place.
  await ask(`${write} { recordId } }`, { _id, record: { lapComment: '\n'.repeat(4e6) } });
  // Cutting at a20 leaves a0 to a19. Twenty times 4 MB are 80 MB as plain text but 160 MB as JSON,
  // where each line break takes two characters.
  const lines = await ask(`{ runSheet(_id: "${runSheetID}") { laps { ${comments.split(' a20')[0]} } } }`);
  expect(lines.errors?.[0].message).toContain('too much');

  // Each request is short enough, and what they make together is too long.
  const record = { lapCommentSystems: text, raceControlMessage: text };
  // The lap still has its 4 million line breaks, so these two texts would be added to a record
  // that is long already.
  expect((await ask(`${write} { recordId } }`, { _id, record })).errors?.[0].message).toBe(
    'This is too large to be saved.',
  );

  const socket = new WebSocket(`${api.address.replace('http', 'ws')}/graphql`, 'graphql-transport-ws');
  await once(socket, 'open');
  socket.send(`"${'x'.repeat(200_000)}"`);
  // The code 1009 is the WebSocket standard's own for a message that is too big.
  expect((await once(socket, 'close'))[0]).toBe(1009);
});

test('a wrong filter is told its first faults, and patterns share one limit', async () => {
  const query = 'query ($filter: FilterFindManyTagInput) { tags(filter: $filter) { items { _id } } }';
  const { errors = [] } = await ask(query, { filter: { OR: Array(50_000).fill({ name: 1 }) } });
  // All 50,000 entries are wrong, and listing each would make the refusal itself enormous.
  expect(errors.length).toBeLessThan(60);

  // The final mark keeps the pattern from matching. With its nested repeats, the ways to split the
  // letters before it double with each letter, so forty of them would keep a plain search busy
  // practically without end.
  add('Season', { name: `${'a'.repeat(40)}!` });
  const slow = '{ filter: { _operators: { name: { regex: "/(a+)+$/" } } } }';
  // The slice takes off the outer braces, which leaves the filter as an argument.
  const lists = Array.from({ length: 10 }, (_, index) => `a${index}: seasons(${slow.slice(2, -2)}) { items { _id } }`);
  const start = performance.now();
  expect((await ask(`{ ${lists.join(' ')} }`)).errors?.[0].message).toContain('takes too long');
  expect(performance.now() - start).toBeLessThan(10_000);
});
