/*
 * Follows parts from their creation to the parts list, once singly with history and copy, once in
 * bulk and from a CSV file. Entries are made in the browser and then looked up in two ways:
 * stored() asks the server's store, find() filters the list as a person would. The filter of the
 * list outlives a reload, and the first test relies on that at its end.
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

/**
 * Reads the store anew at each call and gives undefined as long as no part has exactly this
 * reference.
 */
const stored = (reference: string) => world.server.store.all('Part').find((part) => part.reference === reference);

/**
 * Returns a locator and not the rows themselves, so it follows the list when that is drawn again.
 * The text matches in part: "Clip" finds "Clip 1" as well as "Clip 4", and callers that want one
 * row take the first.
 */
async function find(page: Page, reference: string) {
  await page.getByLabel('Part ref').fill(reference);
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  const row = page.locator('.ag-row', { hasText: reference });
  await row.first().waitFor();
  return row;
}

test('a parts manager records the life of a new disc, and the list knows it', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/parts/');
  await page.getByRole('button', { name: 'Add Part' }).click();
  await page.getByRole('menuitem', { name: 'Create a single part' }).click();
  const dialog = page.getByRole('dialog');
  // Without a reference there is nothing to find it by.
  await dialog.getByRole('button', { name: 'Save' }).click();
  expect(stored('BD-NEW-1')).toBeUndefined();
  await dialog.getByLabel('Part Reference:').fill('BD-NEW-1');
  await dialog.getByRole('combobox', { name: 'Chassis Specification' }).click();
  await page.getByRole('treeitem', { name: 'Halden H24 GT' }).click();
  await page.getByRole('treeitem', { name: 'Version 1.0.0' }).click();
  await dialog.getByRole('combobox', { name: 'Part Specification' }).click();
  await page.keyboard.type('Brake disc');
  await page.getByRole('treeitem', { name: 'Brake disc' }).click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'hidden' });

  const row = await find(page, 'BD-NEW-1');
  await row.first().getByRole('button', { name: 'Edit Part' }).click();
  await page.getByRole('button', { name: 'Tracking History' }).click();
  // Sections may be nested, and each one around the heading matches. The innermost comes last in
  // document order, and its button belongs to this item alone.
  const item = page.locator('section', { has: page.getByRole('heading', { name: 'RunDistance' }) }).last();
  await item.getByRole('button', { name: 'New Record' }).click();
  await page.getByLabel(/^Type/).selectOption('OVERRIDE');
  await page.getByLabel('Cumulative value').fill('1234');
  await page.getByRole('button', { name: 'Submit' }).click();
  await item.getByText('1234km').waitFor();
  await page.getByLabel('Part Number:').fill('BD-380');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  // The click returns before the server has stored anything, so the store is asked until the
  // number is there.
  await expect.poll(() => stored('BD-NEW-1')?.partNumber).toBe('BD-380');

  await page.getByRole('button', { name: 'Parts List' }).click();
  const known = await find(page, 'BD-NEW-1');
  await known.first().getByText('1234.00 km').waitFor();

  // A copy is new: it has run nothing. What a colleague has changed meanwhile is copied, too.
  const { store } = world.server;
  // Written past the open page, whose list still has the part without a description. The copy can
  // have it only if cloning takes the part's present state from the server.
  store.transaction(() => store.put('Part', { ...(stored('BD-NEW-1') as Stored), description: 'Ventilated' }));
  await known.first().getByRole('button', { name: 'Clone Part' }).click();
  await dialog.getByLabel('Part Reference:').fill('BD-NEW-2');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'hidden' });
  const copy = await find(page, 'BD-NEW-2');
  await copy.first().getByText('0 km').waitFor();
  expect(stored('BD-NEW-2')).toMatchObject({
    partNumber: 'BD-380',
    description: 'Ventilated',
    specificationID: stored('BD-NEW-1')?.specificationID,
  });

  // The filter is still there after a reload.
  await page.reload();
  await page.locator('.ag-row', { hasText: 'BD-NEW-2' }).first().waitFor();
  expect(await page.locator('.ag-row', { hasText: 'BD-NEW-1' }).count()).toBe(0);
});

test('what a mechanic creates at once or reads from a list stands in his own list', async () => {
  const page = await world.open();
  await world.signIn(page, 'sven', '/parts/part-create-multi');
  // The range runs from the first to the last number, both included: 1:99999999 would be
  // 99,999,999 parts and is refused, 1:3 makes three. The form keeps its other entries after the
  // refusal, so only the range is filled in again.
  await page.getByLabel('Part number range').fill('1:99999999');
  await page.getByLabel('Name format').first().fill('Clip {runningNumber}');
  await page.getByRole('combobox', { name: 'Chassis Specification' }).click();
  await page.getByRole('treeitem', { name: 'Halden H24 GT' }).click();
  await page.getByRole('treeitem', { name: 'Version 1.0.0' }).click();
  await page.getByRole('combobox', { name: 'Part Specification' }).click();
  await page.keyboard.type('Upright');
  await page.getByRole('treeitem', { name: 'Upright' }).click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByText('99,999,999 parts are too many').waitFor();
  await page.getByLabel('Part number range').fill('1:3');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByText('Parts created').waitFor();

  await page.goto(`${world.url}#/parts/`);
  await page.getByRole('button', { name: 'Add Part' }).click();
  await page.getByRole('menuitem', { name: 'Import CSV' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Select Chassis Spec').selectOption({ index: 1 });
  await dialog.getByLabel('Select Part Status').selectOption('Spare');
  const read = async (text: string) => {
    // The wait for the file chooser has to begin before the click that opens it, or the event
    // could pass unnoticed. Promise.all starts both in this order.
    const [chooser] = await Promise.all([
      page.waitForEvent('filechooser'),
      dialog.getByRole('button', { name: 'Import Specs' }).click(),
    ]);
    await chooser.setFiles({ name: 'parts.csv', mimeType: 'text/csv', buffer: Buffer.from(text) });
  };
  // A heading line alone is a file without parts. The dialog stays open after that message and
  // takes the next file.
  await read('reference;;number\r\n');
  await page.getByText('This file has no parts').waitFor();
  await read('reference;;number\r\nClip 4;;N4\r\n');
  await dialog.getByText('Clip 4').waitFor();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'hidden' });

  await find(page, 'Clip');
  // Three parts from the range and one from the CSV file make four.
  await expect.poll(() => page.locator('.ag-row', { hasText: 'Clip' }).count()).toBe(4);
});
