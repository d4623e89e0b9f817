/*
 * Drives the pages of chassis specifications, setups and assemblies in a browser and checks the
 * outcome in the server's store, which the tests read directly. One world serves all of them and
 * they run in turn, so what one releases or adds is still there for the next. A version leads to
 * its successor by nextIterationID; the first and the last test follow that link from a version in
 * use to its draft.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { setupNamed, specOf, world } from './specWorld.ts';

/**
 * Follows the IDs that the version itself lists, so two results differ when a spring was added,
 * swapped or altered. The values are those of the store, in N/m and m: 230 N/mm reads 230,000.
 */
const springsOf = (chassisSpecID: string) =>
  specOf(chassisSpecID).springSpecIDs.map((id: string) => [specOf(id).name, specOf(id).kSpring, specOf(id).xFree]);
/**
 * Tells buttons and rows apart by their text. An input has no text content, so fields are checked
 * by waitInField instead.
 */
const focused = (page: Page) => page.evaluate(() => document.activeElement?.textContent);
/** What is typed from then on goes into this field of the dialog. */
async function waitInField(page: Page, label: string) {
  const field = page.getByRole('dialog').getByLabel(label);
  await field.waitFor();
  // Keys go to whatever has the focus, and the field can be visible before it has it; typing too
  // early would lose characters.
  await expect.poll(() => field.evaluate((element) => element === document.activeElement)).toBe(true);
}

test('springs are entered by keyboard, released, and chosen in a setup; the version before stays as it was', async () => {
  const setup = setupNamed('Quali');
  const released: string = setup.chassisSpecID;
  const draft: string = specOf(released).nextIterationID;
  // Taken before anything is typed, to prove at the end that work on the draft did not reach the
  // released version.
  const before = springsOf(released);
  const page = await world.open();
  await world.signIn(page, 'marta', `/specifications/chassis-specs/${draft}/suspension-components/main-springs`);
  const add = page.getByRole('button', { name: 'Add Spring' });
  await add.focus();
  const { keyboard } = page;
  // The lengths are in mm, the first with a decimal comma: "160,5" has to arrive as 0.1605 m.
  const sheet = [
    ['Spring 230 N/mm', '230', '160,5'],
    ['Spring 250 N/mm', '250', '155'],
  ];
  for (const [place, [name, rate, length]] of sheet.entries()) {
    // Opens the dialog from the focused button. In the second round this works because the first
    // one ended with the focus back on "Add Spring".
    await keyboard.press('Enter');
    await waitInField(page, 'Name');
    await keyboard.type(name);
    // Place 0 is the first spring: it alone gets "front left" in the field after the name, where
    // Enter takes the choice and Tab moves on. The second spring is saved straight from its name.
    if (!place) {
      await keyboard.press('Tab');
      await keyboard.type('front left');
      await keyboard.press('Enter');
      await keyboard.press('Tab');
    }
    await keyboard.press('Enter');
    // The new row, and then its rate.
    await expect.poll(() => focused(page)).toBe(name);
    await keyboard.press('Enter');
    await waitInField(page, 'Rate');
    await keyboard.type(rate);
    await keyboard.press('Tab');
    await keyboard.type(length);
    await keyboard.press('Enter');
    // Waiting here also keeps the next Enter from landing in a dialog that is still closing.
    await expect.poll(() => focused(page)).toBe('Add Spring');
  }
  // New springs are appended, so the last two are those of the sheet, whatever the draft held
  // before. The store is read once, without polling: both have to be saved by the time the focus
  // is back.
  expect(springsOf(draft).slice(-2)).toEqual([
    ['Spring 230 N/mm', 230_000, 0.1605],
    ['Spring 250 N/mm', 250_000, 0.155],
  ]);

  await page.getByRole('button', { name: 'Go Back' }).click();
  await page.getByLabel('Released').first().click();
  await page.getByText('Recommended Release: Minor').waitFor();
  await page.getByLabel('New version').fill('1.2.0');
  await page.getByRole('button', { name: 'Release', exact: true }).click();
  await page.getByText('Chassis specification released successfully').waitFor();
  // Releasing keeps the ID: the draft itself becomes version 1.2.0.
  expect(specOf(draft)).toMatchObject({ released: true, version: '1.2.0' });
  expect(springsOf(released)).toEqual(before);

  await page.getByRole('button', { name: 'Enforce Latest Version' }).click();
  // The button of the page and the one that confirms have the same name, hence the search within
  // the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Enforce Latest Version' }).click();
  // By now the released draft has a successor of its own. The setup moves two steps, from
  // `released` past `draft` to this one.
  const newest: string = specOf(draft).nextIterationID;
  await expect.poll(() => setupNamed('Quali').chassisSpecID).toBe(newest);

  await page.goto(`${world.url}#/setupsheets/${setup._id}`);
  const spring = page.getByTestId('setupsheetfield-frontLeft.spring.specificationID');
  await spring.selectOption('Spring 230 N/mm');
  // Looks the setup up again at each poll and compares the name, as the test knows no ID for the
  // spring in the newest version.
  const chosen = () => specOf(setupNamed('Quali').frontLeft.spring.specificationID).name;
  await expect.poll(chosen).toBe('Spring 230 N/mm');
});

