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

test('a narrow field gives up its unit and its arrow, and not its value', async () => {
  /** Is what stands beside the control seen, with much room and with little? */
  const seenBeside = (name: string) =>
    page.getByLabel(name, { exact: true }).evaluate((control) => {
      const frame = control.parentElement as HTMLElement;
      const beside = [...frame.children].at(-1) as HTMLElement;
      return [120, 44].map((width) => {
        frame.style.width = `${width}px`;
        const [outer, inner] = [frame, beside].map((element) => element.getBoundingClientRect());
        const isCut = control.scrollWidth > control.clientWidth;
        return !isCut && inner.top < outer.bottom - 2 && inner.left < outer.right - 2;
      });
    });
  expect(await seenBeside('idle')).toEqual([true, false]);
  expect(await seenBeside('idle select')).toEqual([true, false]);
});

test('in a window made smaller, a list shows which row it is and what can be done with it', async () => {
  const list = await world.open({ viewport: { width: 1920, height: 1000 } });
  await world.signIn(list, 'admin', '/admin/persons/');
  const name = list.locator('.ag-header-cell[col-id=name]');
  const widthOf = async () => (await name.boundingBox())?.width;
  await expect.poll(widthOf).toBeGreaterThan(200);
  const before = await widthOf();
  await list.setViewportSize({ width: 800, height: 600 });
  await expect.poll(widthOf).toBeLessThan(200);
  const buttons = await list.locator('.ag-row').first().getByRole('button').last().boundingBox();
  expect(buttons?.x).toBeLessThan(780);
  await list.setViewportSize({ width: 1920, height: 1000 });
  await expect.poll(widthOf).toBe(before);
});
