/*
 * Opens the dashboard on two consecutive runs of one car, with a single panel of a published
 * layout, and checks how differences are marked, simulated and copied. openPanel prepares the
 * page, readRow turns a table row into short texts, and write changes a setup in the store as a
 * colleague would. The tests share one world and the same two runs, and their changes stay. The
 * first expects the ride heights as the data came, so it has to run before the second, which
 * alters them.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * A function and not a constant, because the server is stopped and started in between; each call
 * asks the world for its present store.
 */
const store = () => world.server.store;
const write = (collection: string, id: string, values: object) =>
  store().transaction(() => update({ ...world.server, claims: null, address: '' }, collection, id, values));

/**
 * Only what findTab reads of a layout. Within this module the name hides the browser's own Node
 * type.
 */
interface Node {
  component?: string;
  children?: Node[];
}
/**
 * Searches depth first and returns the node itself if it is of that kind, otherwise the first hit
 * among its children. A node without children gives undefined.
 */
const findTab = (node: Node, kind: string): Node | undefined =>
  node.component === kind ? node : node.children?.map((child) => findTab(child, kind)).find((found) => found);

/** The car's last two runs beside each other, and nothing on the dashboard but one panel of a published layout. */
async function openPanel(kind: string) {
  // Takes the first tab of this kind from whichever published layout has one, so the panel is
  // tested with settings that are really in use.
  const [published] = store()
    .all('FlexLayoutConfig')
    .map(({ model }) => findTab(model.layout, kind))
    .filter((found) => found);
  const model = {
    global: {},
    borders: [],
    layout: { type: 'row', children: [{ type: 'tabset', children: [published] }] },
  };
  const page = await world.open({ viewport: { width: 1600, height: 900 } });
  const config = { _id: '', name: 'One', intendedFor: 'RUNSHEET', model };
  // Has to be stored before signing in, so that the dashboard finds this layout when it opens.
  await page.evaluate((value) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(value)), config);
  const [last] = store().where('RunSheet', 'info', 'Quali preparation');
  // The run before has the same session, the same car and an NRunTiming lower by one: for 2 it is
  // 1. The data must hold such a run, as its _id goes into the address below.
  const before = store()
    .where('RunSheet', 'sessionID', last.sessionID)
    .find((run) => run.contestantID === last.contestantID && run.NRunTiming === last.NRunTiming - 1) as Stored;
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${last._id}&run2=${before._id}&compare=1`);
  await page.getByRole('table').waitFor();
  return { page, last, before };
}

/** A row as it is read, with a star at each value that is marked. */
const readRow = (page: Page, name: string) =>
  page
    .getByRole('row', { name: new RegExp(`^${name}`) })
    .locator('td')
    .evaluateAll((cells) =>
      cells.map((cell) => {
        // A cell marked as a whole counts as one value. Otherwise its number spans are read one by
        // one, and a cell without any is read itself.
        const values = cell.matches('[data-different]') ? [cell] : cell.querySelectorAll('span[class*=tabular]');
        const texts = [...(values.length ? values : [cell])].map(
          (one) => one.firstChild?.textContent + (one.matches('[data-highlight], [data-different]') ? '*' : ''),
        );
        // Four wheels in one cell become "52.0* / 54.0 / 65.0 / 65.0", where only the first is
        // marked.
        return texts.join(' / ');
      }),
    );

test('what was changed on the car since the other run is marked, also when a colleague changes it now', async () => {
  const { page, last } = await openPanel('table_SETUPOVERVIEW');
  // The older run comes first and the last run second, and the mark stands at the second.
  await expect.poll(() => readRow(page, 'Rear wing')).toEqual(['P6', 'P5*']);
  const heights = '54.0 / 54.0 / 65.0 / 65.0';
  expect(await readRow(page, 'Ride height')).toEqual([heights, heights]);
  // Stored as 0.052 and shown as 52.0. The front left wheel is the first of the four values, the
  // rear right one, changed below, the last.
  write('CarSetup', last.setupID, { frontLeft: { hRide: 0.052 } });
  await expect.poll(() => readRow(page, 'Ride height')).toEqual([heights, '52.0* / 54.0 / 65.0 / 65.0']);
  // The next change is written while the server is stopped, so no page can be told of it. After
  // the start the page has to catch up by itself.
  const start = await world.stopServer();
  write('CarSetup', last.setupID, { rearRight: { hRide: 0.066 } });
  await start();
  const changed = [heights, '52.0* / 54.0 / 65.0 / 66.0*'];
  await expect.poll(() => readRow(page, 'Ride height')).toEqual(changed);
  // The other way round, the older run is the changed one.
  await page.getByRole('button', { name: 'Global Settings' }).press('Enter');
  await page.getByRole('radio', { name: 'First to Last' }).press('ArrowRight');
  // The focus is back on the button that opened the settings, so whoever works by keyboard goes on
  // from there.
  await expect
    .poll(() => page.evaluate(() => document.activeElement?.getAttribute('aria-label')))
    .toBe('Global Settings');
  // The columns have changed places, and the stars stay with the second one: now the older values
  // 54.0 and 65.0 are marked against 52.0 and 66.0.
  await expect
    .poll(() => readRow(page, 'Ride height'))
    .toEqual(['52.0 / 54.0 / 65.0 / 66.0', '54.0* / 54.0 / 65.0 / 65.0*']);
});

test('only simulations that are missing are requested', async () => {
  const { page, last, before } = await openPanel('table_SETUPOVERVIEW');
  const type = 'STEADY_STATE_LATERAL';
  // Counts the run's results of this one type, so simulations of other types don't disturb the
  // comparison.
  const countOf = ({ _id }: Stored) =>
    store()
      .where('SimResult', 'runSheetID', _id)
      .filter(({ simType }) => simType === type).length;
  const [ofLast, ofBefore] = [last, before].map(countOf);
  // Waits until the dialog is gone, so that a second call can open it again.
  const dispatch = async () => {
    await page.getByRole('button', { name: 'Global Settings' }).click();
    await page.getByRole('button', { name: 'Dispatch Lateral Sim' }).click();
    await page.getByRole('dialog', { name: 'Global Settings' }).waitFor({ state: 'detached' });
  };
  // Both cars get a new ride height, for which a simulation has yet to be made.
  write('CarSetup', last.setupID, { rearLeft: { hRide: 0.067 } });
  write('CarSetup', before.setupID, { rearLeft: { hRide: 0.067 } });
  // The page must know both new values before it is asked, or it would judge by the old ones.
  await expect
    .poll(() => readRow(page, 'Ride height'))
    .toEqual([expect.stringContaining('67.0'), expect.stringContaining('67.0')]);
  await dispatch();
  // One more for each run. From here on nothing is missing, which the next two dispatches build
  // on.
  await expect.poll(() => [last, before].map(countOf)).toEqual([ofLast + 1, ofBefore + 1]);
  const none = page.getByText(`No ${type} simulation is missing`);
  // It goes by itself, so it is waited for while the dialog closes.
  await Promise.all([none.waitFor(), dispatch()]);
  // The first message has to be gone before the next dispatch, or the wait below would be met by
  // the old one.
  await none.waitFor({ state: 'detached' });
  // Locking a setup changes nothing on the car.
  write('CarSetup', last.setupID, { isLocked: true });
  await Promise.all([none.waitFor(), dispatch()]);
  expect([last, before].map(countOf)).toEqual([ofLast + 1, ofBefore + 1]);
});

test('a row is added to the table, once it says what it shows', async () => {
  const { page } = await openPanel('table_SETUPOVERVIEW');
  await page.getByRole('tab', { name: 'Setup comparison' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Settings' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Append Row' }).click();
  const row = dialog.getByRole('listitem', { name: /^Row/ }).last();
  await row.getByLabel('Row Name').fill('Fuel at start');
  await row.getByRole('button', { name: 'Add an element' }).click();
  await dialog.getByRole('button', { name: 'Apply' }).click();
  // The new element doesn't say yet what it shows, so Apply must leave the dialog open.
  expect(await dialog.isVisible()).toBe(true);
  // Opens a field, types to narrow the list and takes the last exact match, as the same text may
  // also stand elsewhere on the page.
  const choose = async (name: string, search: string, option: string) => {
    await row.getByLabel(name, { exact: true }).click();
    await page.keyboard.type(search);
    await page.getByText(option, { exact: true }).last().click();
  };
  await choose('Element', 'mFuelRunStart', 'mFuelRunStart');
  await choose('Measurement', 'mass', 'Mass');
  await choose('Unit', 'kilo', 'Kilograms');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await page.getByText('Table configuration updated').waitFor();
  // Both runs show a number with one decimal. Only the second may carry a star, since the first is
  // what it is compared with.
  await expect
    .poll(() => readRow(page, 'Fuel at start'))
    .toEqual([expect.stringMatching(/^\d+\.\d$/), expect.stringMatching(/^\d+\.\d\*?$/)]);
});

test('values are copied into another setup, and a refusal can be tried again', async () => {
  const { page, last, before } = await openPanel('compareTree');
  write('CarSetup', last.setupID, { brakeSystem: { rBrakeF: 0.57 } });
  // The spring is also entered as a part that sits on the older run's chassis, front left, with
  // the specification of that run's setup. Copying another spring then conflicts with what is on
  // the car.
  const { chassisAssemblyID, frontLeft } = store().get('CarSetup', before.setupID) as Stored;
  const ofSpring = { specificationID: frontLeft.spring.specificationID };
  const [partID, _id] = ['00000000000000000005b712', '00000000000000000005b713'];
  store().transaction(() => {
    store().put('Part', { _id: partID, reference: 'spring', ...ofSpring });
    const place = { parentID: chassisAssemblyID, readingLocation: 'FRONT_LEFT' };
    store().put('PartInstance', { _id, partID, ...place, ...ofSpring });
  });
  // Here the last run comes first: its 0.57 reads 57.0, and the older run is the marked one.
  await expect.poll(() => readRow(page, 'Brake balance')).toEqual(['57.0', '55.0*']);
  const name = `Run ${last.NRunTiming} (${last.NRun})`;
  // Brackets would form a group in the expression, so each becomes a dot that fits one character:
  // "Run 2 (2)" turns into "Run 2 .2.".
  await page
    .getByRole('button', { name: new RegExp(`^Copy the setup data of .*${name.replace(/[()]/g, '.')}`) })
    .click();
  const dialog = page.getByTestId('confirmation-modal');
  await dialog.getByRole('button', { name: 'Select All', exact: true }).click();
  await dialog.getByText('Are you sure to copy this setups data into 1 setups?').waitFor();
  // Only the request that applies the copy is refused; everything else still reaches the server.
  await page.route('**/graphql', (route) =>
    route.request().postData()?.includes('ApplyPackageItemsForCopyConfirm')
      ? route.fulfill({ json: { errors: [{ message: 'The workshop has the car' }] } })
      : route.continue(),
  );
  await dialog.getByRole('button', { name: 'Apply' }).click();
  // With another spring, the run would have been driven without the one that was on the car.
  await page.getByRole('button', { name: 'Correct this run' }).click();
  await page.getByText('The workshop has the car').waitFor();
  // From here the same request gets through. The dialog has stayed open, and Apply is pressed
  // again without selecting anything anew.
  await page.unroute('**/graphql');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await dialog.waitFor({ state: 'detached' });
  const [source, target] = [last, before].map(({ setupID }) => store().get('CarSetup', setupID) as Stored);
  // Compared with itself except for one value, so only the brake balance is tested, whatever else
  // the object holds.
  expect(target.brakeSystem).toEqual({ ...target.brakeSystem, rBrakeF: 0.57 });
  expect(target.frontLeft.spring).toEqual(source.frontLeft.spring);
  // Correcting the run has taken the old spring off the car, so its entry is gone.
  expect(store().get('PartInstance', _id)).toBeUndefined();
  // Even with everything selected, the setup keeps its own title.
  expect(target.title).not.toBe(source.title);
  await page.getByText('No differences between these runs').waitFor();
});
