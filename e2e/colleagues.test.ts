/*
 * Plays two people at once: one has a page open in the browser, while a colleague changes the data
 * through `does`, which runs the server's own operations on the store in a transaction, without a
 * second page. The open page has to follow by itself, so the tests poll what it shows. One server
 * and its data serve all tests in turn, and each finds the runs as the earlier ones left them.
 * Where a connection is lost, the test stops the server, goes on writing to the store, and starts
 * the server again with the function that `stopServer` gave it.
 */
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Context } from '../server/context.ts';
import { operations as jobs } from '../server/operations/jobs.ts';
import { operations as laps } from '../server/operations/laps.ts';
import { operations as runSheets } from '../server/operations/run-sheets.ts';
import { operations as tyres } from '../server/operations/tyres.ts';
import type { Stored } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import { keepShown } from './keepShown.ts';
import { openWorld, type World } from './world.ts';

// What one person has open, and another changes or deletes meanwhile.

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());
// Also closes the windows of a test that failed halfway, so that none of its pages goes on
// listening or writing during the next test.
afterEach(() => Promise.all(world.browser.contexts().map((window) => window.close())));

/**
 * A function, because `world` is set only in `beforeAll`, long after this line has run.
 */
const store = () => world.server.store;
const person = (username: string) => store().where('Person', 'username', username)[0]._id;
/** What Marta does. */
const does = <T>(work: (context: Context) => T): T =>
  store().transaction(() => work({ ...world.server, claims: { sub: person('marta') }, address: '' }));

/** The car's runs in the session of one of them, in their order. */
const runsBeside = ({ sessionID, contestantID }: Stored) =>
  store()
    .where('RunSheet', 'sessionID', sessionID)
    .filter((run) => run.contestantID === contestantID)
    .sort((a, b) => a.NRunTiming - b.NRunTiming);
/**
 * Looked up anew at each call, so runs that were added or deleted meanwhile are taken into
 * account. At least one run must carry this text: the first that does decides on the session and
 * the car.
 */
const runsOfCar = () => runsBeside(store().where('RunSheet', 'info', 'Race fuel')[0]);

/** Those that a page shows of the practice. */
async function openPractice(page: Page, username: 'aiko' | 'tom') {
  await world.signIn(page, username, '/protocol/runsheets');
  await page.getByRole('combobox', { name: 'Session', exact: true }).click();
  await page.getByRole('option', { name: 'FP2' }).click();
  // The page decides which car is meant: the id comes from the first run sheet that it shows, and
  // the store then gives all runs of that car in the session.
  const id = await page.locator('article[data-run]').first().getAttribute('data-run');
  return runsBeside(store().get('RunSheet', id ?? '') as Stored);
}
const field = (page: Page, name: string) => page.getByTestId(`runsheetfield-${name}`);

test("a run's own page follows the runs before it, and says who has deleted it", async () => {
  // Each of the three has its part: the first gets more fuel, the second another tyre pressure,
  // and the page open on the third must show the effect of both before that run is deleted.
  const [first, second, third] = runsOfCar();
  const page = await world.open({ viewport: { width: 1500, height: 1400 } });
  await world.signIn(page, 'tom', `/protocol/runsheets/${third._id}`);
  const added = page
    .getByRole('row', { name: /^Session/ })
    .getByRole('cell')
    .first();
  // Reads the number at the start of the cell and ignores what follows. An empty cell gives NaN,
  // which is not greater than 0, so the poll below goes on until there is a figure.
  const fuel = async () => Number.parseFloat((await added.textContent()) ?? '');
  await expect.poll(fuel).toBeGreaterThan(0);
  const before = await fuel();
  // The change is made two runs earlier, yet the figure on this page must grow by the same 7: 60
  // would become 67. The precision of 1 allows a difference of less than 0.05.
  does((context) => update(context, 'RunSheet', first._id, { mFuelAdded: (first.mFuelAdded ?? 0) + 7 }));
  await expect.poll(fuel).toBeCloseTo(before + 7, 1);

  // A start pressure that differs from that of the run before is marked.
  const pressure = field(page, 'tyreFL.pTyreStartRun');
  // The mark is on an element around the input or on the input itself, so the search goes upwards
  // from there.
  const isMarked = () => pressure.evaluate((input) => !!input.closest('.bg-changed'));
  expect(await isMarked()).toBe(false);
  // Only the run before is changed. The mark on the open page must therefore come from comparing
  // the two anew, not from an entry in its own run.
  does((context) => update(context, 'RunSheet', second._id, { tyreFL: { pTyreStartRun: 140_000 } }));
  await expect.poll(isMarked).toBe(true);

  // What was just typed isn't lost without a word.
  await field(page, 'info').fill('Two more laps');
  does((context) => runSheets.removeRunSheet({ _id: third._id }, context));
  await page.getByText(`Run ${third.NRunTiming} was deleted by Marta Kessler.`).waitFor();
  expect(await field(page, 'info').count()).toBe(0);
  // The field has gone together with its run, so the single entry typed above has to be reported
  // as unsaved.
  await page.getByText('1 change not saved').waitFor();
});

