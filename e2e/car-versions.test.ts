import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Fields, Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

const specOf = (id: string) => world.server.store.get('AnySpecification', id) as Stored;
const setupNamed = (title: string) => world.server.store.where('CarSetup', 'title', title)[0];

test('clicks stay at their adjusters when the car gets a new version, and who loses some reads it', async () => {
  const setup = setupNamed('Quali');
  const draft: string = specOf(setup.chassisSpecID).nextIterationID;
  const clicks = () => setupNamed('Quali').frontLeft.damper.adjusters.map(({ value }: Fields) => value ?? null);
  const [page, sheet] = [await world.open(), await world.open()];
  await world.signIn(sheet, 'tom', `/setupsheets/${setup._id}`);
  const adjuster = (place: number) => sheet.getByTestId(`setupsheetfield-frontLeft.damper.adjusters.${place}.value`);
  await expect.poll(() => adjuster(3).inputValue()).toBe('6');

  await world.signIn(page, 'marta', `/specifications/chassis-specs/${draft}/suspension-components/dampers`);
  await page.getByTestId('icon-edit').first().click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').nth(1).fill('Low Bump');
  await dialog.getByRole('button', { name: 'Delete' }).nth(2).click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'detached' });

  await sheet.context().setOffline(true);
  await adjuster(2).fill('15');
  await adjuster(3).fill('9');
  await sheet.keyboard.press('Tab');
  await sheet.getByText('2 changes waiting').waitFor();

  await page.getByRole('button', { name: 'Go Back' }).click();
  await page.getByRole('button', { name: 'Enforce Latest Version' }).click();
  await dialog.getByText('Norvik N4: Rebound LS').waitFor();
  await dialog.getByRole('button', { name: 'Enforce Latest Version' }).click();
  await expect.poll(clicks).toEqual([8, 12, 6]);

  await sheet.context().setOffline(false);
  await expect.poll(clicks, { timeout: 60_000 }).toEqual([8, 12, 9]);
  await expect.poll(() => adjuster(2).inputValue()).toBe('9');
  expect(await adjuster(3).count()).toBe(0);
  await sheet.getByText('1 change not saved').click();
  await sheet.getByText('The damper has no adjuster "Rebound LS" any more.').waitFor();
});
