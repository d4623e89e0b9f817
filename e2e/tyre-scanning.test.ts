/*
 * Types barcodes and weights into the large tyre tables and checks focus, filters, printing and
 * what the store holds. Before each test 200 more sets are added to the one shared world and
 * chosen is replaced; open() puts it in localStorage before the sign-in, so that the page starts
 * with it. Names such as T001 FL come back in test after test, so lookups by name are narrowed to
 * the ids in chosen.
 */
import type { Page, Response } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { corners } from '../server/corners.ts';
import type { Stored } from '../server/store.ts';
import { addManyTyres } from './many-tyres.ts';
import { openWorld, type World } from './world.ts';

let world: World;
let chosen: ReturnType<typeof addManyTyres>;
beforeAll(async () => {
  world = await openWorld();
});
beforeEach(() => {
  chosen = addManyTyres(world, 200);
});
afterAll(() => world.close());

const scanning = '/tyres/tyresheet/event-tyre-barcode-scanning';

async function open(path: string, person: 'aiko' | 'tom' = 'aiko') {
  const page = await world.open();
  await page.evaluate((value) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value)), chosen);
  await world.signIn(page, person, path);
  // The fields can be edited after this click. Without exact the text would match Unlocked, too.
  await page.getByText('Locked', { exact: true }).click();
  return page;
}

/** Who scans one barcode hides the other columns. */
async function showOnly(page: Page, column: string) {
  await page.getByRole('button', { name: /^Columns/ }).click();
  await page.getByRole('button', { name: 'None', exact: true }).click();
  await page.getByRole('checkbox', { name: column }).check();
  await page.keyboard.press('Escape');
}

const focused = (page: Page) => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));

/** All tyres of this event, by name. */
function tyres() {
  // Read from world at each call and not kept, because one test restarts the server midway.
  const { store } = world.server;
  const ids = new Set(chosen.tyreIDs);
  return new Map(
    store
      .all('Tyre')
      .filter(({ _id }) => ids.has(_id))
      .map((tyre) => [tyre.name, tyre]),
  );
}

/** "T001 FL", "T001 FR" and so on. */
const namesOf = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, i) => `T${String(from + i).padStart(3, '0')}`).flatMap((set) =>
    corners.map((corner) => `${set} ${corner}`),
  );

test('a truck is scanned, whatever happens meanwhile, and each code is on its tyre', { timeout: 240_000 }, async () => {
  // One tyre is in two sets, and has a row in each.
  const { store } = world.server;
  const setNamed = (name: string) =>
    store.where('TyreSet', 'name', name).find(({ _id }) => chosen.tyreSetIDs.includes(_id)) as Stored;
  const fourth = setNamed('T004');
  // The fourth set's own tyre goes and the third's takes its place, so T003 FL comes up twice in
  // the scan and T004 FL not at all.
  store.transaction(() => {
    store.remove('Tyre', fourth.tyreIDFL);
    store.put('TyreSet', { ...fourth, tyreIDFL: setNamed('T003').tyreIDFL });
  });
  const page = await open(scanning);
  await showOnly(page, 'Barcode Regulation');
  // With the filter on Blank, each finished scan makes its own tyre fail the filter. The row has
  // to stay all the same, and the focus has to move on, until the scanning is done.
  await page.locator('.ag-header-cell[col-id=barcodeRegulation] .ag-header-cell-filter-button').click();
  await page.locator('.ag-filter-select').first().click();
  await page.getByRole('option', { name: 'Blank', exact: true }).click();
  await page.getByRole('button', { name: 'Apply' }).click();

  const colleague = await open('/tyres/tyresheet/event-tyres');
  // 20 sets of four give 80 names, 79 of them different.
  const names = namesOf(1, 20).map((name) => name.replace('T004 FL', 'T003 FL'));
  // The first code is FIA T001-FL 0042. The loop cuts it after 8 characters, into FIA T001 and -FL
  // 0042, so that something can happen between the halves.
  const codeOf = (name: string) => `FIA ${name.replace(' ', '-')} 0042`;
  const isListOfTyres = (response: Response) =>
    !!response.request().postData()?.includes('query GetDataForTyresForEventTyreTable');
  let restart: Promise<void> | undefined;
  await page.getByLabel(`Barcode Regulation ${names[0]}`, { exact: true }).click();
  for (const [index, name] of names.entries()) {
    // The wait starts before the typing, or a response that comes during it would be missed. At
    // the other indexes this is false, and awaiting false does nothing.
    const listsAreRead = index === 12 && page.waitForResponse(isListOfTyres);
    // Enter moves the focus on, but not at once, and keys typed before that would land in the
    // wrong field.
    await expect.poll(() => focused(page)).toBe(`Barcode Regulation ${name}`);
    const code = codeOf(name);
    await page.keyboard.type(code.slice(0, 8), { delay: 2 });
    // Somebody looks for the next tyre, and the lists are read again in the middle of a code.
    await listsAreRead;
    // Not awaited here, so that the scanning goes on while the server is away. The promise is
    // awaited after the loop, before the store is checked.
    if (index === 30) restart = world.restartServer(3000, true);
    // True at 5, 25, 45 and 65, hence the four weights expected below. The colleague changes the
    // very tyre whose code is half typed.
    if (index % 20 === 5) {
      await colleague.getByLabel(`Weight ${name}`, { exact: true }).fill('12.5');
      await colleague.keyboard.press('Enter');
    }
    await page.keyboard.type(code.slice(8), { delay: 2 });
    await page.keyboard.press('Enter');
  }
  await restart;

  await expect.poll(() => names.filter((name) => tyres().get(name)?.barcodeRegulation !== codeOf(name))).toEqual([]);
  const scanned = [...tyres().values()].filter(({ barcodeRegulation }) => barcodeRegulation);
  expect(scanned).toHaveLength(new Set(names).size);
  await expect.poll(() => names.filter((name) => tyres().get(name)?.mTyre === 12.5)).toHaveLength(4);

  // The filter has its way when the fields are left.
  await page.getByText('Unlocked', { exact: true }).click();
  await page.getByText('T001 FL').waitFor({ state: 'detached' });
  await page.getByText('T021 FL').waitFor();

  // The columns are the person's, on any machine.
  const elsewhere = await open(scanning);
  await elsewhere.getByRole('button', { name: 'Columns 2/13' }).waitFor();
});

