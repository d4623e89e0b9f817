/*
 * Types into run sheets in browser pages against a running server and compares what the pages show
 * with what the server's store holds. One world serves the tests one after another, so runs and
 * laps that a test leaves behind are still there for the next. Tests that add runs therefore count
 * the existing ones first, or remove their own at the end. Some situations are written straight
 * into the store with create, update and remove inside a transaction, and an open page has to
 * follow them. Saving and passing changes on take time, so most results are polled instead of read
 * once.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create, remove, update } from '../server/write.ts';
import { findCutFigures } from '../tools/cut-figures.mjs';
import { keepShown } from './keepShown.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If openWorld() fails, world is still undefined here. The ?. keeps this hook from adding a second
// error to the one that matters.
afterAll(() => world?.close());

async function openRun(page: Page, username: 'tom' | 'marta') {
  await world.signIn(page, username, '/protocol/runsheets');
  await page.getByRole('combobox', { name: 'Session', exact: true }).click();
  // Without exact, the name matches as a part and in either case. One option only may contain a
  // "Q", or Playwright refuses the click as ambiguous.
  await page.getByRole('listbox').getByRole('option', { name: 'Q' }).click();
}

/**
 * exact keeps "Lap 1" from matching "Lap 10" as well. Playwright refuses to act on several
 * matches, so this needs a page on which one run shows a lap of that number.
 */
const lap = (page: Page, number: number) => page.getByRole('row', { name: `Lap ${number}`, exact: true });
const entry = (page: Page) => page.getByRole('row', { name: 'New lap' });

test('an engineer types in lap after lap, and a colleague sees them come', async () => {
  const [engineer, colleague] = await Promise.all([world.open(), world.open()]);
  await openRun(engineer, 'tom');
  // The number of runs before the click, so that slice(runs) below gives just those that were
  // added.
  const runs = world.server.store.all('RunSheet').length;
  // A double click, each press held for 150 ms, must still add one run: `others` is expected to be
  // empty below.
  await engineer.getByTestId('add-run-button').first().dblclick({ delay: 150 });
  await engineer.getByLabel('Manual', { exact: true }).check();
  await entry(engineer).waitFor();
  await openRun(colleague, 'marta');

  await entry(engineer).getByLabel('Lap time, lap 1', { exact: true }).click();
  // Minutes with a point, minutes with a comma, and plain seconds: 1:58.2 is 60 + 58.2 = 118.2 s,
  // 1:45,123 is 105.123 s, and 104.5 stays as it is. Nothing is clicked between them, so Enter has
  // to put the cursor into the lap time of the next lap.
  for (const time of ['1:58.2', '1:45,123', '104.5']) {
    await engineer.keyboard.type(time);
    await engineer.keyboard.press('Enter');
  }
  // The cursor waits in the next lap. Its sectors make the lap time.
  await engineer.keyboard.press('Tab');
  // 30.1 + 40.2 + 31.3 = 101.6, which is the fourth lap time expected below although nobody types
  // it.
  for (const time of ['30.1', '40.2', '31.3']) {
    await engineer.keyboard.type(time);
    await engineer.keyboard.press('Tab');
  }

  const [{ _id: runSheetID }, ...others] = world.server.store.all('RunSheet').slice(runs);
  expect(others).toEqual([]);
  // A function and not a list, because expect.poll has to read the store anew at each attempt.
  const laps = () => world.server.store.where('Lap', 'runSheetID', runSheetID);
  await expect.poll(() => laps().map(({ tLapManual }) => tLapManual)).toEqual([118.2, 105.123, 104.5, 101.6]);
  expect(laps().map(({ NLapRun }) => NLapRun)).toEqual([1, 2, 3, 4]);
  expect(laps()[3].tSectorsManual).toEqual([30.1, 40.2, 31.3]);
  // 101.6 s is 1 min 41.6 s, shown with three decimals. The colleague's page was open before the
  // first lap was typed and is not reloaded, so the laps have to reach it by themselves.
  await expect.poll(() => lap(colleague, 4).textContent()).toContain('1:41.600');

  // Both write into one lap, and both see everything.
  await lap(colleague, 2).getByLabel('Comment, lap 2', { exact: true }).click();
  await colleague.keyboard.type('Traffic');
  await colleague.keyboard.press('Enter');
  const type = lap(engineer, 2).getByLabel('Type, lap 2', { exact: true });
  // inputValue() below works on form controls only, so the type has to be one by the time it is
  // read. The colleague's page, where nothing hovers, gives the bare text "P" for the same label.
  await type.hover();
  // The type as stored before the keys walk through the list. It is compared after the walk to
  // show that nothing has been saved on the way.
  const { lapType } = laps()[1];
  // The types on the way to the wanted one are nobody's choice.
  for (let step = 0; step < 9 && (await type.inputValue()) !== 'PUSH'; step++) await type.press('ArrowDown');
  // PR comes first, but "P" is a type by itself.
  await type.press('ArrowDown');
  // The arrow has just moved one past PUSH, so the letter has to lead back to it. Without that
  // step the next check would hold even if "p" did nothing.
  await type.press('p');
  expect(await type.inputValue()).toBe('PUSH');
  expect(laps()[1].lapType).toBe(lapType);
  await type.press('Enter');
  // The comment comes from one page and the type from the other, and the time was there before.
  // All three standing in one lap shows that neither save wrote an old copy of the lap over the
  // other's field.
  await expect.poll(() => laps()[1]).toMatchObject({ lapComment: 'Traffic', lapType: 'PUSH', tLapManual: 105.123 });
  await expect.poll(() => lap(colleague, 2).getByLabel('Type, lap 2', { exact: true }).textContent()).toBe('P');

  await lap(engineer, 1).getByRole('button', { name: 'Delete this lap' }).click();
  await engineer.getByRole('button', { name: 'Delete', exact: true }).click();
  // Lap 1 was deleted, but it is the row "Lap 4" that disappears: the laps behind move up by one
  // number.
  await expect.poll(() => lap(colleague, 4).count()).toBe(0);
  expect(laps()).toHaveLength(3);
});

