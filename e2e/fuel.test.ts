/*
 * Works on run sheets in one or two browser windows at a time, and compares each field with the
 * colleague's window and with the record in the server's store. Helpers sign people in, narrow the
 * page down to a section of one run's card, and fill in a field so that it is stored. The tests
 * share one world, so entries of one remain for the next, and the windows are closed after each.
 * Stored values arrive late and are therefore polled, while a plain expectation checks what must
 * already be true.
 */
import type { Locator, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create, remove, update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());
// Closing the contexts closes their pages as well, so nobody from an earlier test is still
// editing. Browser and server go on running.
afterEach(() => Promise.all(world.browser.contexts().map((window) => window.close())));

/** The card of a run, by the number in its title. */
const card = (page: Page, run: number) =>
  page.getByRole('article').filter({ has: page.getByRole('heading', { name: `Run ${run}`, exact: true }) });

/**
 * Finds a section by its heading inside one card, by default that of run 2. It is searched anew at
 * each use, so a locator kept by a test still works after a reload.
 */
const block = (page: Page, title: string, run = 2) =>
  card(page, run)
    .locator('section')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) });

/**
 * Filling replaces the whole text, and Tab leaves the field, which hands the entry over. It
 * returns before the server has it, so callers poll.
 */
async function type(field: Locator, text: string) {
  await field.fill(text);
  await field.press('Tab');
}

/**
 * Signs the people in side by side and returns their pages in the order of the names. The window
 * is tall so that the cards fit in, and a page is handed out only once the fuel of run 2 is drawn.
 */
const openRuns = (...persons: ('tom' | 'marta')[]) =>
  Promise.all(
    persons.map(async (person) => {
      const page = await world.open({ viewport: { width: 1920, height: 2400 } });
      await world.signIn(page, person, '/protocol/runsheets');
      await block(page, 'Fuel').waitFor();
      return page;
    }),
  );

/** The run sheet that the cards of this number show. */
async function stored(page: Page, run = 2) {
  // The id is read from the card once: "Runsheet: abc12" gives "abc12". The function returned
  // looks the record up on each call, so it can be polled for later changes.
  const text = await card(page, run).getByText('Runsheet: ').textContent();
  return () => world.server.store.get('RunSheet', /Runsheet: (\w+)/.exec(text ?? '')?.[1] ?? '');
}

test('two people fill in what laps need at once, on two layouts, and nothing is lost', async () => {
  const [tom, marta] = await openRuns('tom', 'marta');
  const [his, hers] = [block(tom, 'Fuel'), block(marta, 'Fuel')];
  const runSheet = await stored(tom);
  const pushLaps = his
    .getByRole('row', { name: /^Grand Prix/ })
    .getByRole('cell')
    .nth(1);
  await expect.poll(() => pushLaps.textContent()).toBe('23');

  const [hisFirst, herFirst] = [his.getByLabel('National Fuel PUSH'), hers.getByLabel('National Fuel COOL')];
  // Both write to the same record at the same moment, into different fields, and neither may
  // overwrite the other. The comma is accepted as a decimal sign and later shown as a point.
  await Promise.all([type(hisFirst, '2,1'), type(herFirst, '1.5')]);
  await type(hers.getByLabel('Grand Prix Fuel OUT'), '2.3');
  await type(his.getByLabel('Grand Prix Fuel PUSH'), '3');

  const values = { 'National Fuel PUSH': '2.1', 'National Fuel COOL': '1.5', 'Grand Prix Fuel OUT': '2.3' };
  // Each of the three values must arrive in both windows, also in the one where it was not typed.
  // The label in the message tells which one is missing.
  for (const window of [his, hers])
    for (const [label, value] of Object.entries(values))
      await expect.poll(() => window.getByLabel(label).inputValue(), { message: label }).toBe(value);
  // 63.1 kg at the start
  await expect.poll(() => pushLaps.textContent()).toBe('21');
  // The Grand Prix layout comes first and the National one second. Further fields are ignored, but
  // a third layout would fail, as the length of the list has to match.
  await expect
    .poll(() => runSheet()?.consumptions)
    .toMatchObject([{ fuelRequired: { PUSH: 3, OUT: 2.3 } }, { fuelRequired: { PUSH: 2.1, COOL: 1.5 } }]);

  // What the event says takes the place of one layout's values and leaves the other alone.
  await his
    .getByRole('button', { name: /^Pull consumption values/ })
    .nth(1)
    .click();
  await expect.poll(() => hers.getByLabel('National Fuel PUSH').inputValue()).toBe('2.74');
  // After a reload the values come from the server, so this shows that the other layout was left
  // alone in the store and not just on the screen.
  await marta.reload();
  await expect.poll(() => hers.getByLabel('Grand Prix Fuel PUSH').inputValue()).toBe('3');
});