test('a code is no weight, and what the server refuses stays in its field', async () => {
  // Tom, since the test above has left aiko with hidden columns on this page, and Weight is needed
  // here.
  const page = await open(scanning, 'tom');
  const weight = page.getByLabel('Weight T001 FL', { exact: true });
  // A click selects what is there, or a second code would land in the middle of the first.
  await weight.click();
  await page.keyboard.type('4012FIA');
  await page.keyboard.press('Enter');
  expect(await focused(page)).toBe('Weight T001 FL');
  await expect.poll(() => weight.getAttribute('aria-invalid')).toBe('true');
  // Nothing is cleared first. The refused text has to be replaced, or the field would hold
  // 4012FIA11.9.
  await page.keyboard.type('11.9');
  await page.keyboard.press('Enter');
  await expect.poll(() => tyres().get('T001 FL')?.mTyre).toBe(11.9);

  let isRefused = true;
  await page.route('**/graphql', async (route) => {
    const isCode = route.request().postData()?.includes('CODE 7');
    if (!isRefused || !isCode) return route.continue();
    await route.fulfill({ json: { data: null, errors: [{ message: 'The barcode is taken.' }] } });
  });
  const code = page.getByLabel('Barcode Regulation T002 FL', { exact: true });
  await code.click();
  await page.keyboard.type('CODE 7');
  await page.keyboard.press('Enter');
  await page.getByText('Unable to update the tyre').waitFor();
  // The grid keeps the row that has the focus.
  await page.getByLabel('Weight T004 FL', { exact: true }).click();
  await page.mouse.wheel(0, 5000);
  // The field must be gone from the document, or the next lines would read the old element and not
  // show that text and error outlive it.
  await code.waitFor({ state: 'detached' });
  await page.mouse.wheel(0, -5000);
  expect(await code.inputValue()).toBe('CODE 7');
  expect(await code.getAttribute('aria-invalid')).toBe('true');
  expect(tyres().get('T002 FL')?.barcodeRegulation).toBeFalsy();
  isRefused = false;
  await code.click();
  await page.keyboard.press('Enter');
  await expect.poll(() => tyres().get('T002 FL')?.barcodeRegulation).toBe('CODE 7');
});

