/*
 * Checks what pages look like in print: the dashboard's tabs keep their places, a list keeps its
 * count, the calendar shows its full height and a run fills one sheet. The first three tests
 * compare the page before and during print through show(), while the last counts the pages of a
 * real PDF.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/** The page as it lies on a sheet, until it is called with "screen". */
async function show(page: Page, media: 'print' | 'screen') {
  // Emulating the medium changes the styles but fires no print events, so a page that prepares
  // itself in a listener needs them sent by hand, and before the styles change.
  await page.evaluate((name) => dispatchEvent(new Event(name)), media === 'print' ? 'beforeprint' : 'afterprint');
  await page.emulateMedia({ media });
}

test('the tabs in sight go to paper as they stand', async () => {
  const page = await world.open();
  const [layout] = world.server.store.where('FlexLayoutConfig', 'name', 'Run and laps');
  // Has to be stored before the dashboard is opened, which then starts with this layout.
  await page.evaluate((value) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(value)), layout);
  await world.signIn(page, 'tom', '/protocol/dashboard');
  const panels = page.getByRole('tabpanel');
  await panels.getByText('Brake balance [%]').waitFor();
  const places = () =>
    panels.evaluateAll((all) => {
      // Panels of tabs that are not in front have no width and are left out.
      const boxes = all.map((panel) => panel.getBoundingClientRect()).filter(({ width }) => width);
      const [first] = boxes;
      // In widths of the first one, since the sheet is smaller.
      const share = (px: number) => Math.round((20 * px) / first.width);
      return boxes.map(({ left, top, width, height }) =>
        [left - first.left, top - first.top, width, height].map(share),
      );
    });
  const before = await places();
  expect(before.length).toBeGreaterThan(2);
  await show(page, 'print');
  await expect.poll(places).toEqual(before);
  const right = await panels.evaluateAll((all) => Math.max(...all.map((panel) => panel.getBoundingClientRect().right)));
  expect(right).toBeLessThan(1040);
  await show(page, 'screen');
  await expect.poll(places).toEqual(before);
  await page.context().close();
});

test('a list says how much of it is on paper', async () => {
  const page = await world.open();
  await world.signIn(page, 'admin', '/parts/');
  const count = page.locator('.ag-paging-row-summary-panel', { hasText: /1\s*to\s*24\s*of\s*\d+/ });
  await count.waitFor();
  await show(page, 'print');
  expect(await count.isVisible()).toBe(true);
  expect(await page.getByText('Page Size:').isVisible()).toBe(false);
  await page.context().close();
});

test('the calendar goes to paper with all its hours', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/calendar/');
  await page.getByText('12:00', { exact: true }).waitFor();
  // scrollHeight counts the hours that are scrolled out of sight, too.
  const height = () => page.locator('.session-calendar').evaluate((calendar) => calendar.scrollHeight);
  const before = await height();
  await show(page, 'print');
  expect(await height()).toBeGreaterThan(1000);
  await show(page, 'screen');
  await expect.poll(height).toBe(before);
  await page.context().close();
});

test('each run goes to paper on one sheet', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/protocol/runsheets');
  const runs = page.getByRole('article');
  await runs.first().waitFor();
  // Whoever searches the page has all of it drawn.
  await page.keyboard.press('Control+f');
  const count = await runs.count();
  expect(count).toBeGreaterThan(1);
  // Counts the page objects in the PDF. Read as latin1, each byte becomes one character, so binary
  // parts do no harm to the search, and the word boundary keeps the /Pages node out of the count.
  const sheets = async (format: string) =>
    (await page.pdf({ format })).toString('latin1').match(/\/Type\s*\/Page\b/g)?.length;
  for (const format of ['A4', 'Letter'])
    await expect.poll(() => sheets(format), { interval: 1000, timeout: 30_000 }).toBe(count);
  await page.context().close();
});
