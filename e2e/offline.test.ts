/*
 * Runs a browser against a server of its own and checks that downloaded sessions can be used
 * without that server. The first test reads the run sheets online, downloads the same session on
 * another page, stops the server and expects the same contents again. The second steers one
 * GraphQL query by hand, so that a download meets a refusal, a lost connection and success, and
 * then logs out. Both share the world from beforeAll, so the first has to start the server again
 * before the second can sign in.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

const PATH = '/system/server-data/offline-status/';
const DONE = 'Download for Offline-Mode successful!';
/** A download has a hundred requests and more. */
const PATIENCE = { timeout: 150_000 };

let world: World;
beforeAll(async () => {
  world = await openWorld();
  const context = { ...world.server, claims: null, address: '' };
  const { store } = world.server;
  // contents() reads what stands in the DOM, so the blocks of all styles are stored as open before
  // a page loads them.
  const open = (block: object) => ({ ...block, defaultOpenState: true });
  store.transaction(() => {
    for (const { _id, blocks } of store.all('RunSheetStyle'))
      update(context, 'RunSheetStyle', _id, { blocks: blocks.map(open) });
  });
});
afterAll(() => world?.close());

async function choose(page: Page, label: string, option: string) {
  await page.getByLabel(label, { exact: true }).click();
  await page.getByRole('option', { name: option }).click();
}

async function openFirstPractice(page: Page) {
  await choose(page, 'Race series', 'Continental GT Challenge');
  await choose(page, 'Session', 'FP1');
  await page.getByRole('heading', { name: 'Run 1' }).waitFor();
  // Whoever searches the page means all of it, and has it drawn.
  await page.keyboard.press('Control+f');
}

/** What one reads in the run sheets, the values of all fields among it. */
const contents = (page: Page) =>
  page.evaluate(() => {
    // Walks the tree in document order and gives a list of strings. Form fields come before the
    // general case, because their current value is a property and no text node: an input labelled
    // Info that holds wet gives "Info: wet". A select gives its chosen option and then the texts
    // of all its options, so a choice that is absent offline counts as a difference, too.
    const textOf = (node: Node): string[] => {
      if (node instanceof Text) return node.data.trim() ? [node.data.trim()] : [];
      if (!(node instanceof HTMLElement)) return [];
      const label = node.getAttribute('aria-label') ?? '';
      if (node instanceof HTMLSelectElement)
        return [`${label}: ${node.selectedOptions[0]?.text}`, ...[...node.options].map(({ text }) => text)];
      if (node instanceof HTMLInputElement || node instanceof HTMLTextAreaElement) return [`${label}: ${node.value}`];
      return [...node.childNodes].flatMap(textOf);
    };
    return [...document.querySelectorAll('article')].flatMap(textOf);
  });

/** The same once nothing is on its way any more. */
async function settledContents(page: Page) {
  // Starts empty, which no reading is, so at least two readings 2000 ms apart are needed.
  let last = '';
  // On a busy machine a run may stand there for seconds before its blocks come.
  const coming = page.locator('article[data-run]:not(:has(section)), article [data-loading]');
  const isSettled = async () => {
    const before = last;
    last = JSON.stringify(await contents(page));
    // Two equal readings aren't enough, since a page that waits for the server stands still as
    // well. So no placeholder text may be left, nor a run without a section, nor anything marked
    // as loading.
    return last === before && !/Loading|Fetching/.test(last) && !(await coming.count());
  };
  await expect.poll(isSettled, { interval: 2000, timeout: 60_000 }).toBe(true);
  return JSON.parse(last) as string[];
}

async function download(page: Page, session: string) {
  await page.getByLabel('Sessions: search').fill(session);
  await page.getByRole('treeitem', { name: session }).first().click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Download now' }).click();
}

