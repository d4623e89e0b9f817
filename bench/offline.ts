import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';
import { addLongDay, openRunSheets, signInFor, typeLetter } from './page/long-day.ts';

const SESSIONS = 10;
const RUNS = 60;
const LAPS = 20;
const INFO = '[data-testid="runsheetfield-info"]';

const world = await openWorld();
const { store } = world.server;
const days = Array.from({ length: SESSIONS }, () => addLongDay(world, RUNS, LAPS));
const open = async () => {
  const page = await signInFor(world, days[0], 'marta');
  await openRunSheets(page, LAPS);
  return page;
};
/** Of one machine that downloads the event, and of another that doesn't. */
const [page, bare] = [await open(), await open()];

let texts = 0;
/** Milliseconds from the key that leaves the field until the server has its value. */
async function saveInfo() {
  const text = `Value ${++texts}`;
  await page.locator(INFO).first().fill(text);
  const begin = performance.now();
  await page.keyboard.press('Tab');
  while (!store.where('RunSheet', 'info', text).length) await new Promise((resolve) => setTimeout(resolve, 1));
  return performance.now() - begin;
}

/** Works on in the run sheets while all is downloaded: the longest wait for a key or click, and for the server. */
async function downloadAndWork() {
  await page.evaluate(() => location.assign('#/system/server-data/offline-status/'));
  await page.getByLabel('Sessions: search').fill('Long day');
  await page
    .getByRole('treeitem', { name: 'Long day' })
    .nth(SESSIONS - 1)
    .waitFor();
  for (const session of await page.getByRole('treeitem', { name: 'Long day' }).all()) await session.click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Download now' }).click();
  await openRunSheets(page, LAPS);
  // Until the cards are drawn, which takes as long without a download.
  await page.waitForTimeout(2000);
  const waits = await page.evaluateHandle(() => {
    const waits: number[] = [];
    const observer = new PerformanceObserver((events) => {
      for (const { duration } of events.getEntries()) waits.push(duration);
    });
    observer.observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
    return waits;
  });
  let isOver = false;
  const end = page.getByText('Download for Offline-Mode successful!').waitFor({ timeout: 0 });
  void end.then(() => {
    isOver = true;
  });
  const saves: number[] = [];
  while (!isOver) {
    saves.push(await saveInfo());
    await page.locator(INFO).first().click();
    await page.keyboard.type('A sentence about the run', { delay: 30 });
  }
  return { key: Math.max(0, ...(await waits.jsonValue())), save: Math.max(...saves) };
}
const meanwhile = await downloadAndWork();

/** Milliseconds from the start of the program until the run sheets can be read and filled in. */
const start = (page: Page) => async () => {
  const again = await page.context().newPage();
  await again.setViewportSize({ width: 1920, height: 1080 });
  const begin = performance.now();
  await again.goto(`${world.url}#/protocol/runsheets`);
  await again.locator(INFO).first().waitFor();
  const duration = performance.now() - begin;
  await again.close();
  return duration;
};

const asBefore = (bare: number) => 1.2 * bare + 5;
export const figures: Figure[] = [
  {
    name: `The longest wait for a key while ${SESSIONS * RUNS} runs are downloaded`,
    unit: 'ms',
    limit: 100,
    measure: () => meanwhile.key,
    times: 1,
  },
  {
    name: 'The longest wait for a value to be saved meanwhile',
    unit: 'ms',
    limit: 100,
    measure: () => meanwhile.save,
    times: 1,
  },
  {
    name: 'Start with all of them on the machine, and without',
    unit: 'ms',
    limit: asBefore,
    measure: start(page),
    bare: start(bare),
  },
  {
    name: 'A letter typed with them, and without',
    unit: 'ms',
    limit: asBefore,
    measure: () => typeLetter(page, INFO),
    bare: () => typeLetter(bare, INFO),
  },
];
export const end = () => world.close();