test('an open setup follows the weather and the driver of its run, and is not read with each lap', async () => {
  const [run] = runsOfCar();
  // Each call is a transaction of its own, and so a separate change for the open page to hear of.
  const change = (values: object) => does((context) => update(context, 'RunSheet', run._id, values));
  let { mileage } = run;
  // Counts a local copy upwards, so that no two calls write the same mileage.
  const drive = () => change({ mileage: ++mileage });
  const page = await world.open();
  await world.signIn(page, 'tom', `/setupsheets/${run.setupID}`);
  const header = page.locator('main');
  await header.getByText('TAir/TTrack').waitFor();
  // No other figure of the sheet is ever like it, the humidity of this hour included.
  change({ weather: { TAir: 373.05 } });
  // 373.05 K less 273.15 is 99.9 °C, the figure to look for. The temperature is written once,
  // perhaps too early for the page to hear of it. Each try therefore adds a change of mileage,
  // which gives the sheet something to react to as soon as it listens.
  await expect
    .poll(() => {
      // Until the sheet listens.
      drive();
      return header.getByText('99.9').count();
    })
    .toBe(1);

  let reads = 0;
  page.on('request', (request) => {
    // The opening bracket belongs to the search, so that a query whose name merely begins in the
    // same way is not counted.
    if (request.postData()?.includes('query GetCarSetupForSetupSheetFlex(')) reads++;
  });
  /** Says when the sheet has heard of all before. */
  const hear = async (info: string) => {
    // The text must differ from the one on view. With the same text the poll would pass at once
    // and prove nothing about the changes before it.
    change({ info });
    await expect.poll(() => page.getByTestId('run-info').inputValue()).toBe(info);
  };
  await hear('Race fuel, driven');
  // Taken after the first `hear`, so that reads still caused by the weather and the mileage above
  // are already in the count.
  const before = reads;
  for (let lap = 0; lap < 5; lap++) drive();
  // Five changes of mileage and this one of the text must not lead to a single new read of the
  // setup. The text has to end as it is here, since `runsOfCar` finds the car by it in the later
  // tests.
  await hear('Race fuel');
  expect(reads).toBe(before);

  // Somebody else than the present driver, and with an acronym, as that is what the header is
  // searched for.
  const [driver] = store()
    .all('Person')
    .filter(({ _id, acronym }) => acronym && _id !== run.driverID);
  change({ driverID: driver._id });
  await header.getByText(driver.acronym, { exact: true }).waitFor();
});

