/*
 * Opens the dashboard and the run sheets page in a browser and checks that they agree with the
 * server's store while runs come and go, answers are late and the server restarts. `openDashboard`
 * prepares a window with one of the layouts, and what colleagues do is partly done in further
 * windows and partly written straight into the store. `runsBeside` gives the runs in the order
 * that the strip of tabs has to follow. One server serves all tests in turn, so each looks its
 * runs up anew, and a test that changes a shared style must put it back.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create, remove, update } from '../server/write.ts';
import { selectionOf } from './selectionOf.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

const store = () => world.server.store;
const field = (page: Page, name: string) => page.getByTestId(`runsheetfield-${name}`);
const strip = (page: Page, label = 'Runs') => page.getByRole('group', { name: label, exact: true });
/**
 * `exact` keeps Run 1 from also matching Run 10, or the button that inserts a run after run 1.
 */
const tabOf = (page: Page, run: number, label?: string) =>
  strip(page, label).getByRole('button', { name: `Run ${run}`, exact: true });

/** A window with the dashboard in one of the published layouts. */
async function openDashboard(person: 'tom' | 'marta' | 'admin', layout: string, address = '') {
  const page = await world.open({ viewport: { width: 1600, height: 900 } });
  const [config] = store().where('FlexLayoutConfig', 'name', layout);
  // Must happen before the sign-in, which opens the dashboard and with it the layout found in the
  // local storage.
  await page.evaluate((value) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(value)), config);
  await world.signIn(page, person, `/protocol/dashboard${address}`);
  await strip(page).waitFor();
  return page;
}

/** The car's runs in the session of this one, in their order */
const runsBeside = ({ sessionID, contestantID }: Stored) =>
  store()
    .where('RunSheet', 'sessionID', sessionID)
    .filter((run) => run.contestantID === contestantID)
    .sort((a, b) => a.NRunTiming - b.NRunTiming);

const lapCount = ({ _id }: Stored) => store().where('Lap', 'runSheetID', _id).length;

/** The strip as it is read: number, laps and info of each run */
const readStrip = (page: Page) =>
  strip(page)
    .getByTestId(/runsheet-tab/)
    .evaluateAll((tabs) =>
      tabs.map(({ textContent }) => [
        Number(/Run (\d+)/.exec(textContent ?? '')?.[1]),
        Number(/(\d+)L - /.exec(textContent ?? '')?.[1]),
      ]),
    );

