/*
 * Drives the tyre pages in one or two windows, while the tests also write laps and runs straight
 * into the server's store, as if they came from elsewhere. Open pages are expected to show such
 * changes without a reload, so values are polled rather than read once. All tests share one world
 * and run in turn: the second takes sets out of the event and dissolves 8-M4, and the later ones
 * work with 8-M5 and 8-S1, which it leaves alone.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Fields } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Exact names keep "Dissolve Tyre Set" apart from "Dissolve Tyre Set, keep its Tyres".
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

test('tyres on the screen grow older with each lap of their car', async () => {
  const { server } = world;
  const page = await world.open();
  await world.signIn(page, 'aiko', '/tyres/tyresheet/event-tyres');
  // Finds the row anew each time, as the grid may redraw it. An empty cell gives 0, which is why
  // the first poll waits for more than that.
  const kilometres = async () => {
    const row = page.locator('.ag-row', { hasText: '8-M5' }).first();
    return Number(await row.locator('[col-id=mileage]').innerText());
  };
  await expect.poll(kilometres).toBeGreaterThan(0);
  const before = await kilometres();
  const [{ _id: tyreSetID }] = server.store.where('TyreSet', 'name', '8-M5');
  // The last run sheet of the set; the new lap is numbered one after those it has.
  const [{ _id: runSheetID, lapCount }] = server.store.where('RunSheet', 'tyreSetID', tyreSetID).slice(-1);
  const lap = { runSheetID, lapType: 'PUSH', tLapMax: 104, NLapRun: lapCount + 1 };
  server.store.transaction(() => create({ ...server, claims: null, address: '' }, 'Lap', lap));
  // A lap here is longer than 4 km, so this margin shows that a whole lap was added.
  await expect.poll(kilometres).toBeGreaterThan(before + 4);
});

test('tyres leave an event after a question, and the others are listed for the authority', async () => {
  const [page, loader] = await Promise.all([world.open(), world.open()]);
  await world.signIn(loader, 'tom', '/tyres/tyresheet/event-tyres');
  const onTruck = loader.locator('.ag-row', { hasText: '8-M3' }).first();
  // Without seeing the set here first, its absence later would prove nothing.
  await onTruck.waitFor();
  await world.signIn(page, 'aiko', '/tyres/tyresheet/event-tyres');
  const row = (name: string) => page.locator('.ag-row', { hasText: name }).first();
  for (const name of ['8-M3', '8-S2', '8-X1 FL']) await row(name).getByRole('checkbox').first().click();
  await press(page, 'Unassign');
  await press(page, 'Cancel');
  // After "Cancel" the set must still be listed; the second round confirms.
  await row('8-M3').waitFor();
  await press(page, 'Unassign');
  await press(page, 'Confirm');
  await page.getByText('Removed from the event').waitFor();
  await row('8-M3').waitFor({ state: 'detached' });
  // Nobody touches this second window: the set disappears there by itself.
  await onTruck.waitFor({ state: 'detached' });

  await row('8-M4').getByText('8-M4').click();
  // Opens the question, and the shorter name on the next line is the button that confirms it.
  await press(page, 'Dissolve Tyre Set, keep its Tyres');
  await press(page, 'Dissolve Tyre Set');
  // The tyres stay in the event and are now listed one by one.
  await row('8-M4 RR').waitFor();

  await page.locator('[aria-haspopup=menu]:visible').last().click();
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByText('Export DMSB').click()]);
  const chunks: Buffer[] = [];
  for await (const chunk of await file.createReadStream()) chunks.push(chunk);
  // Cells are quoted, so splitting at "," with its quotes gives the second column. A line without
  // such cells gives undefined, which join() turns into nothing.
  const names = Buffer.concat(chunks)
    .toString()
    .split('\n')
    .map((line) => line.split('","')[1]);
  // Tyres of a set and those of the dissolved one are both in the file.
  expect(names).toEqual(expect.arrayContaining(['8-M4 RR', '8-M5 FL', '8-X2 RR']));
  // Only "8-X1 FL" was ticked of 8-X1, yet no tyre of that name may be left.
  expect(names.join()).not.toMatch(/8-M3|8-S2|8-X1/);
});

test('two engineers plan the pressures of one set, and the newest stands in both windows', async () => {
  const [aiko, tom] = await Promise.all([world.open(), world.open()]);
  await world.signIn(aiko, 'aiko', '/tyres/tyrepressure-calculation/');
  // The two engineers reach the same plan through different pages.
  await world.signIn(tom, 'tom', '/tyres/tyresheet/tyre-pressure-calculation');
  const plan = (page: Page) => page.getByRole('region', { name: '8-M5' });
  for (const page of [aiko, tom]) {
    await press(page, 'Free Practice 1');
    await plan(page).getByLabel('Target Pressure FL').waitFor();
  }
  // In bar, three digits are hundredths.
  await plan(aiko).getByLabel('Target Pressure FL').fill('160');
  await plan(tom).getByLabel('Target Pressure FR').fill('1.7');
  // Both fields are left at the same moment, so the two saves cross; neither may undo the other.
  await Promise.all([aiko.keyboard.press('Tab'), tom.keyboard.press('Tab')]);
  await plan(aiko).getByLabel('RunType').selectOption({ label: 'Long' });
  // The first one makes the usual values of the others the sheet's own. Nobody else has typed those, though the next one is
  // typed before they come.
  await aiko.route('**/graphql', (route) => setTimeout(() => route.continue().catch(() => {}), 300));
  // Answers now take at least 300 ms, so the second value is typed while the first is on its way.
  // That must not count as a conflict with somebody else.
  for (const [name, value] of [
    ['Short', '0.008'],
    ['Long', '0.004'],
  ]) {
    await aiko.getByLabel(name, { exact: true }).fill(value);
    await aiko.keyboard.press('Enter');
  }

  // Joins the settings of the sheet with the plan whose front left target is 160,000 Pa. As long
  // as no sheet or plan exists the result lacks these fields, and the poll goes on.
  const stored = () => {
    const [sheet] = world.server.store.all('TyrePressureSheet');
    const plans: Fields[] = sheet?.sessions.flatMap(({ tyreSetupData }: Fields) => tyreSetupData) ?? [];
    return { ...sheet?.tyrePressureSettings, ...plans.find(({ pTyreTarget }) => pTyreTarget.FL === 160_000) };
  };
  // Typed in bar and stored in Pa: "160" is 1.60 bar or 160,000 Pa, and 0.008 becomes 800. RL,
  // rTrackTemperature and rRimTempTeam were typed by nobody; they are usual values that the sheet
  // has taken over.
  await expect.poll(stored).toMatchObject({
    pTyreTarget: { FL: 160_000, FR: 170_000, RL: 137_895 },
    rTrackTemperature: 300,
    rTrackTempShortRun: 800,
    rTrackTempLongRun: 400,
    rRimTempTeam: 1100,
  });
  for (const page of [aiko, tom]) {
    await expect.poll(() => plan(page).getByLabel('Target Pressure FL').inputValue()).toBe('1.60');
    await expect.poll(() => plan(page).getByLabel('Target Pressure FR').inputValue()).toBe('1.70');
  }
  expect(await aiko.getByText('change not saved').count()).toBe(0);

  // What a run says about the next pressures shows in an open page, too, and a lap that was broken off is not its best.
  const { server } = world;
  const context = { ...server, claims: null, address: '' };
  const [{ contestantID, sessions }] = server.store.all('TyrePressureSheet');
  // The run must belong to the session in which the pressures were planned, or it would not show
  // up beside them.
  const { sessionID } = sessions.find(({ tyreSetupData }: Fields) =>
    tyreSetupData.some(({ pTyreTarget }: Fields) => pTyreTarget.FL === 160_000),
  );
  const [{ _id: tyreSetID }] = server.store.where('TyreSet', 'name', '8-M5');
  const run = server.store.transaction(() => {
    const added = create(context, 'RunSheet', { contestantID, sessionID, tyreSetID, NRun: 9, NRunTiming: 9 });
    for (const lap of [
      { lapType: 'PUSH', tLapMax: 104 },
      { lapType: 'UNFINISHED', tLapMax: 45.2 },
    ])
      create(context, 'Lap', { ...lap, runSheetID: added._id });
    return added;
  });
  // Both laps are counted, but the best is 104 s, or 1:44.000, and not the 45.2 s of the
  // unfinished one.
  await plan(tom).getByText('Run: 9 | 2 Laps | Best: 1:44.000').waitFor();
  server.store.transaction(() => update(context, 'RunSheet', run._id, { tyreFL: { pTyrePostRun: 333_000 } }));
  // 333,000 Pa shows as 3.33 bar, a value that appears nowhere else in this test.
  await plan(tom).getByText('3.33', { exact: true }).waitFor();
});