test('the number of a lap stays in sight, also while somebody writes at the other end of the table', async () => {
  const page = await world.open();
  await openRun(page, 'tom');
  const number = lap(page, 3).getByRole('cell').first();
  // Measured from the left edge of the window and rounded to whole pixels, so that fractions of a
  // pixel make no difference between two calls.
  const place = () => number.evaluate((cell) => Math.round(cell.getBoundingClientRect().left));
  await number.waitFor();
  const before = await place();
  const comment = lap(page, 3).getByLabel('Comment, lap 3', { exact: true });
  await comment.click();
  await page.keyboard.type('Traffic');
  // While nothing scrolls it needn't be a layer of its own, at which every letter would take longer.
  const position = () => number.evaluate((cell) => getComputedStyle(cell).position);
  await expect.poll(position).toBe('relative');
  expect(await place()).toBe(before);
  // Escape does not end the writing as far as the layout goes: the cell stays relative, even while
  // the table is scrolled, until the field loses the focus below.
  await comment.press('Escape');
  await page.locator('[data-moved]').evaluate((table) => table.scrollBy(-50, 0));
  await expect.poll(position).toBe('relative');
  expect(await place()).toBe(before);
  await comment.blur();
  await expect.poll(position).toBe('sticky');
  expect(await place()).toBe(before);
});

test('on a small screen no figure of a lap is cut, and Tab brings its comment into sight', async () => {
  const [run] = world.server.store.where('RunSheet', 'info', 'Quali preparation');
  const page = await world.open({ viewport: { width: 1280, height: 600 } });
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  /** What of the lap is in sight: both ends of each cell, or the one that is. */
  const ends = () =>
    lap(page, 3)
      .getByRole('cell')
      .evaluateAll((cells) =>
        cells.map((cell) => {
          const { left, right, top, height } = cell.getBoundingClientRect();
          // elementFromPoint gives the topmost element at a point, or null outside the window. So
          // an end counts as in sight only if it is neither scrolled away nor covered, for example
          // by a cell that stays in place. The points lie 7 pixels inside the edges, at half the
          // height.
          const isThere = (x: number) => cell.contains(document.elementFromPoint(x, top + height / 2));
          return [isThere(left + 7), isThere(right - 7)].join(' ');
        }),
      );
  const cutFigures = () => page.evaluate(findCutFigures);
  // The last cell starts out of sight at both ends. Otherwise the "true true" after Tab would
  // prove nothing.
  await expect.poll(async () => (await ends()).at(-1)).toBe('false false');
  await expect.poll(cutFigures).toEqual([]);
  await page.getByText(/^\d+ more laps below$/).waitFor();

  await lap(page, 3).getByLabel('Type, lap 3', { exact: true }).focus();
  await page.keyboard.press('Tab');
  await expect.poll(async () => (await ends()).at(-1)).toBe('true true');
  await expect.poll(cutFigures).toEqual([]);
  // To the very bottom, where no laps are left below and the hint has to go. The 30 pixels
  // sideways leave the table partly scrolled, a position in which a figure could be cut at an
  // edge.
  await page.locator('[data-moved]').evaluate((table) => table.scrollTo(30, table.scrollHeight));
  await page.getByText(/more laps? below/).waitFor({ state: 'detached' });
  await page.locator('[data-moved]').evaluate((table) => table.scrollTo(30, 0));
  await expect.poll(cutFigures).toEqual([]);
});

