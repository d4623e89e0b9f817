/*
 * Takes one run from the sign-in to its lock with nothing but key presses, and compares what was
 * typed with what the store holds. `goTo` carries the test: it presses a key until the wanted
 * control has the focus, and fails if the key doesn't lead there. The steps build on each other,
 * since each search starts from where the last one left the focus.
 */
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoPassword } from '../server/demo/persons.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

const hasFocus = (target: Locator) => target.evaluate((element) => element === document.activeElement);

/** Goes on with the key until the target has the focus, as a person does. */
async function goTo(page: Page, target: Locator, key = 'Tab') {
  await target.waitFor();
  // Looks before it presses, so a target that has the focus already costs no key. The limit turns
  // a trap or a missing way into an error that names the key and the target.
  for (let step = 0; step < 150; step++) {
    if (await hasFocus(target)) return;
    await page.keyboard.press(key);
  }
  throw new Error(`${key} does not lead to ${target}`);
}

/**
 * The list has to be open with the option in it before its name is typed, or Enter could come too
 * early to choose it.
 */
async function choose(page: Page, level: string, option: string) {
  await goTo(page, page.getByRole('combobox', { name: level, exact: true }));
  await page.keyboard.press('Enter');
  await page.getByRole('option', { name: option }).first().waitFor();
  await page.keyboard.type(option);
  await page.keyboard.press('Enter');
}

test('a run is noted from the sign-in to its lock without a mouse', async () => {
  const page = await world.open();
  const { keyboard } = page;
  await goTo(page, page.getByLabel('Username'));
  await keyboard.type('tom');
  await goTo(page, page.getByLabel('Password'));
  await keyboard.type(demoPassword);
  await keyboard.press('Enter');
  await goTo(page, page.getByRole('link', { name: 'Protocol' }));
  await keyboard.press('Enter');
  await choose(page, 'Session', 'Q');
  await choose(page, 'Contestant', '7');

  await goTo(page, page.getByLabel('Manual', { exact: true }));
  await keyboard.press('Space');
  await goTo(page, page.getByTestId('add-run-button').first());
  await keyboard.press('Enter');
  await page.getByRole('alert').filter({ hasText: 'Run 1 added' }).waitFor();
  const run = page.getByRole('group', { name: 'Run 1', exact: true });
  // The new run takes the focus itself, so the next Tab leads into its fields.
  await expect.poll(() => hasFocus(run)).toBe(true);

  const field = (name: string) => run.getByLabel(name, { exact: true });
  const lap = (number: number) => run.getByRole('row', { name: `Lap ${number}`, exact: true });
  await goTo(page, field('Lap time, lap 1'));
  // Minutes and seconds become seconds, with a point or a comma: "1:58.2" is 60 + 58.2 = 118.2,
  // and "1:45,1" is 105.1. Enter has to lead to the next lap's field, as the next time is typed at
  // once.
  for (const time of ['1:58.2', '1:45,1', '1:44']) {
    await keyboard.type(time);
    await keyboard.press('Enter');
  }
  await lap(3).waitFor();
  // Takes the last run sheet of the store for the one just added.
  const [{ _id }] = world.server.store.all('RunSheet').slice(-1);
  const laps = () => world.server.store.where('Lap', 'runSheetID', _id).map(({ tLapManual }) => tLapManual);
  await expect.poll(laps).toEqual([118.2, 105.1, 104]);

  // Tab passes the buttons at the end of a row, and the arrow keys lead there.
  await goTo(page, field('Lap time, lap 2'), 'ArrowUp');
  await goTo(page, lap(2).getByRole('button', { name: 'Delete this lap' }), 'ArrowRight');
  await keyboard.press('Enter');
  // The exact name matters, as "Delete this lap" contains the word too.
  await goTo(page, page.getByRole('button', { name: 'Delete', exact: true }));
  await keyboard.press('Enter');
  await expect.poll(laps).toEqual([118.2, 104]);
  // The laps are numbered by position, so the former lap 3 is now lap 2 and its delete button has
  // the focus.
  await lap(3).waitFor({ state: 'detached' });
  await expect.poll(() => hasFocus(lap(2).getByRole('button', { name: 'Delete this lap' }))).toBe(true);

  await goTo(page, field('Air'));
  for (const value of ['21.5', '32.5', '55', '1012']) {
    await keyboard.type(value);
    await keyboard.press('Tab');
  }
  await goTo(page, field('Pressure'), 'Shift+Tab');
  await goTo(page, run.getByRole('button', { name: 'Copy pAmbient value from previous run sheet' }), 'ArrowLeft');
  await goTo(page, field('Fuel added'));
  await keyboard.type('40');
  await goTo(page, run.getByRole('button', { name: 'Lock', exact: true }), 'Shift+Tab');
  await keyboard.press('Enter');
  await run.getByRole('button', { name: 'Unlock', exact: true }).waitFor();
  // The store holds other units than the fields: 21.5 + 273.15 = 294.65 for the air, 55 / 100 =
  // 0.55 for the humidity and 1012 × 100 = 101200 for the pressure. The copy button was only
  // reached and not pressed, so the typed pressure stays.
  await expect
    .poll(() => world.server.store.get('RunSheet', _id))
    .toMatchObject({
      isLocked: true,
      weather: { TAir: 294.65, TTrack: 305.65, rHumidity: 0.55, pAmbient: 101200 },
      mFuelAdded: 40,
    });
});
