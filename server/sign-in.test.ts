/*
 * Checks who gets a token, how long a guesser has to wait and what a new password ends. Before
 * each test a server starts in a folder of its own, with two mechanics, ann and ben, who have the
 * same password. Requests go through ask over HTTP and through follow over a socket; where a test
 * needs to choose the caller itself, it calls run or beginTry with its own context. The helpers
 * login and change only build GraphQL text, so that one request can combine several of them.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { DocumentNode } from 'graphql';
import { createClient } from 'graphql-ws';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { prepare, run } from './execute.ts';
import { serve } from './http.ts';
import { setPassword } from './passwords.ts';
import { openServer } from './server.ts';
import { type Fields, Store } from './store.ts';
import { beginTry } from './tries.ts';

const PASSWORD = 'right password';
let folder: string;
let server: ReturnType<typeof openServer> & Awaited<ReturnType<typeof serve>>;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'sign-in-'));
  const opened = openServer('src/api', folder);
  server = { ...opened, ...(await serve({ ...opened, port: 0 })) };
  // The user name is the id as well, so the tests can look for "ann" in the claims and in the
  // store.
  server.store.transaction(() => {
    for (const username of ['ann', 'ben']) {
      server.store.put('Person', { _id: username, username, role: 'MECHANIC' });
      setPassword(server.store, username, PASSWORD);
    }
  });
});
// The store is closed before its folder goes, since some systems refuse to remove files that are
// open.
afterEach(async () => {
  await server.close();
  server.store.close();
  rmSync(folder, { recursive: true });
});

/** The data, or what the refusal says. */
async function ask(query: string, authorization = 'null', variables?: Fields): Promise<Fields | string> {
  const body = JSON.stringify({ query, variables });
  const answer = await fetch(`${server.address}/graphql`, { method: 'POST', headers: { authorization }, body });
  const { data, errors } = (await answer.json()) as Fields;
  // When there are errors, only the first message is returned, even if data came with it.
  return errors?.[0].message ?? data;
}

const login = (password: string, username = 'ann') =>
  `login(username: "${username}", password: ${JSON.stringify(password)}) { token }`;
/**
 * Gives a token or the message of the refusal, both as text, so a test has to look at the content
 * to tell them apart.
 */
const signIn = async (password = PASSWORD, username?: string) => {
  const answer = await ask(`mutation { ${login(password, username)} }`);
  return typeof answer === 'string' ? answer : (answer.login.token as string);
};
const change = (oldPassword: string, newPassword: string) =>
  `setPassword(username: "ann", oldPassword: "${oldPassword}", newPassword: "${newPassword}") { success }`;

/** A socket that follows the name of a person, and what it hears. */
function follow(authorization: string) {
  const client = createClient({
    url: `${server.address.replace('http', 'ws')}/graphql`,
    webSocketImpl: WebSocket,
    connectionParams: { authorization },
    // Without this the client would pause longer after each lost connection. Now it comes back at
    // once with the same token.
    retryWait: async () => {},
  });
  const heard: string[] = [];
  const subscribe = (query: string) =>
    client.subscribe(
      { query },
      {
        // A message can arrive within a result or as the end of the operation. Both land in the
        // same list, beside the data as JSON text.
        next: ({ data, errors }) => heard.push(errors?.[0].message ?? JSON.stringify(data)),
        error: (errors) => heard.push((errors as Error[])[0].message),
        complete() {},
      },
    );
  return { client, heard, subscribe };
}

test('one request tries one password, whatever it calls it', async () => {
  // The second try hides behind an alias, in fragments, in another mutation that checks a
  // password, or in one that resets it.
  const texts = [
    `mutation { a: ${login('x')} b: ${login(PASSWORD)} }`,
    `mutation { ...A ...B } fragment A on Mutation { a: ${login('x')} } fragment B on Mutation { ... { ${login('y')} } }`,
    `mutation { ${login('x')} ${change('x', 'new password')} }`,
    'mutation { a: resetPassword(username: "ann") { password } b: resetPassword(username: "ben") { password } }',
  ];
  const { client, heard, subscribe } = follow('null');
  for (const text of texts) {
    expect(await ask(text)).toContain('one password');
    subscribe(text);
  }
  // Waiting for the number alone comes first. The filter then leaves the messages that don't fit,
  // so a failure shows what was answered instead.
  await expect.poll(() => heard).toHaveLength(texts.length);
  expect(heard.filter((one) => !one.includes('one password'))).toEqual([]);

  // One login within a fragment is fine: what counts is the number of tries, not how they are
  // written.
  subscribe(`mutation { ...A } fragment A on Mutation { ${login(PASSWORD)} }`);
  await expect.poll(() => heard.at(-1)).toContain('token');
  await client.dispose();
});

