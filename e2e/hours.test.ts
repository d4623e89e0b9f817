/*
 * Drives the time tracker in real browser pages and checks the outcome in the store of a server
 * that runs beside them. A test types into the grid through `cell`, then polls `stored`, which
 * reads the same week from the store as seven numbers, because saving goes on after the key is
 * pressed. One world serves all the tests and nothing clears it in between. So bookings, approvals
 * and renamed projects carry over, and a new test has to take a person and days that the earlier
 * ones have left free.
 */
import { readFileSync } from 'node:fs';
import Papa from 'papaparse';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create } from '../server/write.ts';
import { addDays, dayHeading, dayKeysOf, presentMonday } from '../src/teamwork/hours/days.ts';
import { endOf, hoursOf } from '../src/teamwork/hours/hours.ts';
import { afterComingBack } from './comeBack.ts';
import { keepShown } from './keepShown.ts';
import { openWorld, type World } from './world.ts';

/**
 * Filled in `beforeAll`, so it may be read inside tests and helpers but not while the module
 * loads.
 */
let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If `openWorld` fails, `world` is still undefined. The `?.` keeps the teardown from adding a
// second error to the one that matters.
afterAll(() => world?.close());

// Nobody has booked anything in the week after this one.
const monday = addDays(presentMonday(), 7);
/**
 * Index 0 is Monday and 6 is Sunday. The keys serve as exact values of `tStart` and as the bounds
 * of the week, and their first ten characters are year, month and day.
 */
const days = dayKeysOf(monday, addDays(monday, 6));

/**
 * The first match is taken without a check, so an unknown username throws here instead of passing
 * undefined into a query that would then find nothing.
 */
const idOf = (username: string) => world.server.store.where('Person', 'username', username)[0]._id;
const projectNamed = (name: string) => world.server.store.where('Project', 'name', name)[0]._id;
/**
 * Both ends are inclusive. The keys start with the year, then month and day, so comparing them as
 * text gives the order in time.
 */
const entriesOf = (username: string) =>
  world.server.store
    .where('TimeSheetEntry', 'personID', idOf(username))
    .filter(({ tStart }) => tStart >= days[0] && tStart <= days[6]);
/** The hours from Monday on. */
const stored = (username: string, project: string) =>
  days.map((day) => {
    // Two entries for one day and project become the word 'twice', which equals no expected
    // number, so a double booking fails a test instead of hiding behind its first entry. A day
    // without an entry goes in as an empty object and counts as 0.
    const found = entriesOf(username).filter((one) => one.tStart === day && one.projectID === projectNamed(project));
    return found.length > 1 ? 'twice' : hoursOf((found[0] ?? {}) as { tStart?: string });
  });

/** From the present week. Whoever starts the tests late on a Sunday comes into the next one meanwhile, and is there. */
async function goToNextWeek(page: Page) {
  // The page writes its range as two dates of ten characters with slashes, day first. The key has
  // the year first and hyphens, so it is split, reversed and joined before the two are compared.
  const shown = await page.getByText(/^[\d/]{10} - [\d/]{10}$/).innerText();
  const first = days[0].slice(0, 10).split('-').reverse().join('/');
  if (!shown.startsWith(first)) await page.getByRole('button', { name: 'Next' }).click();
}
/**
 * Waits for the heading of Monday, so that the cells a test asks for are those of the new week and
 * not of the one just left.
 */
async function openNextWeek(page: Page, username: Parameters<World['signIn']>[1]) {
  await world.signIn(page, username, '/timetracker');
  await goToNextWeek(page);
  await page.getByText(dayHeading(days[0])).waitFor();
}
/**
 * The match has to be exact: an approver's page also has checkboxes labelled "Approve" followed by
 * the label of the cell, and a partial match would find both. For such a page, `project` is given
 * as person and project, like "Pavel Hradil, Workshop".
 */
const cell = (page: Page, project: string, day: number) =>
  page.getByLabel(`${project}, ${dayHeading(days[day])}`, { exact: true });

