/*
 * Lets several people follow each other at one machine, or work in two windows of one browser, and
 * checks what each of them finds of the others: unsaved changes, choices, opened files, half-typed
 * forms and logins. The helpers sign in and out through the page and touch the local storage
 * directly, while the results are compared with the store of the world's server. One world serves
 * the tests of this file, so what they save stays there for the later ones. A second page of the
 * same context shares the local storage, and this is how one window learns what happened in
 * another.
 */
import { readFileSync } from 'node:fs';
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { type DemoPerson, demoPassword } from '../server/demo/persons.ts';
import { selectionOf } from './selectionOf.ts';
import { isAt, openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Setting the hash changes the route without loading the page, so whatever it holds in memory
 * survives.
 */
const goTo = (page: Page, path: string) =>
  page.evaluate((to) => {
    location.hash = to;
  }, path);

/**
 * Works wherever the login fields stand: on the login page, in the form for an additional login,
 * and in the one that covers an ended session. The link with the person's name shows that the
 * login has succeeded.
 */
async function logIn(page: Page, username: DemoPerson) {
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password').fill(demoPassword);
  await page.keyboard.press('Enter');
  await page.getByRole('link', { name: username, exact: true }).waitFor();
  // The login page leads on a moment later, over whatever one opens before.
  await page.waitForURL(({ hash }) => !hash.startsWith('#/auth/'));
}
/**
 * The route just opens a question; the button in its dialog is what signs out. Waiting for the
 * login page keeps the next step from typing too early.
 */
async function logOut(page: Page) {
  await goTo(page, '/auth/logout');
  await page.getByRole('dialog').getByRole('button', { name: 'Logout' }).click();
  await isAt(page, '/auth/login');
}
/** The server knows it no more. */
const spoilToken = (page: Page) =>
  page.evaluate(() => {
    // The last four characters are exchanged, so an ending like `wxyz` becomes `abcd` and the
    // length stays. The browser reports a change of the storage to other windows and not to the
    // one that made it, so this page hears of it by a refused request or after loading anew.
    const token: string = JSON.parse(localStorage.getItem('security.jwt') ?? '');
    localStorage.setItem('security.jwt', JSON.stringify(`${token.slice(0, -4)}abcd`));
  });
/**
 * A key that is not there gives null instead of an error in the parser.
 */
const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key);

