import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
let page: Page;
beforeAll(async () => {
  world = await openWorld({ data: 'empty' });
  page = await world.open();
  await world.signIn(page, 'tom', '/common/components/formv2/');
  await page.getByRole('heading', { name: 'A form', exact: true }).waitFor();
  await page.evaluate(readFileSync('node_modules/axe-core/axe.min.js', 'utf8'));
});
afterAll(() => world.close());

/** What keeps people who use a keyboard or a screen reader from using the page. */
const barriers = () =>
  page.evaluate(async () => {
    const { axe } = window as unknown as { axe: typeof import('axe-core') };
    // The widget library's focus guards are meant to be focused and hidden at once. The sidebar isn't part of the kit.
    const { violations } = await axe.run({ exclude: [['[data-base-ui-focus-guard]'], ['aside']] });
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.target} ${node.html.slice(0, 300)}`));
  });

test.each(['light', 'dark'])('every control is usable without a mouse and a picture (%s)', async (theme) => {
  await page.evaluate((name) => document.documentElement.classList.toggle('dark', name === 'dark'), theme);
  expect(await barriers()).toEqual([]);
});

test.each(['One option', 'Sensors'])('so is the open list of "%s"', async (name) => {
  await page.getByRole('combobox', { name, exact: true }).click();
  await page.getByRole(name === 'Sensors' ? 'tree' : 'listbox', { name }).waitFor();
  expect(await barriers()).toEqual([]);
  await page.keyboard.press('Escape');
});