test('whoever guesses has to wait, also with many tries at once, and nobody else', async () => {
  // All twenty start together, so a guesser gains nothing by not waiting for the first answer.
  const guesses = await Promise.all(Array.from({ length: 20 }, (_, index) => signIn(`guess ${index}`)));
  // On a busy machine the last ones come when the first have waited.
  expect(guesses.filter((one) => one.startsWith('Too many wrong passwords.')).length).toBeGreaterThan(10);
  const tokens = await Promise.all(Array.from({ length: 10 }, () => signIn(PASSWORD, 'ben')));
  // Refusals with the same text would make this set smaller than ten. The query below then proves
  // that the last one is a working token.
  expect(new Set(tokens).size).toBe(10);
  expect(await ask('{ whoami { person { username } } }', tokens[9])).toEqual({
    whoami: { person: { username: 'ben' } },
  });
});

test('other machines are offered no sign-in that works on this one only', async () => {
  server.store.transaction(() => server.store.put('SsoProvider', { _id: 'p', name: 'partner' }));
  const document = prepare(server.schema, '{ ssoProviders { name } }') as DocumentNode;
  const offered = async (isRemote: boolean) => {
    // Calls run directly, because a request from this test would come from this machine in any
    // case.
    const { data } = await run({ ...server, document, contextValue: { ...server, claims: null, isRemote } });
    return data?.ssoProviders;
  };
  expect([await offered(false), await offered(true)]).toEqual([[{ name: 'partner' }], []]);
});

test('whoever comes through a proxy on this machine isn’t of this machine', async () => {
  server.store.transaction(() => server.store.put('SsoProvider', { _id: 'p', name: 'partner' }));
  const query = '{ ssoProviders { name } }';
  const names = async (headers: Record<string, string>) => {
    const answer = await fetch(`${server.address}/graphql`, {
      method: 'POST',
      headers,
      body: JSON.stringify({ query }),
    });
    return ((await answer.json()) as { data: { ssoProviders: unknown[] } }).data.ssoProviders.length;
  };
  expect(await names({})).toBe(1);
  // One of these headers is enough to count as remote, even though the address it names is local.
  for (const name of ['Forwarded', 'X-Forwarded-For', 'X-Forwarded-Proto', 'X-Real-IP', 'Via'])
    expect(await names({ [name]: '127.0.0.1' }), name).toBe(0);

  // Who guesses from there keeps nobody waiting who sits here.
  for (let guess = 0; guess < 5; guess++) {
    const body = JSON.stringify({ query: `mutation { ${login(`guess ${guess}`)} }` });
    await fetch(`${server.address}/graphql`, { method: 'POST', headers: { Via: 'x' }, body });
  }
  expect(await signIn()).not.toMatch('Too many');
});

test('each failure makes the next wait longer, up to half a minute', () => {
  // Only this clock is faked. The test moves it by hand, while other timers go on as usual.
  vi.useFakeTimers({ toFake: ['performance'] });
  const context = { ...server, claims: null, client: '10.0.0.1' };
  // Each round notes one failure and then counts the seconds until a new try is let in. After the
  // fourth failure beginTry throws once, the clock moves by one second and the next call passes,
  // which gives 1. The bound of 100 ends the loop if the wait never does.
  const waits = Array.from({ length: 10 }, () => {
    beginTry(context, 'ann')(false);
    let seconds = 0;
    for (; seconds < 100; seconds++) {
      try {
        beginTry(context, 'ann');
        break;
      } catch {
        vi.advanceTimersByTime(1000);
      }
    }
    return seconds;
  });
  // Three failures cost nothing. From the fourth on the wait doubles, from 1 to 16 seconds, and
  // what would be 32 is cut to 30.
  expect(waits).toEqual([0, 0, 0, 1, 2, 4, 8, 16, 30, 30]);
  beginTry(context, 'ann')(false);
  expect(() => beginTry(context, 'ann')).toThrow('Try again in 30 s');
  // The same user name from another address doesn't have to wait.
  expect(() => beginTry({ ...context, client: '10.0.0.2' }, 'ann')).not.toThrow();
  vi.useRealTimers();
});

