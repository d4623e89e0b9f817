import { readFileSync } from 'node:fs';
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { type DemoPerson, demoPassword } from '../server/demo/persons.ts';
import { selectionOf } from './selectionOf.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

const isAt = (page: Page, path: string) => page.waitForURL((url) => url.hash === `#${path}`);
const goTo = (page: Page, path: string) =>
  page.evaluate((to) => {
    location.hash = to;
  }, path);

async function logIn(page: Page, username: DemoPerson) {
  await page.getByLabel('Username').fill(username);
  await page.getByLabel('Password').fill(demoPassword);
  await page.keyboard.press('Enter');
  await page.getByRole('link', { name: username, exact: true }).waitFor();
}
async function logOut(page: Page) {
  await goTo(page, '/auth/logout');
  await page.getByRole('dialog').getByRole('button', { name: 'Logout' }).click();
  await isAt(page, '/auth/login');
}
/** The server knows it no more. */
const spoilToken = (page: Page) =>
  page.evaluate(() => {
    const token: string = JSON.parse(localStorage.getItem('security.jwt') ?? '');
    localStorage.setItem('security.jwt', JSON.stringify(`${token.slice(0, -4)}abcd`));
  });
const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key);

test('what one person has typed waits for them, and the next one at the machine neither sees nor sends it', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const laps = () => store.where('Lap', 'runSheetID', run._id);
  const next = laps().length + 1;

  const page = await world.open();
  await page.evaluate(
    (entries) => {
      for (const [name, value] of entries) localStorage.setItem(name, JSON.stringify(value));
    },
    Object.entries({
      'runsheet.mainviewSelections': selectionOf(store, run),
      'runSheet-manualMode': true,
    }),
  );
  const card = page.locator(`[data-run="${run._id}"]`);
  const field = (name: string) => card.getByTestId(`runsheetfield-${name}`);
  async function type(name: string, value: string) {
    await field(name).fill(value);
    await page.keyboard.press('Tab');
  }
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await field('info').waitFor();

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

  const start = await world.stopServer();
  await type('info', 'Tom writes');
  await card.getByLabel(`Lap time, lap ${next}`, { exact: true }).click();
  await page.keyboard.type('1:51');
  await page.keyboard.press('Enter');
  await page.getByText('2 changes waiting').waitFor();
  await logOut(page);
  await page.getByText('3 changes are not saved yet. They stay on this machine until you sign in again.').waitFor();
  await start();

  await logIn(page, 'marta');
  await goTo(page, '/protocol/runsheets');
  await expect.poll(() => field('info').inputValue()).toBe('Race fuel');
  await type('mFuelAdded', '55');
  await expect.poll(() => store.get('RunSheet', run._id)?.mFuelAdded).toBe(55);
  expect(await field('info').inputValue()).toBe('Race fuel');
  expect(await page.getByText(/changes? (not saved|waiting)$/).count()).toBe(0);
  expect(store.get('RunSheet', run._id)?.info).toBe('Race fuel');

  await logOut(page);
  await logIn(page, 'tom');
  await expect.poll(() => store.get('RunSheet', run._id)?.info, { timeout: 20_000 }).toBe('Tom writes');
  await expect.poll(() => laps().length, { timeout: 20_000 }).toBe(next);
  await page.getByRole('button', { name: '1 change not saved' }).click();
  await page.getByText('Too cold').waitFor();
});

