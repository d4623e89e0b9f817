/*
 * Drives the bulletin dialog of a session in browser pages and checks the outcome in the server's
 * store. The tests share one world and run in order, so what one stores is there for the next. The
 * first gives a coming session its bulletin, which takes that session out of comingSessions; the
 * second therefore imports into another one, and the third compares sessions that have a bulletin
 * by then. Pages from openBop are independent of each other, which lets two of them stand for two
 * people at the same dialog.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Fields, Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If openWorld has failed, there is no world yet, and the optional call keeps that first error
// from being followed by a second one.
afterAll(() => world?.close());

const store = () => world.server.store;
/**
 * A session without a bulletin gives undefined here in spite of the cast, and comingSessions
 * relies on that.
 */
const bopOf = (sessionID: string) => store().where('Bop', 'sessionID', sessionID)[0] as Stored;
/** The event that is still to come has no bulletins yet. */
const comingSessions = () =>
  store()
    .all('Session')
    .filter(({ _id, tSessionStart }) => !bopOf(_id) && tSessionStart > new Date().toISOString());

async function openBop(sessionID: string) {
  const page = await world.open();
  await world.signIn(page, 'admin', `/admin/event-manager/sessions/edit/${sessionID}`);
  await page.getByRole('button', { name: 'Add/Edit BoP' }).press('Enter');
  await page.getByTestId('bop-modal').waitFor();
  return page;
}

/** Goes on with the Tab key until the focus is there. */
async function tabTo(page: Page, label: string) {
  // The inner function runs in the browser and can't see variables of the test, so the label is
  // handed over as an argument.
  const isThere = () =>
    page.evaluate((label) => {
      const { activeElement: element } = document;
      return element?.getAttribute('aria-label') === label || element?.textContent === label;
    }, label);
  // Presses nothing if the focus is already there. The limit of 60 turns a label that can't be
  // reached into a failure that names it, instead of an endless loop.
  for (let steps = 0; !(await isThere()); steps++) {
    expect(steps, `on the way to "${label}"`).toBeLessThan(60);
    await page.keyboard.press('Tab');
  }
}

/**
 * The masses rise by 5, from 1250 for Car 1 to 1345 for Car 20, so a figure that lands at the
 * wrong car shows.
 */
const cars = Array.from({ length: 20 }, (_, index) => ({ carSpec: `Car ${index + 1}`, mass: 1250 + 5 * index }));

test('a bulletin for 20 cars is entered without the mouse', async () => {
  const [{ _id: sessionID }] = comingSessions();
  const page = await openBop(sessionID);
  // Typing goes to whatever has the focus, so the dialog must have put it into its first field
  // before the name is typed.
  await page.getByTestId('bop-modal').locator('input:focus').waitFor();
  await page.keyboard.type('Bulletin 1');
  await tabTo(page, 'Add Car BoP');
  for (const { carSpec } of cars) {
    await page.keyboard.press('Enter');
    await page.keyboard.type(carSpec);
    // Behind the last car comes the button for the next one.
    await page.keyboard.press('PageDown');
  }
  await tabTo(page, 'Car 20');
  await page.keyboard.press('Home');
  await tabTo(page, 'Min empty car weight');
  // The second bulletin overwrites the masses of the first.
  for (const more of [100, 0]) {
    // The first round enters 1350 to 1445, the second 1250 to 1345. Typing has to replace what a
    // field holds: 1250 typed behind 1350 would leave another number.
    for (const { mass } of cars) {
      await page.keyboard.type(`${mass + more}`);
      await page.keyboard.press('PageDown');
    }
    if (!more) continue;
    await tabTo(page, 'Car 20');
    await page.keyboard.press('Home');
    await tabTo(page, 'Min empty car weight');
  }
  await tabTo(page, 'Min empty car weight');
  await page.keyboard.press('Enter');
  await page.getByTestId('bop-modal').waitFor({ state: 'detached' });
  const { carBop, name } = bopOf(sessionID);
  expect(name).toBe('Bulletin 1');
  // Arrays are compared by length and order too, so a car too many or in the wrong place fails as
  // well.
  expect(carBop).toMatchObject(cars.map(({ carSpec, mass }) => ({ carSpec, mCarWeightEmptyMin: mass })));
  await page.context().close();
}, 240_000);

