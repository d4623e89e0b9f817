/*
 * Compares the KPI dashboard with the server's store while runs, laps and simulations change. Each
 * test puts a panel layout into local storage, signs in, chooses an event and then polls the page
 * until it agrees. `write` makes changes past the page, which has to learn of them from the
 * server. The first test places such changes at awkward moments: during loading, without a
 * connection, and while the page is left. Both tests share one world, and the second ends by
 * hiding the KPIs from tom, so a test behind it would meet him without them.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { create, remove, update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// `afterAll` runs even if `openWorld` has failed, and then there is no world to close.
afterAll(() => world?.close());

/**
 * Serves the plot, the table and `timesOf`, so the label in the expected trace names is the one
 * the plot was given.
 */
const channel = { name: 'tLapMax', label: 'Lap time', decimals: 3 };
const plot = {
  timeBase: 'Lap',
  xChannel: { name: 'NLapRun', label: 'Lap' },
  xAxisType: 'DATA',
  yChannel: [channel],
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
};
const simPlot = {
  ...plot,
  timeBase: 'Sim',
  dataGroup: 'A',
  dataScope: 'QUASI_STATIC_LAP',
  xChannel: { name: 'sLap', label: 'Distance' },
  yChannel: [{ name: 'vCar', label: 'Speed' }],
};
const tab = (name: string, component: string, config: object) => ({ type: 'tab', name, component, config });

/** A window with these panels side by side. */
async function openDashboard(...tabs: object[]) {
  const children = tabs.map((child) => ({ type: 'tabset', children: [child] }));
  const model = { global: {}, borders: [], layout: { type: 'row', children } };
  const page = await world.open({ viewport: { width: 1600, height: 900 } });
  // The layout has to be stored before signing in, which opens the dashboard.
  await page.evaluate((config) => localStorage.setItem('KPI-layoutConfig', JSON.stringify(config)), {
    _id: '',
    name: 'Live',
    intendedFor: 'KPI',
    model,
  });
  await world.signIn(page, 'tom', '/analysis/kpi-overview/');
  return page;
}

/** The running event of the first championship; the other one has an event there, too. */
async function chooseEvent(page: Page) {
  // The event is found by way of one of its runs: run sheet, session, event. Its name is what the
  // tree can be searched for.
  const [run] = store().where('RunSheet', 'info', 'Quali preparation');
  const { eventID } = store().get('Session', run.sessionID) as Stored;
  const { name } = store().get('Event', eventID) as Stored;
  await page.getByRole('group', { name: 'Events' }).getByRole('textbox').fill(name);
  await page.getByRole('treeitem', { name }).first().getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  await page.getByRole('tree', { name: 'Runs' }).getByRole('treeitem').first().waitFor();
  return eventID as string;
}

const store = () => world.server.store;
/** What somebody else does meanwhile. */
const write = (work: (context: Parameters<typeof update>[0]) => void) =>
  store().transaction(() => work({ ...world.server, claims: null, address: '' }));

/** The runs of an event, as they are stored. */
const runsOf = (eventID: string) =>
  store()
    .where('Session', 'eventID', eventID)
    .flatMap(({ _id }) => store().where('RunSheet', 'sessionID', _id));

/**
 * Sorted by lap number, so that an index such as `lapsOf(longer)[7]` means the same lap in each
 * call, as long as no lap is put in before it.
 */
const lapsOf = ({ _id }: Stored) =>
  store()
    .where('Lap', 'runSheetID', _id)
    .sort((a, b) => a.NLapRun - b.NLapRun);

/** The lap times of each run by the name of its trace. */
const timesOf = (runs: Stored[]) =>
  Object.fromEntries(
    runs.map((run) => {
      const { startNumber } = store().get('Contestant', run.contestantID) as Stored;
      const { shortName } = store().get('Session', run.sessionID) as Stored;
      // Has to match the name the page builds for the trace. Start number 7, session Q1 and run 2
      // would give `7 - Q1 - 2 - Lap time`.
      const name = `${startNumber} - ${shortName} - ${run.NRunTiming} - ${channel.label}`;
      return [name, lapsOf(run).map(({ tLapMax }) => tLapMax)];
    }),
  );

const plotted = (page: Page) =>
  page.evaluate(() => {
    // Plotly keeps its traces in `data` on the element. Without a plot the result is an empty
    // object, just as with a plot that has no traces.
    const plot = document.querySelector('.js-plotly-plot') as unknown as { data?: { name: string; y: number[] }[] };
    return Object.fromEntries((plot?.data ?? []).map(({ name, y }) => [name, [...y]]));
  });

