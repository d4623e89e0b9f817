/*
 * Works the run sheets pages in browser pages and compares what they show with the server's store,
 * which the tests also write to directly to play the part of a colleague. One world is opened
 * before the first test and shared by all, so what a test leaves in the store is there for the
 * next. The order therefore counts: the run with the info "Quali preparation" is looked up by that
 * text, and the test with three writers overwrites it with "admin 5". Changes reach a page with a
 * delay, so most expectations are polled.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addLongDay, openRunSheets, signInFor } from '../bench/page/long-day.ts';
import type { Stored } from '../server/store.ts';
import { create, remove } from '../server/write.ts';
import { selectionOf } from './selectionOf.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If openWorld fails, world stays unset, and the optional call keeps the closing from failing as
// well.
afterAll(() => world?.close());

/** The card of a run, by the number in its title. */
const card = (page: Page, run: number) =>
  page.getByRole('article').filter({ has: page.getByRole('heading', { name: `Run ${run}`, exact: true }) });

/**
 * A plain string fits an option that contains it anywhere, in upper or lower case, and the click
 * fails if two options fit. The text has to point to one option only.
 */
async function choose(page: Page, level: string, option: string | RegExp) {
  await page.getByRole('combobox', { name: level, exact: true }).click();
  await page.getByRole('option', { name: option }).click();
}

test('an engineer adds a run and fills it in, and a second window follows', async () => {
  const [engineer, mechanic] = await Promise.all([world.open(), world.open()]);
  await world.signIn(engineer, 'tom', '/protocol/runsheets');
  await choose(engineer, 'Session', 'Q');
  await engineer.getByText('The selected contestant has no RunSheet for this session yet.').waitFor();

  // The other window comes to the same car by its own way.
  await world.signIn(mechanic, 'marta', '/protocol/runsheets');
  // The second window stands on the empty session before the run exists, so the run can reach it
  // only as an update and not with its first load.
  await choose(mechanic, 'Session', 'Q');
  await mechanic.getByText('The selected contestant has no RunSheet for this session yet.').waitFor();

  await engineer.getByTestId('add-run-button').first().click();
  await card(engineer, 1).getByLabel('Info', { exact: true }).fill('Soft tyres, two laps');
  await engineer.keyboard.press('Tab');
  // Typed with a decimal comma; the other window shows 21.5 and the store holds kelvin: 21.5 +
  // 273.15 = 294.65.
  await card(engineer, 1).getByLabel('Air', { exact: true }).fill('21,5');
  await engineer.keyboard.press('Tab');

  const theirs = card(mechanic, 1);
  await expect.poll(() => theirs.getByLabel('Info', { exact: true }).inputValue()).toBe('Soft tyres, two laps');
  await expect.poll(() => theirs.getByLabel('Air', { exact: true }).inputValue()).toBe('21.5');
  // Who drives is told at once, also by somebody who then only looks on.
  const driver = (page: Page) => card(page, 1).getByTestId('runsheetfield-driverID');
  // Takes a driver who is neither the one chosen now nor the blank entry, so that selecting him is
  // a real change.
  const other = await driver(engineer).locator('option:not(:checked):not([value=""])').first().getAttribute('value');
  await driver(engineer).selectOption(other);
  await expect.poll(() => driver(mechanic).inputValue()).toBe(other);
  const stored = world.server.store.where('RunSheet', 'info', 'Soft tyres, two laps');
  expect(stored).toMatchObject([{ NRun: 1, NRunTiming: 1, weather: { TAir: 294.65 } }]);

  // A reload shows the same. What somebody is typing while the run is locked waits for a decision.
  await mechanic.reload();
  await expect.poll(() => theirs.getByLabel('Info', { exact: true }).inputValue()).toBe('Soft tyres, two laps');
  // The field is not left with Tab, so the value is still being typed when the other window locks
  // the run.
  await card(engineer, 1).getByLabel('Track', { exact: true }).fill('31.2');
  await theirs.getByRole('button', { name: 'Lock', exact: true }).click();
  await expect.poll(() => card(engineer, 1).getByLabel('Info', { exact: true }).isDisabled()).toBe(true);
  await engineer.getByRole('button', { name: '1 change not saved' }).click();
  await engineer.getByText('Track: 31.2 °C').waitFor();
  await theirs.getByRole('button', { name: 'Unlock', exact: true }).click();
  // The Lock button comes back once the unlocking has taken effect. Trying again before that could
  // meet a run that is still locked.
  await theirs.getByRole('button', { name: 'Lock', exact: true }).waitFor();
  await engineer.getByRole('button', { name: 'Try Again' }).click();
  await expect.poll(() => theirs.getByLabel('Track', { exact: true }).inputValue()).toBe('31.2');
});