test('among tabs a run that a colleague deletes gives its place to no other', async () => {
  const page = await world.open();
  const runs = await openPractice(page, 'aiko');
  const [first] = runs;
  const last = runs.at(-1) as Stored;
  await page.getByRole('button', { name: 'Run sheet menu' }).click();
  await page.getByRole('menuitem', { name: 'Show Run Sheets as Tabs' }).click();
  // The last one shows by itself.
  await expect.poll(() => field(page, 'info').inputValue()).toBe(last.info ?? '');
  await field(page, 'info').click();
  does((context) => runSheets.removeRunSheet({ _id: last._id }, context));
  await page.getByText(`Run ${last.NRunTiming} was deleted by Marta Kessler.`).waitFor();
  const tab = (number: number) => page.getByRole('button', { name: `Run ${number}`, exact: true });
  await tab(last.NRunTiming).waitFor({ state: 'detached' });
  // The keys go to whatever has the focus now. The field of the deleted run had it, and no other
  // run may receive the text: the first one is checked for its old info just below.
  await page.keyboard.type('and more fuel');
  expect(await field(page, 'info').count()).toBe(0);
  await tab(first.NRunTiming).press('Enter');
  await expect.poll(() => field(page, 'info').inputValue()).toBe(first.info ?? '');

  // One's own deletion leads on to the latest.
  const { sessionID, contestantID, teamID } = first;
  // One surplus run for each case that follows: 9 is deleted among the tabs, 10 on its own page,
  // and 11 while the server is stopped. Being the latest, 11 is also the one that the page goes on
  // to when 9 is gone.
  const [added, left, other] = [9, 10, 11].map((number) => {
    const record = { sessionID, contestantID, teamID, NRun: number, NRunTiming: number };
    return does((context) => create(context, 'RunSheet', record));
  });
  await tab(9).press('Enter');
  await page.getByTestId('delete-runsheet').click();
  await page.getByRole('button', { name: 'Delete Run Sheet' }).click();
  await expect.poll(() => tab(other.NRunTiming).getAttribute('aria-current')).toBe('true');
  expect(store().get('RunSheet', added._id)).toBeUndefined();
  // No notice is left of the colleague's deletion above, and one's own brings none as long as
  // there are other tabs to go on with.
  expect(await page.getByText('was deleted').count()).toBe(0);

  // On its own page there is no other to go on with, and nobody tells of a deletion while the connection is lost.
  await page.goto(`${world.url}#/protocol/runsheets/${left._id}`);
  await page.getByTestId('delete-runsheet').click();
  await page.getByRole('button', { name: 'Delete Run Sheet' }).click();
  await page.getByText(`Run ${left.NRunTiming} was deleted by you.`).waitFor();
  await page.goto(`${world.url}#/protocol/runsheets/${other._id}`);
  await field(page, 'info').waitFor();
  // Stopping the server cuts the page off, but the store can still be written to. The deletion
  // below therefore happens without any message reaching the page.
  const start = await world.stopServer();
  does((context) => runSheets.removeRunSheet({ _id: other._id }, context));
  await start();
  // After the reconnection the page finds out that the run is missing, but not through whom, so
  // this text names nobody.
  await page.getByText('This run sheet does not exist any more.').waitFor();
});

test('the dialog for a sub-task keeps its text when the job is deleted, and a job whose answer was lost is added once', async () => {
  const [run] = runsOfCar();
  // The result carries the id of the new job as `recordId`, which is what `removeJob` takes as
  // `_id` further down.
  const job = does((context) =>
    jobs.addJob({ record: { description: 'Bleed the brakes', runSheetID: run._id }, target: 'JOB' }, context),
  ) as Stored;
  const page = await world.open({ viewport: { width: 1500, height: 1400 } });
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  const row = page.getByTestId('job-row').filter({ hasText: 'Bleed the brakes' });
  await row.getByRole('button', { name: 'Add a sub-task' }).click();
  await page.getByLabel('Description').fill('Find the bottle');
  does((context) => jobs.removeJob({ _id: job.recordId }, context));
  // Save is pressed only when the page has heard of the deletion. The dialog is thus shown to
  // outlive the row from which it was opened.
  await row.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('This job does not exist any more').waitFor();
  expect(await page.getByLabel('Description').inputValue()).toBe('Find the bottle');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  let isCut = true;
  await page.route('**/graphql', async (route) => {
    if (!isCut || !route.request().postData()?.includes('mutation AddJob')) return route.continue();
    // Lowered before the first `await`, so that just one request is cut: an `AddJob` that is sent
    // again passes through, even if it comes while the first is still being handled.
    isCut = false;
    // The server carries out the mutation, and the abort then keeps its answer from the page,
    // which sees a failed request. Without the fetch nothing would have been stored the first
    // time, and the job could not be doubled by sending it again.
    await route.fetch();
    await route.abort();
  });
  await page.getByTestId('job-list').getByRole('button', { name: 'Add Job' }).first().click();
  await page.getByLabel('Description').fill('Fill the bottle');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Makes sure that an answer really was lost. Otherwise the single job below would say nothing
  // about repeated requests.
  expect(isCut).toBe(false);
  expect(store().where('Job', 'description', 'Fill the bottle')).toHaveLength(1);
});

