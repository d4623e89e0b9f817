/*
 * Sends random requests, filters, socket messages and raw bytes to a real server and checks that
 * it neither breaks nor stops answering. The server is opened once on a temporary folder, gets the
 * demo persons, and is shared by all tests here, so damage done by one case would show in later
 * ones. Errors written to the console are collected by a spy, and the HTTP tests expect it to stay
 * empty. The socket tests instead send a plain request after each case, to see that the server is
 * still there.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Chance, hostile, tryCases } from '../tools/random.ts';
import { addDemoPersons } from './demo/demo.ts';
import { serve } from './http.ts';
import { openServer } from './server.ts';
import { makeToken } from './token.ts';

const folder = mkdtempSync(join(tmpdir(), 'velmora-fuzz-'));
const server = openServer('src/api', folder);
const { store } = server;
// Has to come before the next line, which looks up the admin among these persons to sign a real
// token. With it, requests get past the login and reach the code behind it.
addDemoPersons(server);
const [admin] = store.where('Person', 'username', 'admin');
const authorization = makeToken(store, { sub: admin._id, role: admin.role });

let api: Awaited<ReturnType<typeof serve>>;
/**
 * Keeps the log silent and remembers each call, so that a test can tell an unexpected error from
 * an ordinary refusal.
 */
const failures = vi.spyOn(console, 'error').mockImplementation(() => {});
beforeAll(async () => {
  // Port 0 lets the system choose a free one; the tests read the real one from api.address.
  api = await serve({ ...server, port: 0 });
});
afterEach(() => {
  // Forgets the calls but keeps the spy in place. Otherwise one failure would make the following
  // tests fail too.
  failures.mockClear();
});
// The order matters: first no more requests, then the store is closed, and only then its folder is
// removed.
afterAll(async () => {
  await api.close();
  store.close();
  rmSync(folder, { recursive: true, force: true });
});

/**
 * A body without a query is answered with 400, which proves that the server still listens and
 * handles requests.
 */
const expectAnswer = async (what: string) => {
  const { status } = await fetch(`${api.address}/graphql`, { method: 'POST', body: '{}' });
  expect(status, what).toBe(400);
};

const starts = [
  'graphql',
  'upload/file',
  'upload/file/download',
  'upload/file/set-target-id',
  'api/vlm',
  'api/vlm/health',
];
const paths = [...starts, 'auth/sso', 'auth/sso/providers', 'reports/premade', 'weather', 'weather/forecast', ''];
/** Half a character has no place in an address. */
const addressable = hostile.filter((one) => one !== '\ud800');
const boundary = 'multipart/form-data; boundary=x';
/**
 * Has no closing boundary. Whether one follows is left to chance in bodyOf, so many uploads end in
 * the middle.
 */
const part = '--x\r\nContent-Disposition: form-data; name="file"; filename="a.txt"\r\n\r\nabc\r\n';

/**
 * The list holds functions and the picked one is called at the end, so only one body is made for
 * each request.
 */
function bodyOf({ pick, json, text }: Chance): string {
  return pick([
    () => JSON.stringify(json()),
    () =>
      JSON.stringify({
        query: text(['{', '}', 'query', ' me', '...', '(', '$', '"', 'a:', '__typename'], 9),
        variables: json(),
      }),
    () => text([part, '--x--\r\n', '--x\r\n', '\r\n', ...hostile], 4),
    () => text(hostile, 5),
  ])();
}

test('no request makes the server fail', { timeout: 60_000 }, () =>
  tryCases(1500, async (chance) => {
    const { pick, list, random } = chance;
    // Only the hostile texts are encoded. A bare "%" is an invalid escape that the server has to
    // cope with, while ".." is resolved by fetch and shortens the path before it is sent.
    const steps = list(3, () => pick([encodeURIComponent(pick(addressable)), '..', '%', admin._id]));
    const path = [pick(paths), ...steps].join('/');
    const method = pick(['GET', 'POST', 'PUT', 'DELETE', 'OPTIONS', 'HEAD']);
    // fetch itself throws if GET or HEAD has a body, and the request would never leave.
    const body = /GET|HEAD/.test(method) ? undefined : bodyOf(chance);
    const headers = {
      'content-type': pick(['application/json', boundary, 'multipart/form-data', 'text/plain', '']),
      ...(random() < 0.7 && { authorization: pick([authorization, 'Bearer x', 'a.b.c', authorization.slice(0, -2)]) }),
      ...(random() < 0.2 && { range: pick(['bytes=5-1', 'bytes=0-', 'bytes=99999-', 'bytes=-']) }),
      ...(random() < 0.1 && { origin: pick(['null', 'http://evil.example', 'http://localhost:1', '::']) }),
    };
    // Shown when an expectation fails, so that the request can be repeated.
    const request = `${method} /${path} ${JSON.stringify(headers)} ${body}`;
    const answer = await fetch(`${api.address}/${path}`, { method, body, headers });
    // Read to its end, since a response that breaks off after its status would otherwise go
    // unnoticed.
    await answer.text();
    expect(answer.status, request).not.toBe(500);
    // What the server writes into its log, it did not expect.
    expect(failures.mock.calls, request).toEqual([]);
  }),
);

