/*
 * Checks how a run comes by its setup and what the page says while it has none. The tests pick
 * fitting runs from the store, work the setup block of a run's page, and compare what it shows
 * with what is stored. openSetup serves the first test, where two people watch the same run; the
 * second takes the setup away in the store before it opens the page.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

/** A run in a window of its own, with its setup open. */
async function openSetup(person: 'tom' | 'admin', runID: string) {
  const page = await world.open();
  await world.signIn(page, person, `/protocol/runsheets/${runID}`);
  const block = page.getByTestId('setup-sheet-block');
  await block.getByRole('button', { name: 'Setup Sheet' }).click();
  // It is drawn once it comes near, and what fills above it moves it away again.
  await expect
    .poll(async () => {
      await block.scrollIntoViewIfNeeded();
      // count() answers at once instead of waiting, so the poll can come back and scroll again.
      return block.getByLabel('Setup Info').count();
    })
    .toBe(1);
  return { page, block };
}

test('a run takes over the setup of the run before, which goes on in it, and others see both', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const setupOf = (runID: string) => store.get('CarSetup', store.get('RunSheet', runID)?.setupID);
  // Both setups are fetched before the copy, because afterwards the run points to another one and
  // the replaced one could no longer be found through it.
  const replaced = setupOf(run._id);
  const source = setupOf(run.prevRunSheetID);
  const { page, block } = await openSetup('tom', run._id);
  const other = (await openSetup('admin', run._id)).block;

  const info = (of: typeof block) => of.getByLabel('Setup Info').inputValue();
  // The other window must show the old setup first; only then does the new text prove that the
  // change arrived there.
  await expect.poll(() => info(other)).toBe(replaced?.setupInfo);
  await block.getByRole('button', { name: 'Copy Previous' }).click();
  await page.getByRole('button', { name: 'Replace and delete' }).click();
  // The run has driven with the parts of the other one. A click so soon after the last one would be half of a double click.
  await page.getByRole('button', { name: 'Correct this run' }).press('Enter');
  for (const window of [block, other]) await expect.poll(() => info(window)).toBe(source?.setupInfo);
  await expect.poll(() => store.get('CarSetup', replaced?._id ?? '')).toBeUndefined();

  const rideHeight = (of: typeof block) => of.locator('section input').first();
  await rideHeight(block).fill('61.5');
  await rideHeight(block).press('Tab');
  await expect.poll(() => rideHeight(other).inputValue()).toBe('61.5');
  // The store holds a thousandth of what the field shows: 61.5 becomes 0.0615. By default
  // toBeCloseTo accepts a difference below 0.005.
  await expect.poll(() => setupOf(run._id)?.frontLeft.hRide).toBeCloseTo(0.0615);
  // The run got a copy, so an edit here must not reach the setup of the run before.
  expect(setupOf(run.prevRunSheetID)?.frontLeft.hRide).not.toBeCloseTo(0.0615);
});

test('a run that has driven without a setup says what its parts miss, until it gets one', async () => {
  const { store } = world.server;
  // The run needs a distance other than 0 for the warning, and a run before it with a setup, or
  // there would be nothing to copy.
  const run = store.all('RunSheet').findLast(({ mileage, prevRunSheetID }) => {
    return mileage && store.get('RunSheet', prevRunSheetID)?.setupID;
  }) as Stored;
  // Has to be written just as the page does it: 12340 becomes 12.3 km.
  const distance = `${(run.mileage / 1000).toFixed(1)} km`;
  store.transaction(() => store.put('RunSheet', { ...run, setupID: undefined }));
  const page = await world.open();
  await world.signIn(page, 'admin', `/protocol/runsheets/${run._id}`);
  const block = page.getByTestId('setup-sheet-block');
  const warning = block.getByText(`no part gets its ${distance}`);
  // It is drawn once it comes near.
  await expect.poll(async () => [await block.scrollIntoViewIfNeeded(), await warning.count()][1]).toBe(1);
  await block.getByRole('button', { name: 'Copy Previous' }).click();
  await expect.poll(() => store.get('RunSheet', run._id)?.setupID).toBeTruthy();
  await warning.waitFor({ state: 'detached' });

  await page.getByTestId('delete-runsheet').click();
  await page.getByTestId('confirmation-modal').getByText(`has driven ${distance}`).waitFor();
});
