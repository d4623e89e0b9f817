/*
 * Adds, edits and deletes records in the administration pages and compares them with the server's
 * store. open() signs a person in at a page, actOnRow() finds a row of the grid by its text and
 * presses one of its icons, and save() presses the button of whichever form is open. The tests
 * share one world, so they look for their own records by name or another field. Before going on
 * they wait for the page's message or for a row, because a check of the store right after the
 * click could come too early.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

async function open(username: 'admin' | 'claire', path: string) {
  const page = await world.open();
  await world.signIn(page, username, path);
  return page;
}

/**
 * Gives the first match, or undefined if there is none, so the value should belong to one record
 * only.
 */
const stored = (collection: string, field: string, value: string) =>
  world.server.store.where(collection, field, value)[0];

/** Clicks an icon in the row with a text. The icons of a row stand in a part of the grid of their own. */
async function actOnRow(page: Page, text: string, action: 'edit item' | 'delete item') {
  // The text is found in one part of the row and the icon in another, but both carry the same
  // row-id. If several rows contain the text, the first is taken.
  const id = await page.locator('.ag-row', { hasText: text }).first().getAttribute('row-id');
  await page.locator(`[row-id="${id}"]`).getByRole('button', { name: action }).click();
}

const save = (page: Page) => page.getByRole('button', { name: 'Save', exact: true }).click();

test('an administrator adds a person, edits it and hands over a new password', async () => {
  const page = await open('admin', '/admin/persons');
  await page.getByRole('button', { name: 'Add new person' }).click();
  await page.getByLabel('Name', { exact: true }).fill('Yannick Roth');
  await page.getByLabel('Role', { exact: true }).selectOption('DRIVER');
  await page.getByLabel('Acronym').fill('ROT');
  await page.getByLabel('Username').fill('yr');
  await page.getByText('Username requires 3 or more characters').waitFor();
  await page.getByLabel('Username').fill('y.roth');
  await page.getByLabel('E-Mail').fill('roth@velmora.example');
  await page.getByLabel('RunSheet Style').selectOption({ index: 1 });
  await save(page);
  await page.getByText('Person created').waitFor();

  // Filters the list by role, so that the row of the new person comes into sight.
  await page.getByRole('combobox', { name: 'Roles' }).click();
  await page.getByRole('option', { name: 'DRIVER' }).click();
  await page.keyboard.press('Escape');
  // Somebody with another role has to disappear first. Until then the rows are still moving, and a
  // click could land on the wrong one.
  await page.getByText('Ingrid Solberg').waitFor({ state: 'detached' });
  await actOnRow(page, 'Yannick Roth', 'edit item');

  // An emptied field has to remove the address, not keep the old one.
  await page.getByLabel('E-Mail').fill('');
  const cars = page.getByLabel('Visible Contestant IDs: search');
  await cars.fill('Continental');
  await cars.press('Enter');
  await cars.press('Escape');

  await page.getByRole('button', { name: 'Reset Password' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Reset Password' }).click();
  const dialog = page.getByRole('dialog', { name: 'Password Reset' });
  await dialog.getByRole('button', { name: 'Show the password' }).click();
  // The password can be read only after it has been shown, and it stands in the last code element
  // of the dialog.
  const password = await dialog.locator('code').last().innerText();
  await dialog.getByText('Close', { exact: true }).click();
  await save(page);
  await page.getByText('Person updated').waitFor();
  expect(stored('Person', 'username', 'y.roth')).toMatchObject({
    name: 'Yannick Roth',
    acronym: 'ROT',
    // The new car among them.
    visibleContestantIDs: [expect.any(String), expect.any(String), expect.any(String)],
  });
  // Missing and null both count as gone.
  expect(stored('Person', 'username', 'y.roth').email ?? null).toBeNull();

  // Signs in past the page, to show that the password in the dialog is really the one the server
  // accepts.
  const login = 'mutation ($password: String!) { login(username: "y.roth", password: $password) { token } }';
  const response = await fetch(`${world.address}/graphql`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ query: login, variables: { password } }),
  });
  expect((await response.json()).data.login.token).toBeTruthy();
});