test('dashboard and run sheets page show what the server has, while runs come and go, laps arrive and it restarts', async () => {
  const [run] = runsBeside(store().where('RunSheet', 'info', 'Quali preparation')[0]);
  const lapsBefore = lapCount(run);
  const [engineer, manager] = await Promise.all([
    openDashboard('tom', 'Run and laps', `?run=${run._id}`),
    openDashboard('admin', 'Run and laps', `?run=${run._id}`),
  ]);
  const chief = await world.open();
  const { eventID } = store().get('Session', run.sessionID) as Stored;
  const { seasonID } = store().get('Event', eventID) as Stored;
  const { raceSeriesID } = store().get('Season', seasonID) as Stored;
  // The run sheets page gets no run in its address. What it shows is chosen by this selection
  // instead, which is put together from the session upwards to the race series.
  const selection = { raceSeriesID, seasonID, eventID, sessionID: run.sessionID, contestantID: run.contestantID };
  await chief.evaluate(
    (value) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value)),
    selection,
  );
  await world.signIn(chief, 'marta', '/protocol/runsheets');
  const theirs = chief.getByRole('article').and(chief.locator(`[data-run="${run._id}"]`));
  await theirs.getByTestId('runsheetfield-info').waitFor();
  await field(engineer, 'weather.TAir').waitFor();

  const rounds = 5;
  // `where` is the area in which the fields are looked up, perhaps a single run sheet, while
  // `page` receives the Tab, as the keyboard belongs to the whole page. The rounds type 21 to 25,
  // so only the last value may remain in the end.
  async function write(where: Pick<Page, 'getByTestId'>, page: Page, names: readonly string[]) {
    for (let round = 1; round <= rounds; round++) {
      for (const name of names) await where.getByTestId(`runsheetfield-${name}`).fill(`${20 + round}`);
      await page.keyboard.press('Tab');
    }
  }
  async function drive() {
    for (let lap = 1; lap <= rounds; lap++) {
      // The laps are numbered on from those that the run had. Each gets a transaction of its own,
      // with a pause of 300 ms, so that they arrive one by one while others type and the server
      // restarts.
      const record = { runSheetID: run._id, tLapMax: 100 + lap, lapType: 'PUSH', NLapRun: lapsBefore + lap };
      store().transaction(() => create({ ...world.server, claims: null, address: '' }, 'Lap', record));
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
  }
  async function manage() {
    await tabOf(manager, 1).focus();
    await manager.getByRole('button', { name: 'Insert a run after run 1' }).press('Enter');
    await manager.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
    await manager.getByRole('dialog').waitFor({ state: 'detached' });
    await manager.getByRole('button', { name: 'Add a run' }).click();
    await manager.getByRole('menuitem', { name: 'Blank Run' }).click();
    // The run inserted after run 1 becomes run 2 and moves the later ones up. The three runs of
    // the start are then 1, 3 and 4, and the blank one at the end is run 5.
    await expect.poll(() => tabOf(manager, 5).getAttribute('aria-current')).toBe('true');
  }
  // Everything runs at the same time, and the restart comes as soon as the manager is done. The
  // two who write share the run but no field. Air and track temperature do lie in the same
  // `weather` object, so saving one must not put back an old value of the other.
  await Promise.all([
    manage().then(() => world.restartServer(1000, true)),
    drive(),
    write(engineer, engineer, ['runDescription', 'weather.TAir']),
    write(theirs, chief, ['info', 'weather.TTrack']),
  ]);
  // Whoever deletes a run comes to the last one.
  await manager.getByTestId('runsheet-tab-2').click();
  // No laps means that the inserted run is on view. Without this wait, the deletion could be
  // started while another run still shows.
  await manager.getByRole('group', { name: 'Run 2', exact: true }).getByText('0 Laps', { exact: true }).waitFor();
  await manager.getByTestId('delete-runsheet').click();
  await manager.getByRole('button', { name: 'Delete Run Sheet' }).click();
  await expect.poll(() => tabOf(manager, 5).getAttribute('aria-current')).toBe('true');

  const expected = () => runsBeside(run).map((one) => [one.NRunTiming, lapCount(one)]);
  // Three runs at the start, two added and one deleted. The numbers are not closed up after a
  // deletion: 1, 3, 4 and 5 remain, which is why the last one is still run 5 above.
  await expect.poll(expected).toHaveLength(4);
  for (const page of [engineer, manager]) await expect.poll(() => readStrip(page)).toEqual(expected());
  // The last round typed 25 everywhere. Texts come back as they were typed, temperatures with one
  // decimal.
  const entries = {
    runDescription: `${20 + rounds}`,
    info: `${20 + rounds}`,
    'weather.TAir': `${20 + rounds}.0`,
    'weather.TTrack': `${20 + rounds}.0`,
  };
  for (const where of [engineer, theirs]) {
    const shown = async () =>
      Object.fromEntries(
        await Promise.all(
          Object.keys(entries).map(async (name) => [
            name,
            await where.getByTestId(`runsheetfield-${name}`).inputValue(),
          ]),
        ),
      );
    await expect.poll(shown).toEqual(entries);
    await where.getByText(`${lapsBefore + rounds} Laps`).waitFor();
  }
  // The table beside it compares what was typed and driven, too.
  const compared = (label: string) => engineer.getByRole('row').filter({ hasText: label }).first().innerText();
  await expect.poll(async () => (await compared('Air / track')).match(/\d+\.\d/g)).toEqual(['25.0', '25.0']);
  // The laps driven here take 101 to 105 seconds, so the first of them is the best.
  await expect.poll(() => compared('Best lap')).toContain('101.000');
  // Temperatures are stored in kelvin: 25 °C is 273.15 + 20 + 5 = 298.15.
  const kelvin = 273.15 + 20 + rounds;
  expect(store().get('RunSheet', run._id)).toMatchObject({
    runDescription: '25',
    info: '25',
    weather: { TAir: kelvin, TTrack: kelvin },
  });
});

