/*
 * Checks what becomes of values typed while the way to the server is cut or held. In both tests
 * one page reaches the server through `road` and a colleague's page, or the store itself, changes
 * the same run meanwhile. Then the road carries again, and the tests compare the store, the fields
 * and the list of changes. The order of these steps makes the conflict: the other value must be
 * stored before the road carries.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { update } from '../server/write.ts';
import { holdMoment } from './holdMoment.ts';
import { keepShown } from './keepShown.ts';
import { selectionOf } from './selectionOf.ts';
import { road, world } from './worldAndRoad.ts';

test('what is typed without a network, over two starts of the program, arrives, and colleagues lose nothing', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const settings = {
    'runsheet.mainviewSelections': selectionOf(store, run),
    'runSheet-manualMode': true,
  };

  // Overwrites the address that `open` has stored. It lasts over reloads, because the script in
  // `open` sets it only while it is missing.
  async function arrive(person: 'marta' | 'tom', address: string) {
    const page = await world.open();
    await page.evaluate(
      (entries) => {
        for (const [name, value] of entries) localStorage.setItem(name, JSON.stringify(value));
      },
      Object.entries({ ...settings, 'api.address': address }),
    );
    await world.signIn(page, person, '/protocol/runsheets');
    await field(page, 'info').waitFor();
    return page;
  }
  const card = (page: Page) => page.locator(`[data-run="${run._id}"]`);
  const field = (page: Page, name: string) => card(page).getByTestId(`runsheetfield-${name}`);
  const lap = (page: Page, number: number) => card(page).getByLabel(`Lap time, lap ${number}`, { exact: true });
  async function type(page: Page, name: string, value: string) {
    await field(page, name).fill(value);
    await page.keyboard.press('Tab');
  }
  // Types the times into successive laps and relies on Enter to move on. Two times from lap 3 on
  // end by waiting for the field of lap 5.
  async function drive(page: Page, number: number, ...times: string[]) {
    await lap(page, number).click();
    for (const time of times) {
      await page.keyboard.type(time);
      await page.keyboard.press('Enter');
    }
    await lap(page, number + times.length).waitFor();
  }

  const laps = () => store.where('Lap', 'runSheetID', run._id);
  // The demo run may have laps already; new ones go after them.
  const first = laps().length + 1;
  const [before, colleague] = await Promise.all([arrive('marta', road.address), arrive('tom', world.address)]);
  await keepShown(before);
  // Only now, as both pages had to load the run first.
  road.cut();
  await type(before, 'info', 'Long run');
  await type(before, 'weather.TAir', '11.5');
  await type(before, 'mFuelAdded', '55');
  await drive(before, first, '1:51', '1:52');
  // The new page shares nothing with the closed one but the browser context, so the values typed
  // so far must come out of its storage.
  await before.close();

  const page = await before.context().newPage();
  // The page itself doesn't come by the road, only its data does. So it opens although the road is
  // cut.
  await page.goto(`${world.url}#/protocol/runsheets`);
  // Whoever doesn't find the laps types them again.
  await expect.poll(() => lap(page, first + 1).textContent()).toContain('1:52');
  await expect.poll(() => field(page, 'info').inputValue()).toBe('Long run');
  // What waits is marked in its field and stands in a list, as a person would say it.
  await expect.poll(() => field(page, 'info').locator('..').getAttribute('class')).toContain('border-warning-line');
  await page.getByRole('button', { name: /changes waiting$/ }).click();
  for (const text of ['Info: Long run', 'Air: 11.5 °C', 'Fuel added: 55 kg', 'New lap: 1:51.000'])
    await page.getByRole('dialog').getByText(text).waitFor();
  await page.keyboard.press('Escape');
  await drive(page, first + 2, '1:53');
  // The same field as the other person's "Long run", to make a conflict, and then one that nobody
  // else has touched, which has to reach both.
  await type(colleague, 'info', 'Fuel for the race');
  await type(colleague, 'weather.TTrack', '9');
  const stored = () => store.get('RunSheet', run._id);
  // 9 °C are 282.15 K. Carrying before this is stored could let the waiting values arrive first.
  await expect.poll(() => stored()?.weather.TTrack).toBeCloseTo(282.15);

  road.carry();
  const times = () => laps().map(({ tLapManual }) => tLapManual);
  // In seconds: 1:51 is 60 + 51 = 111. The exact list also fails if a lap is stored twice or out
  // of order.
  await expect.poll(() => times().slice(first - 1)).toEqual([111, 112, 113]);
  // The colleague's text stays, while the fuel, which only one person changed, goes through.
  await expect.poll(stored).toMatchObject({ info: 'Fuel for the race', mFuelAdded: 55 });
  await expect.poll(() => field(colleague, 'weather.TAir').inputValue()).toBe('11.5');
  await expect.poll(() => field(page, 'weather.TTrack').inputValue()).toBe('9.0');
  await page.getByText('1 change not saved').click();
  await page.getByText('Now there: Fuel for the race').waitFor();
  await page.keyboard.press('Escape');

  // Its field goes on showing one's own. Whoever types that once more means it.
  await page.reload();
  await expect.poll(() => field(page, 'info').getAttribute('aria-invalid')).toBe('true');
  expect(await field(page, 'info').inputValue()).toBe('Long run');
  expect(await field(page, 'info').getAttribute('aria-description')).toContain('Now there: Fuel for the race');
  // Typed by keys over the selected text, because the value is the same as before: the typing
  // itself has to count, not a difference.
  await field(page, 'info').selectText();
  await page.keyboard.type('Long run');
  await page.keyboard.press('Tab');
  await expect.poll(() => stored()?.info).toBe('Long run');
});

test('whoever types in a dead spot is told of the value that it replaces, and puts that back with one click', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const arrive = async (person: 'marta' | 'tom', address: string) => {
    const page = await world.open();
    await page.evaluate((address) => localStorage.setItem('api.address', JSON.stringify(address)), address);
    await world.signIn(page, person, `/protocol/runsheets/${run._id}`);
    // What comes later has been heard.
    await fuel(page).waitFor();
    return page;
  };
  // `arrive` above may use this, since it is called only after this line has run.
  const fuel = (page: Page) => page.getByTestId('runsheetfield-mFuelAdded');
  async function type(page: Page, value: string) {
    await fuel(page).fill(value);
    await page.keyboard.press('Tab');
  }
  const stored = () => store.get('RunSheet', run._id)?.mFuelAdded;
  const [far, near] = await Promise.all([arrive('marta', road.address), arrive('tom', world.address)]);
  const goOn = await holdMoment(far);
  await type(near, '9');
  await expect.poll(() => fuel(far).inputValue()).toBe('9');
  // The server was just heard, so the value goes out.
  road.hold();
  // Listens before the typing, or a quick request could be gone before anyone waits for it.
  const sending = far.waitForRequest((request) => !!request.postData()?.includes('10.5'));
  await type(far, '10.5');
  await sending;
  // At once: a request that hangs for some seconds is given up, and its value compared before it goes out again.
  store.transaction(() =>
    update({ ...world.server, claims: null, address: '' }, 'RunSheet', run._id, { mFuelAdded: 11.5 }),
  );
  // By now the store holds 11.5, while this page last saw 9 and has 10.5 under way.
  await goOn();
  road.carry();
  await expect.poll(stored).toBe(10.5);
  await far.getByText('1 change not saved').click();
  const dialog = far.getByRole('dialog');
  // The value named as replaced is the 11.5 from the store, not the 9 that the page had shown.
  for (const text of ['Fuel added: 11.5 kg', 'Now there: 10.5 kg']) await dialog.getByText(text).waitFor();
  expect(await fuel(far).inputValue()).toBe('10.5');
  await dialog.getByRole('button', { name: 'Put Back' }).click();
  // Putting back is a change like others: it has to reach the store before the list is empty.
  await expect.poll(stored).toBe(11.5);
  await dialog.getByText('Everything is saved').waitFor();
  await expect.poll(() => fuel(far).inputValue()).toBe('11.5');
});
