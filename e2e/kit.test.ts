/*
 * Tries the form controls on the page that shows them, for accessibility, narrow widths and quick
 * clicks, and then the columns of a list at several window sizes. The tests of the controls share
 * one page and what earlier ones did to it, so their order matters; those of the list open a page
 * of their own. Sizes and positions are measured in the browser, mostly by polling, since the
 * layout settles only after a moment.
 */
import { readFileSync } from 'node:fs';
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
let page: Page;
beforeAll(async () => {
  world = await openWorld({ data: 'empty' });
  page = await world.open();
  await world.signIn(page, 'tom', '/common/components/formv2/');
  await page.getByRole('heading', { name: 'A form', exact: true }).waitFor();
  // Puts the checker into the page as a script, so it is there until the page is loaded anew. The
  // path is relative to the directory from which the tests are started.
  await page.evaluate(readFileSync('node_modules/axe-core/axe.min.js', 'utf8'));
});
afterAll(() => world.close());

/** What keeps people who use a keyboard or a screen reader from using the page. */
const barriers = () =>
  page.evaluate(async () => {
    const { axe } = window as unknown as { axe: typeof import('axe-core') };
    // The widget library's focus guards are meant to be focused and hidden at once. The sidebar isn't part of the kit.
    const { violations } = await axe.run({ exclude: [['[data-base-ui-focus-guard]'], ['aside']] });
    // Lesser findings are left out. Each element concerned gives a line of its own, with its HTML
    // cut to 300 characters, so a failed comparison with the empty list says what to look at.
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.target} ${node.html.slice(0, 300)}`));
  });

test.each(['light', 'dark'])('every control is usable without a mouse and a picture (%s)', async (theme) => {
  // The second argument sets or removes the class whatever it was before. The dark theme comes
  // last and stays on for the tests that follow on this page.
  await page.evaluate((name) => document.documentElement.classList.toggle('dark', name === 'dark'), theme);
  // Colours change over some milliseconds.
  await expect.poll(barriers).toEqual([]);
});

test.each(['One option', 'Sensors'])('so is the open list of "%s"', async (name) => {
  await page.getByRole('combobox', { name, exact: true }).click();
  await page.getByRole(name === 'Sensors' ? 'tree' : 'listbox', { name }).waitFor();
  await expect.poll(barriers).toEqual([]);
  // Closes the list, so it doesn't cover the control that is opened next.
  await page.keyboard.press('Escape');
});

test('a narrow field gives up its unit and its arrow, and not its value', async () => {
  /** Is what stands beside the control seen, with much room and with little? */
  const seenBeside = (name: string) =>
    page.getByLabel(name, { exact: true }).evaluate((control) => {
      const frame = control.parentElement as HTMLElement;
      const beside = [...frame.children].at(-1) as HTMLElement;
      // Gives false if the value is cut, or if the neighbour starts less than 2 pixels inside the
      // frame's lower or right edge, or beyond it. With the frame's bottom at 30, a unit that has
      // wrapped to 32 isn't seen, because 32 < 28 is false.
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

test('a name that takes the whole line is in sight once it is chosen', async () => {
  const field = page.getByRole('group', { name: 'Runs', exact: true });
  const pill = field.locator('[data-pill]');
  // So narrow that the chosen name fills a line and the text input has to go below it.
  await field.evaluate((element) => element.style.setProperty('width', '110px'));
  // Counts anew after each removal, since the pills move up and the first one is a different one
  // each time.
  while (await pill.count()) await pill.first().getByRole('button').click();
  await page.keyboard.press('Escape');
  await field.getByRole('textbox').fill('Run 1');
  await page.keyboard.press('Enter');
  // If the field were scrolled down to its input, the pill would lie above the field's upper edge
  // and have the smaller `y`. A pill that isn't there yet counts as not in sight.
  const isInSight = async () => {
    const [inner, outer] = [await pill.boundingBox(), await field.boundingBox()];
    return !!inner && !!outer && inner.y > outer.y;
  };
  await expect.poll(isInSight).toBe(true);
  await field.getByRole('textbox').fill('');
  await page.keyboard.press('Escape');
  await field.evaluate((element) => element.style.removeProperty('width'));
});

test('what one chooses quickly from a list is chosen, and the next button gets its click', async () => {
  /** Presses where the entries were at first, as quick hands do. */
  const choose = async (entries: Locator[]) => {
    // All places are measured before the first click. If choosing an entry moved the list, the
    // later clicks would hit the wrong entries.
    const places = await Promise.all(entries.map((entry) => entry.boundingBox()));
    for (const place of places) await page.mouse.click((place?.x ?? 0) + 80, (place?.y ?? 0) + 10);
  };
  await page.getByRole('group', { name: 'Runs', exact: true }).getByRole('textbox').click();
  const tree = page.getByRole('tree', { name: 'Runs', exact: true });
  await tree.getByRole('treeitem', { name: 'Event 1', exact: true }).click();
  await choose([2, 3, 4, 5, 6, 7].map((run) => tree.getByRole('treeitem', { name: `Run ${run}`, exact: true })));
  const chosen = tree.getByRole('treeitem', { selected: true });
  // Run 1 is still chosen from the test before, so six clicks make seven runs. Event 1 isn't among
  // them: the click on it must not choose it.
  await expect.poll(() => chosen.allTextContents()).toEqual([1, 2, 3, 4, 5, 6, 7].map((run) => `Run ${run}`));
  await page.keyboard.press('Escape');

  const field = page.getByRole('combobox', { name: 'Teams', exact: true });
  // Each of its pills takes a line.
  await field.evaluate((input) => input.closest<HTMLElement>('[style*=width]')?.style.setProperty('width', '110px'));
  await field.click();
  const teams = page.getByRole('listbox', { name: 'Teams', exact: true });
  await choose(['Tyres', 'Management'].map((name) => teams.getByRole('option', { name })));
  await expect.poll(() => teams.getByRole('option', { selected: true }).count()).toBe(4);
  // This press closes the list, whose field then grows.
  await page.getByRole('button', { name: 'Form', exact: true }).click({ position: { x: 20, y: 3 }, delay: 100 });
  // The button is held for 100 milliseconds, and the field can grow and shift the page between
  // press and release. The open dialog shows that the click counted all the same.
  await page.getByRole('dialog').waitFor();
  await page.keyboard.press('Escape');
});

/** The rows are there, and the columns reach the buttons beside them. */
async function areDrawn(list: Page) {
  await list.getByText('Tom Ashdown').waitFor();
  const gap = () =>
    list.locator('.ag-header-cell').evaluateAll((cells) => {
      // The last header cell belongs to the buttons, and the one before it is the last column with
      // content. A gap of 0 means that they touch, without a strip between them or an overlap.
      const [last, buttons] = cells.slice(-2).map((cell) => cell.getBoundingClientRect());
      return Math.round(buttons.left - last.right);
    });
  await expect.poll(gap).toBe(0);
}

test('in a window made smaller, a list shows which row it is and what can be done with it', async () => {
  const list = await world.open({ viewport: { width: 1920, height: 1000 } });
  await world.signIn(list, 'admin', '/admin/persons/');
  const name = list.locator('.ag-header-cell[col-id=name]');
  const widthOf = async () => (await name.boundingBox())?.width;
  await areDrawn(list);
  await expect.poll(widthOf).toBeGreaterThan(200);
  // Measured only once the column has got its full width, as the end of the test compares with
  // exactly this number.
  const before = await widthOf();
  await list.setViewportSize({ width: 800, height: 600 });
  await expect.poll(widthOf).toBeLessThan(200);
  const buttons = list.locator('.ag-row').first().getByRole('button').last();
  // The last button of the row has to begin within the 800 pixels of the smaller window, without
  // scrolling sideways.
  await expect.poll(async () => (await buttons.boundingBox())?.x).toBeLessThan(780);
  await list.setViewportSize({ width: 1920, height: 1000 });
  await expect.poll(widthOf).toBe(before);
});

test('the columns of a short list reach its buttons', async () => {
  const list = await world.open({ viewport: { width: 1280, height: 600 } });
  await world.signIn(list, 'admin', '/admin/persons/');
  await areDrawn(list);
});