test('whoever noted laps without a connection hears which ones a colleague has noted, too', async () => {
  const page = await world.open({ viewport: { width: 1500, height: 1400 } });
  const [run] = await openPractice(page, 'tom');
  const own = () => store().where('Lap', 'runSheetID', run._id);
  // All lap numbers count on from here. With 3 laps at the start, the three times typed offline
  // become laps 4, 5 and 6, and the field for lap 7 is the next empty one.
  const count = own().length;
  await page.getByLabel('Manual', { exact: true }).check();
  const card = page.locator(`[data-run="${run._id}"]`);
  const time = (number: number) => card.getByLabel(`Lap time, lap ${number}`, { exact: true });
  await time(count + 1).waitFor();
  const start = await world.stopServer();
  await time(count + 1).click();
  // Only the first field was clicked. Enter has to lead on to the field of the next lap, since the
  // keyboard writes wherever the focus is.
  for (const text of ['1:51', '1:52', '1:53']) {
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  }
  await time(count + 4).waitFor();
  // 1:51 is 111 seconds, so the colleague's 111.1 and 112.1 stand for the same two laps as the
  // first two typed, but can be told apart from them. The third, 113, has no counterpart.
  for (const tLapManual of [111.1, 112.1])
    does((context) => laps.forceAddLap({ runSheetID: run._id, lap: { tLapManual } }, context));
  await start();
  const question = page.getByText(`others have noted laps ${count + 1} and ${count + 2}, too`);
  await question.waitFor();
  // Two laps from the colleague and three from the page: all are kept until somebody answers the
  // question.
  await expect.poll(() => own().length).toBe(count + 5);
  // Takes away only the laps that both have noted, so 111 and 112 go, while 113 stays behind the
  // colleague's two.
  await page.getByRole('button', { name: 'Delete mine' }).click();
  await expect
    .poll(() =>
      own()
        .map(({ tLapManual }) => tLapManual)
        .slice(count),
    )
    .toEqual([111.1, 112.1, 113]);
});

test('run sheets follow the end of their session, and mark what comes after it', async () => {
  const page = await world.open({ viewport: { width: 1500, height: 1000 } });
  const [run] = await openPractice(page, 'tom');
  const end = store().get('Session', run.sessionID)?.tSessionEnd;
  const laps = page.locator(`article[data-run="${run._id}"] td`).getByTestId('display-time');
  // `and` keeps the elements that fit both locators: times in this run sheet that carry one of the
  // two colours themselves.
  const marked = laps.and(page.locator('.text-error, .text-warning'));
  await laps.first().waitFor();
  expect(await marked.count()).toBe(0);
  const move = (tSessionEnd: string) => does((context) => update(context, 'Session', run.sessionID, { tSessionEnd }));
  // The session now ends at the moment when the run starts, which puts the run's times after the
  // end. Moving the end back must remove every mark again.
  move(run.startTime);
  await marked.first().waitFor();
  move(end);
  await expect.poll(() => marked.count()).toBe(0);
});