test('whoever writes in a run that a colleague deletes writes nothing into the one that takes its place', async () => {
  const [run] = store().where('RunSheet', 'info', 'Quali preparation');
  // The last run of the car before another is added, and so the one that shows again when the
  // added run is deleted.
  const [place] = runsBeside(run).slice(-1);
  const page = await openDashboard('tom', 'Run and laps', `?run=${place._id}`);
  await field(page, 'info').waitFor();
  await strip(page).getByRole('button', { name: 'Add a run' }).click();
  await page.getByRole('menuitem', { name: 'Blank Run' }).click();
  // Wait for the store first: until the new run is in it, the last one would still be `place`, and
  // the test would delete the wrong run.
  await expect.poll(() => runsBeside(run).at(-1)?._id).not.toBe(place._id);
  const added = runsBeside(run).at(-1) as Stored;
  await expect.poll(() => tabOf(page, added.NRunTiming).getAttribute('aria-current')).toBe('true');
  await expect.poll(() => field(page, 'info').inputValue()).toBe('');
  // The text is left unfinished, with the caret in the field, so that the deletion comes in the
  // middle of typing.
  await field(page, 'info').pressSequentially('New tyres');
  store().transaction(() => remove({ ...world.server, claims: null, address: '' }, 'RunSheet', added._id));
  await page.getByText(`Run ${added.NRunTiming} was deleted`).waitFor();
  await expect.poll(() => field(page, 'info').inputValue()).toBe(place.info ?? '');
  // These keys go wherever the focus is after the change of runs, and the Tab would save an entry
  // if one had been made. Neither the field nor the stored info of `place` may differ afterwards.
  await page.keyboard.type('and more fuel');
  await page.keyboard.press('Tab');
  await expect.poll(() => field(page, 'info').inputValue()).toBe(place.info ?? '');
  expect(store().get('RunSheet', place._id)?.info).toBe(place.info);
});

test('a press on a run chooses it, also where it saves a text that widens the tab of another', async () => {
  const [first, , third] = runsBeside(store().where('RunSheet', 'info', 'Quali preparation')[0]);
  const page = await openDashboard('tom', 'Run and laps', `?run=${first._id}`);
  await field(page, 'info').fill('Understeer in all slow corners');
  // Measured before the press. The pointer stays at this point, while the tabs may move beneath it
  // as soon as the text is saved.
  const { x, y } = (await tabOf(page, third.NRunTiming).boundingBox()) ?? { x: 0, y: 0 };
  await page.mouse.move(x + 10, y + 50);
  // Press and release are separate steps here. The press takes the focus from the field, which
  // saves its text and widens the first tab. The release comes only when that text shows in the
  // strip, and the third tab may have moved from under the pointer by then. The run that was
  // pressed must be chosen all the same.
  await page.mouse.down();
  await strip(page).getByText('Understeer in all slow corners').waitFor();
  await page.mouse.up();
  await expect.poll(() => tabOf(page, third.NRunTiming).getAttribute('aria-current')).toBe('true');
});

