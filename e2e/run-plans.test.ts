/*
 * Plays several people at the run planner of one car in one session, and checks that what they do
 * ends on the right run, both in the store and on their screens. The small readers at the top look
 * into the store anew at each call, so a poll sees the current state. openPlanner prepares a page
 * and returns it once runs are drawn; the tests then work the page, or write into the store
 * directly as if the change came from elsewhere. They share one world, so a later test finds the
 * plan as the earlier ones left it.
 */
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import { dragByKeys } from './dragByKeys.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

/**
 * The server is taken from `world` at each call and not kept, so the helpers go on with whichever
 * server stands there after a restart.
 */
const store = () => world.server.store;
const context = () => ({ ...world.server, claims: null, address: '' });
const session = () => store().where('Session', 'shortName', 'FP2')[0];
const car = () => store().where('Contestant', 'startNumber', '7')[0];
/**
 * A session can hold plans of several cars, so it is narrowed by the car as well. The cast hides
 * that find may give undefined; without such a plan, runsOf throws.
 */
const plan = () =>
  store()
    .where('RunPlan', 'sessionID', session()._id)
    .find(({ contestantID }) => contestantID === car()._id) as Stored;
const runsOf = (): Stored[] => plan().runs;

/** The dashboard with the planner, showing the practice that is on. */
async function openPlanner(person: 'tom' | 'marta' | 'guest') {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const [layout] = store().where('FlexLayoutConfig', 'name', 'Run plan');
  const stored = { 'RUNSHEET-layoutConfig': layout, 'runPlan.showHeader': false };
  // The function runs in the browser and can't see variables of the test, so the entries are
  // handed over as an argument. They are stored before signing in, so that they are in place when
  // the dashboard opens.
  await page.evaluate((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value));
  }, Object.entries(stored));
  const [runSheet] = store()
    .where('RunSheet', 'sessionID', session()._id)
    .filter(({ contestantID }) => contestantID === car()._id);
  await world.signIn(page, person, `/protocol/dashboard?run=${runSheet._id}`);
  await runs(page).first().waitFor();
  return page;
}

/**
 * Each run has a tbody of its own, so filtering these by a text gives the whole run with its
 * fields and buttons.
 */
const runs = (page: Page) => page.getByRole('region', { name: 'Planned runs' }).locator('tbody');
/** By a text that only this run has. */
const runWith = (page: Page, text: string) => runs(page).filter({ hasText: text });
const openRun = (page: Page, text: string) =>
  runWith(page, text).getByRole('button', { name: 'Open', exact: true }).click();

/** As slowly as people do it: what lies below the pointer may have changed in between. */
async function doubleClick(page: Page, control: Locator) {
  await control.hover();
  // The mouse presses where it stands, not on the control. The second press, 150 ms after the
  // first, therefore hits whatever has moved there by then, such as the button of the next run.
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    await page.waitForTimeout(150);
  }
}

