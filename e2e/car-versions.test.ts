/*
 * Follows setups through a change of their car's specification, with one page that edits the draft
 * and another that has a sheet open. The first test puts the draft into force while the sheet is
 * offline and holds unsent clicks, then lets it reconnect. The second moves a setup onto the draft
 * itself and watches corrections arrive in the sheet without a reload. They share one world, so
 * the second takes another setup of the same title.
 */
import { expect, test } from 'vitest';
import type { Fields, Stored } from '../server/store.ts';
import { setupNamed, specOf, world } from './specWorld.ts';

test('clicks stay at their adjusters when the car gets a new version, and who loses some reads it', async () => {
  const setup = setupNamed('Quali');
  // The draft's id is read before the new version comes into force, while the setup still points
  // at the old specification.
  const draft: string = specOf(setup.chassisSpecID).nextIterationID;
  // Read anew at each call. An adjuster without a value gives null, so it keeps its place in the
  // comparison.
  const clicks = () => setupNamed('Quali').frontLeft.damper.adjusters.map(({ value }: Fields) => value ?? null);
  const [page, sheet] = [await world.open(), await world.open()];
  await world.signIn(sheet, 'tom', `/setupsheets/${setup._id}`);
  const adjuster = (place: number) => sheet.getByTestId(`setupsheetfield-frontLeft.damper.adjusters.${place}.value`);
  await expect.poll(() => adjuster(3).inputValue()).toBe('6');

  await world.signIn(page, 'marta', `/specifications/chassis-specs/${draft}/suspension-components/dampers`);
  await page.getByTestId('icon-edit').first().click();
  const dialog = page.getByRole('dialog');
  // The first Name field is the damper's own, so index 1 is that of its first adjuster.
  await dialog.getByLabel('Name').nth(1).fill('Low Bump');
  // Removes the third adjuster, Rebound LS. The one at place 3 moves up to place 2.
  await dialog.getByRole('button', { name: 'Delete' }).nth(2).click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'detached' });

  // Offline from here on, so both entries are made for the old places and wait in the page while
  // the version changes.
  await sheet.context().setOffline(true);
  await adjuster(2).fill('15');
  await adjuster(3).fill('9');
  await sheet.keyboard.press('Tab');
  await sheet.getByText('2 changes waiting').waitFor();

  await page.getByRole('button', { name: 'Go Back' }).click();
  await page.getByRole('button', { name: 'Enforce Latest Version' }).click();
  // Whoever enforces the version is told which clicks get lost before confirming.
  await dialog.getByText('Norvik N4: Rebound LS').waitFor();
  await dialog.getByRole('button', { name: 'Enforce Latest Version' }).click();
  // The value 6 stood at place 3 and is now at place 2: it has followed its adjuster and not its
  // number.
  await expect.poll(clicks).toEqual([8, 12, 6]);

  await sheet.context().setOffline(false);
  // The waiting 9 was entered at place 3 and arrives at place 2, with its adjuster. The 15 must
  // not end up there, as its own adjuster is gone.
  await expect.poll(clicks).toEqual([8, 12, 9]);
  await expect.poll(() => adjuster(2).inputValue()).toBe('9');
  expect(await adjuster(3).count()).toBe(0);
  await sheet.getByText('1 change not saved').click();
  await sheet.getByText('The damper has no adjuster "Rebound LS" any more.').waitFor();
});

test('an open sheet and the build of the car know what a draft has by now', async () => {
  const { store } = world.server;
  // Of a car whose draft nobody has changed yet.
  const setup = store.where('CarSetup', 'title', 'Quali').at(-1) as Stored;
  const draft = specOf(specOf(setup.chassisSpecID).nextIterationID);
  const [battery, part] = ['000000000000000000ba77e1', '000000000000000000ba77e2'];
  // Prepares a battery that the draft lists, a part of that kind and a setup that uses the draft,
  // in one step.
  store.transaction(() => {
    store.put('AnySpecification', { _id: battery, type: 'CUSTOM', name: 'Battery', readingsRequired: 'SINGLE' });
    store.put('AnySpecification', { ...draft, customSpecIDs: [...draft.customSpecIDs, battery] });
    const [{ partStatus, teamIDs }] = store.where('Part', 'reference', 'H24-003-N4-0');
    store.put('Part', { _id: part, reference: 'BAT-1', specificationID: battery, partStatus, teamIDs });
    store.put('CarSetup', { ...setup, chassisSpecID: draft._id });
  });
  const [page, sheet] = [await world.open(), await world.open()];
  await world.signIn(sheet, 'admin', `/setupsheets/${setup._id}`);
  const damper = sheet.getByTestId('setupsheetfield-frontLeft.damper.specificationID');
  await damper.waitFor();

  await world.signIn(page, 'admin', `/specifications/chassis-specs/${draft._id}/suspension-components/dampers`);
  const firstRow = page.locator('.ag-row[row-index="0"]');
  const idsShown = () => firstRow.evaluateAll((rows) => rows.map((row) => row.getAttribute('row-id')));
  await page.getByTestId('icon-edit').first().click();
  // Kept to notice when the row stands for another record; editing before that would open the
  // damper of the old version.
  const [before] = await idsShown();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').nth(1).fill('Slow Bump');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await sheet.getByLabel('Damper front left Slow Bump').waitFor();
  // The draft's damper must replace the old one in the list, not appear beside it under the same
  // name.
  await expect.poll(() => damper.locator('option', { hasText: /^Norvik N4$/ }).count()).toBe(1);
  // The draft has a damper of its own by now, which is corrected in place.
  await expect.poll(idsShown).not.toContain(before);
  await firstRow.getByTestId('icon-edit').click();
  await dialog.getByLabel('Name').first().fill('Norvik N4 b');
  await dialog.getByLabel('Name').nth(1).fill('Slower Bump');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await sheet.getByLabel('Damper front left Slower Bump').waitFor();
  await expect.poll(() => damper.locator('option:checked').innerText()).toBe('Norvik N4 b');

  await page.goto(`${world.url}#/assemblies/${setup.chassisAssemblyID}`);
  await page.getByRole('button', { name: 'Add Part' }).click();
  await page.getByRole('menuitem', { name: 'From existing' }).click();
  // The battery was added to the draft, so finding its part here shows that the build goes by the
  // draft as well.
  await page.getByTestId('add-existing-part-modal').getByText('BAT-1').waitFor();
});