test('what is begun on a run that a colleague deletes ends there, or not at all', async () => {
  const [, run] = store().where('RunSheet', 'info', 'Quali preparation');
  const runs = runsBeside(run);
  const context = { ...world.server, claims: null, address: '' };
  const [style] = store().where('RunSheetStyle', 'name', 'Dashboard');
  // The index serves as `y`, so the jobs are at 0 and the issues at 1, right below them. A change
  // in the height of the job list would therefore move the heading that is measured further down.
  const blocks = ['JOB_LIST', 'ISSUE'].map((type, y) => ({
    type,
    defaultOpenState: true,
    width: 6,
    x: 0,
    y,
    height: 1,
  }));
  // The style is stored on the server that the later tests use as well, so its blocks are kept
  // here and written back at the end.
  const before = { blocks: style.blocks };
  store().transaction(() => update(context, 'RunSheetStyle', style._id, { blocks }));

  // Until the jobs of the next run are here, the blocks below them stay where they are.
  const quiet = await openDashboard('tom', 'Run and laps', `?run=${runs[0]._id}`);
  await quiet.getByRole('button', { name: 'Add Job' }).first().waitFor();
  const topOfIssues = async () => (await quiet.getByRole('heading', { name: 'Issues' }).boundingBox())?.y;
  const top = await topOfIssues();
  // A handler that neither answers nor passes a request on leaves it pending. The jobs of the next
  // run thus never arrive, while every other request goes its usual way through `fallback`.
  await quiet.route('**/graphql', (route) =>
    route.request().postData()?.includes('GetJobsForRunSheet') ? undefined : route.fallback(),
  );
  await tabOf(quiet, runs[1].NRunTiming).press('Enter');
  await quiet
    .getByRole('group', { name: `Run ${runs[1].NRunTiming}`, exact: true })
    .getByText('Fetching')
    .first()
    .waitFor();
  expect(await topOfIssues()).toBe(top);

  /** Opens a surplus run, and deletes it when something is begun there. */
  async function loseRun(begin: (page: Page) => Promise<void>) {
    const place = { sessionID: run.sessionID, contestantID: run.contestantID, teamID: run.teamID };
    // The number 90 keeps the surplus run apart from those that the car has already, and puts it
    // at the end of the strip.
    const surplus = store().transaction(() => create(context, 'RunSheet', { ...place, NRun: 90, NRunTiming: 90 }));
    const page = await openDashboard('tom', 'Run and laps', `?run=${surplus._id}`);
    await begin(page);
    store().transaction(() => remove(context, 'RunSheet', surplus._id));
    // The surplus run has no laps. When 20 laps show, the page has gone on to another run, and
    // only then does the test continue.
    await page.getByText('20 Laps').first().waitFor();
    return { page, surplus, dialog: page.getByRole('dialog') };
  }

  const asked = await loseRun(async (page) => {
    await page.getByTestId('delete-runsheet').click();
    await page.getByRole('button', { name: 'Delete Run Sheet' }).waitFor();
  });
  // The question was about the surplus run. Left open, it could be answered with a yes that hits
  // the run now on view, so it has to close by itself, and the number of the car's runs must be as
  // it was.
  await asked.dialog.waitFor({ state: 'detached' });
  // The keyboard goes on in the run that shows now.
  const card = asked.page.getByRole('group', { name: `Run ${runs.at(-1)?.NRunTiming}`, exact: true });
  await expect.poll(() => card.evaluate((group) => group === document.activeElement)).toBe(true);
  expect(runsBeside(run)).toHaveLength(runs.length);

  const issue = await loseRun(async (page) => {
    await page.getByRole('button', { name: 'Add Issue' }).click();
    await page.getByRole('menuitem', { name: 'Add Issue (Quick Add)' }).click();
    await page.getByRole('dialog').getByLabel('Title').pressSequentially('Wheel nut');
  });
  // The dialog stays open through the deletion and keeps the caret, so these words continue the
  // title that was begun.
  await issue.page.keyboard.type(' loose');
  await issue.dialog.getByRole('button', { name: 'Save' }).click();
  await issue.dialog.waitFor({ state: 'detached' });
  // The issue is stored with the id of the deleted run and not with that of the run that has taken
  // its place. The title ends up in `description`.
  const [stored] = store().where('IssueQuery', 'runSheetID', issue.surplus._id);
  expect(stored?.description).toBe('Wheel nut loose');

  const job = await loseRun(async (page) => {
    await page.getByRole('button', { name: 'Add Job' }).first().click();
    await page.getByRole('dialog').getByLabel('Description').pressSequentially('Torque');
  });
  await job.page.keyboard.type(' the nuts');
  await job.dialog.getByRole('button', { name: 'Save' }).click();
  // Unlike the issue, a job can't be saved without its run. The refusal leaves the dialog open
  // with the whole text, and nothing is stored, neither for the old run nor for the new one.
  await job.page.getByText('This run sheet does not exist any more').waitFor();
  expect(await job.dialog.getByLabel('Description').inputValue()).toBe('Torque the nuts');
  expect(store().where('Job', 'description', 'Torque the nuts')).toEqual([]);
  store().transaction(() => update(context, 'RunSheetStyle', style._id, before));
});