test('what one person has typed waits for them, and the next one at the machine neither sees nor sends it', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const laps = () => store.where('Lap', 'runSheetID', run._id);
  // With three laps stored this is 4: the number in the label of the empty lap field, and later
  // the count that is expected when the new lap has arrived.
  const next = laps().length + 1;

  const page = await world.open();
  const choose = () =>
    page.evaluate(
      (entries) => {
        for (const [name, value] of entries) localStorage.setItem(name, JSON.stringify(value));
      },
      Object.entries({
        'runsheet.mainviewSelections': selectionOf(store, run),
        'runSheet-manualMode': true,
      }),
    );
  await choose();
  const card = page.locator(`[data-run="${run._id}"]`);
  const field = (name: string) => card.getByTestId(`runsheetfield-${name}`);
  // Tab leaves the field, which ends the input as a person would; `fill` alone keeps the focus in
  // it.
  async function type(name: string, value: string) {
    await field(name).fill(value);
    await page.keyboard.press('Tab');
  }
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await field('info').waitFor();

  // The `s` flag lets the dot match line breaks, as the field may stand some lines below the name
  // of the mutation. The headers name the page's own origin, because a browser accepts no wildcard
  // there for a request with credentials.
  const refuse = (route: Route) =>
    /mutation UpdateRunsheet.*TAir/s.test(route.request().postData() ?? '')
      ? route.fulfill({
          json: { errors: [{ message: 'Too cold' }] },
          headers: {
            'access-control-allow-origin': new URL(world.url).origin,
            'access-control-allow-credentials': 'true',
          },
        })
      : route.continue();
  await page.route('**/graphql', refuse);
  await type('weather.TAir', '-11');
  await page.getByRole('button', { name: '1 change not saved' }).waitFor();
  await page.unroute('**/graphql', refuse);

  // From here nothing can be saved until `start` is called. The refused temperature had to come
  // first, since a refusal needs an answer and a stopped server gives none.
  const start = await world.stopServer();
  await type('info', 'Tom writes');
  await card.getByLabel(`Lap time, lap ${next}`, { exact: true }).click();
  await page.keyboard.type('1:51');
  await page.keyboard.press('Enter');
  await page.getByText('2 changes waiting').waitFor();
  await logOut(page);
  // One refused temperature, the info text and the lap time make three. The refused one is not
  // among the 2 that wait, but it counts here.
  await page.getByText('3 changes are not saved yet. They stay on this machine until you sign in again.').waitFor();
  await start();

  await logIn(page, 'marta');
  // The event and the car are each person's own choice, too.
  const chosen = () => stored(page, 'runsheet.mainviewSelections');
  // Holds both when nothing is stored and when a selection without an event is.
  expect((await chosen())?.eventID).toBeUndefined();
  await choose();
  await page.reload();
  await goTo(page, '/protocol/runsheets');
  await expect.poll(() => field('info').inputValue()).toBe('Race fuel');
  // Marta's own change goes first to show that saving works for her. Once 55 has arrived, the
  // unchanged info text means that Tom's change was not sent along with hers.
  await type('mFuelAdded', '55');
  await expect.poll(() => store.get('RunSheet', run._id)?.mFuelAdded).toBe(55);
  expect(await field('info').inputValue()).toBe('Race fuel');
  // The pattern fits both notices, such as "1 change not saved" and "2 changes waiting", so
  // neither may be left on Marta's page.
  await expect.poll(() => page.getByText(/changes? (not saved|waiting)$/).count()).toBe(0);
  expect(store.get('RunSheet', run._id)?.info).toBe('Race fuel');

  await logOut(page);
  await logIn(page, 'tom');
  await expect.poll(() => store.get('RunSheet', run._id)?.info).toBe('Tom writes');
  // An exact count, so a lap that was sent twice would fail here as well.
  await expect.poll(() => laps().length).toBe(next);
  // The refused change is not lost by the change of persons either: it is back with its reason,
  // although the route that refused it was removed long before.
  await page.getByRole('button', { name: '1 change not saved' }).click();
  await page.getByText('Too cold').waitFor();
});

test('who may not see the car that was chosen last gets the runs of one that they may', async () => {
  const { store } = world.server;
  const runOf = (info: string) => store.where('RunSheet', 'info', info)[0];
  const [hidden, shown] = [runOf('Race fuel'), runOf('Start stint')];
  const [person] = store.where('Person', 'username', 'owen');
  // Owen may see just the car and the event of the second run.
  const limits = {
    visibleContestantIDs: [shown.contestantID],
    visibleEventIDs: [store.get('Session', shown.sessionID)?.eventID],
  };
  store.transaction(() => store.put('Person', { ...person, ...limits }));
  // A car of the same season as the permitted one, but not that car itself.
  const otherCar = store.all('Contestant').find(({ _id, seasonID }) => {
    const car = store.get('Contestant', shown.contestantID);
    return seasonID === car?.seasonID && _id !== car?._id;
  });

  const page = await world.open();
  // The later `contestantID` replaces the one from `selectionOf`, so the stored choice names a car
  // outside Owen's limits.
  const selection = { ...selectionOf(store, hidden), contestantID: otherCar?._id };
  await page.evaluate(
    (chosen) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(chosen)),
    selection,
  );
  await world.signIn(page, 'owen', '/protocol/runsheets');
  await page.locator(`[data-run="${shown._id}"]`).waitFor();
});

