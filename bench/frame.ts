/*
 * Measures what a user waits for around the frame of the application: the size of the login page's
 * script, the time to its first input, and a change travelling from one window to another. For the
 * first input, a small file server hands out the built page as well as an almost empty one bundled
 * in memory, so the two differ in content and not in delivery. The other figures use the server of
 * the world, where two people keep the same run sheet open.
 */
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { build } from 'vite';
import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';

const world = await openWorld();
const built = join(process.env.DIST ?? 'dist', 'page');

/** Both pages come from the same server, which does nothing but hand out files. */
const output = await build({
  logLevel: 'warn',
  build: { write: false, rolldownOptions: { input: 'bench/page/empty.tsx', output: { codeSplitting: false } } },
});
/**
 * The build may give one result or a list of them, so both are flattened. Without code splitting
 * the script is a single piece, taken here as the first output.
 */
const [empty] = [output].flat().flatMap((part) => ('output' in part ? part.output : []));
const kinds: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css', '.html': 'text/html' };
const files = createServer(({ url = '/' }, response) => {
  // The query is cut off before a file is looked up: /a.js?v=1 becomes /a.js.
  const path = url === '/' ? '/index.html' : url.replace(/\?.*/, '');
  response.setHeader('content-type', kinds[extname(path)] ?? 'application/octet-stream');
  if (path === '/empty.html')
    return response.end(
      '<!doctype html><link rel="icon" href="data:,"><body><script type="module" src="/empty.js"></script>',
    );
  if (path === '/empty.js') return response.end('code' in empty ? empty.code : '');
  response.end(readFileSync(join(built, path)));
});
// Port 0 lets the system choose a free one, which is known only once the server listens.
await new Promise<void>((resolve) => files.listen(0, '127.0.0.1', resolve));
const address = `http://127.0.0.1:${(files.address() as AddressInfo).port}`;

/** Milliseconds from the address to a page that can be typed into, in a browser that has seen nothing yet. */
const firstScreen = (path: string) => async () => {
  // A new context has an empty cache, so every value includes loading all files.
  const context = await world.browser.newContext();
  const page = await context.newPage();
  await page.goto(address + path);
  const duration = await page.evaluate(async () => {
    // Ends with the first input element, so the empty page has to show one too.
    while (!document.querySelector('input')) await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    // The page's clock starts with its navigation, so the reading is already the whole duration.
    return performance.now();
  });
  await context.close();
  return duration;
};

/** Compressed, as a server sends it. */
async function loginScript() {
  const page = await world.open();
  await page.getByLabel('Username').waitFor();
  const names = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  await page.context().close();
  // Names come from what the browser really loaded until the username field showed. Their paths
  // lead to the same files on disk, which are compressed one by one, as separate responses would
  // be.
  const scripts = names
    .filter((name) => name.endsWith('.js'))
    .map((name) => readFileSync(join(built, new URL(name).pathname)));
  return scripts.reduce((sum, script) => sum + gzipSync(script).length, 0) / 1000;
}

const [run] = world.server.store.where('RunSheet', 'info', 'Quali preparation');
const field = '[data-testid="runsheetfield-info"]';
async function openRun(person: 'tom' | 'marta'): Promise<Page> {
  const page = await world.open();
  await world.signIn(page, person, `/protocol/runsheets/${run._id}`);
  await page.locator(field).waitFor();
  return page;
}
const [mine, theirs] = [await openRun('tom'), await openRun('marta')];
let changes = 0;

/** From leaving a changed field until the window of somebody else shows its value. */
async function change() {
  const text = `Change ${++changes}`;
  // Not awaited here: the other window must be watching before the field is changed.
  const shown = theirs.evaluate(
    async ([selector, text]) => {
      while (document.querySelector<HTMLInputElement>(selector)?.value !== text)
        await new Promise((resolve) => setTimeout(resolve));
      return performance.timeOrigin + performance.now();
    },
    [field, text],
  );
  await mine.locator(field).fill(text);
  const left = await mine.evaluate((selector) => {
    // Read in the page just before the blur, so that the way from this process to the browser
    // isn't counted.
    const now = performance.timeOrigin + performance.now();
    document.querySelector<HTMLInputElement>(selector)?.blur();
    return now;
  }, field);
  // The two times come from different pages, whose clocks may disagree slightly; a result below
  // zero becomes 0.
  return Math.max(0, (await shown) - left);
}

export const figures: Figure[] = [
  { name: 'Script of the login page, compressed', unit: 'kB', limit: 250, measure: loginScript, times: 1 },
  {
    name: 'The login page in a new browser',
    unit: 'ms',
    limit: 1000,
    measure: firstScreen('/'),
    bare: firstScreen('/empty.html'),
    times: 11,
  },
  { name: 'A change in one window shown in another', unit: 'ms', limit: 100, measure: change, times: 30 },
];

export async function end() {
  files.close();
  await world.close();
}
