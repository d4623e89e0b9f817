/*
 * Checks the page of a car while others work on it: two people build at once during a restart,
 * laps are driven elsewhere, and the setup gets locked. The tests act through pages and compare
 * them with the store, where `instancesIn` gathers the parts of a car. They share one world. The
 * first changes the car in the workshop, the others reach theirs through a run sheet, and the last
 * leaves that setup locked.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

const all = (collection: string) => world.server.store.all(collection);

/** The car as it stands in the workshop, on no run sheet yet. */
const workshopCar = () =>
  all('AnyAssembly').find(
    ({ type, name, carSetupID }) => type === 'CHASSIS' && name === 'H24-003' && !carSetupID,
  ) as Stored;

/**
 * Takes the parts directly below `id` and then those of each sub-assembly, down to assemblies that
 * have none. Two parts on the car and three in a sub-assembly make five.
 */
const instancesIn = (id: string): Stored[] => [
  ...world.server.store.where('PartInstance', 'parentID', id),
  ...world.server.store.where('AnyAssembly', 'parentID', id).flatMap(({ _id }) => instancesIn(_id)),
];

async function choose(page: Page, menu: string, entry: string) {
  await page.getByRole('button', { name: menu }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

/** Places parts one after the other, with the keyboard alone. */
async function placeParts(page: Page, type: string, count: number) {
  await choose(page, 'Add Part', 'From existing');
  await page.getByRole('combobox', { name: 'User part type' }).click();
  await page.getByRole('option', { name: type }).click();
  const selects = page.locator('.ag-row select');
  // Waits for more rows than parts to place, so that the list has loaded and doesn't run out.
  await expect.poll(() => page.locator('.ag-row', { hasText: type }).count()).toBeGreaterThan(count);
  const used = page.getByText('already used in this assembly');
  // Some parts may be in use already, so the loop counts from here.
  const before = await used.count();
  await selects.first().focus();
  for (let placed = 1; placed <= count; placed++) {
    // The focus has to be on a select again before the next keys, or they would go elsewhere.
    await selects.and(page.locator(':focus')).waitFor();
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    // Each part has to be confirmed before the next one. With two in use before, the third placed
    // makes five.
    await expect.poll(() => used.count()).toBe(before + placed);
  }
  await page.getByTestId('add-existing-part-modal-close').click();
}

/**
 * The row count of the grid includes the header, so 31 stands for 30 parts.
 */
const flatRows = async (page: Page) =>
  Number(await page.locator('[aria-rowcount]').last().getAttribute('aria-rowcount')) - 1;

test('two mechanics build one car, while the server restarts', async () => {
  const { _id: car } = workshopCar();
  const before = instancesIn(car).length;
  const [one, other] = await Promise.all([world.open(), world.open()]);
  await Promise.all([
    world.signIn(one, 'sven', `/assemblies/${car}`),
    world.signIn(other, 'tom', `/assemblies/${car}`),
  ]);
  await Promise.all([one, other].map((page) => page.getByText('Rear suspension').waitFor()));

  const work = Promise.all([placeParts(one, 'Brake disc', 4), placeParts(other, 'Upright', 4)]);
  // At least one part is stored by now, so the restart falls into the work and not before it.
  await expect.poll(() => instancesIn(car).length).toBeGreaterThan(before);
  await world.restartServer(2000, true);
  await work;
  // Four from each page: a part lost in the restart would give fewer, one sent twice would give
  // more.
  expect(instancesIn(car)).toHaveLength(before + 8);

  // Both change the same list of sub-assemblies at once, one of them twice.
  const remove = async (page: Page, name: string) => {
    await page.locator('.ag-row', { hasText: name }).getByRole('button', { name: 'delete item' }).click();
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
    // Waits for the message, so that the next round starts after this change has been answered.
    await page.getByText('Sub assembly removed').waitFor();
  };
  const addCopy = async (page: Page) => {
    await choose(page, 'Add Sub-assembly', 'From existing');
    const picker = page.getByTestId('add-existing-sub-assembly-modal');
    const row = picker.locator('.ag-row', { hasText: 'Spare front corner' }).first();
    await row.getByRole('button', { name: 'Add Copy' }).click();
    await page.getByText('Assembly Updated').waitFor();
    await page.getByTestId('add-existing-sub-assembly-modal-close').click();
  };
  // The first round sets a removal against an addition, the second two additions against each
  // other. `other` adds twice and `one` once, which makes three copies.
  await Promise.all([remove(one, 'Front suspension'), addCopy(other)]);
  await Promise.all([addCopy(one), addCopy(other)]);
  const names = () =>
    world.server.store
      .where('AnyAssembly', 'parentID', car)
      .map(({ name }) => name)
      .sort();
  // In the order `names` sorts them: Rear comes before Spare.
  const expected = ['Rear suspension', ...Array(3).fill('Spare front corner')];
  // What one has overwritten, the other puts right a moment later.
  await expect.poll(names).toEqual(expected);

  // The store being right isn't enough: both open pages have to arrive at the same list, without a
  // reload.
  for (const page of [one, other]) {
    await expect.poll(() => page.locator('.ag-row', { hasText: 'Spare front corner' }).count()).toBe(3);
    await expect.poll(() => page.locator('.ag-row', { hasText: 'Front suspension' }).count()).toBe(0);
    await page.getByRole('button', { name: 'Show flat parts list' }).click();
    await expect.poll(() => flatRows(page)).toBe(instancesIn(car).length);
  }
  // Asked once more without polling, since a late write from one of the pages could have changed
  // the list again.
  expect(names()).toEqual(expected);
});

test('an open car tells what its parts have run while it is driven', async () => {
  // The last run sheet with this text; its setup leads to the car it was driven with.
  const run = all('RunSheet').findLast(({ info }) => info === 'Quali preparation') as Stored;
  const car = world.server.store.get('CarSetup', run.setupID)?.chassisAssemblyID;
  const page = await world.open();
  await world.signIn(page, 'sven', `/assemblies/${car}`);
  await page.getByText('Rear suspension').waitFor();
  await page.getByRole('button', { name: 'Show flat parts list' }).click();
  // The filter by the part's reference narrows the grid to the row of this part, as `innerText` in
  // `shown` needs a single matching cell.
  const [gearbox] = instancesIn(car).filter(({ readingLocation }) => readingLocation === 'SINGLE');
  await page.getByPlaceholder('Filter by part name').fill(world.server.store.get('Part', gearbox.partID)?.reference);
  const shown = async () => {
    const text = await page.locator('.ag-row [col-id="currentMileage"]').innerText();
    // Drops separators and unit: `1,234 km` becomes 1234. A text without digits gives 0, which is
    // why the value is awaited before `before` is taken.
    return Number(text.replace(/\D/g, ''));
  };
  await expect.poll(shown).toBeGreaterThan(0);
  const before = await shown();

  const other = await world.open();
  await world.signIn(other, 'tom', `/assemblies/${car}`);
  const { store } = world.server;
  const trackLayoutID = store.get('Event', store.get('Session', run.sessionID)?.eventID)?.trackLayoutIDs[0];
  // Sends the laps from tom's page with the token of his session, one after the other. The page of
  // sven takes no part and has to follow by itself.
  const drive = (laps: number) =>
    other.evaluate(
      async ([address, id, trackLayoutID, laps]) => {
        const headers = { 'content-type': 'application/json', authorization: JSON.parse(localStorage['security.jwt']) };
        const query = `mutation { forceAddLap(runSheetID: "${id}", lap: { trackLayoutID: "${trackLayoutID}" }) { _id } }`;
        for (let lap = 0; lap < laps; lap++)
          await fetch(`${address}/graphql`, { method: 'POST', headers, body: JSON.stringify({ query }) });
      },
      [world.address, run._id, trackLayoutID, laps] as const,
    );
  await drive(3);
  // Three laps have to add more than 5 to the mileage, so rounding can't pass for driving.
  await expect.poll(shown).toBeGreaterThan(before + 5);

  // Somebody corrects the distance of this run.
  await other.getByRole('button', { name: 'Edit value' }).click();
  await other.getByRole('dialog').getByLabel('Value').fill('0');
  await other.getByRole('button', { name: 'Save', exact: true }).last().click();
  // Below `before`, not just back to it: the distance the run had at the start is gone as well.
  await expect.poll(shown).toBeLessThan(before);
});

test('nothing can be built into a car or taken out once its setup is locked', async () => {
  const run = all('RunSheet').findLast(({ info }) => info === 'Quali preparation') as Stored;
  const { store } = world.server;
  const setup = store.get('CarSetup', run.setupID) as Stored;
  const page = await world.open();
  await world.signIn(page, 'tom', `/assemblies/${setup.chassisAssemblyID}`);
  const add = page.getByRole('button', { name: 'Add Part' });
  const remove = page.locator('.ag-row', { hasText: 'Rear suspension' }).getByRole('button', { name: 'delete item' });
  await remove.waitFor();
  // Both buttons have to work first, or the check below would pass even if the lock did nothing.
  await expect.poll(async () => [await add.isEnabled(), await remove.isEnabled()]).toEqual([true, true]);
  // Locked straight in the store, while the page stays open. It has to disable the buttons without
  // a reload.
  store.transaction(() => store.put('CarSetup', { ...setup, isLocked: true }));
  await expect.poll(async () => [await add.isEnabled(), await remove.isEnabled()]).toEqual([false, false]);
  // The reason shows when the mouse rests on the disabled button.
  await remove.hover();
  await page.getByText('The setup of this car is locked').waitFor();
});