/** How many run sheets this machine keeps for the next visit */
const keptRuns = (page: Page) =>
  page.evaluate(async () => {
    const result = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((resolve) => request.addEventListener('success', () => resolve(request.result)));
    const database = await result(indexedDB.open('Velmora'));
    const keys = await result(database.transaction('kpiDashboard').objectStore('kpiDashboard').getAllKeys());
    // A connection left open would hold up a later deletion or upgrade of the database.
    database.close();
    return keys.filter((key) => Array.isArray(key) && key[0] === 'loadedRunSheets').length;
  });

/** Plot, tree and table show the runs as the server has them. */
async function expectAsStored(page: Page, eventID: string, newest: number) {
  // Read once, so writes have to be done before the call. The page gets time to catch up, the
  // expectation doesn't move.
  const runs = runsOf(eventID);
  // `toEqual` compares the names as well: a deleted run that is still plotted fails here, and so
  // does a new one that is missing.
  await expect.poll(() => plotted(page)).toEqual(timesOf(runs));
  const inTree = page.getByRole('tree', { name: 'Runs' }).getByRole('treeitem', { name: /^Run \d/ });
  await expect.poll(() => inTree.count()).toBe(runs.length);
  // Runs that came later have to be selected, too, not just listed.
  await expect.poll(() => inTree.and(page.locator('[aria-checked=true]')).count()).toBe(runs.length);
  // The newest value in the three decimals of the table: 91.234 has to stand in exactly one cell.
  await expect.poll(() => page.getByRole('gridcell', { name: newest.toFixed(3) }).count()).toBe(1);
}

test('plot, tree and table stay as the server has the runs, and nothing of them is left for the next person', async () => {
  const page = await openDashboard(
    tab('Run Tree', 'runSelectTree', { showRunSelection: true }),
    tab('Lap time', 'newPlot', plot),
    tab('Data Table', 'table_KPI', { fields: [{ ...channel, id: 'time', channel: 'tLapMax' }] }),
  );

  // What the server has read of the runs is on its way until all this has happened.
  let arrive = () => {};
  // Two promises hold the answer between them: `isOnItsWay` resolves once the server has given it,
  // and `hasArrived` keeps it from the page until `arrive` is called. Other requests pass straight
  // through.
  const isOnItsWay = new Promise<void>((resolve) => {
    const hasArrived = new Promise<void>((end) => {
      arrive = end;
    });
    void page.route('**/graphql', async (route) => {
      if (!route.request().postData()?.includes('query GetRunSheetsForOverviewsWithAllKpi')) return route.continue();
      const response = await route.fetch();
      resolve();
      await hasArrived;
      await route.fulfill({ response });
    });
  });

  const eventID = await chooseEvent(page);
  const sessions = page.getByRole('tree', { name: 'Runs' }).locator('[aria-level="1"]');
  for (const session of await sessions.getByTestId('selection-mark').all()) await session.click();
  // From here on the answer is fixed, so the writes below can't be part of it.
  await isOnItsWay;

  // Each run gets its own kind of change: a lap corrected, a lap added, the run deleted, the run
  // copied.
  const [changed, longer, deleted, copied] = runsOf(eventID);
  write((context) => {
    update(context, 'Lap', lapsOf(changed)[4]._id, { tLapMax: 91.234 });
    // The `_id` is left out, so the copy becomes a lap of its own.
    const { _id, ...lap } = lapsOf(longer)[5];
    create(context, 'Lap', { ...lap, NLapRun: 21, tLapMax: 92.345 });
    remove(context, 'RunSheet', deleted._id);
  });
  write((context) => {
    const { _id, setupID, ...run } = copied;
    // Number 9 goes into the name of the trace and keeps it apart from that of the copied run.
    const next = create(context, 'RunSheet', { ...run, NRun: 9, NRunTiming: 9 });
    const { _id: lapID, ...lap } = lapsOf(copied)[5];
    create(context, 'Lap', { ...lap, runSheetID: next._id, NLapRun: 1, tLapMax: 93.456 });
  });
  // The answer that arrives now is older than the changes. The page must not fall back to the
  // times in it.
  arrive();
  await expectAsStored(page, eventID, 91.234);

  // Nobody tells of what happens while the connection is lost.
  const start = await world.stopServer();
  write((context) => {
    update(context, 'Lap', lapsOf(longer)[7]._id, { tLapMax: 94.567 });
    remove(context, 'RunSheet', changed._id);
  });
  await start();
  await expectAsStored(page, eventID, 94.567);

  // Somebody who comes back to the page, or starts the program again, finds the same.
  await page.evaluate(() => {
    // A new hash leaves the document in place, whereas `about:blank` below replaces it. The two
    // ways back are therefore different cases.
    location.hash = '/home';
  });
  await page.getByText('Current Active Sessions').waitFor();
  write((context) => update(context, 'Lap', lapsOf(longer)[8]._id, { tLapMax: 95.678 }));
  await page.goBack();
  await expectAsStored(page, eventID, 95.678);
  // Makes sure that the runs are kept before the page is left. The lap written next makes the kept
  // copy outdated.
  await expect.poll(() => keptRuns(page)).toBe(runsOf(eventID).length);
  await page.goto('about:blank');
  write((context) => update(context, 'Lap', lapsOf(longer)[9]._id, { tLapMax: 96.789 }));
  await page.goBack();
  await expectAsStored(page, eventID, 96.789);

  // The open page is about to write this when its person leaves.
  write((context) => update(context, 'Lap', lapsOf(longer)[9]._id, { tLapMax: 97.891 }));
  // Once the cell shows the value, the page has taken up the change, and logging out meets it with
  // something to keep.
  await page.getByRole('gridcell', { name: '97.891' }).waitFor();
  await page.evaluate(() => {
    location.hash = '/auth/logout';
  });
  await page.getByRole('dialog').getByRole('button', { name: 'Logout' }).click();
  await page.getByLabel('Password').waitFor();
  await expect.poll(() => keptRuns(page)).toBe(0);

  // The same page and the same browser storage, but another person.
  await world.signIn(page, 'marta', '/analysis/kpi-overview/');
  await page.getByText('Please select Events first.').waitFor();
  expect(await plotted(page)).toEqual({});
  // Asked again after the next person has signed in, in case something was written after the
  // database had been emptied.
  expect(await keptRuns(page)).toBe(0);
});