test('a file of runs goes with the person who has opened it, and the debug file holds only one’s own', async () => {
  const page = await world.open();
  // A layout with a single tab, stored before signing in so that the page opens with the component
  // that reads the file.
  const tabset = { type: 'tabset', children: [{ type: 'tab', name: 'Runs', component: 'jsonHandler', config: {} }] };
  const model = { global: {}, borders: [], layout: { type: 'row', children: [tabset] } };
  await page.evaluate((layout) => localStorage.setItem('KPI-layoutConfig', JSON.stringify(layout)), {
    _id: '',
    name: 'Files',
    intendedFor: 'KPI',
    model,
  });
  async function debugFile(username: string): Promise<string> {
    // The wait begins before the click and is awaited after it; begun later, it could miss a quick
    // download.
    const download = page.waitForEvent('download');
    // The heading of a new page takes the focus until somebody presses a key.
    await page.keyboard.press('Shift');
    await page.getByRole('link', { name: username, exact: true }).focus();
    await page.keyboard.press('ArrowRight');
    await page.getByText('Export Debug File').click();
    return readFileSync(await (await download).path(), 'utf8');
  }
  const run = page.getByText('Secret run');

  await world.signIn(page, 'tom', '/analysis/kpi-overview/');
  await page.locator('input[type=file]').setInputFiles({
    name: 'runs.json',
    mimeType: 'application/json',
    buffer: Buffer.from(JSON.stringify([{ runInfo: { runname: 'Secret run' } }])),
  });
  await run.waitFor();
  // Each attempt exports a new file, so runs that reach the export a little late are still found.
  await expect.poll(() => debugFile('tom')).toContain('Secret run');
  // After loading anew nothing is left in memory, so the run that appears again was kept on the
  // machine.
  await page.reload();
  await run.waitFor();

  await logOut(page);
  await logIn(page, 'marta');
  // While the first page comes, the menu may close again.
  await page.getByText('Current Active Sessions').waitFor();
  expect(await debugFile('marta')).not.toContain('Secret run');
  await goTo(page, '/analysis/kpi-overview/');
  // `count` does not wait, and 0 would also be true of a page that is still empty.
  await page.getByText('Available runs:').waitFor();
  expect(await run.count()).toBe(0);
});

test('a half-typed form shows nothing to the next person, and goes on when its own is back', async () => {
  const { store } = world.server;
  const page = await world.open();
  await world.signIn(page, 'sven', '/profile');
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Sven H.');
  const sent: string[] = [];

  const ended = page.getByRole('form', { name: 'Log in again' });
  // The form must be there first, because `isVisible` answers at once and would not wait for the
  // page to hide its content.
  const isHidden = async () => {
    await ended.waitFor();
    expect(await name.isVisible()).toBe(false);
    expect(await page.getByText('Sven', { exact: false }).first().isVisible()).toBe(false);
  };
  const second = await page.context().newPage();
  await second.goto(world.url);
  await logOut(second);
  await isHidden();
  // The Back button leads nowhere, and asks nothing that nobody sees.
  await goTo(page, '/home');
  await isAt(page, '/profile');
  await logIn(second, 'sven');
  await ended.waitFor({ state: 'detached' });
  // A question about leaving the form must not have been opened behind the login and appear now.
  expect(await page.getByRole('dialog').count()).toBe(0);
  expect(await name.inputValue()).toBe('Sven H.');

  await goTo(second, '/manage-logins');
  await second.getByText('ACTIVE').waitFor();
  await second.getByRole('button', { name: 'Add additional login' }).click();
  // The same server again, so Aiko becomes a second login beside Sven's, and the active person
  // changes without anybody signing out.
  await second.getByLabel('Server address').fill(world.address);
  await logIn(second, 'aiko');

  await isHidden();
  // Recording starts after the change to Aiko, so earlier requests of Sven do not count.
  page.on('request', (request) => request.url().startsWith(world.address) && sent.push(request.url()));
  // Whatever the hidden page still tries.
  await page.evaluate(() => document.querySelector('form')?.requestSubmit());
  // Looks at the text of the document and not at what is visible, since the page is hidden. The
  // failure message shows that the attempt is over; before that, an empty list would prove
  // nothing.
  await page.waitForFunction(() => document.body.textContent?.includes('Unable to'));
  expect(sent).toEqual([]);

  // The same person with a new token.
  await second.getByRole('button', { name: /sven$/ }).first().click();
  await second.getByRole('link', { name: 'sven', exact: true }).waitFor();
  await ended.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => store.where('Person', 'username', 'sven')[0].name).toBe('Sven H.');
  // Sven's form was open while Aiko was the active person, so a save under the wrong login would
  // show up here.
  expect(store.where('Person', 'username', 'aiko')[0].name).toBe('Aiko Moriya');

  // Without anything to lose it loads anew by itself.
  await second.getByRole('button', { name: /aiko$/ }).first().click();
  await page.getByRole('link', { name: 'aiko', exact: true }).waitFor();
});

