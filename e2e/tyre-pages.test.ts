/*
 * Drives the tyre forms and dialogs in a browser and checks in the server's store what each save
 * has written. Edits go in through the page, while change() writes past it and plays a second
 * person whose values must survive. The tests share one world and its store, so what one of them
 * stores is there for the next. Reads after a click are polled or follow a message on the page,
 * because the write comes later than the click.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import { corners } from '../src/domain/corners.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * It asks the store at each call, so a later call sees later values. Once a tyre is renamed its
 * old name finds nothing, and reading _id from the result throws.
 */
const tyreNamed = (name: string) => world.server.store.where('Tyre', 'name', name)[0];

/** As a colleague does it meanwhile. */
function change(type: string, id: string, record: object) {
  const { store } = world.server;
  // The record holds just the fields to change, and the others stay: a tyre given a new compound
  // this way is still found by its name.
  store.transaction(() => update({ ...world.server, claims: null, address: '' }, type, id, record));
}

async function openTyre(name: string): Promise<Page> {
  const page = await world.open();
  await world.signIn(page, 'aiko', `/system/server-data/data-overview/tyres/${tyreNamed(name)._id}`);
  // The form has to be there before a test calls change(), or it would start from the colleague's
  // values and no conflict would arise.
  await page.getByLabel('Compound', { exact: true }).waitFor();
  return page;
}

test('a tyre is corrected while somebody else scans its codes', async () => {
  const page = await openTyre('7-W6 FL');
  const { _id } = tyreNamed('7-W6 FL');
  change('Tyre', _id, { barcodeRegulation: 'R-1', mTyre: 11.9 });
  await page.getByLabel('Name *').fill(' ');
  await page.getByLabel('Compound', { exact: true }).fill('');
  // Typed as 165 and stored as 165_000, a factor of 1000.
  await page.getByLabel('Minimum Pressure - Team').fill('165');
  await page.getByRole('button', { name: 'Save' }).click();
  // It may also stand in the tooltip of the field.
  await page.getByText('Name is required').first().waitFor();
  await page.getByLabel('Name *').fill('7-W6 left');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Tyre "7-W6 left" updated').waitFor();
  const stored = world.server.store.get('Tyre', _id);
  expect(stored).toMatchObject({ name: '7-W6 left', barcodeRegulation: 'R-1', mTyre: 11.9, pTyreMinTeam: 165_000 });
  expect(stored).not.toHaveProperty('compound');
});

test('a request that gets lost on the way takes no status from the tyres', async () => {
  const page = await world.open();
  // Aborts the first matching request and lets the others through. The bracket after the query's
  // name keeps longer names that begin alike from matching. The flag is checked at the end, since
  // without a lost request the test would prove nothing.
  let isLost = false;
  await page.route('**/graphql', (route) => {
    if (isLost || !route.request().postData()?.includes('query GetTyreStatuses(')) return route.continue();
    isLost = true;
    return route.abort();
  });
  await world.signIn(page, 'aiko', '/tyres/tyresheet/event-tyres');
  await page.getByRole('gridcell', { name: 'Used', exact: true }).first().waitFor();
  expect(isLost).toBe(true);
  await page.close();
});

test('a new tyre joins the season and the event of its car', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const { eventID } = store.get('Session', run.sessionID) as Stored;
  const address = `contestantID=${run.contestantID}&eventID=${eventID}`;
  const page = await world.open();
  await world.signIn(page, 'aiko', `/system/server-data/data-overview/tyres/create?${address}`);
  await page.getByRole('heading', { name: 'Add event tyre' }).waitFor();
  await page.getByLabel('Name *').fill('Spare');
  // Times 1000 this is 123.4567, and the store gets it rounded to three decimals, 123.457.
  await page.getByLabel('Initial Mileage').fill('0.1234567');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Tyre "Spare" created').waitFor();
  const { _id, sRunInitial } = tyreNamed('Spare');
  expect(sRunInitial).toBe(123.457);
  expect(store.get('Contestant', run.contestantID)?.tyreIDs).toContain(_id);
  // The event has its own entry for the car, under the contestant's id and with its own list of
  // tyres. A new tyre has to be in both lists.
  const entries: Stored[] = store.get('Event', eventID)?.contestants;
  expect(entries.find((entry) => entry._id === run.contestantID)?.tyreIDs).toContain(_id);
});

