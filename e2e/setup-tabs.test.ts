/*
 * Types into the tabs of one setup sheet in real browser pages and compares the outcome with the
 * records in the server's store. Both tests share one world and one setup, chosen once before
 * them, and nothing is put back in between. What a page writes reaches the server a while later,
 * so the tests poll, and `now` and `assembly` read the store anew at each call.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
let setup: Stored;
beforeAll(async () => {
  world = await openWorld();
  // A setup without a run sheet won't do: the simulation's result is compared with its runSheetID.
  setup = world.server.store.all('CarSetup').find(({ runSheetID }) => runSheetID) as Stored;
});
afterAll(() => world?.close());

const now = () => world.server.store.get('CarSetup', setup._id) as Stored;
const assembly = () => world.server.store.get('AnyAssembly', now().chassisAssemblyID) as Stored;

async function openSetup(person: 'tom' | 'marta' | 'admin', tab: string) {
  const page = await world.open();
  await world.signIn(page, person, `/setupsheets/${setup._id}`);
  await page.getByRole('tab', { name: tab }).click();
  return page;
}

async function fill(page: Page, label: string, text: string) {
  // Without `exact`, a label matches by any part of its text, and a second field could be found as
  // well.
  const field = page.getByLabel(label, { exact: true });
  await field.fill(text);
  await field.press('Tab');
}

test('two people measure one chassis, and each notes one end of the run', async () => {
  const pages = await Promise.all([openSetup('tom', 'Chassis'), openSetup('admin', 'Chassis')]);
  const [tom, admin] = pages;
  const [measured] = assembly().chassisMeasurements;
  await Promise.all([fill(tom, 'Diffuser height x', '12,5'), fill(admin, 'Diffuser height y', '0')]);
  // 12,5 with a comma is read as 12.5 and stored as a thousandth of it, 0.0125. Each half must
  // survive the writing of the other, and 0 must count as a value, not as an empty field.
  await expect.poll(() => assembly().chassisMeasurements[1]?.location?.coordinates).toEqual({ x: 0.0125, y: 0 });
  expect(assembly().chassisMeasurements[0]).toEqual(measured);
  await expect.poll(() => admin.getByLabel('Diffuser height x').inputValue()).toBe('12.5');

  for (const page of pages) await page.getByRole('tab', { name: 'Mileage' }).click();
  await Promise.all([fill(tom, 'Start', '12'), fill(admin, 'End', '57')]);
  // 57 - 12 = 45, stored a thousandfold.
  await expect.poll(() => Object.values(assembly().manualTracking ?? {})).toEqual([45_000]);
  for (const page of pages) await page.getByText('45', { exact: true }).waitFor();
  // One of the two is always typed first. Until they agree, the laps count.
  await fill(tom, 'Start', '60');
  // From 60 to 57 would be -3, so the entry stays but holds null. With 105 as the end it is 45
  // again.
  await expect.poll(() => Object.values(assembly().manualTracking ?? {})).toEqual([null]);
  const isMarked = (label: string) => admin.getByLabel(label, { exact: true }).getAttribute('aria-invalid');
  await expect.poll(() => Promise.all(['Start', 'End'].map(isMarked))).toEqual(['true', 'true']);
  await fill(admin, 'End', '105');
  await expect.poll(() => Object.values(assembly().manualTracking ?? {})).toEqual([45_000]);
  await expect.poll(() => isMarked('Start')).toBeNull();
  await Promise.all(pages.map((page) => page.context().close()));
});

test('a simulation of a program of their own has what was typed a moment before', async () => {
  const { store } = world.server;
  const port = Number(new URL(world.address).port);
  store.transaction(() => {
    const context = { ...world.server, claims: null, address: '' };
    const { customSimulationModels } = store.get('AnySpecification', setup.chassisSpecID) as Stored;
    const models = customSimulationModels.map((model: object) => ({ ...model, serverPort: port }));
    update(context, 'AnySpecification', setup.chassisSpecID, { customSimulationModels: models });
  });
  const page = await openSetup('marta', 'Masses');
  await page.getByLabel('Simulation server').selectOption('localhost to setups');
  // The listening starts before the click, since a request that has already gone out is not
  // reported.
  const request = page.waitForRequest((one) => one.url().endsWith('/simulation') && one.method() === 'POST');
  // No Tab follows: the field is left only by the click on the button, and the request must still
  // carry the new value, 71 as 0.071.
  await page.getByTestId('setupsheetfield-frontLeft.hRide').fill('71');
  await page.getByRole('button', { name: 'Run Simulation' }).click();
  await page.getByRole('menuitem', { name: 'Lap time - 1' }).click();
  const result = () => store.where('SimResult', 'carSetupID', setup._id).find(({ name }) => name === 'Lap time');
  await expect.poll(result).toMatchObject({ runSheetID: setup.runSheetID, status: 'COMPLETE' });
  expect((await request).postDataJSON().flattened['frontLeft.hRide']).toBe(0.071);
  expect(now().flattened.simResult.carSetupID).toBe(setup._id);
});