test('any filter is answered or refused', { timeout: 60_000 }, () =>
  tryCases(1500, async ({ json, pick }) => {
    const query = 'query ($filter: FilterFindManyPersonInput) { people(filter: $filter) { items { _id } } }';
    const operators = pick(['regex', 'in', 'nin', 'gt', 'exists']);
    // From no shape at all to nearly right: random JSON, a random value for a known field, and an
    // operator with an unsuitable value. The last two get further into the code that applies
    // filters.
    const condition = pick([
      json(),
      { name: json() },
      { _operators: { name: { [operators]: pick([json(), pick(hostile)]) } } },
    ]);
    const variables = { filter: pick([condition, { AND: condition }, { OR: [condition, condition] }]) };
    const body = JSON.stringify({ query, variables });
    const headers = { authorization, 'content-type': 'application/json' };
    const answer = await fetch(`${api.address}/graphql`, { method: 'POST', body, headers });
    const { data, errors } = (await answer.json()) as { data?: object; errors?: { message: string }[] };
    expect(data || errors, body).toBeTruthy();
    // A refusal names the value; what went wrong while the records were read does not help anybody.
    const inner = errors?.filter(({ message }) => !message.startsWith('Variable')).map(({ message }) => message);
    // Without errors, inner is undefined and becomes the text "undefined", which doesn't match.
    // The pattern looks for the typical words of JavaScript's own errors, which would mean that a
    // bad value got as far as the reading.
    expect(`${inner}`, body).not.toMatch(/is not a|Cannot|Invalid/);
    expect(failures.mock.calls, body).toEqual([]);
  }),
);

test('no message on the socket makes the server fail', { timeout: 60_000 }, () =>
  tryCases(150, async ({ list, json, pick, text }) => {
    const socket = new WebSocket(`${api.address.replace('http', 'ws')}/graphql`, 'graphql-transport-ws');
    // Node throws an "error" event that nobody listens to, which would end the test run instead of
    // the connection.
    socket.on('error', () => {});
    await once(socket, 'open');
    const types = ['connection_init', 'subscribe', 'complete', 'ping', 'pong', 'next', 'hello'];
    const payloads = () =>
      pick([
        json(),
        { authorization },
        { query: 'subscription { eventUpdated(eventID: "a") { _id } }', variables: json() },
      ]);
    const messages = list(6, () =>
      pick([
        JSON.stringify({ type: pick(types), id: pick(['1', '2', json()]), payload: payloads() }),
        text(hostile, 3),
      ]),
    );
    // The protocol expects this message first. With the real token the later messages can reach
    // the subscriptions; with a random payload the refusal is tried.
    socket.send(JSON.stringify({ type: 'connection_init', payload: pick([{ authorization }, json()]) }));
    for (const message of messages) if (socket.readyState === WebSocket.OPEN) socket.send(message);
    // terminate drops the connection without a goodbye, close goes through the closing handshake.
    // The server has to clean up after both.
    if (pick([true, false])) socket.terminate();
    else socket.close();
    await once(socket, 'close');
    await expectAnswer(messages.join('\n'));
  }),
);

test('bytes that are no protocol at all end their own connection only', () =>
  tryCases(100, async ({ text }) => {
    // A plain TCP connection, because fetch and WebSocket would refuse to send such headers or put
    // them right.
    const socket = connect(Number(new URL(api.address).port), '127.0.0.1');
    socket.on('error', () => {});
    const pieces = [
      'GET /graphql HTTP/1.1\r\n',
      'Host: a\r\n',
      'Upgrade: websocket\r\nConnection: Upgrade\r\n',
      '\r\n',
      '\x81\xff\x00',
    ];
    socket.end(
      text([...pieces, 'Content-Length: -1\r\n', 'Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n', ...hostile], 8),
    );
    // Throws away what the server sends. Unread data would hold the socket open, and "close" would
    // not come.
    socket.resume();
    await once(socket, 'close');
    await expectAnswer('bytes');
  }));