test('management keeps persons, but gives nobody another role', async () => {
  const page = await open('claire', '/admin/persons');
  await page.getByRole('button', { name: 'Add new person' }).click();
  // Reads the choices anew at each call, as they may arrive after the form.
  const roles = () => page.getByLabel('Role', { exact: true }).locator('option').allInnerTexts();
  await expect.poll(roles).toContain('MANAGEMENT');
  // Asked only once MANAGEMENT is in the list. An empty list would not contain ADMIN either.
  expect(await roles()).not.toContain('ADMIN');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await actOnRow(page, 'Sven Harms', 'edit item');
  await page.getByLabel('Name', { exact: true }).fill('Sven Harms-Lund');
  expect(await page.getByLabel('Role', { exact: true }).isDisabled()).toBe(true);
  expect(await page.getByRole('button', { name: 'Reset Password' }).count()).toBe(0);
  // The state before the other change, from which the values that must not change are compared at
  // the end.
  const before = stored('Person', 'username', 'sven');
  // What somebody else stores meanwhile stays.
  const email = 'sven.harms@velmora.example';
  // Written while the form is open, so the form still holds the old address. If saving sent all
  // its fields, this one would be overwritten.
  world.server.store.transaction(() => world.server.store.put('Person', { ...before, email }));
  await save(page);
  await page.getByText('Person updated').waitFor();
  const { role, teamID, defaultRunSheetStyleID } = before;
  // The name comes from the form, the address from the store's own change, and role and team are
  // as before.
  expect(stored('Person', 'username', 'sven')).toMatchObject({ name: 'Sven Harms-Lund', role, teamID, email });
  expect(stored('Person', 'username', 'sven').defaultRunSheetStyleID ?? null).toBe(defaultRunSheetStyleID ?? null);
});

test('a department that is saved twice is one department, and an emptied text is gone', async () => {
  const page = await open('admin', '/admin/departments');
  await page.getByRole('button', { name: 'Manage Departments' }).click();
  await page.getByRole('menuitem', { name: 'Add Department' }).click();
  await page.getByLabel('Name').fill('Logistics');
  await save(page);
  // After the first save the same form goes on as an update. The second save therefore renames the
  // department instead of adding another.
  await page.getByRole('heading', { name: 'Update Department' }).waitFor();
  await page.getByLabel('Name').fill('Travel');
  await save(page);
  await page.getByText('Department updated').waitFor();
  const names = world.server.store.all('Department').map(({ name }) => name);
  expect(names).toContain('Travel');
  // Had the second save made a new record, the first name would still be here.
  expect(names).not.toContain('Logistics');

  await page.goto(`${world.url}#/admin/locations`);
  await actOnRow(page, 'Damper service', 'edit item');
  await page.getByLabel('Country').fill('');
  await save(page);
  await page.getByText('Location updated').waitFor();
  const location = stored('Location', 'name', 'Damper service');
  // The field beside the emptied one keeps its value, so only the country was removed.
  expect(location.city).toBe('Bergamo');
  expect(location.country ?? null).toBeNull();
});

test('a contestant needs a season', async () => {
  const page = await open('admin', '/admin/contestants');
  await page.getByRole('button', { name: 'Add new Contestant' }).click();
  const dialog = page.getByRole('dialog', { name: 'Add Contestant' });
  await dialog.getByLabel('Start Number').fill('99');
  await save(page);
  // Saving without a season is refused, and the form stays open with the start number in it.
  await dialog.getByText('Choose a season').waitFor();
  await dialog.getByRole('button', { name: 'Open the list' }).click();
  await page.getByRole('treeitem', { name: 'Electra Formula Series' }).click();
  const { _id: raceSeriesID } = stored('RaceSeries', 'name', 'Electra Formula Series');
  // Seasons are listed below their race series, so the series is opened first and its first stored
  // season is chosen by name.
  const season = world.server.store.where('Season', 'raceSeriesID', raceSeriesID)[0];
  await page.getByRole('treeitem', { name: season.name }).click();
  // The list no longer covers the fields below.
  await page.getByRole('tree').waitFor({ state: 'detached' });
  // The choice is now shown with a button that removes it, named by the path of series and season.
  await dialog.getByRole('button', { name: `Remove Electra Formula Series/${season.name}` }).waitFor();
  await save(page);
  await page.getByText('Contestant created').waitFor();
  const seasonID = season._id;
  expect(stored('Contestant', 'startNumber', '99')).toMatchObject({ seasonID });

  await actOnRow(page, '99', 'edit item');
  await page.getByLabel('Team').selectOption('Halden Electric');
  await page.getByLabel('Hidden from run sheet').check();
  await save(page);
  await page.getByText('Contestant updated').waitFor();
  const teamID = stored('Team', 'name', 'Halden Electric')._id;
  // The edit touched only team and visibility, so the season has to be the one chosen when the car
  // was added.
  expect(stored('Contestant', 'startNumber', '99')).toMatchObject({ seasonID, teamID, hidden: true });
});