test('a run sheet at its own address shows the best laps of the session, and names no box that is not there', async () => {
  const { server } = world;
  const [run] = server.store.where('RunSheet', 'info', 'Quali preparation');
  const page = await world.open();
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  await page
    .getByRole('row', { name: 'Best:' })
    .filter({ hasText: /1:\d\d/ })
    .waitFor();

  const { sessionID, contestantID, teamID } = run;
  // A run of the same session, car and team but without laps, to get the message for an empty run.
  const empty = server.store.transaction(() =>
    create({ ...server, claims: null, address: '' }, 'RunSheet', { sessionID, contestantID, teamID, NRunTiming: 9 }),
  );
  await page.goto(`${world.url}#/protocol/runsheets/${empty._id}`);
  // exact compares the whole text, so a message that also told the reader to tick some box would
  // not match.
  await page.getByText('No laps yet. They come from the timing.', { exact: true }).waitFor();
  // The other tests share this store, and a leftover empty run would show up among the runs of the
  // session.
  server.store.transaction(() => remove({ ...server, claims: null, address: '' }, 'RunSheet', empty._id));
});

test('planned laps are drafted, and lap time bands give them their types', async () => {
  const page = await world.open();
  await openRun(page, 'tom');
  await page.getByLabel('Manual', { exact: true }).check();
  await page.getByLabel('Draft Laps', { exact: true }).selectOption('PUSH');
  await page.getByLabel('Amount', { exact: true }).fill('2');
  await page.getByLabel('Lap time in seconds', { exact: true }).fill('2:05.5');
  await page.getByRole('button', { name: /^\+ Draft 2 .* Laps$/ }).click();
  // It was driven in just the time that it had been planned with.
  await lap(page, 5).getByLabel('Lap time, lap 5', { exact: true }).click();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.type('2:05.5');
  await page.keyboard.press('Enter');

  await page.getByRole('button', { name: 'Lap Type Thresholds' }).click();
  const time = (band: number) => page.getByLabel(`Lap time of band ${band}`, { exact: true });
  // With only one bound filled in, the bands are incomplete, and the page asks for the rest. The
  // second bound, 2:10 or 130 s, makes that message go.
  await time(1).fill('110');
  await time(1).press('Tab');
  await page.getByText('Fill in all fields to save the laptime thresholds.').waitFor();
  await time(2).fill('2:10');
  await time(2).press('Tab');
  await page.getByText('Fill in all fields').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Apply run' }).click();
  await page.getByText(/^Lap types changed on \d laps?$/).waitFor();
  // 2:05.5 is 125.5 s, which is over the 110 s of band 1 and under the 130 s of band 2. So the
  // second band decides the type, which is no longer the PUSH it was drafted with.
  await expect.poll(() => lap(page, 5).getByLabel('Type, lap 5', { exact: true }).textContent()).toBe('PR');
});