test('what goes into the tank counts in the later runs of the session', async () => {
  const [tom] = await openRuns('tom');
  const row = block(tom, 'Fuel').getByRole('row', { name: /^Session/ });
  // Reads the number at the start of the cell, so a unit behind it does no harm. An empty cell
  // gives NaN, which is not greater than 0, and the poll goes on until the cell is filled.
  const inSession = async () => Number.parseFloat((await row.getByRole('cell').first().textContent()) ?? '');
  await expect.poll(inSession).toBeGreaterThan(0);
  const before = await inSession();
  const added = block(tom, 'Fuel', 1).getByLabel('Fuel added');
  // Builds on the amount found there, because other tests change the fuel too. The cell in run 2
  // must then rise by the same 10, to within 0.05.
  await type(added, String(Number(await added.inputValue()) + 10));
  await expect.poll(inSession).toBeCloseTo(before + 10, 1);

  // The car has left out a run before them, for which fuel was only planned.
  const { server } = world;
  const context = { ...server, claims: null, address: '' };
  const first = (await stored(tom, 1))() as Stored;
  const { sessionID, contestantID, teamID, prevRunSheetID } = first;
  const planned = { NRunTiming: 0, mFuelAdded: 7, drafted: { mFuelAdded: 7 } };
  // Hooks the new run in between: it takes over the predecessor of run 1, and run 1 now follows
  // it. One transaction covers both, so no page sees a chain that is only half changed.
  const skipped = server.store.transaction(() => {
    const run = create(context, 'RunSheet', { sessionID, contestantID, teamID, prevRunSheetID, ...planned });
    update(context, 'RunSheet', first._id, { prevRunSheetID: run._id });
    return run;
  });
  await row.getByRole('button', { name: 'Fuel of each run' }).hover();
  await tom.getByText('Run 1: In 0 Drain 0').waitFor();
  // The total is still the earlier one plus 10: the 7 that were only planned for the run left out
  // do not count.
  expect(await inSession()).toBeCloseTo(before + 10, 1);
  // Run 1 gets its old predecessor back before the extra run is removed, so it never points to a
  // missing one, and later tests find the chain as it was.
  server.store.transaction(() => {
    update(context, 'RunSheet', first._id, { prevRunSheetID });
    remove(context, 'RunSheet', skipped._id);
  });
});

test('new discs leave what a colleague has measured, and a job is ticked off for everybody', async () => {
  const [tom, marta] = await openRuns('tom', 'marta');
  const runSheet = await stored(tom);
  await block(tom, 'Measurements').getByRole('button', { name: 'Measurements' }).click();
  // The new discs and the measured temperature go into the same group of values at once, so
  // writing the whole group from one window would lose the other's part.
  await Promise.all([
    block(tom, 'Measurements').getByRole('button', { name: 'New Front, discs' }).click(),
    type(block(marta, 'Brakes').getByLabel('Pre Run Brake Temps: DISK FL'), '31'),
  ]);
  // The temperature is typed in Celsius and stored in kelvin: 31 + 273.15 = 304.15. The disc's
  // values stand beside it, and the height of the pad must still be a number.
  await expect
    .poll(() => runSheet()?.brakePreRunMeasurementsFL)
    .toMatchObject({
      hDisc: 0.026,
      hWall: 0.005,
      TDisk: 304.15,
      hPadLTop: expect.any(Number),
    });

  const done = 'Torque the wheel nuts done';
  await block(tom, 'Checklist').getByLabel(done).click();
  await expect.poll(() => block(marta, 'Checklist').getByLabel(done).isChecked()).toBe(true);
  // Nobody does what was called off.
  await block(tom, 'Checklist', 1).getByText('Cancelled').waitFor();
});