test('a new password ends all other sign-ins', async () => {
  const [own, other] = [await signIn(), await signIn()];
  const sockets = [own, other].map(follow);
  const query = 'subscription { jobUpdated(runSheetID: "r") { description } }';
  for (const { subscribe } of sockets) subscribe(query);
  const write = (description: string) =>
    server.store.transaction(() => server.store.put('Job', { _id: 'j', runSheetID: 'r', description }));
  // Writes again at each poll, since a single write could come before the subscription is live and
  // never be heard.
  const hears = ({ heard }: (typeof sockets)[0]) => {
    write('first');
    return heard.length > 0;
  };
  await expect.poll(() => sockets.every(hears)).toBe(true);

  // The third change still gives the first password as the old one, so it also proves that the two
  // refused ones changed nothing.
  expect(await ask(`mutation { ${change(PASSWORD, 'short')} }`, own)).toContain('at least 8 characters');
  expect(await ask(`mutation { ${change('wrong', 'new password')} }`, own)).toBe('The old password is wrong');
  expect(await ask(`mutation { ${change(PASSWORD, 'new password')} }`, own)).toEqual({
    setPassword: { success: true },
  });
  const who = '{ whoami { claims } }';
  expect(await ask(who, other)).toBe('You must be logged in');
  expect(await ask(who, own)).toMatchObject({ whoami: { claims: { sub: 'ann' } } });
  await expect.poll(() => sockets[1].heard.at(-1)).toBe('You must be logged in');
  write('third');
  // The socket whose token made the change goes on hearing what is written.
  await expect.poll(() => sockets[0].heard.at(-1)).toContain('third');
  expect(await signIn()).toBe('Wrong user name or password');
  expect(await ask(who, await signIn('new password'))).toMatchObject({ whoami: { claims: { sub: 'ann' } } });
  for (const { client } of sockets) await client.dispose();
});

test('what an older version stored of other services is forgotten, and gone from the file', async () => {
  const older = mkdtempSync(join(tmpdir(), 'older-'));
  const store = new Store(join(older, 'records.db'));
  // The secrets have 3000, 30 and 300 characters. Each round writes over the same two records with
  // a longer or shorter text, so remains of an earlier one could stay behind in the file.
  for (const length of [500, 5, 50]) {
    const secret = 'hidden'.repeat(length);
    store.transaction(() => {
      store.put('Person', {
        _id: 'p',
        canopyCredentials: { clientID: 'team', password: secret, clientSecret: secret },
      });
      store.put('SsoProvider', { _id: 's', name: 'partner', clientSecret: secret });
    });
  }
  store.close();
  const opened = openServer('src/api', older);
  // Read while the store is open, so that files it keeps beside the database are searched too. In
  // latin1 each byte becomes one character, which makes binary content searchable.
  const texts = readdirSync(older).map((name) => readFileSync(join(older, name), 'latin1'));
  // Finding this name shows that the search works at all. Otherwise the next line could pass
  // because nothing was readable.
  expect(texts.some((text) => text.includes('partner'))).toBe(true);
  expect(texts.some((text) => text.includes('hidden'))).toBe(false);
  expect(opened.store.get('Person', 'p')).toEqual({ _id: 'p', canopyCredentials: { clientID: 'team' } });
  opened.store.close();
  rmSync(older, { recursive: true });

  // What is sent now is treated likewise: the two secrets are dropped without an error, and the
  // rest is saved.
  const record = { canopyCredentials: { clientID: 'team', username: 'a', password: 'x', clientSecret: 'y' } };
  const update = 'mutation ($record: UpdateMeInput!) { updateMe(record: $record) { recordId } }';
  expect(await ask(update, await signIn(), { record })).toEqual({ updateMe: { recordId: 'ann' } });
  expect(server.store.get('Person', 'ann')?.canopyCredentials).toEqual({ clientID: 'team', username: 'a' });
});