test('what is chosen for tyres while the server is away gets there, and the choice of a tyre names its other sets', async () => {
  const { store } = world.server;
  const page = await world.open();
  await world.signIn(page, 'aiko', '/tyres/tyresheet/event-tyres');
  await page.getByText('Locked', { exact: true }).click();
  await page.getByRole('button', { name: /^Columns/ }).click();
  await page.getByRole('checkbox', { name: 'Tyre', exact: true }).check();
  await page.keyboard.press('Escape');

  const corner = page.getByLabel('Tyre FL 8-M5', { exact: true });
  const status = page.getByLabel('Status 8-M5 FR', { exact: true });
  // Both selects are used once while the server still answers; the choices below are made during
  // the restart and need their options by then.
  await status.click();
  await corner.click();
  // Not awaited yet, so that the next steps happen while the server is away.
  const back = world.restartServer(4000, true);
  // The label names the set that the tyre is already in.
  await corner.selectOption({ label: '8-S1 FL (in 8-S1)' });
  await status.click();
  await status.selectOption('Damaged');
  // All columns of the set show the other tyre.
  await page.getByLabel('Compound 8-S1 FL', { exact: true }).nth(1).waitFor();
  await back;
  // `store` was taken before the restart and serves to look up IDs; what has arrived is read
  // through world.server, which is asked anew at each poll.
  const [tyre] = store.where('Tyre', 'name', '8-S1 FL');
  await expect.poll(() => world.server.store.where('TyreSet', 'name', '8-M5')[0].tyreIDFL).toBe(tyre._id);
  const damaged = store.where('AnyUserEnum', 'name', 'Damaged').map(({ _id }) => _id);
  await expect
    .poll(() => world.server.store.where('Tyre', 'name', '8-M5 FR')[0].userEnumTyreStatusIDs)
    .toEqual(damaged);
  // Still two after the server has answered: the tyre stands in 8-S1 and in 8-M5.
  await expect.poll(() => page.getByLabel('Compound 8-S1 FL', { exact: true }).count()).toBe(2);
});