test('a downloaded session shows without the server what it shows with it, and takes values', {
  timeout: 300_000,
}, async () => {
  const online = await world.open();
  await world.signIn(online, 'marta', '/protocol/runsheets');
  await openFirstPractice(online);
  const shown = await settledContents(online);
  // Two nearly empty pages would be equal as well, so the comparison further down needs a reading
  // of some size.
  expect(shown.length).toBeGreaterThan(1000);

  // A machine that has never seen this session.
  const page = await world.open();
  await world.signIn(page, 'marta', PATH);
  await download(page, 'Free Practice 1');
  await page.getByText(DONE).waitFor(PATIENCE);
  // The page goes but its context stays, and with it what the browser has stored. The page opened
  // below starts from that.
  await page.close();
  const startServer = await world.stopServer();

  const again = await page.context().newPage();
  await again.goto(`${world.url}#/protocol/runsheets`);
  await openFirstPractice(again);
  await expect.poll(() => contents(again)).toEqual(shown);
  const info = again.getByLabel('Info', { exact: true }).first();
  await info.fill('Typed in the truck');
  await again.keyboard.press('Tab');
  await again.getByRole('link', { name: 'Home' }).click();
  // A reload drops what the page held in memory, so the value read below has to come from the
  // browser's storage while the server is still stopped.
  await again.reload();
  await again.evaluate(() => location.assign('#/protocol/runsheets'));
  await expect.poll(() => info.inputValue()).toBe('Typed in the truck');
  await startServer();
  await expect.poll(() => world.server.store.where('RunSheet', 'info', 'Typed in the truck').length).toBe(1);
});

test('a download goes on without its page, names what is missing, and reads that when asked again', {
  timeout: 300_000,
}, async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', PATH);
  // The executor of a Promise runs at once, so release is already the real resolve function when
  // the test calls it.
  let release = () => {};
  const isHeld = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Read after the wait and anew for each request, so setting it before a click decides how the
  // next attempt ends: refused answers with a GraphQL error, lost breaks the connection, there
  // lets the server answer.
  let jobs: 'refused' | 'lost' | 'there' = 'refused';
  await page.route('**/graphql', async (route) => {
    if (!route.request().postData()?.includes('query GetJobsForRunSheet(')) return route.continue();
    await isHeld;
    if (jobs === 'refused') return route.fulfill({ json: { errors: [{ message: 'Not for you' }] } });
    return jobs === 'lost' ? route.abort() : route.continue();
  });
  await page.getByText('Nothing. Start by selecting sessions below.').waitFor();
  await download(page, 'Free Practice 1');
  await page.getByText('Download in progress').waitFor();
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByText('Current Active Sessions').waitFor();
  // A new hash changes the view and keeps the document, so the route above and the running scripts
  // stay in place.
  await page.evaluate((path) => location.assign(`#${path}`), PATH);
  await page.getByText('Download in progress').waitFor();
  expect(await page.getByRole('button', { name: 'Download now' }).count()).toBe(0);

  release();
  await page
    .getByText(/run 1, jobs: Not for you/)
    .first()
    .waitFor(PATIENCE);
  await page.getByText(/^Without: .*jobs/).waitFor();
  jobs = 'lost';
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('The download has stopped. Unable to connect to the database.').waitFor();
  jobs = 'there';
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByText(DONE).waitFor(PATIENCE);
  await page.getByText('Still valid for 7 days').waitFor();
  expect(await page.getByText('Without').count()).toBe(0);

  // What this machine had of the server goes with the person. Without a connection nobody gets it back, so it asks.
  async function logOut(answer: string) {
    await page.getByRole('link', { name: 'marta' }).click();
    const button = page.getByRole('button', { name: 'Logout' });
    await button.waitFor();
    // The connection is cut once the button is there and comes back before the question is
    // answered, because signing in again needs the server.
    await page.context().setOffline(true);
    await button.click();
    const question = page.getByRole('dialog').filter({ hasText: 'downloaded sessions are deleted' });
    await question.waitFor();
    await page.context().setOffline(false);
    await question.getByRole('button', { name: answer }).click();
  }
  await logOut('Cancel');
  await page.evaluate((path) => location.assign(`#${path}`), PATH);
  await page.getByText('Still valid for 7 days').waitFor();
  // Cancel has left the download as it was. After Logout even the same person finds nothing when
  // signing in again.
  await logOut('Logout');
  await page.getByLabel('Password').waitFor();
  await world.signIn(page, 'marta', PATH);
  await page.getByText('Nothing. Start by selecting sessions below.').waitFor();
});