test('planned laps take fuel and time until the car has gone out again without having driven them', async () => {
  const { server } = world;
  const context = { ...server, claims: null, address: '' };
  const [{ sessionID, contestantID, teamID }] = server.store.where('RunSheet', 'info', 'Quali preparation');
  // Each write gets a transaction of its own, so the open page can meet the states between them,
  // too.
  const change = <Done>(write: () => Done) => server.store.transaction(write);
  const add = (type: string, fields: object) => change(() => create(context, type, fields))._id;
  const addRun = (fields: object) => add('RunSheet', { sessionID, contestantID, teamID, ...fields });
  // Round figures to calculate with: 1800 s are 30 minutes, and the fuel starts from 50 because
  // the tank is drained before the run.
  const run = addRun({ NRunTiming: 8, mFuelAdded: 50, fuelDrainedBeforeRun: true, tSessionRemainingOverride: 1800 });
  // The first lap was driven in 100 s, the second is only planned. Each takes 3 of the fuel.
  for (const time of [{ tLapManual: 100 }, { draft: {} }])
    add('Lap', { runSheetID: run, lapType: 'PUSH', fuelConsumptionThisLap: 3, ...time });

  const page = await world.open();
  await world.signIn(page, 'tom', `/protocol/runsheets/${run}`);
  await page.getByText('Show Time Remaining').click();
  const planned = page.locator('tr[data-row]').nth(1);
  const isOut = { startTimeManual: new Date().toISOString() };
  // First the later runs are in the same session, then in another one. The array is built before
  // the first round, so that other session exists during both.
  for (const place of [{}, { sessionID: add('Session', { name: 'Later' }) }]) {
    // While the second lap is still planned it counts: 50 - 3 - 3 = 44.0. In the second round this
    // also shows that removing the later runs has brought the planned lap back into the sum.
    await expect.poll(() => planned.textContent()).toMatch(/28:19.*44\.0/);
    // This run is never given a start time. The car goes out in the one after it, so the search
    // for a later start has to go past the next run.
    const skipped = addRun({ ...place, NRunTiming: 9, prevRunSheetID: run });
    const next = addRun({ ...place, NRunTiming: 10, prevRunSheetID: skipped });
    change(() => update(context, 'RunSheet', run, { nextRunSheetID: skipped }));
    change(() => update(context, 'RunSheet', skipped, { nextRunSheetID: next }));
    change(() => update(context, 'RunSheet', next, isOut));
    // Now only the driven lap counts: 1800 - 100 = 1700 s, which is 28:20, and 50 - 3 = 47.0.
    await expect.poll(() => planned.textContent()).toMatch(/28:20.*47\.0/);
    expect(server.store.get('RunSheet', run)?.mFuelRunEnd).toBe(47);
    // From the end of the chain backwards, so that the run that is removed is not one that a
    // remaining run names as its previous.
    for (const id of [next, skipped]) change(() => remove(context, 'RunSheet', id));
  }
  change(() => remove(context, 'RunSheet', run));
});

test('a band that a colleague changes meanwhile stays when a new one is saved', async () => {
  const { store } = world.server;
  // Takes the first run with exactly two bands. There has to be one, since its _id is read at
  // once.
  const [run] = store.all('RunSheet').filter(({ laptimeThresholds }) => laptimeThresholds?.bands?.length === 2);
  const [tom, admin] = await Promise.all(
    (['tom', 'admin'] as const).map(async (person) => {
      const page = await world.open();
      await world.signIn(page, person, `/protocol/runsheets/${run._id}`);
      await page.getByRole('button', { name: 'Lap Type Thresholds' }).click();
      return page;
    }),
  );
  const bounds = () => store.get('RunSheet', run._id)?.laptimeThresholds.bands.map((band: Stored) => band.upperBound);
  await tom.getByRole('button', { name: 'Add a band' }).click();
  await admin.getByLabel('Lap time of band 1', { exact: true }).fill('96');
  await admin.keyboard.press('Tab');
  // Still two bounds: the band that was added in the other window is not stored before it has a
  // type.
  await expect.poll(bounds).toEqual([96, run.laptimeThresholds.bands[1].upperBound]);
  // The window with the unsaved band must have received the other's change before it saves, or the
  // test would be about something else.
  await tom.getByText('Last Modified: Ingrid Solberg').first().waitFor();
  await tom.getByLabel('Lap type of band 3', { exact: true }).selectOption('PREP');
  // The 96 is kept, and the new band comes last, without a bound as none was typed.
  await expect.poll(bounds).toEqual([96, run.laptimeThresholds.bands[1].upperBound, undefined]);
});

test('laps typed while the server is away arrive though the window was closed over them', async () => {
  const page = await world.open();
  const context = page.context();
  await openRun(page, 'tom');
  await page.getByLabel('Manual', { exact: true }).check();
  const runSheets = () => world.server.store.all('RunSheet');
  const before = runSheets().length;
  await page.getByTestId('add-run-button').first().click();
  // The run has to be in the store before slice(-1) takes the last one, or that would be an older
  // run.
  await expect.poll(() => runSheets().length).toBe(before + 1);
  const [{ _id: runSheetID }] = runSheets().slice(-1);
  const laps = () => world.server.store.where('Lap', 'runSheetID', runSheetID);

  const own = page.getByRole('article').filter({ hasText: runSheetID });
  await own.getByLabel('Lap time, lap 1', { exact: true }).click();
  await context.setOffline(true);
  for (const time of ['1:50', '1:51']) {
    await page.keyboard.type(time);
    await page.keyboard.press('Enter');
  }
  // The page is closed while still offline, so it gets no chance to send anything once the network
  // is back.
  await page.close();
  await context.setOffline(false);
  // Nothing has arrived yet. What is found below must therefore come from the page opened next.
  expect(laps()).toHaveLength(0);

  // A page of the same context shares the browser storage of the closed one, and that is where the
  // typed laps can have outlived it.
  const next = await context.newPage();
  await next.goto(`${world.url}#/protocol/runsheets`);
  await next.locator(`[data-run="${runSheetID}"]`).scrollIntoViewIfNeeded();
  // 1:50 is 110 s and 1:51 is 111 s, each there once and in the order of typing.
  await expect.poll(() => laps().map(({ tLapManual }) => tLapManual)).toEqual([110, 111]);
});

