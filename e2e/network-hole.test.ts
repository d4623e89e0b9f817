/*
 * Checks how windows behave while the network swallows packets, is switched off, or loses a single
 * request, and how they recover afterwards. The first two tests send a window's traffic over a
 * road that can lose data, by storing the road's address in the browser before anybody signs in.
 * The later ones use the browser's offline switch and its request routing instead. World and road
 * are shared, so a test that calls `lose` must call `carry` before the next one can use the road.
 */
import { expect, test } from 'vitest';
import { keepShown } from './keepShown.ts';
import { road, world } from './worldAndRoad.ts';

test('after a hole in the network both windows show each other again what they do', async () => {
  const [far, near] = await Promise.all([world.open(), world.open()]);
  // Just the far window takes the road; the near one keeps its direct way and can go on saving
  // during the hole.
  await far.evaluate((address) => localStorage.setItem('api.address', JSON.stringify(address)), road.address);
  for (const page of [far, near]) await world.signIn(page, 'tom', '/protocol/runsheets');
  const info = (page: typeof far) => page.getByLabel('Info', { exact: true }).first();
  const type = async (page: typeof far, text: string) => {
    await info(page).fill(text);
    await page.keyboard.press('Tab');
  };
  await type(near, 'before');
  await expect.poll(() => info(far).inputValue()).toBe('before');

  road.lose();
  await type(near, 'meanwhile');
  // A dead connection is noticed after 15 s, and the next one begins in the hole.
  await far.getByText('No connection').waitFor();
  await expect.poll(() => road.lost.join('')).toContain('Upgrade: websocket');
  // What was lost is not delivered later, so the far window has to fetch "meanwhile" anew.
  road.carry();
  await expect.poll(() => info(far).inputValue()).toBe('meanwhile');
  await type(near, 'after');
  await expect.poll(() => info(far).inputValue()).toBe('after');
  await type(far, 'and back');
  await expect.poll(() => info(near).inputValue()).toBe('and back');
});

test('in a hole the dashboard names the run that it waits for, and shows no laps of the one before', async () => {
  const page = await world.open();
  await page.evaluate((address) => localStorage.setItem('api.address', JSON.stringify(address)), road.address);
  const [layout] = world.server.store.where('FlexLayoutConfig', 'name', 'Run and laps');
  await page.evaluate((value) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(value)), layout);
  const [run] = world.server.store.where('RunSheet', 'info', 'Race fuel');
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  const sheet = page.getByTestId('runsheetfield-info');
  await sheet.waitFor();
  await keepShown(page);
  road.lose();
  // Whoever starts the program again there goes on with what this machine has kept, long before the last answer is late.
  await page.reload();
  await sheet.waitFor({ timeout: 30_000 });
  const other = page.locator(`[data-run-tab]:not([data-run-tab="${run._id}"])`).last();
  await other.click();
  await page.getByText('Loading run').waitFor();
  // With this option an element of opacity 0 counts as hidden too, so fading the old run out
  // completely is enough.
  await expect.poll(() => sheet.evaluate((field) => field.checkVisibility({ opacityProperty: true }))).toBe(false);
  road.carry();
  await page.getByText('Loading run').waitFor({ state: 'detached' });
  await expect
    .poll(() => page.locator('[data-run]').first().textContent())
    .toContain(await other.getAttribute('data-run-tab'));
});

test('a page that was never opened waits for the network, and the rest of the window goes on', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom');
  await page.getByRole('link', { name: 'tom' }).waitFor();
  await page.context().setOffline(true);
  // A change of the hash loads no new document, which would fail offline; the window stays and
  // just the new part is missing.
  await page.evaluate(() => location.assign('#/manage-logins'));
  await page.getByText('This part of the page needs the network').waitFor();
  await page.getByRole('link', { name: 'tom' }).waitFor();
  await page.context().setOffline(false);
  await page.getByRole('heading', { name: 'Manage Logins' }).waitFor();
});

test.each(['breaks', 'is never answered'])('a list asks again when its request %s', async (end) => {
  const page = await world.open();
  const lost: string[] = [];
  await page.route('**/graphql', (route) => {
    const text = route.request().postData() ?? '';
    // The first matching request is caught; once `lost` has an entry, the repeated one passes.
    if (!text.includes('query GetDataOverviewParts') || lost.length) return route.continue();
    lost.push(text);
    // A route that is neither continued, fulfilled nor aborted leaves its request pending.
    return end === 'breaks' ? route.abort() : undefined;
  });
  await world.signIn(page, 'sven', '/parts/');
  await page.locator('.ag-row', { hasText: 'BD-380' }).first().waitFor();
  // Without this the rows might have come although no request was caught.
  expect(lost).toHaveLength(1);
});