test('two people enter different cars, and the bulletin goes to another session as a file', async () => {
  const { sessionID } = store()
    .all('Bop')
    .find(({ carBop }) => carBop.some(({ carSpec }: Fields) => carSpec === 'N3 GT')) as Stored;
  // Both dialogs are open before either is changed, so the one saved last still started from the
  // old bulletin.
  const [mine, theirs] = [await openBop(sessionID), await openBop(sessionID)];
  const enter = async (page: Page, car: string, mass: string) => {
    await page.getByRole('tab', { name: car }).click();
    await page.getByLabel('Min empty car weight').fill(mass);
  };
  await enter(mine, 'H24 GT', '1400');
  await enter(theirs, 'N3 GT', '1401');
  for (const page of [mine, theirs]) {
    // A figure that can't be read isn't left behind: out of sight it would be saved as nothing.
    const power = page.getByLabel('Max engine power');
    await power.fill('abc');
    await page.getByRole('button', { name: 'Add Car BoP' }).click();
    await expect.poll(() => power.inputValue()).toBe('abc');
    await power.fill('390');
    // Both add the car that has just been admitted. A click so soon after the last one would be half of a double click.
    await page.getByRole('button', { name: 'Add Car BoP' }).press('Enter');
    await page.keyboard.type('T1 GT');
    await page.getByTestId('submit-btn').click();
    await page.getByTestId('bop-modal').waitFor({ state: 'detached' });
  }
  const massOf = (carSpec: string) =>
    bopOf(sessionID).carBop.find((car: Fields) => car.carSpec === carSpec).mCarWeightEmptyMin;
  // The second save must not bring back the old mass of H24 GT along with its own change to N3 GT.
  expect([massOf('H24 GT'), massOf('N3 GT')]).toEqual([1400, 1401]);
  expect(bopOf(sessionID).carBop.filter((car: Fields) => car.carSpec === 'T1 GT')).toHaveLength(1);

  await mine.getByRole('button', { name: 'Add/Edit BoP' }).click();
  // Waiting begins before the click, as a download that starts at once would otherwise be missed.
  const download = mine.waitForEvent('download');
  await mine.getByRole('button', { name: 'Export BOP' }).click();
  const file = await download;
  expect(file.suggestedFilename()).toBe('Bulletin-1-export.json');
  const buffer = readFileSync(await file.path());

  const [target] = comingSessions();
  const other = await openBop(target._id);
  await other.locator('input[type=file][accept=".json"]').setInputFiles({ name: 'b.json', mimeType: '', buffer });
  await other.getByText('Successfully imported BOP').waitFor();
  await other.getByText('Edit existing BoP').waitFor();
  await other.getByRole('tab', { name: 'N3 GT' }).click();
  await expect.poll(() => other.getByLabel('Min empty car weight').inputValue()).toBe('1401');
  // Leaves out what belongs to one session or one record, such as the ids, so that the remaining
  // content of two bulletins can be compared.
  const said = ({ _id, bopFile, carBop, sessionBop, sessionID, ...rest }: Stored) => ({
    ...rest,
    sessionBop: { ...sessionBop, _id: null },
    carBop: carBop.map(({ _id, ...car }: Fields) => car),
  });
  expect(said(bopOf(target._id))).toEqual(said(bopOf(sessionID)));
});

test('a copy takes the bulletin of the session before as a colleague has changed it meanwhile', async () => {
  const inOrder = store()
    .all('Bop')
    .map(({ sessionID }) => store().get('Session', sessionID) as Stored)
    .sort((a, b) => a.tSessionStart.localeCompare(b.tSessionStart));
  // The two latest sessions that have a bulletin; the copy in the later one takes from the
  // earlier.
  const [before, race] = inOrder.slice(-2);
  const [mine, theirs] = [await openBop(race._id), await openBop(before._id)];
  // This dialog is ready before the colleague saves 1333, so the copy can't get by with what was
  // known when it opened.
  await mine.getByRole('button', { name: 'Copy From Previous' }).waitFor();
  await theirs.getByLabel('Min empty car weight').fill('1333');
  await theirs.getByTestId('submit-btn').click();
  await theirs.getByTestId('bop-modal').waitFor({ state: 'detached' });
  await mine.getByRole('button', { name: 'Copy From Previous' }).click();
  await expect.poll(() => mine.getByLabel('Min empty car weight').inputValue()).toBe('1333');
});