test('an open planner follows the times of its session and the tyre sets of the car', async () => {
  const [run] = runsOfCar();
  const { eventID } = store().get('Session', run.sessionID) as Stored;
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const [layout] = store().where('FlexLayoutConfig', 'name', 'Run plan');
  // Has to be in the local storage before the sign-in opens the dashboard, which is to come up in
  // this layout.
  await page.evaluate((value) => localStorage.setItem('RUNSHEET-layoutConfig', value), JSON.stringify(layout));
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  const planned = page.getByRole('row', { name: /^Planned/ }).first();
  await planned.waitFor();
  const left = () => planned.getByRole('cell').last().textContent();
  const before = await left();
  // An hour is 3 600 000 ms. When the time is already used up, one hour less leaves the minutes
  // and seconds as they are: -0:12:30 would become -1:12:30. That is why the last five characters
  // are compared.
  const end = new Date(Date.parse(store().get('Session', run.sessionID)?.tSessionEnd) - 3_600_000).toISOString();
  does((context) => update(context, 'Session', run.sessionID, { tSessionEnd: end }));
  // An hour less than before
  await expect.poll(left).toMatch(new RegExp(`^-.+${before?.slice(-5)}$`));

  const runs = page.getByRole('region', { name: 'Planned runs' }).locator('tbody');
  await runs.first().getByRole('button', { name: 'Open', exact: true }).click();
  // A new set belongs to no car at first. Only the second step, which assigns it to this car for
  // the event, may bring it into the open list.
  const set = does((context) => create(context, 'TyreSet', { name: 'The new set' }));
  does((context) =>
    tyres.addTyreSetsToEventContestant({ eventID, contestantID: run.contestantID, tyreSetIDs: [set._id] }, context),
  );
  // The options of a closed list don't count as visible, so the wait is for the element to exist.
  await runs.first().locator('option', { hasText: 'The new set' }).waitFor({ state: 'attached' });
});

test('a planned run that is added without a connection shows at once, and can be filled in later', async () => {
  const [run] = runsOfCar();
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const [layout] = store().where('FlexLayoutConfig', 'name', 'Run plan');
  await page.evaluate((value) => {
    localStorage.setItem('RUNSHEET-layoutConfig', value);
    localStorage.setItem('runPlan.showHeader', 'false');
  }, JSON.stringify(layout));
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  // Each planned run has a `tbody` of its own, so counting these counts the runs, and the first
  // and the last of them are whole runs.
  const runs = page.getByRole('region', { name: 'Planned runs' }).locator('tbody');
  await runs.first().waitFor();
  const count = await runs.count();
  await keepShown(page);
  const start = await world.stopServer();
  // One run is added at the end and then one at the top. Their names follow the order of adding,
  // not the place: with 4 runs planned, the last becomes New Run 5 and the first New Run 6.
  await page.getByRole('button', { name: 'Add Run', exact: true }).last().click();
  await runs.first().getByRole('button', { name: 'Add new run above' }).click();
  await runs
    .last()
    .getByText(`New Run ${count + 1}`)
    .waitFor();
  await runs
    .first()
    .getByText(`New Run ${count + 2}`)
    .waitFor();
  await runs.first().getByText('waits for the connection').waitFor();
  // The server is still stopped, so both added runs and their note have to come back from what the
  // browser has kept.
  await page.reload();
  await runs.first().getByText('waits for the connection').waitFor();
  await expect.poll(() => runs.count()).toBe(count + 2);
  await start();
  await expect.poll(() => page.getByText('waits for the connection').count()).toBe(0);
  // The number is the same as before the connection returned: sending the two runs has neither
  // lost nor doubled one.
  await expect.poll(() => runs.count()).toBe(count + 2);
  await runs.first().getByRole('button', { name: 'Open', exact: true }).click();
  await runs.first().getByLabel('Changes for this run').fill('Softer');
  await page.keyboard.press('Tab');
  // Searches by the text in the first run of a plan, so it finds nothing until the entry has been
  // stored in the very run that was added offline.
  const plan = () =>
    store()
      .all('RunPlan')
      .find(({ runs }) => runs?.[0]?.setupChanges === 'Softer');
  await expect.poll(() => plan()?.runs.length).toBe(count + 2);
});