test('a required issue status keeps its type and stays', async () => {
  const page = await open('admin', '/admin/user-enums');
  await page.getByLabel('Filter By Type:').selectOption('Issue Status');
  // An entry of another type disappears when the filter has taken effect. Only then is "Closed"
  // looked for among the rows.
  await page.getByText('Qualifying lap').waitFor({ state: 'detached' });
  await actOnRow(page, 'Closed', 'delete item');
  // It lies over the row's icons until it is clicked.
  await page.getByText('"Closed" is a required status and cannot be deleted').click();
  await actOnRow(page, 'Closed', 'edit item');
  // The type can't be changed, but the name can.
  expect(await page.getByLabel('Type', { exact: true }).isDisabled()).toBe(true);
  await page.getByLabel('Name', { exact: true }).fill('Done');
  await save(page);
  await page.locator('.ag-row', { hasText: 'Done' }).first().waitFor();
  // Found by its systemKey, because the name has just changed. The key still being there shows
  // that it is the same record and not a new one.
  expect(stored('AnyUserEnum', 'systemKey', 'CLOSED')).toMatchObject({ name: 'Done', type: 'USER_ENUM_ISSUE_STATUS' });
});

/** Their lists, the fields of a new one, and one field that an edit changes, by label. */
const smallRecords = [
  ['teams', 'Team', { Name: 'Northgate' }, { 'Short Name': 'NOR' }, { name: 'Northgate', shortName: 'NOR' }],
  ['manufacturers', 'Manufacturer', { Name: 'Ostra' }, { Name: 'Ostra AB' }, { name: 'Ostra AB' }],
  [
    'chassis',
    'Chassis',
    { 'Chassis Reference': 'H24-099', 'Chassis Type': 'GT' },
    { 'Chassis Type': 'GT3' },
    { reference: 'H24-099', type: 'GT3' },
  ],
  ['tags', 'Tag', { 'Tag name': 'Urgent' }, { 'Tag name': 'Very urgent' }, { label: 'Very urgent' }],
] as const;

test('small records are added, edited and deleted', async () => {
  const page = await open('admin', '/home');
  // Fills in the fields by their exact labels, saves, and clears the message away. It serves for
  // adding as well as editing, so the form must be open already.
  const fill = async (fields: object) => {
    for (const [label, text] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(text);
    await save(page);
    // It would come to lie over the icons of the rows just when they are clicked.
    const message = page.getByRole('alert').filter({ hasText: /created|updated/i });
    // The event is sent to the message directly, without the mouse, so it works even while the
    // message is moving or covered.
    await message.dispatchEvent('click');
    await message.waitFor({ state: 'detached' });
  };
  for (const [path, collection, added, edited, expected] of smallRecords) {
    const count = () => world.server.store.all(collection).length;
    const before = count();
    // The first field of a new record is the one its row is found by. It therefore has to be shown
    // in the grid, and its text has to be unique there.
    const name = Object.values(added)[0];
    await page.goto(`${world.url}#/admin/${path}`);
    await page.getByRole('button', { name: `Add new ${collection}` }).click();
    await fill(added);
    await page.locator('.ag-row', { hasText: name }).first().waitFor();
    await actOnRow(page, name, 'edit item');
    await fill(edited);
    // The first expected field finds the record after the edit. For the manufacturer that is the
    // new name, "Ostra AB", for the chassis the unchanged reference "H24-099".
    const [field, text] = Object.entries(expected)[0];
    await page.locator('.ag-row', { hasText: text }).first().waitFor();
    expect(stored(collection, field, text), path).toMatchObject(expected);
    await actOnRow(page, text, 'delete item');
    await page.getByTestId('delete-btn').click();
    await page.locator('.ag-row', { hasText: text }).first().waitFor({ state: 'detached' });
    // Added and deleted once each, so the number is what it was. The path names the kind of record
    // if this fails.
    expect(count(), path).toBe(before);
  }
});

test('the settings of the server are there after a reload', async () => {
  const page = await open('admin', '/admin/server-settings');
  // A locator looks for the element at each use, so the same one serves after the reload.
  const box = page.getByLabel('Copy inactive parts');
  await box.check();
  await save(page);
  await page.getByText('Server settings saved').waitFor();
  // Waits until the form no longer counts as changed, so that the reload doesn't meet unsaved
  // input.
  await page.getByText('Unsaved changes').waitFor({ state: 'detached' });
  await page.reload();
  // Polled, because the box may be drawn before the settings have been loaded.
  await expect.poll(() => box.isChecked()).toBe(true);
});