test('an issue is noted beside the run, and deleted again', async () => {
  const [tom] = await openRuns('tom');
  const issues = block(tom, 'Issues');
  await issues.getByRole('button', { name: 'Add Issue' }).click();
  await tom.getByRole('menuitem', { name: 'Add Issue (Quick Add)' }).click();
  const dialog = tom.getByRole('dialog');
  await dialog.getByLabel('Title').fill('Fuel pump noisy');
  await dialog
    .getByRole('checkbox', { name: /^Choose/ })
    .first()
    .click();
  await dialog.getByRole('button', { name: 'Save' }).click();
  await issues.getByText('Fuel pump noisy').waitFor();
  const [issue] = world.server.store.where('IssueQuery', 'description', 'Fuel pump noisy');
  const [open] = world.server.store.where('AnyUserEnum', 'systemKey', 'OPEN');
  // Checks that the quick form filled in what nobody typed: a number, the open status and the run
  // sheet it was started from. The part comes from the box ticked above.
  expect(issue).toMatchObject({
    number: expect.any(String),
    userEnumIssueStatusID: open._id,
    partID: expect.any(String),
    runSheetID: (await stored(tom))()?._id,
  });

  await issues.getByRole('button', { name: 'delete item' }).click();
  // The exact name matters, since a loose search for "Delete" would also find the "delete item"
  // button.
  await tom.getByRole('button', { name: 'Delete', exact: true }).click();
  // The grid also says it to screen readers.
  await issues.getByText('No issues found!').first().waitFor();
});

test("undoing takes back one's own entries, one by one, and nothing that a colleague has written", async () => {
  const [tom, marta] = await openRuns('tom', 'marta');
  const runSheet = await stored(tom);
  const added = block(tom, 'Fuel').getByLabel('Fuel added');
  // Waits until each figure is stored before typing the next, so that they become three separate
  // steps to undo.
  for (const fuel of [61, 52.5, 43]) {
    await type(added, `${fuel}`.replace('.', ','));
    await expect.poll(() => runSheet()?.mFuelAdded).toBe(fuel);
  }
  // From 43 one step back gives 52.5, another gives 61, and the step forward returns to 52.5.
  for (const [key, fuel] of [
    ['Control+z', '52.5'],
    ['Control+z', '61'],
    ['Control+Shift+z', '52.5'],
  ]) {
    await tom.keyboard.press(key);
    await expect.poll(() => added.inputValue()).toBe(fuel);
  }

  const [his, hers] = [tom, marta].map((page) => block(page, 'Run').getByRole('textbox'));
  await his.press('Control+End');
  // The text is typed without leaving the field, so it is not stored yet when the colleague's
  // sentence arrives. Both must then stand in the field.
  await tom.keyboard.type(' Less fuel.');
  await type(hers, 'New tyres.');
  await expect.poll(() => his.inputValue()).toContain('New tyres.');
  await tom.keyboard.press('Tab');
  // The flag lets the dot match line breaks too, since the two sentences may stand on different
  // lines.
  await expect.poll(() => runSheet()?.runDescription).toMatch(/New tyres.*Less fuel/s);
  await tom.keyboard.press('Control+z');
  // What it has changed would be stored before this.
  await type(added, '44');
  await expect.poll(() => runSheet()?.mFuelAdded).toBe(44);
  expect(runSheet()?.runDescription).toContain('New tyres.');
});