test('who may not see the car that was chosen last gets the runs of one that they may', async () => {
  const { store } = world.server;
  const runOf = (info: string) => store.where('RunSheet', 'info', info)[0];
  const [hidden, shown] = [runOf('Race fuel'), runOf('Start stint')];
  const [person] = store.where('Person', 'username', 'owen');
  const limits = {
    visibleContestantIDs: [shown.contestantID],
    visibleEventIDs: [store.get('Session', shown.sessionID)?.eventID],
  };
  store.transaction(() => store.put('Person', { ...person, ...limits }));
  const otherCar = store.all('Contestant').find(({ _id, seasonID }) => {
    const car = store.get('Contestant', shown.contestantID);
    return seasonID === car?.seasonID && _id !== car?._id;
  });

  const page = await world.open();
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
  const tabset = { type: 'tabset', children: [{ type: 'tab', name: 'Runs', component: 'jsonHandler', config: {} }] };
  const model = { global: {}, borders: [], layout: { type: 'row', children: [tabset] } };
  await page.evaluate((layout) => localStorage.setItem('KPI-layoutConfig', JSON.stringify(layout)), {
    ...{ _id: '', name: 'Files', intendedFor: 'KPI', model },
  });
  async function debugFile(username: string): Promise<string> {
    const download = page.waitForEvent('download');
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
  await expect.poll(() => debugFile('tom')).toContain('Secret run');
  await page.reload();
  await run.waitFor();

  await logOut(page);
  await logIn(page, 'marta');
  expect(await debugFile('marta')).not.toContain('Secret run');
  await goTo(page, '/analysis/kpi-overview/');
  await page.getByText('Available runs:').waitFor();
  expect(await run.count()).toBe(0);
});

test('a window whose person has changed writes nothing any more, and goes on when they are back', async () => {
  const { store } = world.server;
  const page = await world.open();
  await world.signIn(page, 'sven', '/profile');
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Sven H.');
  const sent: string[] = [];

  const ended = page.getByText('Your sign-in has ended in another window. This');
  const second = await page.context().newPage();
  await second.goto(world.url);
  await logOut(second);
  await ended.waitFor();
  expect(await name.inputValue()).toBe('Sven H.');
  await logIn(second, 'sven');
  await ended.waitFor({ state: 'detached' });

  await goTo(second, '/manage-logins');
  await second.getByText('ACTIVE').waitFor();
  await second.getByRole('button', { name: 'Add additional login' }).click();
  await second.getByLabel('Server address').fill(world.address);
  await logIn(second, 'aiko');

  await ended.waitFor();
  page.on('request', (request) => request.url().startsWith(world.address) && sent.push(request.url()));
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Unable to', { exact: false }).first().waitFor();
  expect(sent).toEqual([]);
  expect(await name.inputValue()).toBe('Sven H.');

  // The same person with a new token.
  await second.getByRole('button', { name: /sven$/ }).first().click();
  await second.getByRole('link', { name: 'sven', exact: true }).waitFor();
  await ended.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => store.where('Person', 'username', 'sven')[0].name).toBe('Sven H.');
  expect(store.where('Person', 'username', 'aiko')[0].name).toBe('Aiko Moriya');

  // Without anything to lose it loads anew by itself.
  await second.getByRole('button', { name: /aiko$/ }).first().click();
  await page.getByRole('link', { name: 'aiko', exact: true }).waitFor();
});

test('a form that was being saved when the server ended the session is still there to be copied', async () => {
  const page = await world.open();
  await world.signIn(page, 'nadia', '/profile');
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Nadia B.');
  await spoilToken(page);
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByText('You have unsaved changes').waitFor();
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  expect(await name.inputValue()).toBe('Nadia B.');
});

describe('when one of two servers ends its session', () => {
  let other: World;
  beforeAll(async () => {
    other = await openWorld({ data: 'empty' });
  });
  afterAll(() => other?.close());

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
    await page.getByRole('button', { name: /tom$/ }).first().click();
    await page.getByRole('link', { name: 'tom', exact: true }).waitFor();
    await spoilToken(page);
    await page.reload();

    await page.getByText(`${new URL(world.address).host} has ended your session`).waitFor();
    const tokens = async () =>
      Object.fromEntries(
        (await stored(page, 'activeLogins')).map((login: { username: string; token: string }) => [
          login.username,
          !!login.token,
        ]),
      );
    expect(await tokens()).toEqual({ tom: false, nadia: true });
    await logIn(page, person);
    expect(await tokens()).toEqual({ tom: false, nadia: stays });
  });
});
