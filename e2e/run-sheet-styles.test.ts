/*
 * Designs run sheet styles through the page and follows them to where they are used. In the first
 * test the steps build on each other: blocks are added, set up and moved in the preview, the style
 * is saved and compared with the store, then made marta's default and looked for on a run. The
 * second test deletes a style from under an open designer.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If opening the world failed, there is nothing to close, and without the question mark this would
// add an error of its own.
afterAll(() => world?.close());

/**
 * Names have to be exact, since some contain others: Comment is also part of Edit Comment (Run
 * Description).
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * The configurator opens out of the block's dialog, and the page has a Save of its own, so the
 * button is looked up inside the dialog that is meant.
 */
const saveIn = (page: Page, dialog: string) =>
  page.getByTestId(`${dialog}-modal`).getByRole('button', { name: 'Save', exact: true }).click();

test('a chief engineer designs a run sheet, sees it grow, and a run is shown in it', async () => {
  const { store } = world.server;
  const page = await world.open();
  await world.signIn(page, 'marta', '/templates/runsheet-styles');
  await press(page, 'Add new RunSheet Style');
  await page.getByLabel('RunSheet Style Name:').fill('Pit wall');
  const preview = page.getByLabel('Preview', { exact: true });

  await press(page, 'Comment');
  await press(page, 'Edit Comment (Run Description)');
  await page.getByLabel('Field', { exact: true }).click();
  await page.getByRole('option', { name: 'Tyre Comments' }).click();
  await saveIn(page, 'Edit CommentBlock');
  await preview.getByText('Tyre Comments').waitFor();

  await press(page, 'Lap Table');
  // A new table is empty, and says so where its laps will stand.
  await preview.getByText('No columns yet').waitFor();
  await press(page, 'Edit Lap Table');
  await press(page, 'Configure Table Layout');
  for (const [field, label] of [
    ['NLAPRUN', 'No.'],
    ['LAPTIME', 'Clock'],
  ]) {
    await press(page, 'Add column');
    // Each added column brings its own fields, so last() means those of the newest one.
    await page.getByLabel('Field', { exact: true }).last().click();
    await page.keyboard.type(field);
    await page.getByRole('treeitem', { name: field }).last().click();
    await page.getByLabel('Label', { exact: true }).last().fill(label);
  }
  await saveIn(page, 'Lap Table Configurator');
  await saveIn(page, 'Edit LapTableBlock');
  await preview.getByText('Clock').waitFor();

  // The laps go above the comment: with the pointer, and once more with the keys.
  const move = page.getByRole('button', { name: 'Move Lap Table' });
  // Compares the upper edges of the two move buttons; y grows downwards, so 120 for the laps and
  // 300 for the comment means above.
  const isAbove = async () => {
    const [laps, comment] = await Promise.all(
      [/^Move Lap Table/, /^Move Comment/].map((name) => page.getByRole('button', { name }).boundingBox()),
    );
    return (laps?.y ?? 0) < (comment?.y ?? 0);
  };
  expect(await isAbove()).toBe(false);
  await move.hover();
  const { x, y } = (await move.boundingBox()) ?? { x: 0, y: 0 };
  await page.mouse.down();
  // Moving in ten steps sends a series of pointer events, as a real drag does, instead of one
  // jump.
  await page.mouse.move(x + 10, y - 90, { steps: 10 });
  await page.mouse.up();
  await expect.poll(isAbove).toBe(true);
  // Over a disabled control it is let go, too.
  const inert = (await page.getByRole('button', { name: 'Documents' }).boundingBox()) ?? { x: 0, y: 0 };
  await move.hover();
  await page.mouse.down();
  await page.mouse.move(inert.x + 20, inert.y + 10, { steps: 10 });
  await page.mouse.up();
  // The placeholder marks the target during a drag. If it stayed, the block would still hang on
  // the pointer.
  await expect.poll(() => page.locator('.react-grid-placeholder').count()).toBe(0);
  await move.focus();
  await page.keyboard.press('ArrowDown');
  await expect.poll(isAbove).toBe(false);
  await page.keyboard.press('ArrowUp');
  await press(page, 'Save');
  await page.getByText('Runsheet style created!').waitFor();
  const [style] = store.where('RunSheetStyle', 'name', 'Pit wall');
  // The blocks are stored in the order in which they were added, and only y tells their place: the
  // table, added second, stands on top with 0.
  expect(style.blocks).toMatchObject([
    { type: 'COMMENT', field: 'tyreComments', title: 'Tyre Comments', y: 1 },
    { type: 'LAP_TABLE', y: 0, lapColumns: [{ field: 'NLAPRUN' }, { field: 'LAPTIME', label: 'Clock' }] },
  ]);

  const [person] = store.where('Person', 'username', 'marta');
  store.transaction(() => store.put('Person', { ...person, defaultRunSheetStyleID: style._id }));
  await page.goto(`${world.url}#/protocol/runsheets`);
  // The address before changed only after the #, so it takes a reload to start the page anew with
  // the new default style.
  await page.reload();
  const run = page.getByRole('article').first();
  await run.getByText('Clock').waitFor();
  await run.getByLabel('Tyre Comments', { exact: true }).waitFor();
});

test('what is being designed stays on the screen when a colleague deletes the style', async () => {
  const { store } = world.server;
  const [style] = store.where('RunSheetStyle', 'name', 'Laps only');
  const page = await world.open();
  await world.signIn(page, 'marta', `/templates/runsheet-styles/${style._id}`);
  // This block is not saved yet when the style disappears, so it exists only on the screen.
  await press(page, 'Brakes');
  store.transaction(() => store.remove('RunSheetStyle', style._id));
  await press(page, 'Save');
  await page.getByText('does not exist any more').waitFor();
  // By then the page has read the style again.
  await page.waitForLoadState('networkidle');
  // The button is there only as long as the added block is, so the click shows that the design has
  // survived.
  await press(page, 'Edit Brakes');
});
