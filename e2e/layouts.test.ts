/*
 * Saves, renames, publishes and loads layouts of the analysis page through its own buttons, then
 * looks at the records in the server's store. The one test is a chain: the first person's saved
 * layout is renamed and published, the second makes a version of it, and the first then meets the
 * published state in a window that has been open all along. Layouts are looked up by name, so
 * after the renaming only the new name finds them.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { DemoPerson } from '../server/demo/persons.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

async function openDashboard(username: DemoPerson) {
  const page = await world.open();
  await world.signIn(page, username, '/analysis/kpi-overview');
  await page.getByRole('tab', { name: 'Settings' }).click();
  return page;
}

const saved = (name: string) => world.server.store.where('FlexLayoutConfig', 'name', name);
/**
 * Collects the ids at any depth of the tree by searching its JSON text.
 */
const nodeIds = (model: unknown) => [...JSON.stringify(model).matchAll(/"id":"([^"]+)"/g)].map(([, id]) => id);
const save = (page: Page) => page.getByRole('button', { name: 'Save config' }).click();

async function choose(page: Page, layout: string, action: string) {
  await page.getByRole('button', { name: `Actions for ${layout}` }).click();
  await page.getByRole('menuitem', { name: action }).click();
  // Loading and publishing have to be confirmed by a button of the same name. Renaming asks for
  // the name first, so the caller fills in and confirms that itself.
  if (action !== 'Rename') await page.getByRole('button', { name: action, exact: true }).click();
}

test('an engineer arranges a layout by keyboard and saves it, and a colleague makes a version of it', async () => {
  const tom = await openDashboard('tom');
  // A panel at the side is folded by its own button. A symbol that closes it for good would be taken for that.
  await expect.poll(() => tom.getByRole('tab', { name: 'Settings' }).locator('svg:visible').count()).toBe(0);
  const tyres = tom.getByRole('tab', { name: 'Tyres' });
  await tyres.focus();
  await tyres.press('Enter');
  // Shift+F10 opens the context menu of the focused tab without a mouse.
  await tyres.press('Shift+F10');
  await tom.getByRole('menu').press('ArrowDown');
  await tom.keyboard.press('Enter');
  await tom.getByTestId('tab-type').press('Enter');
  await tom.keyboard.type('Lap Type');
  await tom.keyboard.press('ArrowDown');
  await tom.keyboard.press('Enter');
  await tom.getByRole('button', { name: 'Apply' }).press('Enter');
  await tom.getByText('Custom Filters').waitFor();

  await save(tom);
  await tom.getByText('Plot Configuration Added').waitFor();
  const [first] = saved('KPI Overview Example');
  expect(first).toMatchObject({ intendedFor: 'KPI', isPublic: false });
  // The second child is the tab set that the menu made for Tyres, so the split has been saved with
  // the layout.
  expect(first.model.layout.children[0].children[1]).toMatchObject({ name: 'Tyres', component: 'filter' });

  // While he works with it, the layout gets a name and targets elsewhere.
  await choose(tom, 'KPI Overview Example', 'Load');
  await choose(tom, 'KPI Overview Example', 'Rename');
  await tom.getByLabel('Please enter new name').fill('Race weekend');
  await tom.getByRole('button', { name: 'Rename' }).click();
  await tom.getByRole('button', { name: 'Actions for Race weekend' }).waitFor();
  await tom.getByRole('tab', { name: 'KPI' }).click();
  await save(tom);
  await tom.getByText('Plot Configuration Updated').first().waitFor();
  // The first tab is shown again, which needs no saying.
  await expect.poll(() => saved('Race weekend')[0].model.layout.children[0].selected).toBeUndefined();
  // Loading gives the nodes new ids. Saving afterwards still updates the same record, which is
  // found under its new name.
  expect(nodeIds(saved('Race weekend')[0].model.layout)).not.toContain(nodeIds(first.model.layout)[0]);
  await choose(tom, 'Race weekend', 'Publish');
  await expect.poll(() => saved('Race weekend')[0].isPublic).toBe(true);

  const marta = await openDashboard('marta');
  await choose(marta, 'Race weekend', 'Load');
  // The button goes away once the published layout is loaded. Saving before that would save the
  // layout shown until then.
  await marta.getByRole('button', { name: 'Add Tab' }).waitFor({ state: 'detached' });
  await save(marta);
  const version = marta.getByLabel('Version:');
  // The published layout has no version, and an empty text counts as the same, so it is refused as
  // existing.
  await version.fill('');
  await marta.getByRole('button', { name: 'Save', exact: true }).click();
  await marta.getByText('Version is already existing').waitFor();
  await version.fill('2');
  await marta.getByRole('button', { name: 'Save', exact: true }).click();
  await marta.getByText('Plot Configuration Added').waitFor();
  // Two records share the name: the published one is unchanged, and the version beside it starts
  // unpublished.
  expect(saved('Race weekend').map(({ version, isPublic }) => [version, isPublic])).toEqual([
    [undefined, true],
    ['2', false],
  ]);

  // Tom's window still shows what he published: another save of it asks for a version, too.
  await save(tom);
  await tom.getByRole('dialog', { name: 'Config Published: Update Version Number?' }).waitFor();
});