test('every entry ends on its run, while others move, add and delete runs and the server restarts', async () => {
  const [tom, marta] = [await openPlanner('tom'), await openPlanner('marta')];
  // The runs as they stand before any change; their ids are compared with the new order further
  // down.
  const [first, second, third, fourth, fifth] = runsOf();

  // Tom writes into the fourth run while Marta puts it first, deletes the second and adds one above the third.
  await openRun(tom, 'Qualifying trim');
  // A locator is resolved again at each use, so this one follows the run by its text while Marta
  // moves it to another place.
  const own = runWith(tom, 'Qualifying trim');
  await own.getByLabel('Changes for this run').fill('Wing 6 to 5');
  const grip = runWith(marta, 'Qualifying trim').getByRole('button', { name: 'Drag this run' });
  await grip.focus();
  // Each key comes with the message that belongs to it: Space picks the run up, three times
  // ArrowUp takes it from place 4 to place 1, and Space puts it down.
  await dragByKeys(marta, [
    ['Space', 'run 4 is in place 4 of 5.'],
    ['ArrowUp', 'run 4 is in place 3 of 5.'],
    ['ArrowUp', 'run 4 is in place 2 of 5.'],
    ['ArrowUp', 'run 4 is in place 1 of 5.'],
    ['Space', 'Put run 4 in place 1 of 5.'],
  ]);
  await own.getByLabel('Refuel').fill('14,5');
  // The run below may move up under the pointer between the two clicks. Only the second run may be
  // gone afterwards, as the list of ids demands.
  await doubleClick(marta, runWith(marta, 'Brake balance').getByRole('button', { name: 'Delete this run' }));
  await own.getByLabel('Garage').or(own.getByLabel('Wait')).first().fill('12:30');
  await doubleClick(marta, runWith(marta, 'Two push laps').getByRole('button', { name: 'Add new run above' }));
  await own.getByRole('button', { name: 'Add a lap' }).click();
  await tom.getByRole('button', { name: 'COOL', exact: true }).click();

  // The fourth run is now first, the second is gone, and in its place stands a new one whose id is
  // only known to be different. toMatchObject also compares the length of the list, so a run
  // deleted or added twice would fail.
  const ids = [fourth._id, first._id, expect.not.stringMatching(second._id), third._id, fifth._id];
  await expect.poll(runsOf).toMatchObject(ids.map((_id, place) => ({ _id, NRun: place + 1 })));
  // The comma of 14,5 is read as a decimal point, and 12:30 is stored in seconds: 12 × 60 + 30 =
  // 750.
  const written = { setupChanges: 'Wing 6 to 5', mFuelRefuel: 14.5, tWaitBeforeRun: 750 };
  await expect.poll(() => runsOf()[0]).toMatchObject(written);
  const laps = () =>
    runsOf()[0]
      .lapSequence.map(({ lapType }: Stored) => lapType)
      .join();
  await expect.poll(laps).toBe('OUT,PREP,PUSH,COOL,PUSH,IN,COOL');
  // The text may stand on no other run, neither on the new one nor on the one that took the old
  // place.
  expect(runsOf().filter(({ setupChanges }) => setupChanges)).toHaveLength(1);

  // Nobody waits in a dialog for the connection.
  await tom.context().setOffline(true);
  await own.getByRole('button', { name: 'Edit', exact: true }).click();
  await tom.getByRole('button', { name: /Append COOL/ }).click();
  await tom.getByRole('dialog').getByRole('button', { name: 'Save', exact: true }).click();
  await tom.getByRole('dialog').waitFor({ state: 'detached' });
  await tom.context().setOffline(false);

  // Two quick changes of the laps, and a fuel that is typed while the server is away.
  const restarting = world.restartServer(2500, true);
  await own.getByLabel('Refuel').fill('15');
  for (const lapType of ['PUSH', 'IN']) {
    await own.getByRole('button', { name: 'Add a lap' }).click();
    await tom.getByRole('button', { name: lapType, exact: true }).click();
  }
  await restarting;
  await expect.poll(() => runsOf()[0].mFuelRefuel).toBe(15);
  // Seven laps stood there, one was appended offline and two were added during the restart: 7 + 1
  // + 2 = 10. A lap lost or sent twice would change the sum.
  await expect.poll(() => runsOf()[0].lapSequence.length).toBe(10);
  // Both windows say the same in the end.
  const texts = async (page: Page) =>
    (await runs(page).allInnerTexts()).map((text) => /Run \d/.exec(text)?.[0] ?? '').join();
  await expect.poll(() => texts(marta)).toBe('Run 1,Run 2,Run 3,Run 4,Run 5');
  await expect.poll(() => texts(tom)).toBe(await texts(marta));
  await openRun(marta, 'Qualifying trim');
  await expect.poll(() => runWith(marta, 'Qualifying trim').getByLabel('Refuel').inputValue()).toBe('15');

  // Whoever loads a sequence by the keyboard goes on from there.
  const load = runWith(marta, 'Qualifying trim').getByRole('button', { name: 'Load', exact: true });
  await load.press('Enter');
  const confirm = marta.getByRole('button', { name: 'Load selected' });
  await confirm.press('Enter');
  await confirm.waitFor({ state: 'detached' });
  // The focus has to return to the button that opened the dialog. Otherwise someone using the
  // keyboard would have lost their place on the page.
  await expect.poll(() => load.evaluate((button) => button === document.activeElement)).toBe(true);
}, 240_000);