test('a time of a run is typed on the clock on which it shows, wherever the laptop is', async () => {
  const page = await world.open({ timezoneId: 'America/New_York' });
  await world.signIn(page, 'tom', '/protocol/runsheets');
  // The preference is kept as JSON, hence the quotes inside the quotes. The reload lets the page
  // start with it.
  await page.evaluate(() => localStorage.setItem('timezone.preference', '"UTC"'));
  await page.reload();
  const shown = () => card(page, 1).getByTestId('runsheet-header-start-time').textContent();
  const before = await shown();
  await card(page, 1).getByTestId('edit-runsheet-time-button').click();
  const start = page.getByTestId('runsheetfield-startTimeLTS');
  // The input reads like 2027-03-04T10:15, and from character 11 on only the time is left. The
  // header has to show that same time before anything is edited.
  expect(before).toContain((await start.inputValue()).slice(11));
  await start.fill('2027-03-04T10:15');
  await start.press('Tab');
  await page.keyboard.press('Escape');
  await expect.poll(shown).toContain('10:15:00');
  // New York is five hours behind UTC on that day. Had the laptop's clock been used, 10:15 would
  // have been stored as 15:15 UTC.
  await expect
    .poll(() => world.server.store.where('RunSheet', 'startTimeLTS', '2027-03-04T10:15:00.000Z'))
    .toHaveLength(1);
});

test('after a look at an issue one goes on at the run where one was', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await card(page, 1).waitFor();
  const third = page.getByRole('article').nth(2);
  const add = card(page, 3).getByRole('button', { name: 'Add Issue' });
  const isInSight = async () => {
    // isVisible answers at once, whereas boundingBox would wait for a button that is not drawn
    // yet. Without a button or a box the result is false.
    const top = (await add.isVisible()) && (await add.boundingBox())?.y;
    return !!top && top > 0 && top < 800;
  };
  // A run is drawn when it comes near, and what fills above it moves it away again.
  await expect
    .poll(async () => {
      // Both scrolls are repeated with each poll, because content that fills in above shifts the
      // run. The poll ends only when the third run has nothing loading and its button is in sight.
      await third.scrollIntoViewIfNeeded();
      if (await add.count()) await add.scrollIntoViewIfNeeded();
      return !(await third.locator('[data-loading]').count()) && isInSight();
    })
    .toBe(true);
  await add.click();
  await page.getByRole('menuitem', { name: 'Add Issue (Full Page)' }).click();
  await page.getByLabel('Title').waitFor();
  await page.goBack();
  // Nothing scrolls here any more: the page itself has to bring the button back to where it can be
  // seen.
  await expect.poll(isInSight).toBe(true);
});

