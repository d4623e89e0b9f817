import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

const setupOf = (style: string) =>
  world.server.store.all('CarSetup').find(({ setupSheetStyle }) => setupSheetStyle === style) as Stored;
const field = (page: Page, name: string) => page.getByTestId(`setupsheetfield-${name}`);

test('an engineer sets up a car in its own sheet, and a colleague sees it at once', async () => {
  const { _id } = setupOf('AMGGT3C190');
  const [page, colleague] = [await world.open(), await world.open()];
  await world.signIn(page, 'admin', `/setupsheets/${_id}`);
  await world.signIn(colleague, 'admin', `/setupsheets/${_id}`);
  await field(colleague, 'frontLeft.hRide').waitFor();

  await field(page, 'frontLeft.hRide').fill('61,5');
  await page.keyboard.press('Tab');
  await field(page, 'frontLeft.pTyreTarget').fill('185');
  await field(page, 'systemsConfigValues.ABS').fill('7');
  await page.keyboard.press('Tab');
  await field(page, 'front.spring.kSpring').selectOption('300');
  await field(page, 'front.kinematics.name').selectOption('Caster 13');
  await field(page, 'frontLeft.damper.manufacturer').selectOption('Multimatic');
  await field(page, 'frontLeft.damper.spec').selectOption('Customer');
  await field(page, 'frontLeft.damper.NDamperReboundHS').fill('12');
  await page.keyboard.press('Tab');

  await expect
    .poll(() => world.server.store.get('CarSetup', _id))
    .toMatchObject({
      frontLeft: {
        hRide: 0.0615,
        pTyreTarget: 185_000,
        damper: { manufacturer: 'Multimatic', spec: 'Customer', NDamperReboundHS: 12 },
      },
      front: { spring: { kSpring: 300_000 }, kinematics: { name: 'Caster13' } },
      systemsConfigValues: { ABS: '7' },
    });
  const shown = () =>
    Promise.all(
      ['frontLeft.hRide', 'frontLeft.pTyreTarget', 'front.spring.kSpring', 'frontLeft.damper.NDamperReboundHS'].map(
        (name) => field(colleague, name).inputValue(),
      ),
    );
  await expect.poll(shown).toEqual(['61.5', '1.85', '300', '12']);
  await colleague.reload();
  await field(colleague, 'frontLeft.hRide').waitFor();
  await expect.poll(shown).toEqual(['61.5', '1.85', '300', '12']);
});

test('a lock that a colleague sets reaches an open sheet', async () => {
  const { _id } = setupOf('AMGGT3C190');
  const page = await world.open();
  await world.signIn(page, 'admin', `/setupsheets/${_id}`);
  const height = field(page, 'rearLeft.hRide');
  await height.waitFor();
  expect(await height.isEnabled()).toBe(true);
  const { server } = world;
  server.store.transaction(() => update({ ...server, claims: null, address: '' }, 'CarSetup', _id, { isLocked: true }));
  await expect.poll(() => height.isEnabled(), { timeout: 10_000 }).toBe(false);
});
