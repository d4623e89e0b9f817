/*
 * Checks that what people enter while the server or the network is away outlives reloads,
 * deletions and crashes of the page. The first test stops the server, makes two changes and
 * follows them from waiting to refused, because their run is deleted before the server returns.
 * The second lets a page crash in the middle of a comment and expects another window of the same
 * browser context to save the text. Both tests share one world, and the run that the first one
 * removes stays removed.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { keepShown } from './keepShown.ts';
import { selectionOf } from './selectionOf.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Opens the list through the badge that counts the changes, so the pattern also checks their
 * number and whether they wait or have failed.
 */
async function listed(page: Page, badge: RegExp) {
  await page.getByRole('button', { name: badge }).click();
  return page.getByRole('dialog', { name: 'Changes that are not saved' });
}

test('what was chosen without the server is named in the tab and in the list, also after a reload and a deletion', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const page = await world.open();
  await page.evaluate(
    (chosen) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(chosen)),
    selectionOf(store, run),
  );
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await page.getByRole('button', { name: 'Run sheet menu' }).click();
  await page.getByRole('menuitem', { name: 'Show Run Sheets as Tabs', exact: true }).click();
  await page.getByText('Manual').click();
  const tab = page.getByTestId(`runsheet-tab-${run.NRun}`);
  await tab.getByText('DAH').click();
  const card = page.locator(`[data-run="${run._id}"]`);
  const field = (name: string) => card.getByTestId(`runsheetfield-${name}`);
  // The sets have to be loaded before the server stops, or there would be nothing to choose from.
  await expect.poll(() => field('tyreset').locator('option').allInnerTexts()).toContain('7-M3');

  await keepShown(page);
  // Stopping returns the function that starts the server again, which is called further down.
  const start = await world.stopServer();
  await field('driverID').selectOption({ label: 'FAR' });
  await tab.getByText('FAR').waitFor();
  await field('tyreset').selectOption({ label: '7-M3' });
  const place = 'Car 7, FP2, Run 1';
  // Both changes must be listed with the new and the former value, and each with its run, hence
  // the count of two. It is called before and after the reload, while no server can answer.
  const waits = async () => {
    const dialog = await listed(page, /2 changes waiting/);
    for (const text of ['Driver: FAR', 'Instead of: DAH', 'Set: 7-M3', 'Instead of: 7-M5'])
      await dialog.getByText(text).waitFor();
    await expect.poll(() => dialog.getByText(place).count()).toBe(2);
  };
  await waits();
  await page.reload();
  await waits();
  await tab.getByText('FAR').waitFor();

  // The run goes while the server is down, so the page can't hear of it before it sends its two
  // changes.
  store.transaction(() => store.remove('RunSheet', run._id));
  await start();
  await page.getByText('Somebody has deleted this record meanwhile.').first().waitFor();
  // After another reload the refused changes must still be there to read, now under a badge with
  // other words.
  await page.reload();
  const dialog = await listed(page, /2 changes not saved/);
  await expect.poll(() => dialog.getByText(place).count()).toBe(2);
});

test('a comment whose machine dies without a network while it is written is saved by the next window', async () => {
  const { store } = world.server;
  // This window stays open throughout. It shares its storage with the pages that crash, and once
  // such a page is closed, it is the one left to send what that page kept.
  const home = await world.open();
  await world.signIn(home, 'aiko');
  const context = home.context();
  /** Writes without a network where `find` says, and lets the window die before the text is left. */
  async function writeAndDie(path: string, find: (page: Page) => Promise<unknown>, text: string) {
    const page = await context.newPage();
    await page.goto(`${world.url}#${path}`);
    await find(page);
    await page.keyboard.type(text);
    // The crash must wait until the text is in the storage, since anything typed later than the
    // last write would be lost.
    const kept = () => page.evaluate(() => Object.values(localStorage).join());
    await expect.poll(kept).toContain(text);
    // This navigation never completes, so it isn't awaited and its failure is dropped. The next
    // line listens in the same turn, before the crash can be reported.
    page.goto('chrome://crash').catch(() => {});
    await page.waitForEvent('crash');
    await page.close();
    // The network returns only after the page is gone, so the dead page can't have sent the text
    // itself.
    await context.setOffline(false);
  }
  const comments = (collection: 'Lap' | 'TyreSet', name: string) => () => store.all(collection).map((one) => one[name]);

  const openRun = async (page: Page) => {
    await page.getByLabel('Manual', { exact: true }).check();
    await page.getByRole('row', { name: 'New lap' }).first().waitFor();
    // Goes offline last, because the rows have to come from the server first.
    await context.setOffline(true);
  };
  await writeAndDie(
    '/protocol/runsheets',
    async (page) => {
      await openRun(page);
      await page.getByLabel('Comment, lap 1', { exact: true }).first().click();
    },
    'Traffic in turn',
  );
  await expect.poll(comments('Lap', 'lapComment')).toContain('Traffic in turn');

  await writeAndDie(
    '/protocol/runsheets',
    async (page) => {
      // Here the lap doesn't exist on the server yet, so its time and its comment both have to
      // survive.
      await openRun(page);
      const entry = page.getByRole('row', { name: 'New lap' }).first();
      await entry.getByLabel(/^Lap time/).click();
      await page.keyboard.type('1:59.9');
      await entry.getByLabel(/^Comment/).click();
    },
    'Yellow flag in',
  );
  await expect.poll(comments('Lap', 'lapComment')).toContain('Yellow flag in');
  // 1:59.9 is 60 + 59.9 = 119.9 seconds. An array matches only at equal length, so the lap must
  // have been made exactly once.
  expect(store.where('Lap', 'lapComment', 'Yellow flag in')).toMatchObject([{ tLapManual: 119.9 }]);

  await writeAndDie(
    '/tyres/tyresheet/event-tyres',
    async (page) => {
      await page.getByText('Locked', { exact: true }).click();
      await page.getByLabel('Comment 8-M3', { exact: true }).click();
      await context.setOffline(true);
    },
    'Blisters on the',
  );
  await expect.poll(comments('TyreSet', 'comment')).toContain('Blisters on the');
});