test('simulations of a run are plotted, coloured by hand and deleted', async () => {
  const page = await openDashboard(
    tab('Run Tree', 'runSelectTree', { showRunSelection: true, showSimulationSelection: true }),
    tab('Speed', 'newPlot', simPlot),
  );
  await chooseEvent(page);
  // The colour of each trace in the order of the plot, so a comparison notices a swap, too.
  const colors = () =>
    page.evaluate(() => {
      const plot = document.querySelector('.js-plotly-plot') as unknown as { data?: { marker: { color: string } }[] };
      return (plot?.data ?? []).map(({ marker }) => marker.color);
    });
  await page
    .getByRole('treeitem', { name: /^Run \d/ })
    .last()
    .getByTestId('selection-mark')
    .click();
  await page.getByRole('button', { name: 'Plot all sims for this run' }).click();
  await expect.poll(colors).toHaveLength(2);
  // Each result has taken the next free one when it came.
  const automatic = await colors();

  await page.getByRole('button', { name: 'Show sim results' }).click();
  await page.getByRole('button', { name: 'Expand or collapse this sim type group' }).first().click();
  const results = page.getByRole('button', { name: /^Quasi-static lap/ });
  await page.getByRole('button', { name: 'Automatic color - click to set one' }).first().click();
  await page.getByRole('button', { name: 'red 1', exact: true }).click();
  // One colour set by hand is enough to make the lists differ. Going back to `Auto` has to restore
  // the very same list.
  await expect.poll(colors).not.toEqual(automatic);
  await page.getByRole('button', { name: 'Manual color set - click to change' }).click();
  await page.getByRole('button', { name: 'Auto', exact: true }).click();
  await expect.poll(colors).toEqual(automatic);

  // Counted before the deletion, to tell that exactly one result leaves the store.
  const count = store().all('SimResult').length;
  await page.getByRole('button', { name: 'Click to delete this sim result' }).first().click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  // One of two is left, first in the list, then in the plot and finally in the store.
  await expect.poll(() => results.count()).toBe(1);
  await expect.poll(colors).toHaveLength(1);
  expect(store().all('SimResult')).toHaveLength(count - 1);

  await page.getByRole('button', { name: 'Deselect this run' }).click();
  await page.getByText(/will also remove its \d plotted simulations from the plot/).waitFor();
  await page.getByRole('button', { name: 'Deselect', exact: true }).click();
  // The remaining simulation belongs to the run and leaves the plot with it.
  await expect.poll(colors).toEqual([]);

  // The address alone leads nobody to what the menu doesn't offer any more.
  const [{ _id }] = store().where('Person', 'username', 'tom');
  write((context) => update(context, 'Person', _id, { hideKPIs: true }));
  // The reload keeps the address of the dashboard, so the message has to come from the page itself
  // and not from the menu.
  await page.reload();
  await page.getByText('KPIs are hidden for you.').waitFor();
});