// The two values differ because both cases use the same run in the same store: a 41 left by the
// first cannot pass for the 42 of the second.
test.each([
  ['signs out', 41],
  ['lets marta in', 42],
])('a field that is being typed in is saved when another window %s', async (way, fuel) => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Start stint');
  const page = await world.open();
  await page.evaluate(
    (chosen) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(chosen)),
    selectionOf(store, run),
  );
  await world.signIn(page, 'tom', '/protocol/runsheets');
  // No Tab follows, so the field still has the focus when the other window acts.
  await page.locator(`[data-run="${run._id}"]`).getByTestId('runsheetfield-mFuelAdded').fill(`${fuel}`);
  const second = await page.context().newPage();
  await second.goto(world.url);
  if (way === 'signs out') await logOut(second);
  else await world.signIn(second, 'marta');
  // Either sign will do, the login form or Marta's link; both mean that the first window has
  // noticed the change.
  await page
    .getByLabel('Password')
    .or(page.getByRole('link', { name: 'marta', exact: true }))
    .waitFor();
  // A value that could not be sent in time may have waited on the machine, and Tom's return gives
  // it the chance to arrive.
  await world.signIn(second, 'tom');
  await expect.poll(() => store.get('RunSheet', run._id)?.mFuelAdded).toBe(fuel);
});

test('the filters of a list wait for the person who has chosen them', async () => {
  const page = await world.open();
  // Looks in the main part alone, so the same words elsewhere on the page do not count.
  const chosen = page.getByRole('main').getByText('Electra Formula Series', { exact: true });
  const openJobs = async () => {
    await goTo(page, '/jobs/my-jobs');
    // The filter has to be there before anybody counts, or a list that is still loading would look
    // like one without a choice.
    await page.getByLabel('Race Series').first().waitFor();
  };
  await world.signIn(page, 'sven', '/jobs/my-jobs');
  await page.getByLabel('Race Series').first().click();
  await page.getByRole('option', { name: 'Electra Formula Series' }).click();
  await page.keyboard.press('Escape');
  await chosen.waitFor();

  await logOut(page);
  await logIn(page, 'tom');
  await openJobs();
  expect(await chosen.count()).toBe(0);
  await logOut(page);
  await logIn(page, 'sven');
  await openJobs();
  await chosen.waitFor();
});