test('the keyboard goes through every field, corner by corner and on to rows further down', async () => {
  const page = await open('/tyres/tyresheet/event-tyres');
  await page.getByLabel('Compound T001 FL', { exact: true }).click();
  for (const corner of corners) {
    await expect.poll(() => focused(page)).toBe(`Compound T001 ${corner}`);
    await page.keyboard.press('Tab');
  }

  await page.getByLabel('Weight T001 RR', { exact: true }).click();
  const sets = new Set<string>();
  // At most 750 presses, so a focus that goes round in circles ends the loop. A Set keeps the
  // order of insertion, so the comparison below also proves the order of the rows, T002 to T026. A
  // focus without a set in its label adds "nowhere" and fails it.
  for (let i = 0; i < 25 * 30 && sets.size < 25; i++) {
    await page.keyboard.press('Tab');
    // A row that has still to be drawn gets the focus a moment later.
    await expect.poll(() => focused(page)).toBeTruthy();
    sets.add((await focused(page))?.match(/T\d+/)?.[0] ?? 'nowhere');
  }
  expect([...sets]).toEqual(Array.from({ length: 25 }, (_, i) => `T${String(i + 2).padStart(3, '0')}`));
  // And back, from the first field of a row to the last one above.
  await page.getByLabel('Compound T020 FL', { exact: true }).click();
  await page.keyboard.press('Shift+Tab');
  await expect.poll(() => focused(page)).toBe('Weight T019 RR');
});

test('a weight is filtered as it is typed, and the filter is told when its column is hidden', async () => {
  const { store } = world.server;
  const [tyre] = tyres().values();
  store.transaction(() => store.put('Tyre', { ...tyre, mTyre: 12.5 }));
  const page = await open(scanning, 'tom');
  const rows = page.getByLabel(/^Compound T/);
  await page.locator('.ag-header-cell[col-id=weight] .ag-header-cell-filter-button').click();
  // The comma counts as a decimal point, and 12.5 is the weight of just the one tyre stored above.
  await page.getByRole('textbox', { name: 'Filter Value' }).first().fill('12,5');
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect.poll(() => rows.count()).toBe(1);

  await page.getByRole('button', { name: /^Columns/ }).click();
  await page.getByRole('checkbox', { name: 'Weight' }).uncheck();
  await page.keyboard.press('Escape');
  await page.getByText('Filtered by a hidden column: Weight').waitFor();
  await page.getByRole('button', { name: 'Clear', exact: true }).click();
  await expect.poll(() => rows.count()).toBeGreaterThan(10);
});

test('on paper are all sets with all columns, and on the screen the place is as it was', async () => {
  const page = await open('/tyres/tyresheet/event-tyres');
  await page.getByLabel('Weight T001 FL', { exact: true }).hover();
  await page.mouse.wheel(0, 3000);
  const list = page.locator('.ag-grid-viewport');
  const place = () => list.evaluate((element) => element.scrollTop);
  await expect.poll(place).toBe(3000);
  await page.emulateMedia({ media: 'print' });
  // emulateMedia switches the styles but fires no print events, so they are dispatched by hand.
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  const sheet = 1010;
  // Gives the number of different set names, and whether the last weight cell ends within the
  // sheet, with 2 pixels to spare. The width is passed as an argument, since the inner function
  // runs in the browser and cannot see the test's variables.
  const shown = () =>
    page.evaluate((sheet) => {
      const sets = [...document.querySelectorAll('.ag-row [col-id=name]')].map((cell) => cell.textContent?.trim());
      const [weight] = [...document.querySelectorAll('.ag-row [col-id=weight]')].slice(-1);
      const left = document.querySelector('.ag-root')?.getBoundingClientRect().left ?? 0;
      return [new Set(sets).size, (weight?.getBoundingClientRect().right ?? 0) - left <= sheet + 2];
    }, sheet);
  await expect.poll(shown).toEqual([200, true]);
  await page.emulateMedia({ media: 'screen' });
  await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  await expect.poll(place).toBe(3000);

  await page.goto(`${world.url}#/tyres/tyresheet/tyre-pressure-calculation`);
  await page.getByRole('button', { name: 'Test day' }).click();
  await page.getByLabel('Target Pressure FL').first().waitFor();
  // On the screen a part of the 200 is drawn. The event alone, without the print styles, has to
  // bring the rest.
  expect(await page.getByLabel('Target Pressure FL').count()).toBeLessThan(50);
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await expect.poll(() => page.getByLabel('Target Pressure FL').count()).toBe(200);
});