test('a planned lap is driven when somebody types the very time without a network, before or after another type', async () => {
  const page = await world.open();
  await openRun(page, 'tom');
  await page.getByLabel('Manual', { exact: true }).check();
  const { store } = world.server;
  const before = store.all('RunSheet').length;
  await page.getByTestId('add-run-button').first().click();
  await expect.poll(() => store.all('RunSheet').length).toBe(before + 1);
  const [{ _id: runSheetID }] = store.all('RunSheet').slice(-1);
  const own = page.getByRole('article').filter({ hasText: runSheetID });
  await own.getByLabel('Draft Laps', { exact: true }).selectOption('PUSH');
  await own.getByLabel('Amount', { exact: true }).fill('2');
  // A hand that clicks twice wants them once, too.
  await own.getByRole('button', { name: /^\+ Draft 2 .* Laps$/ }).dblclick();
  const field = (name: string, number: number) => own.getByLabel(`${name}, lap ${number}`, { exact: true });
  const laps = () =>
    store.where('Lap', 'runSheetID', runSheetID).map(({ lapType, tLapManual }) => `${lapType} ${tLapManual}`);
  await field('Lap time', 2).waitFor();
  const [planned] = laps();
  // The planned time is typed again later exactly as stored. `planned` reads like "PUSH 100", so
  // the part after the space is the time.
  const time = planned.split(' ')[1];

  await page.context().setOffline(true);
  const typeTime = async (number: number, text: string) => {
    await field('Lap time', number).click();
    await page.keyboard.press('ControlOrMeta+A');
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  };
  const choose = async (number: number, type: string) => {
    await field('Type', number).focus();
    await field('Type', number).selectOption(type);
  };
  // Lap 1 gets its time first and then another type. Lap 2 changes its type and back again, and
  // gets its time last. Both orders have to count as driven.
  await typeTime(1, time);
  await choose(1, 'COOL');
  await choose(2, 'COOL');
  await choose(2, 'PUSH');
  await typeTime(2, time);
  // A request that was cut off is looked after first.
  await page.getByText(/waiting$/).waitFor();
  await page.context().setOffline(false);
  // Lap 2 ends with the type and time it was planned with, so those can't show whether it was
  // driven. The count can.
  await expect.poll(() => store.get('RunSheet', runSheetID)?.drivenLapCount).toBe(2);
  expect(laps()).toEqual([`COOL ${time}`, planned]);
});

test('of two comments typed while the server is away the newer one stays, whatever page was open meanwhile', async () => {
  const page = await world.open();
  await openRun(page, 'tom');
  const comment = (lap: number) => page.getByLabel(`Comment, lap ${lap}`, { exact: true }).first();
  const note = async (lap: number, text: string) => {
    await comment(lap).click();
    await page.keyboard.press('ControlOrMeta+A');
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  };
  await comment(2).waitFor();
  await keepShown(page);
  // Not awaited here: the comments have to be typed while the server is away. `back` is awaited
  // further down.
  const back = world.restartServer(15_000, true);
  await note(1, 'old');
  await note(2, 'old');
  // Lap 1 gets its newer comment after a visit to another page, lap 2 after a reload. Both must
  // win over the older one that is still waiting.
  await page.getByRole('link', { name: 'Home' }).first().click();
  await page.goBack();
  await note(1, 'new');
  await page.reload();
  await expect.poll(() => comment(1).textContent()).toBe('new');
  await note(2, 'new');
  await back;
  // Laps without a comment give an empty list, which flatMap drops.
  const comments = () => world.server.store.all('Lap').flatMap(({ lapComment }) => lapComment ?? []);
  const noted = () => comments().filter((text) => text === 'old' || text === 'new');
  await expect.poll(noted).toEqual(['new', 'new']);
  await page.getByText(/waiting$/).waitFor({ state: 'detached' });
  // Checked again when nothing is waiting any more, as an old comment could still arrive after the
  // poll above was content.
  expect(noted()).toEqual(['new', 'new']);
});