test('whoever is asked about a run that a colleague deletes goes on at the one beside it', async () => {
  const { store } = world.server;
  const [{ sessionID, contestantID, teamID }] = store.where('RunSheet', 'info', 'Quali preparation');
  const { eventID } = store.get('Session', sessionID) as Stored;
  // Skips the first qualifying or race session of the event and takes the second. The run numbers
  // expected below hold only if that session has no runs for this car.
  const [, empty] = store.where('Session', 'eventID', eventID).filter(({ name }) => /Qualifying|Race/.test(name));
  const context = { ...world.server, claims: null, address: '' };
  // Creates runs 1 and 2, each in its own transaction, and keeps the first, whose _id is needed
  // for the removal below.
  const [first] = [1, 2].map((NRun) =>
    store.transaction(() =>
      create(context, 'RunSheet', { sessionID: empty._id, contestantID, teamID, NRun, NRunTiming: NRun }),
    ),
  );
  // Cards are drawn when they come near: here both are in sight.
  const page = await world.open({ viewport: { width: 1280, height: 3000 } });
  // Stored before signing in, so that the run sheets page opens on the session with the two new
  // runs.
  await page.evaluate(
    (selection) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(selection)),
    selectionOf(store, first),
  );
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await card(page, 2).getByTestId('delete-runsheet').waitFor();
  await card(page, 1).getByTestId('delete-runsheet').click();
  await page.getByRole('button', { name: 'Delete Run Sheet' }).waitFor();
  // The run goes away on the server while the page still asks about it. Nobody answers the dialog;
  // it has to close by itself, and the focus has to land on the run that is left.
  store.transaction(() => remove(context, 'RunSheet', first._id));
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await expect.poll(focused).toBe('Run 2');
});