test('while answers are slow and overtake each other, each value lands in the record that it was typed in', async () => {
  const [, run] = store().where('RunSheet', 'info', 'Quali preparation');
  // Runs without a setup are left out, because the cambers further down are written into the setup
  // of each.
  const runs = runsBeside(run).filter(({ setupID }) => setupID);
  const page = await world.open({ viewport: { width: 1600, height: 900 } });
  const [config] = store().where('FlexLayoutConfig', 'name', 'Run and laps');
  const selection = selectionOf(store(), run);
  await page.evaluate(
    ([config, selection]) => {
      localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(config));
      localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(selection));
    },
    [config, selection],
  );
  // Milliseconds, taken in turn by all requests and begun again after the sixth. The second
  // answer, held back for 300, overtakes the first, which takes 3000.
  const delays = [3000, 300, 1700, 600, 2400, 1000];
  let asked = 0;
  await page.route('**/graphql', async (route) => {
    const delay = delays[asked++ % delays.length];
    try {
      // The server deals with the request at once, and only its answer is held back. For a while
      // the store is therefore ahead of what the page knows.
      const response = await route.fetch();
      await new Promise((resolve) => setTimeout(resolve, delay));
      await route.fulfill({ response });
    } catch {
      // The page is closed, or has given the request up.
    }
  });
  const texts = (kind: string, name: string) =>
    store()
      .all(kind)
      .map((one) => [`${one._id} ${name}`, one[name] ?? '']);
  // Turns the stored radians into degrees with one decimal, the form in which they are typed. A
  // setup without this value gives the text "NaN", which is the same before and after and so does
  // no harm to the comparison.
  const cambers = () =>
    store()
      .all('CarSetup')
      .map(({ _id, frontLeft }) => [`${_id} camber`, ((frontLeft?.aCamber * 180) / Math.PI).toFixed(1)]);
  const values = () =>
    Object.fromEntries([...texts('RunSheet', 'info'), ...texts('RunSheet', 'runDescription'), ...cambers()]);
  // Taken before anything is typed, so it also holds the old value of every record. A value that
  // lands in the wrong record then spoils two entries, its own and that of the other. Runs added
  // later may be there in addition, as `toMatchObject` ignores them.
  const expected = values();
  /** Takes an entry: until the next run is here, the one before it takes none. */
  const open = (id: string) => page.locator(`[data-testid="${id}"]:not([inert] *)`);

  await world.signIn(page, 'tom', '/protocol/runsheets');
  for (const { _id } of runs) {
    const sheet = page.getByRole('article').and(page.locator(`[data-run="${_id}"]`));
    await sheet.scrollIntoViewIfNeeded();
    await sheet.getByTestId('runsheetfield-runDescription').fill(`Page ${_id}`);
    expected[`${_id} runDescription`] = `Page ${_id}`;
  }

  await page.goto(`${world.url}#/protocol/dashboard?run=${runs[0]._id}`);
  await field(page, 'info').waitFor();
  // The next run is chosen before the last value has arrived.
  for (const [turn, place] of [1, 2, 0, 1].entries()) {
    // The run at index 1 has two turns, the first and the last. Its "Turn 3" must not be replaced
    // by a late answer that still carries "Turn 0".
    await tabOf(page, runs[place].NRunTiming).press('Enter');
    await open('runsheetfield-info').fill(`Turn ${turn}`);
    expected[`${runs[place]._id} info`] = `Turn ${turn}`;
  }
  // Whoever goes on is not taken to the run that they have added.
  const count = runsBeside(run).length;
  await page.getByRole('button', { name: 'Add Run' }).click();
  await open('runsheetfield-info').click();
  // Selects the old text, so that the new one replaces "Turn 3" instead of being added to it.
  await page.keyboard.press('Control+A');
  await page.keyboard.type('Goes on here');
  expected[`${runs[1]._id} info`] = 'Goes on here';
  await expect.poll(() => runsBeside(run).length).toBe(count + 1);
  // The added run is the last in the order, so with `count` runs before it, it stands at index
  // `count`.
  await tabOf(page, runsBeside(run)[count].NRunTiming).waitFor();
  // Its button is free again when all that follows is done.
  await page.getByRole('button', { name: 'Add Run' }).and(page.locator(':enabled')).waitFor();
  expect(await tabOf(page, runs[1].NRunTiming).getAttribute('aria-current')).toBe('true');

  await page.getByRole('tab', { name: 'Setup', exact: true }).click();
  for (const [turn, place] of [1, 2, 0].entries()) {
    // The first of the three is the run that is already chosen, so turn 0 needs no press on a tab.
    if (turn) await tabOf(page, runs[place].NRunTiming).press('Enter');
    await open('setupsheetfield-frontLeft.aCamber').fill(`-3.${turn}`);
    expected[`${runs[place].setupID} camber`] = `-3.${turn}`;
  }
  // The earlier entries were left by choosing the next run. Nothing follows the last one, so Tab
  // has to take the focus from it.
  await page.keyboard.press('Tab');
  // Allows more time than usual, since single answers are held back for up to three seconds and
  // may depend on one another.
  await expect.poll(values, { timeout: 30_000 }).toMatchObject(expected);
});