test('a version that is released meanwhile takes no changes of a dialog that was open before', async () => {
  const chassis = world.server.store
    .where('AnySpecification', 'type', 'CHASSIS')
    .find(({ released, name }) => !released && name === 'Halden HE3') as Stored;
  const [page, other] = [await world.open(), await world.open()];
  await world.signIn(page, 'marta', `/specifications/chassis-specs/${chassis._id}/suspension-components/main-springs`);
  await page.getByTestId('icon-edit').first().click();
  // Left unsaved on purpose: this dialog stays open while the other window releases the version.
  await page.getByLabel('Rate').fill('999');

  await world.signIn(other, 'admin', `/specifications/chassis-specs/${chassis._id}/suspension-components/main-springs`);
  // Edits the second spring, not the one open in the first window. The save succeeds, so the
  // version still takes changes up to its release.
  await other.getByTestId('icon-edit').nth(1).click();
  await other.getByLabel('Free Length').fill('150');
  await other.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await other.getByText("Elastic element 'Spring 180 N/mm' updated").waitFor();
  await other.getByRole('button', { name: 'Go Back' }).click();
  await other.getByLabel('Released').first().click();
  await other.getByLabel('New version').fill('2');
  await other.getByRole('button', { name: 'Release', exact: true }).click();
  await other.getByText('Chassis specification released successfully').waitFor();

  // Taken after the other window's edit and the release, so only the late save could make a
  // difference.
  const before = springsOf(chassis._id);
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await page.getByText('is released and can not be changed').waitFor();
  // The refusal leaves the dialog open with what was typed.
  expect(await page.getByLabel('Rate').inputValue()).toBe('999');
  expect(springsOf(chassis._id)).toEqual(before);
});

test('a spare that was built for an older version goes into a car of the draft, and is tracked with that car', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/assemblies/');
  // Creates an assembly through the dialog and gives its ID. It ends on the edit page of the new
  // assembly, where the steps after each call go on.
  const build = async (name: string, version: RegExp, type: string) => {
    await page.goto(`${world.url}#/assemblies/`);
    await page.getByRole('button', { name: 'Add assembly' }).click();
    const dialog = page.getByRole('dialog');
    await dialog.getByLabel('Assembly Name').fill(name);
    await dialog.getByLabel('Assembly Reference').fill(name);
    const versions = dialog.getByRole('combobox', { name: 'Chassis' });
    // selectOption needs the full label, so the option is found by pattern and its text read
    // first. Options of a closed select don't count as visible, which is why the wait is for
    // "attached".
    const option = versions.locator('option').filter({ hasText: version });
    await option.waitFor({ state: 'attached' });
    await versions.selectOption({ label: (await option.textContent()) ?? '' });
    await dialog.getByLabel('Assembly Type').selectOption(type);
    await dialog.getByRole('button', { name: 'Save' }).click();
    await page.getByRole('heading', { name: `Edit Assembly: ${name}` }).waitFor();
    return world.server.store.where('AnyAssembly', 'name', name)[0]._id;
  };
  const spare = await build('Spare nose', /^Halden HE3 - 1\.0\.0/, 'SUB_ASSEMBLY');
  await page.getByText('Chassis Assembly not linked.').waitFor();
  // Built last, so that the page is on the car when the spare is added to it.
  const car = await build('Test car', /^Halden HE3 .*\(draft\)/, 'CHASSIS');

  await page.getByRole('button', { name: 'Add Sub-assembly' }).click();
  await page.getByRole('menuitem', { name: 'From existing' }).click();
  const row = page.locator('.ag-row', { hasText: 'Spare nose' });
  await row.getByRole('button', { name: 'Add', exact: true }).click();
  await expect.poll(() => world.server.store.get('AnyAssembly', spare)?.parentID).toBe(car);

  await page.goto(`${world.url}#/assemblies/${spare}`);
  // The wait starts before the click, or a quick request could be missed.
  const [request] = await Promise.all([
    page.waitForRequest((one) => !!one.postData()?.includes('mutation FixAssemblyTracking')),
    page.getByRole('button', { name: 'Update Tracking Values' }).click(),
  ]);
  // Started from the spare's page, the update names the car that the spare now belongs to, not the
  // spare.
  expect(request.postDataJSON().variables).toEqual({ chassisAssemblyIDs: [car] });
});

test('a new version shows the reference package that it has kept from the one before', async () => {
  const { store } = world.server;
  const [{ _id: packageID, chassisSpecID }] = store.where('Package', 'name', 'Tyre saver');
  const draft: string = specOf(chassisSpecID).nextIterationID;
  // Puts the draft into the state to be tested without the pages: its package is one that belongs
  // to the version before. The other fields are spread in so that they are kept.
  store.transaction(() => store.put('AnySpecification', { ...specOf(draft), copyReferencePackageID: packageID }));
  const page = await world.open();
  await world.signIn(page, 'marta', `/specifications/chassis-specs/${draft}`);
  const chosen = page.getByLabel('Copy Reference Package').locator('option:checked');
  await expect.poll(() => chosen.innerText()).toBe('Tyre saver');
});
