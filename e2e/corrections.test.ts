/*
 * Checks what happens when somebody changes the assembly of a run that has already been driven:
 * the page asks whether to correct that run or to go on with the one after it. `drivenRun` picks a
 * suitable pair of runs from the store, and the tests then compare the page with the store after
 * each answer. Both tests share one server, and the first leaves its car with two parts fewer, so
 * the second searches for its pair anew.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

const get = (collection: string, id: string) => world.server.store.get(collection, id) as Stored;

/** The last driven run of a car with parts that has another one after it: lists of cars begin with the newest. */
function drivenRun() {
  const { store } = world.server;
  // More than three parts are needed because the first test removes two and starts on a third. The
  // next run must be in the same session and have a setup, as its page is opened or offered as the
  // other answer.
  const run = store.all('RunSheet').findLast(({ mileage, setupID, nextRunSheetID, sessionID }) => {
    const next = store.get('RunSheet', nextRunSheetID);
    const car = store.get('CarSetup', setupID)?.chassisAssemblyID;
    return mileage && next?.setupID && next.sessionID === sessionID && partsIn(car).length > 3;
  }) as Stored;
  return { run, next: get('RunSheet', run.nextRunSheetID), car: get('CarSetup', run.setupID).chassisAssemblyID };
}
const partsIn = (id: string) => world.server.store.where('PartInstance', 'parentID', id);

test('a part leaves a driven run only when somebody corrects that run', async () => {
  const { run, next, car } = drivenRun();
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const question = page.getByTestId('correction');
  const openParts = async () => {
    await world.signIn(page, 'marta', `/assemblies/${car}`);
    await page.getByRole('button', { name: 'Show flat parts list' }).click();
  };
  const rows = page.locator('.ag-row').getByRole('button', { name: 'delete item' });
  const takeOut = async () => {
    await rows.first().click();
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
  };
  const count = partsIn(car).length;
  await openParts();
  await takeOut();
  await expect.poll(() => question.innerText()).toMatch(/\d km of \w+ run \d+ are taken from the part\./);
  await question.getByRole('button', { name: 'Cancel' }).click();
  // Two steps back: the question has been answered with Cancel, and now the confirmation that
  // `takeOut` opened is left as well.
  await page.getByRole('button', { name: 'Cancel' }).click();
  expect(partsIn(car)).toHaveLength(count);

  // Counted apart from `partsIn`, which knows only the direct children of the assembly, while the
  // flat list may show further rows.
  const shown = await rows.count();
  await takeOut();
  await question.getByRole('button', { name: 'Correct this run' }).click();
  await expect.poll(() => partsIn(car).length).toBe(count - 1);
  // Whoever is correcting it isn't asked again, until they have left it.
  await expect.poll(() => rows.count()).toBe(shown - 1);
  await takeOut();
  await expect.poll(() => partsIn(car).length).toBe(count - 2);
  await openParts();
  // It begins with what the machine still knew.
  await expect.poll(() => rows.count()).toBe(shown - 2);
  await takeOut();
  // Choosing the following run leads to its setup and leaves the driven one alone, so neither the
  // parts nor the mileage may change.
  await question.getByRole('button', { name: `run ${next.NRunTiming}` }).click();
  await expect.poll(() => page.url()).toContain(`/setupsheets/${next.setupID}`);
  expect(partsIn(car)).toHaveLength(count - 2);
  expect(get('RunSheet', run._id).mileage).toBe(run.mileage);
});

test('an assembly that another setup has is copied, whichever button one takes', async () => {
  const { run, next, car } = drivenRun();
  const before = get('CarSetup', next.setupID).chassisAssemblyID;
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'marta', `/setupsheets/${next.setupID}`);
  await page.getByRole('button', { name: 'Assign Assembly' }).click();
  // Run number and assembly name are asked for together, since either alone might fit several
  // rows.
  const row = page.locator('.ag-row', { hasText: `Run ${run.NRun}` }).filter({ hasText: get('AnyAssembly', car).name });
  await row.first().getByRole('button', { name: 'Assign Assembly' }).click();
  await page.getByRole('button', { name: 'Correct this run' }).click();
  await page.getByText('so this one got a copy').waitFor();
  const { chassisAssemblyID } = get('CarSetup', next.setupID);
  // A third id, neither the former assembly nor the chosen one, proves the copy. The driven run
  // has to keep the original.
  expect([before, car]).not.toContain(chassisAssemblyID);
  expect(get('CarSetup', run.setupID).chassisAssemblyID).toBe(car);
  // The copy comes first in the list, and then what the run was built of before. That is no run's now.
  const runAt = (index: number) => page.locator(`.ag-row[row-index="${index}"] [col-id="run"]`).innerText();
  await expect.poll(() => runAt(1)).toBe('-');
  await expect.poll(() => runAt(0)).toContain(`Run ${next.NRun}`);
});