test('runs as tabs: a copy of a run beside it, and another layout', async () => {
  const page = await world.open();
  await world.signIn(page, 'aiko', '/protocol/runsheets');
  // Opens the menu and clicks the names one after the other, so two names lead through a submenu:
  // first "Select run sheet layout", then "Mechanic".
  const menu = async (...names: string[]) => {
    await page.getByRole('button', { name: 'Run sheet menu' }).click();
    for (const name of names) await page.getByRole('menuitem', { name, exact: true }).click();
  };
  await choose(page, 'Session', 'FP2');
  await menu('Show Run Sheets as Tabs');
  await page.getByText('Manual').click();
  const name = page.getByTestId('runsheet-tab-1').getByText('Run 1 (1)');
  await name.hover();
  const copy = page.getByRole('button', { name: 'Insert copy of this run after this run' });
  await copy.waitFor();
  // What has come up beside the name leaves it what it is. Whoever has scrolled sees the same place of the next run.
  const scrolled = () =>
    page.getByRole('article').evaluate((run) => run.parentElement?.closest('.overflow-y-auto')?.scrollTop);
  // The wheel acts on what lies under the mouse, so the pointer is first moved from the tab into
  // the run.
  await page.getByRole('button', { name: 'Laps', exact: true }).hover();
  await page.mouse.wheel(0, 250);
  // The wheel call returns before the scrolling is done, hence the poll. The position must be
  // settled before the tab is clicked, or the comparison after it would mean nothing.
  await expect.poll(scrolled).toBe(250);
  await name.click();
  await page.getByText('-- Run:1 --').waitFor();
  await page.getByRole('button', { name: 'Laps', exact: true }).waitFor();
  await expect.poll(scrolled).toBe(250);
  await expect
    .poll(() => page.getByRole('button', { name: 'Run 1', exact: true }).getAttribute('aria-current'))
    .toBe('true');
  await copy.click();
  await page.getByRole('button', { name: 'Insert', exact: true }).click();
  await page.getByText('Run inserted and setup copied').waitFor();
  await expect
    .poll(() => page.getByRole('button', { name: 'Run 2', exact: true }).getAttribute('aria-current'))
    .toBe('true');
  // The copy takes over the setup but no laps.
  await page.getByText('0 Laps', { exact: true }).waitFor();

  await menu('Select run sheet layout', 'Mechanic');
  await page.getByRole('button', { name: 'Laps', exact: true }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Brakes', exact: true }).waitFor();
});

/** Three people and their fields. The list of consumptions, which the server takes only whole, they fill together. */
const writers = [
  { person: 'tom', text: 'driverComments', value: 'weather.TAir', lapType: 'PUSH' },
  { person: 'marta', text: 'problemComments', value: 'weather.TTrack', lapType: 'QUALI' },
  { person: 'admin', text: 'info', value: 'weather.rHumidity', lapType: 'OUT' },
] as const;

test('three people write into one run sheet while laps arrive and the server is restarted, and nothing is lost', async () => {
  const [{ _id: runSheetID, consumptions }] = world.server.store.where('RunSheet', 'info', 'Quali preparation');
  // Builds the field's name, such as consumptions[trackLayoutID=X].fuelRequired.PUSH, where the
  // entry is found by its track layout and not by its position in the list.
  const consumption = (lapType: string) =>
    `consumptions[trackLayoutID=${consumptions[0].trackLayoutID}].fuelRequired.${lapType}`;
  // Counted beforehand, as the run may have laps already. New laps are numbered on from here, and
  // the count expected at the end builds on it.
  const lapsBefore = world.server.store.where('Lap', 'runSheetID', runSheetID).length;
  const field = (page: Page, name: string) => page.getByTestId(`runsheetfield-${name}`);
  const pages = await Promise.all(
    writers.map(async ({ person }) => {
      const page = await world.open();
      await world.signIn(page, person, `/protocol/runsheets/${runSheetID}`);
      // Writing starts only when the field is there on all three pages, so that nobody has a head
      // start on the others.
      await field(page, 'info').waitFor();
      return page;
    }),
  );

  const rounds = 5;
  // Fills the three fields of one person once per round. Filling a field takes the focus from the
  // one before; the last needs the Tab to be left as well. After round 5 tom has "tom 5", 25 and
  // 5.5.
  async function write(page: Page, { person, text, value, lapType }: (typeof writers)[number]) {
    for (let round = 1; round <= rounds; round++) {
      await field(page, text).fill(`${person} ${round}`);
      await field(page, value).fill(`${20 + round}`);
      await field(page, consumption(lapType)).fill(`${round}.5`);
      await page.keyboard.press('Tab');
    }
  }
  async function drive() {
    for (let lap = 1; lap <= rounds; lap++) {
      const record = { runSheetID, tLapMax: 100 + lap, lapType: 'PUSH', NLapRun: lapsBefore + lap };
      // Read anew for each lap, because the restart runs at the same time and world.server may be
      // another object afterwards.
      const { server } = world;
      server.store.transaction(() => create({ ...server, claims: null, address: '' }, 'Lap', record));
      // Five laps at 200 ms spread over about a second, instead of all being stored before the
      // restart and the typing get going.
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
  }
  // All of it has to overlap. Run one after the other, the writers would never meet the restart or
  // each other.
  await Promise.all([
    drive(),
    world.restartServer(1000, true),
    ...pages.map((page, place) => write(page, writers[place])),
  ]);

  // Nine pairs of field and text, three for each writer. What was typed as 25 is shown as 25.0.
  const expected = writers.flatMap(({ person, text, value, lapType }) => [
    [text, `${person} ${rounds}`],
    [value, `${20 + rounds}.0`],
    [consumption(lapType), `${rounds}.5`],
  ]);
  for (const page of pages) {
    // Reads the fields in the order of the expected pairs, so that both lists can be compared as
    // they are. Each page must show the entries of all three people, not just its own.
    const shown = () => Promise.all(expected.map(async ([name]) => [name, await field(page, name).inputValue()]));
    await expect.poll(shown).toEqual(expected);
    await page.getByText(`${lapsBefore + rounds} Laps`).waitFor();
  }
  // 273.15 + 20 + 5 = 298.15 for both temperatures; the humidity of 25 is stored as the fraction
  // 0.25.
  const kelvin = 273.15 + 20 + rounds;
  expect(world.server.store.get('RunSheet', runSheetID)).toMatchObject({
    driverComments: `tom ${rounds}`,
    problemComments: `marta ${rounds}`,
    info: `admin ${rounds}`,
    weather: { TAir: kelvin, TTrack: kelvin, rHumidity: (20 + rounds) / 100 },
    consumptions: [{ fuelRequired: { PUSH: rounds + 0.5, QUALI: rounds + 0.5, OUT: rounds + 0.5 } }],
  });
});

test('a session goes to paper run by run, and only when all of it is there', async () => {
  const runs = 8;
  const page = await signInFor(world, addLongDay(world, runs, 30));
  await openRunSheets(page, 20);
  // The browser's own menu can't wait for the runs.
  const atOnce = await page.evaluate(() => {
    // Both events and the reading between them run in one go, so no answer from the server can
    // come in between. The text is what the page can offer at that very moment.
    dispatchEvent(new Event('beforeprint'));
    const text = document.body.textContent;
    dispatchEvent(new Event('afterprint'));
    return text;
  });
  expect(atOnce).toContain('Some of this had not been read yet when it was printed.');
  await page.evaluate(() => {
    // In place of the browser's dialog, the number of runs drawn at the moment of the call is
    // noted on the document. A call that came too early would leave a number below 8 there.
    window.print = () => {
      document.documentElement.dataset.printed = `${document.querySelectorAll('article [role=group][aria-label^=Run]').length}`;
    };
  });
  // On a slow line a run takes longer than the next ones wait for it.
  await page.route('**/graphql', async (route) => {
    // Only the queries for a single run are held back for four seconds; other requests pass
    // without delay.
    if (route.request().postData()?.includes('query GetRunSheetByID(')) await page.waitForTimeout(4000);
    await route.continue();
  });
  await page.keyboard.press('ControlOrMeta+p');
  await expect.poll(() => page.evaluate(() => document.documentElement.dataset.printed)).toBe(`${runs}`);
  expect(await page.getByText('Loading').count()).toBe(0);
  // Latin-1 turns each byte into one character, so the raw PDF can be searched as text.
  const paper = (await page.pdf({ format: 'A4' })).toString('latin1');
  // The runs are alike: each has its own pages, and none is left over.
  const pages = paper.match(/\/Type \/Page\b/g)?.length ?? 0;
  // With 8 runs, 16 pages pass and 17 do not, as one would be left over. The first check is needed
  // because 0 pages would also divide evenly.
  expect([pages >= runs, pages % runs]).toEqual([true, 0]);
});

test('on paper no block lies over another, wherever a page ends', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const long = 'Torque all wheel nuts, and look at their clips. '.repeat(4).trim();
  store.transaction(() => {
    // Number 0 gets the long text, the others become "Check 1" to "Check 44". That makes 45 rows,
    // and the last one is what the page is waited on for.
    for (let number = 0; number <= 44; number++)
      create({ ...world.server, claims: null, address: '' }, 'Job', {
        runSheetID: run._id,
        description: number ? `Check ${number}` : long,
      });
  });
  const page = await world.open();
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  await page.getByText('Check 44').last().waitFor();
  await page.emulateMedia({ media: 'print' });
  // Text that is wider than its box has a scrollWidth above the clientWidth.
  const isCut = page.getByTitle(long).evaluate(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth);
  expect(await isCut).toBe(false);
  // Columns break like pages, and here one can measure.
  const covered = await page.getByRole('group', { name: 'Run 1', exact: true }).evaluate((card) => {
    // Columns as wide as the card and filled one after the other: what doesn't fit the height goes
    // on in the next column, as it would on the next page.
    Object.assign(card.style, { columnWidth: `${card.clientWidth}px`, columnFill: 'auto' });
    const blocks = [...card.querySelectorAll('section')].map(({ parentElement }) => parentElement as HTMLElement);
    // Two boxes lie over each other only if they share more than 2 pixels both across and down, so
    // blocks that merely touch don't count.
    const isOver = (a: DOMRect, b: DOMRect) =>
      Math.min(a.right, b.right) - Math.max(a.left, b.left) > 2 &&
      Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 2;
    // Each height puts the break at another place in the content, and for each the number of
    // covered rows is returned.
    return [400, 500, 600, 700, 800, 900].map((height) => {
      card.style.height = `${height}px`;
      // A row is covered if a block that doesn't contain it lies over it. getClientRects gives one
      // box for each piece of a broken block; a single bounding box would span the columns and
      // report rows that are free.
      return [...card.querySelectorAll('tr')].filter((row) =>
        blocks.some(
          (block) =>
            !block.contains(row) &&
            [...block.getClientRects()].some((part) => [...row.getClientRects()].some((one) => isOver(part, one))),
        ),
      ).length;
    });
  });
  expect(covered).toEqual([0, 0, 0, 0, 0, 0]);
});