test('an address shows a colleague the same runs, also while the dashboard is open, and "Back" leaves the page', async () => {
  const [run] = store().where('RunSheet', 'info', 'Quali preparation');
  const [first, second, third] = runsBeside(run);
  const names = [first, second].map(({ NRunTiming }) => `Run ${NRunTiming}`);
  const query = `?run=${first._id}&run2=${second._id}&compare=1&delta=1`;
  const page = await openDashboard('marta', 'Two runs side by side');
  // The chosen tab of both strips, and the query of the address. The query stands behind the `#`,
  // where `URL` would count it as part of the hash, so that sign is removed first.
  const shown = async () => [
    await strip(page).locator('[aria-current]').getAttribute('aria-label'),
    await strip(page, 'Compared runs').locator('[aria-current]').getAttribute('aria-label'),
    new URL(page.url().replace('#', '')).search,
  ];
  // Changes only the hash, which keeps the document and all that the app has in memory, in
  // contrast to the reload further down.
  const goTo = (hash: string) =>
    page.evaluate((next) => {
      location.hash = next;
    }, hash);

  await goTo(`/protocol/dashboard${query}`);
  await expect.poll(shown).toEqual([...names, query]);
  // The compared setup shows what is different and can't be written in.
  await page.getByRole('tab', { name: 'Compared setup' }).click();
  const compared = page.locator('[data-setup-scope=secondary]');
  await compared.getByText('Camber').first().waitFor();
  expect(await compared.getByTestId(/^setupsheetfield-front/).count()).toBe(0);

  await page.reload();
  await expect.poll(shown).toEqual([...names, query]);
  await goTo('/home');
  await page.getByText('Current Active Sessions').waitFor();
  // Without a query the dashboard has to return to the last selection and write it into the
  // address again.
  await goTo('/protocol/dashboard');
  await expect.poll(shown).toEqual([...names, query]);
  for (const { NRun } of [third, second]) await page.getByTestId(`runsheet-tab-${NRun}`).first().click();
  await expect.poll(() => page.url()).toContain(`run=${second._id}`);
  // Two runs were chosen one after the other, and still a single step back must leave the
  // dashboard. Choosing a run therefore may not add an entry to the history.
  await page.goBack();
  await page.getByText('Current Active Sessions').waitFor();

  // As long as the other ids here, but no run has it, so the address is well formed and leads to
  // nothing.
  const missing = 'f'.repeat(24);
  await goTo(`/protocol/dashboard?run=${missing}&run2=${missing}`);
  await page
    .getByText('The shared primary and secondary runs could not be found. Showing your last selection instead.')
    .waitFor();
  // Both are the second run: it was the compared one from the beginning, and the last press above
  // made it the primary one, too.
  await expect.poll(() => page.url()).toContain(`?run=${second._id}&run2=${second._id}`);
  // Only the query that looks up the shared run fails, with an error in its answer. The page must
  // not mistake this for a run that does not exist, hence the other message below, and it has to
  // keep the last selection here as well.
  await page.route('**/graphql', (route) =>
    route.request().postData()?.includes('GetRunSheetSelectionChain')
      ? route.fulfill({ json: { errors: [{ message: 'The database is busy' }] } })
      : route.fallback(),
  );
  await goTo(`/protocol/dashboard?run=${first._id}`);
  await page.getByText('Unable to load the shared primary run').waitFor();
  await expect.poll(() => page.url()).toContain(`?run=${second._id}&run2=${second._id}`);
});

test('a run is inserted on a tablet, where no pointer rests on anything', async () => {
  const page = await world.open({ hasTouch: true, isMobile: true, viewport: { width: 1024, height: 768 } });
  const [, run] = runsBeside(store().where('RunSheet', 'info', 'Quali preparation')[0]);
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  // `tap` waits until the button is visible. If it showed only under a resting pointer, the wait
  // would run out.
  await page.getByRole('button', { name: `Insert a run after run ${run.NRunTiming}` }).tap();
  await page.getByRole('dialog').getByText(`Insert new run after run ${run.NRunTiming}`).waitFor();
});