describe('when the server ends the session of somebody who is typing', () => {
  const again = (page: Page) => page.getByRole('form', { name: 'Log in again' });
  const nameField = (page: Page) => page.getByLabel('Name', { exact: true });
  async function typeAndEnd(page: Page, text: string) {
    await world.signIn(page, 'nadia', '/profile');
    await nameField(page).fill(text);
    await spoilToken(page);
    // Something that the page reads by itself may hear of it first, and the form is hidden then.
    const save = page.getByRole('button', { name: 'Save', exact: true });
    // Either the click goes through and the server refuses the save, or the button is hidden
    // already and the click gives up after 5 s. Both lead to the form awaited next, so the error
    // is dropped.
    await save.click({ timeout: 5_000 }).catch(() => {});
    await again(page).waitFor();
    expect(await nameField(page).isVisible()).toBe(false);
  }
  // A function, so that `expect.poll` reads the store anew at each attempt.
  const storedName = () => world.server.store.where('Person', 'username', 'nadia')[0].name;

  test('they go on with their password', async () => {
    const page = await world.open();
    await typeAndEnd(page, 'Nadia B.');
    // The name is filled in already, and the password is all that has to be typed.
    expect(await page.getByLabel('Username').inputValue()).toBe('nadia');
    await page.getByLabel('Password').fill(demoPassword);
    await page.keyboard.press('Enter');
    await again(page).waitFor({ state: 'detached' });
    expect(await nameField(page).inputValue()).toBe('Nadia B.');
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await expect.poll(storedName).toBe('Nadia B.');
  });

  test('what they have typed waits while somebody else uses the window', async () => {
    const page = await world.open();
    await typeAndEnd(page, 'Nadia Waits');
    await logIn(page, 'tom');
    await isAt(page, '/home');
    await goTo(page, '/profile');
    // Tom gets his own stored name in the same form, and not the text that Nadia left there.
    await expect.poll(() => nameField(page).inputValue()).toBe('Tom Ashdown');

    await logOut(page);
    await logIn(page, 'nadia');
    const question = page.getByRole('alertdialog');
    await question.waitFor();
    // Signing out without an answer must neither open nor discard what was typed: the question
    // comes back at the next login.
    await logOut(page);
    await question.waitFor({ state: 'detached' });
    await logIn(page, 'nadia');
    await question.getByRole('button', { name: 'Open' }).click();
    await expect.poll(() => nameField(page).inputValue()).toBe('Nadia Waits');
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await expect.poll(storedName).toBe('Nadia Waits');
  });
});

describe('when one of two servers ends its session', () => {
  let other: World;
  beforeAll(async () => {
    // A second server with its own store and address, whose login must outlast the end of the
    // session on the first.
    other = await openWorld({ data: 'empty' });
  });
  afterAll(() => other?.close());

  // Tom is the one whose session has ended, so Nadia's login beside his is kept for him. For Marta
  // it must lose its token, or she could go on with a login that is not hers.
  test.each<[DemoPerson, boolean]>([
    ['tom', true],
    ['marta', false],
  ])('%s signs in next, and the login on the other server stays: %s', async (person, stays) => {
    const page = await world.open();
    await world.signIn(page, 'tom', '/manage-logins');
    await page.getByText('ACTIVE').waitFor();
    await page.getByRole('button', { name: 'Add additional login' }).click();
    await page.getByLabel('Server address').fill(other.address);
    await logIn(page, 'nadia');
    // Nadia became the active person by signing in. Tom has to be active again, as `spoilToken`
    // changes the token of whoever is active.
    await page.getByRole('button', { name: /tom$/ }).first().click();
    await page.getByRole('link', { name: 'tom', exact: true }).waitFor();
    await spoilToken(page);
    await page.reload();

    await page.getByText(`${new URL(world.address).host} has ended your session`).waitFor();
    // Reduces the list to whether each login has a token, as in `{ tom: false, nadia: true }`; the
    // tokens themselves differ from run to run.
    const tokens = async () =>
      Object.fromEntries(
        (await stored(page, 'activeLogins')).map((login: { username: string; token: string }) => [
          login.username,
          !!login.token,
        ]),
      );
    await expect.poll(tokens).toEqual({ tom: false, nadia: true });
    await logIn(page, person);
    // Tom's entry has no token even when he has just signed in, and Marta is not expected in the
    // list, so the two cases differ in Nadia's entry alone.
    await expect.poll(tokens).toEqual({ tom: false, nadia: stays });
  });
});
