/*
 * Builds up a championship from an empty database through the forms, in the order in which one
 * record needs another: a track with its layout, a series with a season, an event with sessions,
 * then team, persons and a further contestant. At the end an engineer adds a run in a page of his
 * own. The helpers act on the one dialog that is open, and save returns when it has closed, so the
 * next step doesn't meet the old dialog.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld({ data: 'empty' });
});
afterAll(() => world?.close());

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const follow = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).click();

/** Fills the open dialog by its labels. */
async function fill(page: Page, fields: Record<string, string>) {
  const dialog = page.getByRole('dialog');
  // Without an exact match, Name would also find Short Name.
  for (const [label, text] of Object.entries(fields)) await dialog.getByLabel(label, { exact: true }).fill(text);
}

async function save(page: Page) {
  await press(page, 'Save');
  // A refused save leaves the dialog open and makes the test fail here, so save serves just for
  // entries that must be accepted.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

/** Chooses in the list that opens at `label`, or opens branch after branch of a tree, which stays open. */
async function choose(page: Page, label: string, ...path: string[]) {
  await page.getByRole('combobox', { name: label, exact: true }).last().click();
  // The same words may also stand on the page behind; the last match is taken as the one in the
  // list opened most recently.
  for (const name of path) await page.getByText(name, { exact: true }).last().click();
  // With a single name the list closes by itself. A path such as Lakeside, Long leaves the tree
  // open, and Escape closes it.
  if (path.length > 1) await page.keyboard.press('Escape');
}

/**
 * Name, short name, type, start and end, in the order in which the loop below takes them apart.
 */
const sessions = [
  ['Practice', 'FP', 'FreePractice', '09:00', '10:00'],
  ['Qualifying', 'Q', 'Qualifying', '12:00', '12:30'],
  ['Race', 'R', 'Race', '15:00', '16:00'],
] as const;

test('from an empty database to a run in a session', async () => {
  const { store } = world.server;
  // The browser runs in another time zone than the track, which is given Europe/Helsinki.
  const page = await world.open({ timezoneId: 'Europe/Berlin' });

  await world.signIn(page, 'admin', '/admin/tracks');
  // The second click ends beside the dialog that the first one opens.
  await page.getByRole('button', { name: 'Add Track' }).dblclick({ delay: 100 });
  await page.getByRole('dialog').getByLabel('Name', { exact: true }).focus();
  // Goes through the fields by keyboard, so their order in the dialog must be name, short name and
  // time zone.
  for (const text of ['Lakeside', 'LAK', 'Europe/Helsinki']) {
    await page.keyboard.type(text);
    await page.keyboard.press('Tab');
  }
  await save(page);
  await press(page, 'edit item');
  await press(page, 'Add Layout');
  await fill(page, { Name: 'Long' });
  await save(page);

  await page.goto(`${world.url}#/admin/event-manager/race-series`);
  await press(page, 'Add Race Series');
  await fill(page, { Name: 'Northern Cup', 'Short Name': 'NC' });
  await save(page);
  await follow(page, 'Northern Cup');
  await press(page, 'Add Season');
  await fill(page, { Name: '2027', 'Start Number': '7', Class: 'GT3' });
  // The start number and class typed before belong to the contestant, who has to be added before
  // the season is saved.
  await press(page, 'Add Contestant to Season');
  await save(page);

  await follow(page, '2027');
  await press(page, 'Add Full Event');
  await page.getByRole('menuitem', { name: 'Add Full Event' }).click();
  await fill(page, { 'Event name': 'Round 1', 'Event Number': '1' });
  await choose(page, 'Event Type', 'Race');
  await choose(page, 'Track and layout', 'Lakeside', 'Long');
  // Counts through the whole dialog: 0 and 1 are start and end of the event, and those of the
  // sessions follow.
  const times = (label: string) => page.getByRole('dialog').getByLabel(label);
  await times('Local Time').nth(0).fill('2027-05-01T08:00');
  await times('Local Time').nth(1).fill('2027-05-01T18:00');
  for (const [index, [name, shortName, type, start, end]] of sessions.entries()) {
    // The dialog already offers one session, so a new one is added from the second on.
    if (index) await press(page, 'Add Session');
    // Within its region, 0 and 1 are the times of this session and not those of the event.
    const session = page.getByRole('region', { name: `Session ${index + 1}` });
    await session.getByLabel('Session name (timing)').fill(name);
    await session.getByLabel('Short name').fill(shortName);
    await session.getByRole('combobox', { name: 'Session type' }).click();
    await page.getByRole('option', { name: type, exact: true }).click();
    await session.getByLabel('Local Time').nth(0).fill(`2027-05-01T${start}`);
    await session.getByLabel('Local Time').nth(1).fill(`2027-05-01T${end}`);
  }
  // Correcting the event's start also corrects what it was compared with.
  await times('Local Time').nth(0).fill('2027-05-01T17:00');
  // Pressed directly, as save would wait for a dialog that must stay open: an event start of 17:00
  // is later than the start of all three sessions.
  await press(page, 'Save');
  const refusal = page.getByText('Session start time must be at or after event start time');
  await refusal.first().waitFor();
  await times('Local Time').nth(0).fill('2027-05-01T08:00');
  // The sessions weren't touched, so their messages must go when the event's start alone is
  // corrected.
  await expect.poll(() => refusal.count()).toBe(0);
  await save(page);
  await follow(page, 'Round 1');
  await page.getByText('Qualifying', { exact: true }).waitFor();
  // Length and order count too, so no session may be missing or stored twice.
  expect(store.all('Session')).toMatchObject(
    sessions.map(([name, shortName, sessionType]) => ({ name, shortName, sessionType })),
  );

  await page.goto(`${world.url}#/admin/teams`);
  await press(page, 'Add new Team');
  await fill(page, { Name: 'Blue Racing' });
  await save(page);
  await page.goto(`${world.url}#/admin/persons`);
  for (const [name, username, role] of [
    ['Elin Strand', 'elin', 'DRIVER'],
    ['Jakob Lind', 'jakob', 'CAR_ENGINEER'],
  ]) {
    await press(page, 'Add new person');
    await fill(page, { Name: name, Username: username });
    await page.getByRole('dialog').getByLabel('Role').selectOption(role);
    await save(page);
    // The new person must be in the list before the next dialog is opened.
    await page.getByText(username, { exact: true }).waitFor();
  }
  await page.goto(`${world.url}#/admin/contestants`);
  await press(page, 'Add new Contestant');
  await press(page, 'Open the list');
  // Opens the series in the tree and picks its season.
  for (const name of ['Northern Cup', '2027']) await page.getByRole('dialog').getByText(name, { exact: true }).click();
  await fill(page, { 'Start Number': '8', Class: 'GT3' });
  await save(page);

  const engineer = await world.open();
  await world.signIn(engineer, 'tom', '/protocol/runsheets');
  await engineer.getByTestId('add-run-button').first().click();
  const sessionIDs = store.all('Session').map(({ _id }) => _id);
  // There must be exactly one run, with number 1. Which of the three sessions it belongs to is
  // left open.
  await expect
    .poll(() => store.all('RunSheet'))
    .toMatchObject([{ NRun: 1, sessionID: expect.toBeOneOf(sessionIDs), contestantID: expect.any(String) }]);
});
