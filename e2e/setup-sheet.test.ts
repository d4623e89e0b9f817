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
  const changes = page.locator('section').filter({ has: page.getByRole('heading', { name: 'Changes:' }) });
  await changes.getByText('position 6 → 5').waitFor();

  // The field is on a tab that somebody has left.
  await page.getByRole('tab', { name: 'Parts' }).click();
  await changes.getByRole('button', { name: 'aeroPackage' }).click();
  await changes.getByRole('button', { name: 'position: 6 -> 5' }).click();
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Rear wing');

  // Whoever else has the setup open follows its lock.
  const mechanic = await world.open();
  await world.signIn(mechanic, 'sven', `/setupsheets/${setup._id}`);
  const comments = mechanic.getByRole('textbox', { name: 'Setup Comments' });
  await expect.poll(() => comments.isEnabled()).toBe(true);
  await page.getByRole('switch', { name: 'Lock the setup sheet' }).click();
  await expect.poll(() => comments.isDisabled()).toBe(true);
  expect(await mechanic.getByRole('switch', { name: 'Unlock the setup sheet' }).isDisabled()).toBe(true);
  await page.getByRole('switch', { name: 'Unlock the setup sheet' }).click();
  await expect.poll(() => comments.isEnabled()).toBe(true);

  await page.getByRole('button', { name: 'Copy To New Setup' }).click();
  await page.getByLabel('Title', { exact: true }).fill('Quali, wet');
  await page.getByRole('button', { name: 'Save as New' }).click();
  await expect.poll(() => page.getByTestId('setup-sheet-title').inputValue()).toBe('Quali, wet');
  expect(page.url()).toContain(store.where('CarSetup', 'title', 'Quali, wet')[0]._id);
});
