/*
 * Searches pages for figures that the layout cuts off, by running `findCutFigures` inside the page
 * and expecting an empty list. The first test settles on hand-made boxes what counts as a find;
 * later ones apply it to screens, dashboard layouts and a grid, while one reads the cells of a
 * column directly. An empty page would yield an empty list too, so a text that belongs to the
 * screen is awaited before the search. Polling then repeats it until the layout has settled.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findCutFigures } from '../tools/cut-figures.mjs';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If the world failed to open there is nothing to close, and the `?.` keeps a second error from
// covering the first.
afterAll(() => world?.close());

test('a figure counts as cut where a person would read another one', async () => {
  const page = await world.browser.newPage();
  const box = (style: string, content: string) =>
    `<div style="width:60px;white-space:nowrap;${style}">${content}</div>`;
  // The spacer takes 45 of the box's 60 pixels. The 15 that remain are too few for three digits,
  // so the text runs over the edge.
  const wide = (text: string) => `<span style="display:inline-block;width:45px"></span>${text}`;
  // Covers the box from pixel 40 on. `330` begins at 45 and vanishes whole, so nobody misreads it;
  // `550.25` begins at 0 and loses only its end, which leaves another figure to be read.
  const strip = '<b style="position:absolute;left:40px;top:0;width:40px;height:30px;background:white"></b>';
  // Five of these samples are to be found. The others are whole, out of sight altogether,
  // transparent, or a long sentence whose ellipsis shows that it goes on.
  await page.setContent(`
    <div>
      ${box('overflow:auto', wide('220'))}
      ${box('overflow:auto;position:relative', wide('330') + strip)}
      ${box('overflow:hidden', wide('words 440'))}
      ${box('overflow:auto;position:relative', `550.25${strip}`)}
      ${box('overflow:hidden;text-overflow:ellipsis', 'Practice 6')}
      ${box('overflow:hidden;text-overflow:ellipsis', 'A sentence goes on and says so, also with a 7')}
      ${box('overflow:auto;-webkit-text-fill-color:transparent', wide('660'))}
      <input style="width:40px" value="880.125"><input value="880.250">
      <select style="width:40px"><option>990.125 mm</option></select><select><option>990.250 mm</option></select>
    </div>`);
  // Playwright sends the function to the page as source text, so it can't use anything from the
  // module around it.
  const found = await page.evaluate(findCutFigures);
  // Each find is a pair with its texts in second place. Sorting makes the order in which they were
  // found irrelevant.
  expect(found.flatMap(([, texts]) => texts).sort()).toEqual(['220', '550.25', '880.125', '990.125 mm', 'Practice 6']);
  await page.close();
});

/** What is read at the track, and something that stands only in its rows. */
const screens: [string, string | RegExp][] = [
  ['/protocol/runsheets/', /^\d\d\.\d{3}$/],
  ['/protocol/run-compare/', /^\d\d\.\d{3}$/],
  ['/tyres/tyresheet/event-tyres/', 'Medium'],
  ['/issue-manager/', 'Marta Kessler'],
  ['/parts/', 'Brake disc'],
];

test.each([1280, 1366, 1536])('every figure can be read whole in a window of %i px', async (width) => {
  const page = await world.open({ viewport: { width, height: 800 } });
  for (const [path, text] of screens) {
    await world.signIn(page, 'tom', path);
    await page.getByText(text).first().waitFor();
    // The path as message tells which screen failed, as one test goes through all of them.
    await expect.poll(() => page.evaluate(findCutFigures), { message: path }).toEqual([]);
  }
  await page.context().close();
});

test('of a column at the edge only the figures that are cut give way to "…"', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/tyres/tyresheet/event-tyres/');
  const rims = page.getByRole('gridcell', { name: /^RIM\d+FL/ }).first();
  // Lists the titles of the texts that are really painted. The pattern matches a fill with an
  // alpha of 0, such as `rgba(0, 0, 0, 0)`, but neither `rgba(0, 0, 0, 0.5)` nor `rgb(0, 0, 0)`.
  // The dots are drawn by the cell's `::after`, so they are not among its texts.
  const shown = () =>
    rims.evaluate((cell) => ({
      texts: [...cell.querySelectorAll('[title]')]
        .filter((text) => !/^rgba.* 0\)$/.test(getComputedStyle(text).webkitTextFillColor))
        .map((text) => text.getAttribute('title')),
      hasDots: getComputedStyle(cell, '::after').content.includes('…'),
    }));
  await expect.poll(shown).toEqual({ texts: ['FL', 'RL'], hasDots: true });
  expect(await page.getByRole('columnheader', { name: 'Rim' }).isVisible()).toBe(true);
  // Scrolling by the whole width stops at the right end, which brings the column fully into view:
  // all four positions return and the dots go.
  await page.locator('.ag-grid-viewport').evaluate((grid) => grid.scrollBy(grid.scrollWidth, 0));
  await expect.poll(shown).toEqual({ texts: ['FL', 'FR', 'RL', 'RR'], hasDots: false });
  await page.context().close();
});

/** A window with one of the published layouts, and the panel at its border open beside it. */
async function openLayout(page: Page, name: string, path: string, panel: string) {
  // The layout has to lie in local storage before the sign-in opens the path that uses it. Storage
  // belongs to an origin, so the page must already show the application. An unknown name leaves
  // `config` undefined, and the call below throws.
  const [config] = world.server.store.where('FlexLayoutConfig', 'name', name);
  await page.evaluate(
    (value) => localStorage.setItem(`${value.intendedFor}-layoutConfig`, JSON.stringify(value)),
    config,
  );
  await world.signIn(page, 'tom', path);
  await page.getByRole('tab', { name: panel, exact: true }).click();
}

/** Layouts of the dashboard, and something that stands in their narrowest panel. */
const layouts = [
  ['Run and laps', 'Brake balance [%]'],
  ['Run plan', 'Plan:'],
];

test.each([1280, 1366, 1536])('nor is one cut on the dashboard beside the run tree at %i px', async (width) => {
  const page = await world.open({ viewport: { width, height: 800 } });
  for (const [layout, text] of layouts) {
    await openLayout(page, layout, '/protocol/dashboard', 'Runs');
    await page.getByText('Tree Selection:').waitFor();
    // Scrolling also waits for the element, so the panel is drawn before the search begins.
    await page.getByText(text, { exact: true }).first().scrollIntoViewIfNeeded();
    await expect.poll(() => page.evaluate(findCutFigures), { message: layout }).toEqual([]);
  }
  await page.context().close();
});

test('the scroll bar of a grid lies over no figure', async () => {
  const page = await world.open();
  await openLayout(page, 'Laps of a session', '/analysis/kpi-overview/', 'Settings');
  await page.getByRole('group', { name: 'Events' }).getByRole('textbox').fill('Karlsholm Ring');
  await page.getByRole('treeitem', { name: 'Karlsholm Ring' }).first().getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  const runs = page.getByRole('tree', { name: 'Runs' });
  await runs.getByRole('treeitem', { name: '#7' }).first().getByTestId('selection-mark').click();
  // The grid gets its rows from the selection above. A cell like `101.250` shows that they have
  // come.
  await page
    .getByRole('gridcell', { name: /^\d{3}\.\d{3}$/ })
    .first()
    .waitFor();
  await expect.poll(() => page.evaluate(findCutFigures)).toEqual([]);
  await page.context().close();
});