test('a measurement keeps what nobody typed, in any unit, and each picture is attached once', async () => {
  const page = await openTyre('7-S1 FL');
  const { store } = world.server;
  const handlings = () => store.where('TyreHandling', 'mongoTyreId', tyreNamed('7-S1 FL')._id);
  const [first, last] = handlings();
  const dialog = page.getByRole('dialog');
  const save = async () => {
    await dialog.getByRole('button', { name: 'Save' }).click();
    await page.getByText('Tyre history entry saved').last().waitFor();
  };

  await page.getByRole('button', { name: 'Edit', exact: true }).last().click();
  await dialog.getByRole('combobox', { name: 'Select Unit' }).last().click();
  await page.getByRole('option', { name: 'THOU' }).click();
  // A thou is 0.0000254 m, and the field shows whole thou. Saving must not turn the stored O1 into
  // 114 × 0.0000254; it is expected back exactly as it was.
  await expect.poll(() => dialog.getByLabel('O1').inputValue()).toBe('114');
  // I5 is the fifth value of the array: 100 × 0.0000254 is 0.00254.
  await dialog.getByLabel('I5').fill('100');
  const [O1, , ...others] = last.wearMeasurements;
  // The dialog is open by now, so its own copy of the second value and of the comments is out of
  // date.
  change('TyreHandling', last._id, { wearMeasurements: [O1, 0.001, ...others], comments: 'Cut at the edge' });
  await dialog.locator('input[type=file]').setInputFiles({
    name: 'edge.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'),
  });
  await dialog.getByRole('button', { name: 'Remove file' }).waitFor({ state: 'attached' });
  await save();
  // The dialog stays open after saving. The second save runs with the file already attached, and
  // files must still have one element: toMatchObject compares the length of arrays, too.
  await dialog.getByRole('link', { name: 'edge.svg' }).waitFor();
  await dialog.getByLabel('Description').fill('Checked');
  await save();
  await expect
    .poll(() => handlings()[1])
    .toMatchObject({
      description: 'Checked',
      comments: 'Cut at the edge',
      wearMeasurements: [O1, 0.001, last.wearMeasurements[2], last.wearMeasurements[3], expect.closeTo(0.00254, 9)],
      files: [{ fileName: 'edge.svg' }],
    });
  await dialog.getByRole('button', { name: 'Cancel' }).click();

  await page.getByRole('button', { name: 'Delete', exact: true }).first().click();
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await expect.poll(() => handlings().map(({ _id }) => _id)).toEqual([last._id]);
  expect(first._id).not.toBe(last._id);
});

test("a run's tread is corrected marker by marker, and deleted only after a question", async () => {
  const page = await openTyre('7-S1 FR');
  const wears = () => world.server.store.where('TyreWear', 'tyreID', tyreNamed('7-S1 FR')._id);
  const [{ _id, wearMarkers }] = wears();
  // Any order of the markers is the same measurement.
  change('TyreWear', _id, { wearMarkers: Object.fromEntries(Object.entries(wearMarkers).reverse()) });
  await page.getByRole('button', { name: 'Show Wear' }).click();
  const dialog = page.getByRole('dialog');
  // 4 × 0.0000254 is 0.0001016. The other markers are expected exactly as they were, and toEqual
  // does not mind the order of the keys.
  await dialog.getByLabel('O1').fill('4');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => wears()[0].wearMarkers).toEqual({ ...wearMarkers, O1: expect.closeTo(0.0001016, 9) });
  await dialog.getByRole('button', { name: 'Delete' }).click();
  await page.getByText('Are you sure you wish to delete this measurement?').waitFor();
  // The first Delete has just asked; the entry goes with the button in the question.
  expect(wears()).toHaveLength(1);
  await page.getByTestId('delete-btn').last().click();
  await expect.poll(wears).toEqual([]);
});

test("a set's tyres are changed together, and what could not be saved stays in the form", async () => {
  const { store } = world.server;
  const page = await world.open();
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const { eventID } = store.get('Session', run.sessionID) as Stored;
  const { seasonID } = store.get('Event', eventID) as Stored;
  const { raceSeriesID } = store.get('Season', seasonID) as Stored;
  await page.evaluate((selection) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(selection)), {
    raceSeriesID,
    seasonID,
    eventID,
    sessionID: run.sessionID,
    contestantID: run.contestantID,
  });
  await world.signIn(page, 'aiko', '/tyres/tyresheet/event-tyres');
  await page.getByRole('row', { name: '7-M4' }).getByRole('button').first().click();
  await page.getByTestId('icon-edit').first().click();
  const dialog = page.getByRole('dialog', { name: 'Edit Tyre Set 7-M4' });
  const choose = async (name: string) => {
    await dialog.getByRole('combobox', { name: 'Field' }).click();
    await page.getByRole('option', { name, exact: true }).click();
  };
  await choose('Compound');
  await dialog.getByLabel('FL', { exact: true }).fill('Hard');
  await dialog.getByRole('button', { name: 'Copy FL to all tyres' }).click();
  await choose('Mass');
  await dialog.getByLabel('RR', { exact: true }).fill('12,9');
  // Four tyres have a new compound and one a new mass. They count as two changes, one for each
  // field.
  await dialog.getByText('2 changes').waitFor();

  const compounds = () => corners.map((corner) => tyreNamed(`7-M4 ${corner}`).compound);
  const { _id: refused } = tyreNamed('7-M4 RR');
  // Matching the id as well makes the update of one tyre fail and lets the other three through.
  // GraphQL reports such a failure in a list of errors, while the HTTP status can still be 200.
  const isRefused = (body: string | null) => !!body?.includes('mutation UpdateTyre') && body.includes(refused);
  await page.route('**/graphql', (route) =>
    isRefused(route.request().postData())
      ? route.fulfill({ json: { errors: [{ message: 'The tyre is locked' }] } })
      : route.fallback(),
  );
  await dialog.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Could not save 1 of 4 tyres').waitFor();
  expect(compounds()).toEqual(['Hard', 'Hard', 'Hard', 'Medium']);
  await dialog.getByRole('button', { name: 'Compound RR: Medium → Hard' }).waitFor();

  await page.unroute('**/graphql');
  // FL was saved as Hard and is now Soft. If the second save sent all four tyres again, Hard would
  // come back, so it must send RR alone.
  change('Tyre', tyreNamed('7-M4 FL')._id, { compound: 'Soft' });
  await dialog.getByRole('button', { name: 'Save' }).click();
  await dialog.waitFor({ state: 'detached' });
  expect(compounds()).toEqual(['Soft', 'Hard', 'Hard', 'Hard']);
  expect(tyreNamed('7-M4 RR').mTyre).toBe(12.9);
});
