/*
 * Tests that a mutation sent twice with the same write id is carried out once, through a real
 * server and a store in a temporary folder. Each test starts with an empty folder, two admins and
 * their tokens. The server can be stopped and started within a test while the folder stays, which
 * shows what is remembered on disk and not just in memory. Counting the tags tells how often the
 * mutation was really done.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serve } from './http.ts';
import { setPassword } from './passwords.ts';
import { openServer } from './server.ts';
import { makeToken } from './token.ts';
import { create } from './write.ts';

let folder: string;
let server: ReturnType<typeof openServer> & Awaited<ReturnType<typeof serve>>;
let tokens: string[];

async function start() {
  const opened = openServer('src/api', folder);
  server = { ...opened, ...(await serve({ ...opened, port: 0 })) };
}
/**
 * Requests end before the store is closed. The folder is left alone, so that start finds the same
 * records again.
 */
async function stop() {
  await server.close();
  server.store.close();
}

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'server-'));
  await start();
  const { store } = server;
  tokens = ['ann', 'ben'].map((username) => {
    const person = { name: username, username, role: 'ADMIN' };
    const { _id: sub } = store.transaction(() => create({ ...server, claims: null }, 'Person', person));
    store.transaction(() => setPassword(store, sub, 'secret'));
    return makeToken(store, { sub });
  });
});
afterEach(async () => {
  // Comes first, as one test moves the clock and a failed expectation would leave it so for the
  // next test.
  vi.useRealTimers();
  await stop();
  rmSync(folder, { recursive: true });
});

/**
 * Sends as ann unless given a list with another token. Without a write id the request has no
 * extensions at all.
 */
async function send(query: string, writeID?: string, [token] = tokens) {
  const response = await fetch(`${server.address}/graphql`, {
    method: 'POST',
    headers: { authorization: token },
    body: JSON.stringify({ query, ...(writeID && { extensions: { writeID } }) }),
  });
  return response.json();
}

const add = 'mutation { addTag(record: { label: "Rain", tagType: ISSUE }) { recordId } }';
const tags = () => server.store.all('Tag').length;

test('a write with a known id is done once, also after a restart, and answered as the first time', async () => {
  // Both are sent at once, so the second may arrive while the first is still being carried out,
  // with no stored answer yet.
  const [first, second] = await Promise.all([send(add, 'write-01'), send(add, 'write-01')]);
  expect(first).toEqual({ data: { addTag: { recordId: expect.any(String) } }, extensions: { takesWriteIDs: true } });
  expect(second).toEqual(first);
  await stop();
  await start();
  expect(await send(add, 'write-01')).toEqual(first);
  expect(tags()).toBe(1);
});

test('whoever means another write gets it', async () => {
  await send(add, 'write-01');
  await send(add, 'write-02');
  await send(add, 'write-01', [tokens[1]]);
  await send(add);
  await send(add);
  // Five writes, five tags: two ids from ann, the first id again from ben, and two without an id.
  // An id counts for one person only, and equal texts without an id are separate writes.
  expect(tags()).toBe(5);

  // Only Date is replaced, since the requests still need working timers. After 25 hours the next
  // write leaves its own record alone, and the three older ones are gone.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 25 * 3_600_000 });
  await send(add, 'write-03');
  expect(server.store.all('KnownWrite')).toHaveLength(1);
});

test('what was refused is tried anew', async () => {
  const update = 'mutation { updateTag(_id: "rain", record: { label: "Ice" }) { recordId } }';
  // The tag doesn't exist yet, so the update fails. The same id has to work once it does, which
  // means that the failure was not kept as the answer.
  expect((await send(update, 'write-01')).errors).toHaveLength(1);
  server.store.transaction(() => server.store.put('Tag', { _id: 'rain' }));
  expect((await send(update, 'write-01')).errors).toBeUndefined();
});

test('no token is stored', async () => {
  // The login hides behind a fragment and another name, so looking for "login" at the top of the
  // text or in the answer would not find it. Each call has to give a new token.
  const login = 'mutation { ...A } fragment A on Mutation { in: login(username: "ann", password: "secret") { token } }';
  const [first, second] = [await send(login, 'write-01'), await send(login, 'write-01')];
  expect(second.data.in.token).not.toBe(first.data.in.token);
  expect(server.store.all('KnownWrite')).toEqual([]);
});