test('the hours of five days and three projects are typed like into a spreadsheet', async () => {
  const page = await world.open();
  await openNextWeek(page, 'tom');
  const row = page.getByRole('row').filter({ hasText: 'Workshop' });
  // Puts Workshop above the other projects, which settles that the first list of hours below lands
  // in its row.
  await row.getByRole('button', { name: 'Mark as favourite' }).click();
  await page.getByRole('button', { name: 'Current Week' }).focus();

  const { keyboard } = page;
  // Over the heads of the columns to the first field, which is that of the favourite.
  await keyboard.press('Tab');
  await keyboard.press('Tab');
  await keyboard.press('ArrowDown');
  await keyboard.press('ArrowDown');
  for (const hours of [
    ['1', '2', '3', '4', '5', '', ''],
    ['8,5', '8.5', '7', '6', '5', '', ''],
    ['.5', '0,25', '1', '2', '3'],
  ])
    for (const typed of hours) {
      // An empty string stands for a field that is passed over with Tab alone. Each full row has
      // seven entries, so the Tab after Sunday leads to Monday of the next project. The last row
      // can stop at five, since its fifth Tab has already left the field.
      if (typed) await keyboard.type(typed);
      await keyboard.press('Tab');
    }
  await expect.poll(() => stored('tom', 'Workshop')).toEqual([1, 2, 3, 4, 5, 0, 0]);
  await expect.poll(() => stored('tom', 'GT season')).toEqual([8.5, 8.5, 7, 6, 5, 0, 0]);
  await expect.poll(() => stored('tom', 'Formula season')).toEqual([0.5, 0.25, 1, 2, 3, 0, 0]);
  // Typed as "8,5" and shown with a point and two decimals once it is taken over.
  await expect.poll(() => cell(page, 'GT season', 0).inputValue()).toBe('8.50');
  // The rows add up to 15, 35 and 6.75 hours, together 56.75.
  await page
    .getByRole('row', { name: /^Total/ })
    .getByText('56.75')
    .waitFor();

  // Down a column, and a word is no number.
  await cell(page, 'GT season', 5).click();
  // Enter takes the 4 and goes down to Formula season. There "lunch" is refused and the focus
  // stays, so the 2 lands in the same field. Had Enter moved on, the 2 would be in the row below
  // and Formula season would have 0.
  await keyboard.type('4');
  await keyboard.press('Enter');
  await keyboard.type('lunch');
  await keyboard.press('Enter');
  await keyboard.type('2');
  await keyboard.press('Enter');
  await expect.poll(() => [stored('tom', 'GT season')[5], stored('tom', 'Formula season')[5]]).toEqual([4, 2]);

  // Whoever clicks the field to which Tab has led types over its hours all the same.
  await cell(page, 'GT season', 6).click();
  // From Sunday of GT season this leads to Monday of Formula season, which holds 0.50. The click
  // then meets a field that has the focus already, and the 6 must replace the text rather than be
  // set somewhere in it.
  await keyboard.press('Tab');
  await cell(page, 'Formula season', 0).click();
  await keyboard.type('6');
  await keyboard.press('Enter');
  await expect.poll(() => stored('tom', 'Formula season')[0]).toBe(6);
  await page.close();
});

/** The hours in a downloaded file, by day and project; those of one person, where it has several. */
async function exported(page: Page, button: string, project: string, person?: string) {
  // The waiting begins before the click, since a download that starts quickly would otherwise be
  // missed.
  const downloading = page.waitForEvent('download');
  await page.getByRole('button', { name: button }).click();
  // Takes the byte order mark off the start, so that it can't end up in the name of the first
  // column.
  const text = readFileSync(await (await downloading).path(), 'utf8').replace('\uFEFF', '');
  const { data } = Papa.parse<Record<string, string>>(text, { header: true });
  // Without `person`, the rows kept are those with no Name at all, which suits the export of one's
  // own hours. A missing project column gives NaN and an empty field 0, so the first can't pass
  // for a day without work.
  return data.filter(({ Name }) => Name === person).map((row) => Number(row[project]));
}

