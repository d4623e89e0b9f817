// What a journey through the program in a real browser needs. One world serves all tests of a file:
//
//   let world: World;
//   beforeAll(async () => { world = await openWorld(); });
//   afterAll(() => world.close());
//
//   test('an engineer notes the fuel', async () => {
//     const page = await world.open();                          // a browser of its own: nobody is signed in
//     await world.signIn(page, 'tom', '/protocol/runsheets');   // persons: server/demo/persons.ts
//     await page.getByLabel('Fuel').fill('60');
//     expect(world.server.store.all('RunSheet')...);            // what really reached the store
//   });
//
// A second window of the same person, with the same settings: page.context().newPage(), then goto(world.url).
// Build the page first, since the world shows the built one:
//   DIST=dist/mine node_modules/.bin/vite build --bypass-lock --logLevel warn
//   DIST=dist/mine node_modules/.bin/vitest run --project journeys e2e/mine.test.ts
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { preview } from 'vite';
import { addDemoData, addDemoPersons } from '../server/demo/demo.ts';
import { type DemoPerson, demoPassword } from '../server/demo/persons.ts';
import { serve } from '../server/http.ts';
import { openServer } from '../server/server.ts';
import { freePorts } from './freePorts.ts';

export type World = Awaited<ReturnType<typeof openWorld>>;

/** Waits for a page of the program, whatever its address says of a selection by then. */
export const isAt = (page: Page, path: string) => page.waitForURL(({ hash }) => hash.split('?')[0] === `#${path}`);

interface Options {
  /** "empty" knows the demo persons and nothing else. */
  data?: 'demo' | 'empty';
}

export async function openWorld({ data = 'demo' }: Options = {}) {
  const built = join(process.env.DIST ?? 'dist', 'page');
  if (!existsSync(join(built, 'index.html'))) throw new Error(`There is no page in ${built}: build it first.`);

  const folder = mkdtempSync(join(tmpdir(), 'velmora-'));
  let server = openServer('src/api', folder);
  if (data === 'demo') addDemoData(server);
  else addDemoPersons(server);
  const [firstApi, site, browser] = await Promise.all([
    serve({ ...server, port: await freePorts() }),
    preview({ preview: { host: '127.0.0.1', port: 0 }, logLevel: 'error' }),
    chromium.launch({
      executablePath: process.env.VELMORA_BROWSER ?? '/usr/bin/chromium',
      // They take room, as on most of our users' machines.
      ignoreDefaultArgs: ['--hide-scrollbars'],
    }),
  ]);
  let api = firstApi;
  const url = site.resolvedUrls?.local[0] ?? '';

  /** A new browser window at the login page, with settings, cookies and storage of its own. */
  async function open(options: BrowserContextOptions = {}): Promise<Page> {
    const context = await browser.newContext({ viewport: { width: 1280, height: 800 }, ...options });
    // Before any script of the page, and only while the setting is missing: a test may change it.
    await context.addInitScript((address) => {
      if (!localStorage.getItem('api.address')) localStorage.setItem('api.address', JSON.stringify(address));
    }, api.address);
    // Of what is missing; on a machine that is busy with other things even a click may take seconds.
    context.setDefaultTimeout(60_000);
    const page = await context.newPage();
    await page.goto(url);
    return page;
  }

  /** Signs in without the form, which has a journey of its own, and opens a path of the page ("/home"). */
  async function signIn(page: Page, username: DemoPerson, path = '/home') {
    const query =
      'mutation ($username: String!, $password: String!) { login(username: $username, password: $password) { token } }';
    const response = await fetch(`${api.address}/graphql`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ query, variables: { username, password: demoPassword } }),
    });
    const { data } = await response.json();
    const [person] = server.store.where('Person', 'username', username);
    const settings = {
      'security.username': username,
      'security.jwt': data.login.token,
      'security.editableContestantIDs': person.editableContestantIDs ?? [],
      'security.visibleContestantIDs': person.visibleContestantIDs ?? [],
    };
    await page.evaluate((entries) => {
      for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value));
    }, Object.entries(settings));
    // By way of an empty page: the one that is open would still lead a signed-out person to the login page.
    await page.goto('about:blank');
    await page.goto(`${url}#${path}`);
  }

  /** Cuts every connection. What it gives has the server answer again at the same address. */
  async function stopServer() {
    await api.close();
    return async () => {
      api = await serve({ ...server, port: Number(new URL(api.address).port) });
    };
  }

  /**
   * Cuts every connection, and answers again after some milliseconds. With `rereads` it has nothing left but what is in
   * its files, as a new process: `world.server` is another one from then on.
   */
  async function restartServer(pause = 1000, rereads = false) {
    const start = await stopServer();
    if (rereads) {
      server.store.close();
      server = openServer('src/api', folder);
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
    await start();
  }

  async function close() {
    await browser.close();
    await Promise.all([site.close(), api.close()]);
    server.store.close();
    rmSync(folder, { recursive: true, force: true });
  }

  return {
    get server() {
      return server;
    },
    address: api.address,
    url,
    browser,
    open,
    signIn,
    stopServer,
    restartServer,
    close,
  };
}
