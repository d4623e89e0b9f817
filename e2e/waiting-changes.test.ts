import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { selectionOf } from './selectionOf.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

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
  await expect.poll(() => field('tyreset').locator('option').allInnerTexts()).toContain('7-M3');

  const start = await world.stopServer();
  await field('driverID').selectOption({ label: 'FAR' });
  await tab.getByText('FAR').waitFor();
  await field('tyreset').selectOption({ label: '7-M3' });
  const place = 'Car 7, FP2, Run 1';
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

  store.transaction(() => store.remove('RunSheet', run._id));
  await start();
  await page.getByText('Somebody has deleted this record meanwhile.').first().waitFor();
  await page.reload();
  const dialog = await listed(page, /2 changes not saved/);
  await expect.poll(() => dialog.getByText(place).count()).toBe(2);
});