test('the hours typed, approved and exported are the same hours', async () => {
  const page = await world.open();
  await openNextWeek(page, 'pavel');
  // A page of the same browser context shares its session, so this second window of Pavel needs no
  // sign-in.
  const second = await page.context().newPage();
  await second.goto(`${world.url}#/timetracker`);
  await goToNextWeek(second);
  const chief = await world.open({ viewport: { width: 1600, height: 900 } });
  await world.signIn(chief, 'marta', '/timetracker/time-tracker-admin');
  await chief.getByLabel('Group by:').selectOption('personID');
  await goToNextWeek(chief);
  const type = async (where: Page, project: string, day: number, hours: string) => {
    await cell(where, project, day).click();
    await where.keyboard.type(hours);
    await where.keyboard.press('Enter');
  };

  // Both windows show an empty week, and the second doesn't hear of the first.
  await type(page, 'Workshop', 0, '8');
  await type(page, 'Workshop', 1, '7');
  await expect.poll(() => stored('pavel', 'Workshop').slice(0, 2)).toEqual([8, 7]);
  // This window still shows Tuesday as empty, yet its 6.5 replaces the 7 of the first. The 8 on
  // Monday, which it has not touched, has to survive.
  await type(second, 'Workshop', 1, '6,5');
  await type(second, 'Workshop', 2, '4');
  await expect.poll(() => stored('pavel', 'Workshop')).toEqual([8, 6.5, 4, 0, 0, 0, 0]);

  // The approver corrects one day and approves it.
  const ofPavel = 'Pavel Hradil, Workshop';
  await chief.getByRole('region', { name: 'Pavel Hradil' }).scrollIntoViewIfNeeded();
  await expect.poll(afterComingBack(chief, () => cell(chief, ofPavel, 0).textContent())).toBe('8.00');
  await type(chief, ofPavel, 0, '7.75');
  await expect.poll(() => stored('pavel', 'Workshop')[0]).toBe(7.75);
  await chief.getByLabel(`Approve ${ofPavel}, ${dayHeading(days[0])}`, { exact: true }).click();
  await expect.poll(() => entriesOf('pavel').filter(({ approvedAt }) => approvedAt).length).toBe(1);

  // Nobody approves hours that they haven't seen. What the page reads by itself until then waits for the press.
  await expect.poll(() => cell(chief, ofPavel, 2).textContent()).toBe('4.00');
  // A gate made by hand: the promise runs its function at once, so `read` is already the real
  // resolver when the next line starts. Until it is called, whatever awaits `isPressed` stands
  // still.
  let read = () => {};
  const isPressed = new Promise<void>((resolve) => (read = resolve));
  // Just the query for the approvees' entries waits at the gate, and the approval itself gets
  // through. So the press happens while the page shows 4.00 and the store has 14.
  await chief.route('**/graphql', async (route) => {
    if (route.request().postData()?.includes('query GetTimeSheetEntriesOfTimeApprovees')) await isPressed;
    await route.continue();
  });
  await type(second, 'Workshop', 2, '14');
  await expect.poll(() => stored('pavel', 'Workshop')[2]).toBe(14);
  await chief.getByRole('button', { name: 'Approve all of Pavel Hradil' }).click();
  // Opened after the press and not before, or the page could show 14.00 in time and the approval
  // would be rightful.
  read();
  await chief.getByText('Somebody has changed these hours').waitFor();
  await expect.poll(() => cell(chief, ofPavel, 2).textContent()).toBe('14.00');
  // The one is Monday's approval from before. The refusal covers the whole press: Tuesday's 6.5
  // hours, which nobody changed, are not approved either.
  expect(entriesOf('pavel').filter(({ approvedAt }) => approvedAt)).toHaveLength(1);
  await type(second, 'Workshop', 2, '4');

  // What the first window still offers is refused, and stands marked in its cell.
  await type(page, 'Workshop', 0, '9');
  // The server is gone for a while, with all that it had only in its memory.
  const restart = world.restartServer(2000, true);
  // `restart` isn't awaited yet, so this is typed while the server is on its way down or gone, and
  // has to reach the store later by itself.
  await type(page, 'Workshop', 3, '3.25');
  await restart;
  await page.locator('[aria-invalid=true]').waitFor();
  // The refused 9 stays in its field for Pavel to see, while the store keeps the approved 7.75.
  expect(await cell(page, 'Workshop', 0).inputValue()).toBe('9.00');
  // Monday is the approver's correction, the next two days come from the second window, and 3.25
  // was typed during the restart.
  const hours = [7.75, 6.5, 4, 3.25, 0, 0, 0];
  await expect.poll(() => stored('pavel', 'Workshop')).toEqual(hours);

  // The same in every place.
  await chief.reload();
  await goToNextWeek(chief);
  for (const grouping of ['personID', 'projectID']) {
    await chief.getByLabel('Group by:').selectOption(grouping);
    await chief.getByRole('region', { name: grouping === 'personID' ? 'Pavel' : 'Workshop' }).scrollIntoViewIfNeeded();
    for (const [day, expected] of hours.entries())
      await expect.poll(() => cell(chief, ofPavel, day).textContent()).toBe(expected.toFixed(2));
  }
  for (const one of [page, chief]) {
    await one.goto(`${world.url}#/timetracker/time-sheet-export`);
    // A date field is filled with year, month and day, which are the first ten characters of a
    // key.
    await one.getByLabel('From:').fill(days[0].slice(0, 10));
    await one.getByLabel('Until (including):').fill(days[6].slice(0, 10));
  }
  // The range starts with this week.
  await page.getByRole('button', { name: /^Download my/ }).waitFor();
  expect(await exported(page, 'Download my timetracking data as csv', 'Workshop')).toEqual(hours);
  expect(await exported(chief, 'Download admin export as csv', 'Workshop', 'Pavel Hradil')).toEqual(hours);
  expect(await exported(chief, 'Download all user data as csv', 'Workshop', 'Pavel Hradil')).toEqual(hours);
  await page.context().close();
  await chief.close();
});

