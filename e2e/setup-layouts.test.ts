/*
 * Builds a setup sheet layout by keyboard, opens a setup with it, saves it to a file and loads
 * that file into another layout. The steps form one chain in a single test: the layout "Corners"
 * made at the start supplies both the sheet and the file. The helpers type into whatever has the
 * focus, so they work only in the order in which the editor leads from field to field.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * A string must be the whole name: "Save" would otherwise also fit "Save layout to file".
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

/** Types into what has the focus, and goes on to what comes next. */
async function typeOn(page: Page, text: string) {
  // The keys go to the page and not to a certain field, so the right one must already have the
  // focus.
  await page.keyboard.type(text);
  await page.keyboard.press('Enter');
}

/** Finds a field key by its label; the first that no other field has is taken. */
async function choose(page: Page, text: string, path: string) {
  // On a busy machine the field gets the focus a moment after the key that leads to it.
  const empty = '[data-testid="field-key"]:not(:has([data-testid="field-key-pill"]))';
  // Keys typed before the search has the focus would go elsewhere. Fields that already hold a key
  // are left out of the wait.
  await page.locator(`${empty} [data-testid="field-key-search"]:focus`).waitFor();
  await page.keyboard.type(text);
  // Enter takes a hit from the list, so the list has to be there first.
  await page.getByRole('treeitem', { name: text }).first().waitFor();
  await page.keyboard.press('Enter');
  // Confirms which key was taken: the same text "aCamber" gives the front left wheel the first
  // time and the front right one the second.
  await page.getByTestId('field-key-pill').getByText(path).waitFor();
}

/**
 * The content is handed over from memory, so even something that is no layout can be tried without
 * a file on disk.
 */
const pickFile = (page: Page, buffer: Buffer) =>
  page.locator('input[type=file]').setInputFiles({ name: 'SetupSheetStyle', mimeType: 'application/json', buffer });

const label = (text: string) => ({ type: 'LABEL', label: text });
const field = (fieldKey: string) => ({ type: 'INPUT', fieldKey });

/**
 * Drops _id and null properties at every depth, so that two layouts can be compared by content: {
 * _id: 'a', header: null, rows: [] } becomes { rows: [] }.
 */
const withoutIDs = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (name, inner) => (name === '_id' || inner === null ? undefined : inner)));

test('from an empty layout to the sheet of a setup, by keyboard, and by its file into another layout', async () => {
  const { store } = world.server;
  const [setup] = store.all('CarSetup').filter(({ chassisSpecID }) => chassisSpecID);
  const spec = store.get('AnySpecification', setup.chassisSpecID);
  const [standard] = store.where('SetupSheetStyle', 'type', 'FULL');
  // Looks into the store on each call, as the layout is created and changed while the test runs.
  const layoutNamed = (name: string) => store.where('SetupSheetStyle', 'name', name)[0];

  const page = await world.open();
  await world.signIn(page, 'marta', '/templates/setup-sheet-styles');
  await press(page, 'Add new Setup Sheet Layout');
  // Saved without a name on purpose: the page has to ask for one instead of storing the layout.
  await press(page, 'Save');
  await page.getByText('Please enter a name for this setup sheet style').waitFor();
  await page.getByLabel('SetupSheet Style Name:').fill('Corners');
  await page.getByLabel('Chassis Specification:').click();
  await page.getByRole('treeitem', { name: spec?.name }).first().click();
  // The name alone leads to the specification, and the second click picks its version. The open
  // bracket ends the version number, so that 1 doesn't also fit 10.
  await page
    .getByRole('treeitem', { name: `${spec?.name} ${spec?.version} (` })
    .first()
    .click();
  await page.getByLabel('Target Users: search').click();
  await typeOn(page, 'Kessler');
  await page.keyboard.press('Escape');

  await press(page, 'Add block');
  await press(page, 'Edit Unnamed');
  // From here the keyboard leads on: the name of the block, the header of the group, the label of
  // the row, then the field key.
  await typeOn(page, 'Corners');
  await typeOn(page, 'Geometry');
  await typeOn(page, 'Front camber');
  await choose(page, 'aCamber', 'frontLeft/aCamber');
  // With Control, Enter adds another field to the same row; the plain Enter further down goes on
  // to a new row.
  await page.keyboard.press('Control+Enter');
  await choose(page, 'aCamber', 'frontRight/aCamber');
  await page.keyboard.press('Enter');
  await typeOn(page, 'Comments');
  // The list shows the path as carInfo/setupComments, but the layout stores it as
  // info.setupComments.
  await choose(page, 'setupComments', 'carInfo/setupComments');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  await page.getByTestId('edit-block-modal').getByRole('button', { name: 'Save' }).click();
  await press(page, 'Save');
  await page.getByText('Setup sheet style created!').waitFor();
  const { blocks, ...layout } = layoutNamed('Corners');
  expect(layout).toMatchObject({ type: 'FULL', chassisSpecID: setup.chassisSpecID });
  expect(withoutIDs(blocks[0].tabs[0].groups)).toEqual([
    {
      header: 'Geometry',
      rows: [
        { items: [label('Front camber'), field('frontLeft.aCamber'), field('frontRight.aCamber')] },
        { items: [label('Comments'), field('info.setupComments')] },
      ],
    },
  ]);

  await page.goto(`${world.url}#/setupsheets/${setup._id}`);
  await page.getByRole('heading', { name: 'Corners' }).waitFor();
  // The value comes in after the heading. It may be negative, written with a hyphen or with a true
  // minus sign.
  await expect.poll(() => page.getByLabel('Front camber front left').inputValue()).toMatch(/^[-−]?\d/);

  await page.goto(`${world.url}#/templates/setup-sheet-styles/${layoutNamed('Corners')._id}`);
  // The wait begins before the click, or a quick download could be over before anybody listens.
  const download = page.waitForEvent('download');
  await press(page, 'Save layout to file');
  const file = await readFile(await (await download).path());

  await page.goto(`${world.url}#/templates/setup-sheet-styles/${standard._id}`);
  await pickFile(page, Buffer.from('no layout'));
  await page.getByText('This file holds no setup sheet layout.').waitFor();
  // The file's layout is for one person, and this one is the last for everybody.
  await pickFile(page, file);
  await page.getByText('it is the last FULL layout for everybody').waitFor();
  // With a second full layout for everybody in the store, the standard one is no longer the last,
  // and the same file is accepted.
  store.transaction(() =>
    store.put('SetupSheetStyle', { ...standard, _id: '00000000000000000000feed', name: 'Spare' }),
  );
  await pickFile(page, file);
  await page.getByText('All changes saved!').waitFor();
  await page.getByRole('button', { name: 'Edit Corners' }).waitFor();
  // The layout is still found under its old name, so the file brought its blocks but not its name.
  expect(withoutIDs(layoutNamed(standard.name).blocks)).toEqual(withoutIDs(layoutNamed('Corners').blocks));
});
