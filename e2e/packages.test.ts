/*
 * Takes one package through its life in the browser: made from the difference between two runs,
 * edited, applied to the setup of another car and offered on that car's setup sheet. The steps
 * build on each other, and the test goes to the store directly to move the package to another
 * chassis version and to check which setup was changed.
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

/** The first entry of this name; the series that comes later has not been run yet. */
async function choose(page: Page, tree: string, words: string) {
  await page.getByLabel(`${tree}: search`).fill(words);
  await page.getByRole('treeitem', { name: words }).first().click();
  await page.keyboard.press('Escape');
}

test('what was changed between two runs is made a package, changed by hand and given to another car', async () => {
  const { store } = world.server;
  const page = await world.open();
  await world.signIn(page, 'tom', '/templates/packages');
  await page.getByRole('button', { name: 'Manage Packages' }).click();
  await page.getByText('Create Package').click();
  // With an event that was chosen by mistake, its run goes, too.
  for (const [what, words] of [
    ['event', 'Autodromo Sereno'],
    ['run', 'Run 1 (1)'],
    ['event', 'Autodromo Sereno'],
  ])
    await choose(page, `Candidate: ${what}`, words);
  // Both sides need an event before a run can be chosen. The package is what differs between them,
  // such as hRide with 0.056 in one run and 0.054 in the other.
  for (const [side, run] of [
    ['Baseline', 'Run 1 (1)'],
    ['Candidate', 'Run 3 (3)'],
  ]) {
    await choose(page, `${side}: event`, 'Karlsholm Ring');
    await choose(page, `${side}: run`, run);
  }
  const preview = page.getByRole('region', { name: 'Package content preview' });
  await preview.getByRole('row', { name: 'hRide 0.056 0.054' }).first().waitFor();
  await page.getByLabel('Name').fill('Low front');
  await page.getByLabel('Method').selectOption('DELTA');
  await page.getByRole('button', { name: 'Create Package' }).click();
  await page.getByText('Package created').waitFor();

  await page.goto(`${world.url}#/templates/packages`);
  await page.getByRole('row', { name: 'Low front' }).getByRole('button', { name: 'edit item' }).click();
  const item = page.getByRole('row').filter({ hasText: 'frontLeft/hRide' });
  // The field takes a thousand times the stored value: 53 typed here is found as 0.053 in the
  // setup further down.
  await item.getByLabel('Value').fill('53');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Package updated').waitFor();

  // The chassis has got a new version since.
  const [made] = store.where('Package', 'name', 'Low front');
  const { _id: chassisSpecID, rootSpecificationID } = store.get('AnySpecification', made.chassisSpecID) as Stored;
  const versions = store.where('AnySpecification', 'rootSpecificationID', rootSpecificationID).map(({ _id }) => _id);
  // Versions of one chassis share their rootSpecificationID. Any of them but the package's own
  // will do, and the package is moved there behind the page's back, so applying it has to work
  // across versions.
  const older = versions.find((id) => id !== chassisSpecID);
  store.transaction(() => store.put('Package', { ...made, chassisSpecID: older }));
  await page.goto(`${world.url}#/templates/packages/apply`);
  await page.getByLabel('Apply Low front').check();
  await choose(page, 'Events', 'Karlsholm Ring');
  const setup = page.getByRole('row', { name: '#8 Run 1' }).first();
  await setup.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Package applied').waitFor();
  // The edited value marks the setups that got the package, and just one may have it. Its right
  // side has 0.054, so the edit by hand changed the left side alone.
  const changed = store.all('CarSetup').filter(({ frontLeft }) => frontLeft?.hRide === 0.053);
  expect(changed).toMatchObject([{ frontRight: { hRide: 0.054 }, front: { antiRollBar: { position1: 'P2' } } }]);

  // The sheet of a setup offers those that fit it, and none of the other series.
  await page.goto(`${world.url}#/setupsheets/${changed[0]._id}`);
  await page.getByRole('button', { name: 'Apply Package' }).click();
  const offered = page.getByRole('dialog').getByRole('row');
  await offered.filter({ hasText: 'Low front' }).waitFor();
  // Packages of all versions of this chassis fit, not just those of the setup's own version. The
  // count is one higher because the heading of a table is a row as well.
  const fitting = store.all('Package').filter((one) => versions.includes(one.chassisSpecID));
  await expect.poll(() => offered.count()).toBe(fitting.length + 1);
});