test('what is begun on one week ends there, though the next one is asked for at once', async () => {
  // Early on a Monday nobody has booked anything in this week.
  const { server } = world;
  const booked = { personID: idOf('tom'), projectID: projectNamed('Race truck rebuild'), tStart: presentMonday() };
  // Goes straight into the store before the approver's page opens, so at least one hour of Tom's
  // is there to be approved.
  server.store.transaction(() =>
    create({ ...server, claims: null, address: '' }, 'TimeSheetEntry', { ...booked, tEnd: endOf(booked.tStart, 1) }),
  );
  const chief = await world.open();
  await world.signIn(chief, 'marta', '/timetracker/time-tracker-admin');
  await chief.getByLabel('Group by:').selectOption('personID');
  // A locator is looked up anew at each use. Once the box is ticked, this one means the next box
  // that isn't.
  const tick = chief.locator('input[type=checkbox][aria-label^="Approve Tom Ashdown"]:not(:checked)').first();
  await tick.waitFor();
  const approved = () => world.server.store.all('TimeSheetEntry').filter(({ approvedAt }) => approvedAt).length;
  // Earlier tests have approved entries too, so the difference is what counts.
  const before = approved();
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Each week's read waits for the press on "Next".
  await chief.route('**/graphql', async (route) => {
    if (route.request().postData()?.includes('query GetTimeSheetEntriesOfTimeApprovees')) await isAnswered;
    await route.continue();
  });
  // The tick belongs to the present week, and "Next" follows while the reads of both weeks are
  // held. The approval must still arrive, and exactly once.
  await tick.click();
  await chief.getByRole('button', { name: 'Next' }).click();
  answer();
  await expect.poll(approved).toBe(before + 1);
  await chief.close();

  const page = await world.open();
  await world.signIn(page, 'nadia', '/timetracker');
  const first = page.locator('[data-field]').first();
  await first.waitFor();
  let show = () => {};
  const isShown = new Promise<void>((resolve) => (show = resolve));
  await page.route('**/graphql', async (route) => {
    // The bracket ends the name of the operation, so a query whose name merely starts the same
    // isn't held.
    if (route.request().postData()?.includes('query GetTimeSheetEntriesForTimePeriod(')) await isShown;
    await route.continue();
  });
  // The place on the screen is kept instead of the locator, because a click of the mouse at a
  // point waits for nothing. It lands in whatever is drawn there at that moment.
  const { x, y } = (await first.boundingBox()) ?? { x: 0, y: 0 };
  await page.getByRole('button', { name: 'Next' }).click();
  await page.mouse.click(x + 9, y + 9);
  await page.keyboard.type('4.');
  show();
  await page.getByText(dayHeading(addDays(presentMonday(), 7))).waitFor();
  await page.keyboard.type('25');
  await page.keyboard.press('Enter');
  // The same place now belongs to the new week.
  await page.mouse.click(x + 9, y + 9);
  await page.keyboard.type('3');
  await page.keyboard.press('Enter');
  const bookedByNadia = () =>
    world.server.store.where('TimeSheetEntry', 'personID', idOf('nadia')).map((entry) => hoursOf(entry as object));
  await expect.poll(bookedByNadia).toContain(3);
  // A bare 4 would mean that the change of weeks cut 4.25 in two. The 3 was typed later, so once
  // that is stored, a cut 4 has had its time to show up.
  expect(bookedByNadia()).not.toContain(4);
  await page.close();
});

