/*
 * Opens setup sheets in the browser and checks that they follow the store: changes, locks, lost
 * connections, runs that give up their setup, and printing. The tests share one world, and some
 * leave traces. The setup "Brake balance" is needed with its run in the offline test and is
 * deleted later, so that order must stay. The layout stored for marta also remains hers for the
 * tests after it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

test("a run's setup tells what was changed, and each change leads to its field", async () => {
  const { store } = world.server;
  const [setup] = store.where('CarSetup', 'title', 'Quali');
  const page = await world.open();
  await world.signIn(page, 'marta', `/setupsheets/${setup._id}`);
  // Limits the search to the section with this heading, since the same words may also label fields
  // of the sheet.
  const changes = page.locator('section').filter({ has: page.getByRole('heading', { name: 'Changes:' }) });
  await changes.getByText('position 6 → 5').waitFor();

  // The field is on a tab that somebody has left.
  await page.getByRole('tab', { name: 'Parts' }).click();
  // Opens the group; only then can the single change in it be clicked.
  await changes.getByRole('button', { name: 'aeroPackage' }).click();
  await changes.getByRole('button', { name: 'position: 6 -> 5' }).click();
  // The click has to open the right tab again and put the focus into the field itself.
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Rear wing');

  // Whoever else has the setup open follows its lock.
  const mechanic = await world.open();
  await world.signIn(mechanic, 'sven', `/setupsheets/${setup._id}`);
  const comments = mechanic.getByRole('textbox', { name: 'Setup Comments' });
  // First seen enabled, so that the disabled field afterwards can only come from the lock.
  await expect.poll(() => comments.isEnabled()).toBe(true);
  await page.getByRole('switch', { name: 'Lock the setup sheet' }).click();
  await expect.poll(() => comments.isDisabled()).toBe(true);
  // Somebody else can't undo the lock from his window; the one who set it does so below.
  expect(await mechanic.getByRole('switch', { name: 'Unlock the setup sheet' }).isDisabled()).toBe(true);
  await page.getByRole('switch', { name: 'Unlock the setup sheet' }).click();
  await expect.poll(() => comments.isEnabled()).toBe(true);

  await page.getByRole('button', { name: 'Copy To New Setup' }).click();
  await page.getByLabel('Title', { exact: true }).fill('Quali, wet');
  await page.getByRole('button', { name: 'Save as New' }).click();
  await expect.poll(() => page.getByTestId('setup-sheet-title').inputValue()).toBe('Quali, wet');
  // The page has moved on to the copy: its address holds the _id of the new setup and no longer
  // that of the old one.
  expect(page.url()).toContain(store.where('CarSetup', 'title', 'Quali, wet')[0]._id);
});

test('what a run is about is typed into its setup without a connection', async () => {
  const { store } = world.server;
  const [setup] = store.where('CarSetup', 'title', 'Brake balance');
  const page = await world.open();
  await world.signIn(page, 'tom', `/setupsheets/${setup._id}`);
  const info = page.getByRole('textbox', { name: 'Run Info' });
  // The text comes from the run sheet that uses this setup, which is also where the change is
  // looked for in the end.
  await expect.poll(() => info.inputValue()).toBe('Brake balance test');
  // Cuts off this browser only; the server goes on running.
  await page.context().setOffline(true);
  await info.fill('Typed in the truck');
  await page.keyboard.press('Tab');
  // Proves that the entry is being kept before the connection returns. Without this wait it might
  // simply be sent in the usual way.
  await page.getByText('1 change waiting').waitFor();
  await page.context().setOffline(false);
  await expect.poll(() => store.where('RunSheet', 'setupID', setup._id)[0].info).toBe('Typed in the truck');
  await page.close();
});

test('from run to run the chosen layout and the place stay', async () => {
  const { store } = world.server;
  const page = await world.open();
  // Marta's own layout has the front of the car only.
  const [standard] = store.where('SetupSheetStyle', 'name', 'Halden H24 GT standard');
  const [marta] = store.where('Person', 'username', 'marta');
  // A copy of the standard layout under its own _id, cut down to the first block.
  const own = { ...standard, _id: 'own', name: 'Front only', blocks: standard.blocks.slice(0, 1) };
  store.transaction(() => store.put('SetupSheetStyle', { ...own, targetUserIDs: [marta._id] }));
  await world.signIn(page, 'marta', '/protocol/setupsheets');
  await page.getByRole('heading', { name: 'Front' }).waitFor();
  // Her own layout is used at first, which is why the rear is missing. Its return further down
  // shows that the chosen layout was kept.
  expect(await page.getByRole('heading', { name: 'Rear' }).count()).toBe(0);
  await page.getByRole('button', { name: 'Change Setup Sheet:' }).click();
  await page.getByRole('menuitem', { name: standard.name }).click();
  const spring = page.getByLabel('Anti-roll bar', { exact: false }).first();
  await spring.evaluate((field) => field.scrollIntoView({ block: 'start' }));
  // The distance of the field from the top of the window, in whole pixels.
  const place = async () => Math.round((await spring.boundingBox())?.y ?? 0);
  const [before, title] = [await place(), await page.getByTestId('setup-sheet-title').inputValue()];
  await page.getByText('Run 2 (2)').click();
  // Another title means that the other run's setup has arrived. Measured earlier, the place would
  // still be that of the old sheet.
  await expect.poll(() => page.getByTestId('setup-sheet-title').inputValue()).not.toBe(title);
  await page.getByRole('heading', { name: 'Rear' }).waitFor();
  // The changes above it may need a line more.
  await expect.poll(async () => Math.abs((await place()) - before)).toBeLessThan(20);
});

test('a setup that its run has given up is marked at once, and the sheet of a deleted one takes no entries', async () => {
  const { store } = world.server;
  const [setup] = store.where('CarSetup', 'title', 'Brake balance');
  const [run] = store.where('RunSheet', 'setupID', setup._id);
  const page = await world.open();
  await world.signIn(page, 'marta', `/setupsheets/${setup._id}`);
  await page.getByRole('heading', { name: 'Front' }).waitFor();
  // The count doesn't wait, so the heading above has to be there first, or zero would prove
  // nothing.
  expect(await page.getByText('Replaced setup').count()).toBe(0);
  // The setup itself stays; only the run no longer points to it. The open page has to notice
  // without a reload.
  store.transaction(() => store.put('RunSheet', { ...run, setupID: undefined }));
  await page.getByText('Replaced setup').first().waitFor();
  store.transaction(() => store.remove('CarSetup', setup._id));
  await page.getByText('Setup not found.').waitFor();
  // Not even a disabled field may be left where the sheet was.
  expect(await page.locator('main input').count()).toBe(0);
});

test('on paper a setup sheet has all its tabs', async () => {
  const [setup] = world.server.store.where('CarSetup', 'title', 'Quali');
  const page = await world.open();
  await world.signIn(page, 'admin', `/setupsheets/${setup._id}`);
  await page.getByRole('tab', { name: 'Parts' }).waitFor();
  await page.evaluate(() => {
    // Stands in for the browser's dialog and announces only the start of printing. The end is sent
    // by hand further down, so the page stays in its paper form while it is searched.
    window.print = () => dispatchEvent(new Event('beforeprint'));
  });
  await page.keyboard.press('Control+p');
  await page.emulateMedia({ media: 'print' });
  for (const text of ['Brake discs front', 'Source mileage:', 'Splitter height', 'Upper wishbone'])
    await page.getByText(text).waitFor();
  await page.emulateMedia({ media: 'screen' });
  await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  // After printing, the content of the tabs that are not open is taken away again.
  await expect.poll(() => page.getByText('Brake discs front').count()).toBe(0);
});

test("whoever reads the track's clock sees when a setup without a run was changed, too", async () => {
  const [setup] = world.server.store.where('CarSetup', 'setupInfo', 'As it left the workshop');
  const page = await world.open();
  // Set before signing in, with the quotes that belong to the stored JSON. The setup has no run
  // that could tell which track is meant.
  await page.evaluate(() => localStorage.setItem('timezone.preference', '"TRACK"'));
  await world.signIn(page, 'admin', `/setupsheets/${setup._id}`);
  // Fits any date and time, such as "Last Modified: ... @ 9:41"; what counts is that a time is
  // shown at all.
  await page.getByText(/^Last Modified: .* @ .*\d:\d\d/).waitFor();
});