test('a plan moves with the car, and is drafted into the runs that are still to come', async () => {
  const page = await openPlanner('tom');
  // What is still to come moves with the clock, too.
  await page.clock.setFixedTime(Date.now());
  // With a fixed time the page's clock stands still but its timers go on. What changes in the plan
  // from here on comes from the data and not from time passing.
  await page.reload();
  await page.getByRole('switch', { name: 'Live times' }).click();
  // The times may change when the switch is turned on, so `before` is read only after it shows as
  // checked.
  await page.getByRole('switch', { name: 'Live times', checked: true }).waitFor();
  const last = runs(page).last();
  const left = () => last.locator('td').nth(1).innerText();
  const before = await left();

  // The third run isn't over: it takes ten minutes longer.
  const driven = store()
    .where('RunSheet', 'sessionID', session()._id)
    .filter(({ contestantID }) => contestantID === car()._id)
    .sort((a, b) => a.NRunTiming - b.NRunTiming);
  store().transaction(() => {
    // The runs are sorted by number, so index 2 is the third one. Without an end time it counts as
    // still going, and the tLapMax of 600 seconds makes up the ten minutes.
    update(context(), 'RunSheet', driven[2]._id, { endTimeLTS: null });
    create(context(), 'Lap', { runSheetID: driven[2]._id, NLapRun: 21, lapType: 'PUSH', tLapMax: 600 });
  });
  await expect.poll(left).not.toBe(before);

  await page.getByRole('button', { name: 'Draft plan' }).click();
  const question = page.getByRole('dialog');
  // Written into the store while the dialog is open, so the dialog has to follow a change that
  // didn't come from its own page.
  const lock = (isLocked: boolean) =>
    store().transaction(() => update(context(), 'RunSheet', driven[0]._id, { isLocked }));
  lock(true);
  await question.getByText('Locked: Run 1').waitFor();
  expect(await question.getByRole('button', { name: 'Save' }).isDisabled()).toBe(true);
  lock(false);
  await question.getByText('Locked').waitFor({ state: 'detached' });
  // By now the page has heard of all that came before the lock.
  const later = await left();
  await question.getByRole('button', { name: 'Save' }).click();
  await question.waitFor({ state: 'detached' });
  // What was only drafted doesn't move the plan.
  await page.getByText('Run 5 (5)').waitFor();
  expect(await left()).toBe(later);
  const linked = runsOf().map(({ runSheetID }) => store().get('RunSheet', runSheetID));
  // Every run of the plan is now linked to a run sheet, in the order of the plan. The first keeps
  // its description, while the fifth has taken its description and number of laps from the plan.
  expect(linked.map((run) => run?.NRunTiming)).toEqual([1, 2, 3, 4, 5]);
  expect(linked[0]?.runDescription).toBe(driven[0].runDescription);
  expect(linked[4]).toMatchObject({
    runDescription: runsOf()[4].description,
    lapCount: runsOf()[4].lapSequence.length,
  });
});

test('a guest reads the plan and can type nowhere', async () => {
  const page = await openPlanner('guest');
  await openRun(page, 'Qualifying trim');
  const run = runWith(page, 'Qualifying trim');
  // count() doesn't wait, and 0 would also hold for a run whose fields aren't drawn yet.
  await run.getByLabel('Refuel').waitFor();
  const controls = ['input', 'select', 'textarea', '[role=combobox]'].map((one) => `${one}:enabled`).join();
  expect(await run.locator(controls).count()).toBe(0);
  const buttons = page.getByRole('region', { name: 'Planned runs' }).locator('button:enabled');
  const names = await buttons.evaluateAll((all) => all.map((one) => one.ariaLabel ?? one.textContent));
  // The list is complete: any other enabled button in the region fails the test. Names that occur
  // on several runs are counted once.
  expect([...new Set(names)].sort()).toEqual(['Collapse', 'Collapse all', 'Open', 'Open all']);
});

test('in a small window the times of a run stand whole beside another panel, each in one line', async () => {
  const page = await openPlanner('tom');
  await page.setViewportSize({ width: 800, height: 600 });
  const run = runWith(page, 'Qualifying trim');
  const timing = run.locator('td').nth(1);
  const areWhole = () =>
    timing.evaluate((cell) => {
      // every() is true for an empty list, so at least four times must be there. A height below 30
      // pixels stands for a single line, and the cell itself must not have to scroll.
      const times = [...cell.querySelectorAll<HTMLElement>('.tabular-nums')];
      return (
        times.length >= 4 &&
        times.every(({ offsetHeight }) => offsetHeight < 30) &&
        cell.scrollWidth <= cell.clientWidth
      );
    });
  await expect.poll(areWhole).toBe(true);
  await openRun(page, 'Qualifying trim');
  await run.getByLabel('Refuel').waitFor();
  await expect.poll(areWhole).toBe(true);
});

test('a run is never called by half of its number, however short its bar is', async () => {
  const page = await openPlanner('tom');
  const bar = page.getByRole('img', { name: /^Run 1, / });
  await bar.waitFor();
  const shown = (width: number) =>
    bar.evaluate((bar, width) => {
      bar.style.width = `${width}px`;
      const number = [...bar.querySelectorAll('span')].find(({ textContent }) => /^\d+$/.test(textContent ?? ''));
      if (!number) return 'missing';
      // Two digits are put in, because a single one couldn't be cut into halves that read as
      // another number.
      number.textContent = '10';
      const [inner, outer] = [number.getBoundingClientRect(), bar.getBoundingClientRect()];
      // A number that has slipped below the bar counts as not shown, which is allowed for the
      // narrowest bar. One that sticks out at the side counts as cut.
      if (inner.top >= outer.bottom) return 'no';
      return inner.left >= outer.left && inner.right <= outer.right ? 'whole' : 'cut';
    }, width);
  // The five calls share one bar, but each sets its width and measures without a pause in between,
  // so they can't disturb each other.
  expect(await Promise.all([60, 48, 30, 20, 10].map(shown))).toEqual(['whole', 'whole', 'whole', 'whole', 'no']);
});