test('hours typed without a connection are stored when it is back', async () => {
  const page = await world.open();
  await openNextWeek(page, 'aiko');
  const type = async (project: string, hours: string) => {
    await cell(page, project, 0).click();
    await page.keyboard.type(hours);
    await page.keyboard.press('Enter');
  };
  await cell(page, 'Workshop', 0).waitFor();
  await keepShown(page);
  // What `stopServer` gives back starts the server again.
  const start = await world.stopServer();
  await type('Workshop', '3');
  await type('Training', '1.5');
  await page.getByText('2 changes waiting').waitFor();
  // With the server stopped, the page and both waiting changes have to come from what the browser
  // has kept.
  await page.reload();
  await goToNextWeek(page);
  await expect.poll(() => cell(page, 'Workshop', 0).textContent()).toBe('3.00');
  await type('Workshop', '4');
  // Still two and not three: the 4 takes the place of the waiting 3 for the same cell, and the
  // store gets the 4 alone.
  await page.getByText('2 changes waiting').waitFor();
  await start();
  await expect.poll(() => [stored('aiko', 'Workshop')[0], stored('aiko', 'Training')[0]]).toEqual([4, 1.5]);
  await page.close();
});

test('an open week follows the approver, and what is typed over hours that nobody saw tells so', async () => {
  const page = await world.open();
  await openNextWeek(page, 'aiko');
  const field = cell(page, 'GT season', 3);
  // Changes the entry in the store itself, so the page isn't told. It needs the 5 to be stored
  // first, and takes the first entry of that day, which is the only one that Aiko has there.
  const correct = (hours: number) => {
    const { store } = world.server;
    const entry = entriesOf('aiko').find(({ tStart }) => tStart === days[3]) as Stored;
    store.transaction(() => store.put('TimeSheetEntry', { ...entry, tEnd: endOf(days[3], hours) }));
  };
  await field.click();
  await page.keyboard.type('5');
  await page.keyboard.press('Enter');
  await expect.poll(() => stored('aiko', 'GT season')[3]).toBe(5);
  const shownLater = afterComingBack(page, () => field.inputValue());
  correct(4.5);
  // What is typed takes the place of the new value.
  await field.click();
  await expect.poll(shownLater).toBe('4.50');
  correct(4);
  await expect.poll(shownLater).toBe('4.00');
  await page.keyboard.type('6');
  correct(3);
  const total = page.getByRole('row', { name: /^Total/ });
  // GT season is all that Aiko has on that day, so a total of 3.00 shows that the page has read
  // the correction. Only then does it mean something that the field still holds the typed 6.
  await expect.poll(afterComingBack(page, () => total.innerText())).toContain('3.00');
  expect(await field.inputValue()).toBe('6');

  // Typed over 4 hours, it waits until its person knows of the 3.
  const start = await world.stopServer();
  await page.keyboard.press('Enter');
  await page.getByText('1 change waiting').waitFor();
  await start();
  // The waiting 6 was meant to replace 4 hours, and there are 3 now. So it is marked in its field
  // instead of stored.
  await page.locator('[aria-invalid=true]').waitFor();
  expect(stored('aiko', 'GT season')[3]).toBe(3);
  await page.close();
});

test('a day is marked as absent, and projects are kept by time-tracker admins', async () => {
  const page = await world.open();
  await openNextWeek(page, 'sven');
  await cell(page, 'Training', 4).click();
  await page.keyboard.type('8');
  await page.keyboard.press('Enter');
  await expect.poll(() => stored('sven', 'Training')[4]).toBe(8);
  const box = page.getByLabel(`Absence, ${dayHeading(days[4])}`);
  await box.click();
  const question = page.getByRole('dialog', { name: 'Mark as absent' });
  // The question names the sum of the hours that the absence would replace, here the 8 just typed.
  // Cancel must leave them, and the box, as they were.
  await question.getByText('will delete 8.00 working hours').waitFor();
  await question.getByRole('button', { name: 'Cancel' }).click();
  expect(await box.isChecked()).toBe(false);
  await box.click();
  await question.getByRole('button', { name: 'Overwrite timesheet' }).click();
  // One entry in the whole week: the absence has replaced the 8 hours and doesn't stand beside
  // them.
  await expect.poll(() => entriesOf('sven').map(({ absent }) => absent)).toEqual([true]);
  await expect.poll(() => box.isChecked()).toBe(true);
  // Nothing hangs on it now.
  await box.click();
  // Taking the absence away deletes its entry and asks nothing, as no hours are lost.
  await expect.poll(() => entriesOf('sven')).toEqual([]);
  await cell(page, 'Training', 4).waitFor();

  await page.goto(`${world.url}#/timetracker/projects`);
  await page.getByText('This page is for time-tracker admins.').waitFor();
  await world.signIn(page, 'pavel', '/timetracker');
  await page.getByRole('button', { name: 'Edit Training' }).click();
  // From here on `projectNamed('Training')` finds nothing and throws, so tests that need this
  // project have to come earlier.
  await page.getByLabel('Name').fill('Training and safety');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Training and safety').first().waitFor();
  await page.close();
});