test('a hand that slips as it clicks, drags and undoes stores what it sees', async () => {
  const [page] = await openRuns('tom');
  const runSheet = await stored(page);
  const { mouse, keyboard } = page;
  const added = block(page, 'Fuel').getByLabel('Fuel added');
  await type(added, '63.4');

  /** Presses near the right end of the figure, and lets go so many px further left. */
  async function press(way: number) {
    // What is still being drawn above pushes it down.
    await added.scrollIntoViewIfNeeded();
    // The rectangle is turned into a plain object, as only such data passes from the browser to
    // the test.
    const { right, bottom } = await added.evaluate((field) => field.getBoundingClientRect().toJSON());
    await mouse.move(right - 7, bottom - 9);
    await mouse.down();
    await mouse.move(right - 7 - way, bottom - 8, { steps: 5 });
    await mouse.up();
    return marked();
  }
  // Returns the marked part of the text, which is empty if there is only a cursor.
  const marked = () =>
    added.evaluate((field: HTMLInputElement) => field.value.slice(field.selectionStart ?? 0, field.selectionEnd ?? 0));

  // The first press into a field without focus marks the whole figure, although the hand slips by
  // 3 px.
  expect(await press(3)).toBe('63.4');
  // The second half of a double click, unless this machine was too slow for one.
  await expect.poll(async () => [await press(3), await press(3)]).toContain('63.4');
  // Some time later a press is a new one.
  await expect.poll(() => press(3), { interval: 600 }).toBe('');
  await expect.poll(() => press(14), { interval: 600 }).toMatch(/^\.?4$/);

  await keyboard.press('Tab');
  await keyboard.press('Shift+Tab');
  // Coming back by keyboard must not use up the first press: it still marks everything, so typing
  // 60 replaces the figure instead of adding to it.
  expect(await press(3)).toBe('63.4');
  await keyboard.type('60');
  expect(await press(3)).toBe('');
  await keyboard.press('Tab');
  await expect.poll(() => runSheet()?.mFuelAdded).toBe(60);

  await keyboard.press('Control+z');
  await expect.poll(() => added.inputValue()).toBe('63.4');
  await expect.poll(() => runSheet()?.mFuelAdded).toBe(63.4);

  // Something else on the page changes in the middle of a figure, and one is written anew once it is stored.
  for (const [first, rest, value] of [
    ['4', '1', 41],
    ['4', '2,50', 42.5],
  ] as const) {
    // The undo before has left the whole figure marked, so this digit replaces it. The last check
    // of each round makes sure that this also holds for the next.
    await keyboard.type(first);
    await page
      .getByText('Runsheet: ')
      .first()
      .evaluate((text) => text.append(' '));
    // The rest has to follow the first digit although the page changed in between: "4" and "2,50"
    // make 42,50, stored as 42.5.
    await keyboard.type(rest);
    await keyboard.press('Tab');
    await expect.poll(() => runSheet()?.mFuelAdded).toBe(value);
    await keyboard.press('Control+z');
    await expect.poll(() => runSheet()?.mFuelAdded).toBe(63.4);
    expect(await added.inputValue()).toBe('63.4');
    expect(await marked()).toBe('63.4');
  }

  // The text beside a tick ticks it all the same.
  const manual = page.getByLabel('Manual', { exact: true });
  const text = await page
    .getByText('Manual', { exact: true })
    .evaluate((text) => text.getBoundingClientRect().toJSON());
  // The pointer is pressed at one end of the label and released at the other, which would normally
  // mark its text. The box must be ticked nevertheless.
  await mouse.move(text.left + 5, text.top + 8);
  await mouse.down();
  await mouse.move(text.right - 5, text.top + 9, { steps: 5 });
  await mouse.up();
  await expect.poll(() => manual.isChecked()).toBe(true);
});
