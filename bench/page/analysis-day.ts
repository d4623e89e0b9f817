/*
 * Prepares a day of runs for the analysis dashboard and times that dashboard in the browser.
 * `addAnalysisDay` writes the records, `signInForAnalysis` puts the layout and the choices into
 * the browser's storage, and `openDashboard` makes the click that shows them. `waitForValue` and
 * `dragSplitter` need the dashboard to be open already. The layout is built once, when the module
 * loads, and is the same for every window.
 */
import type { Page } from 'playwright-core';
import type { World } from '../../e2e/world.ts';
import { update } from '../../server/write.ts';
import { addLongDay, type Day } from './long-day.ts';

const plot = (name: string, gain = 1) => ({
  timeBase: 'Lap',
  xChannel: { name: 'tDay', gain: 1, offset: 0, decimals: 0 },
  xAxisType: 'TIME',
  yChannel: [{ id: name, name, gain, offset: 0, decimals: 3, lineStyle: 'solid', markerSymbol: 'circle' }],
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
});
/**
 * They give both the plots and the columns of the table. `openDashboard` repeats their number, 4,
 * in its conditions, so a change here needs one there.
 */
const channels = ['tLapMax', 'lapKPI.vCar.Lap.Max', 'lapKPI.TBrakeDiscFMax', 'lapKPI.pTyreFL.Lap.Mean'];
const fields = channels.map((channel) => ({ id: channel, channel, gain: 1, offset: 0, decimals: 3 }));

/**
 * Shared by `tabs` and `row`, so no two nodes of the layout have the same id. Arguments are
 * evaluated before the call around them: the plots take #0 to #7, and the outermost row comes last
 * with #16.
 */
let ids = 0;
const tabs = (weight: number, name: string, component: string, config: object) => ({
  type: 'tabset',
  id: `#${ids++}`,
  weight,
  selected: 0,
  children: [{ type: 'tab', id: `#${ids++}`, name, component, config }],
});
const row = (weight: number, ...children: object[]) => ({ type: 'row', id: `#${ids++}`, weight, children });
const plots = channels.map((name, index) => tabs(50, `Plot ${index + 1}`, 'newPlot', plot(name)));

/** Four plots, the data table and the run tree, all in sight. */
const layout = {
  _id: '',
  name: 'Bench',
  intendedFor: 'KPI',
  targetUserIDs: [],
  targetRoles: null,
  model: {
    global: {},
    borders: [],
    layout: row(
      100,
      tabs(20, 'Run Tree', 'runSelectTree', { showRunSelection: true }),
      row(
        80,
        row(65, row(50, ...plots.slice(0, 2)), row(50, ...plots.slice(2))),
        tabs(35, 'Data Table', 'table_KPI', { fields }),
      ),
    ),
  },
};

const MINUTE = 60_000;

/** A day whose runs follow one another, as plots over time show them. */
export function addAnalysisDay(world: World, runs: number, laps: number): Day {
  const day = addLongDay(world, runs, laps);
  const { store } = world.server;
  const context = { ...world.server, claims: null, address: '' };
  // Moves a time by ten minutes for each place: the first run stays where it is, the fourth starts
  // 30 minutes later. Without this the copied runs would all start at the same time and lie on top
  // of each other.
  const later = (time: string, place: number) => new Date(Date.parse(time) + place * 10 * MINUTE).toISOString();
  store.transaction(() => {
    for (const [place, run] of store.where('RunSheet', 'sessionID', day.sessionID).entries()) {
      update(context, 'RunSheet', run._id, { startTime: later(run.startTime, place) });
      // Laps move by as much as their run, which keeps their distance from its start.
      for (const { _id, tDay } of store.where('Lap', 'runSheetID', run._id))
        update(context, 'Lap', _id, { tDay: later(tDay, place) });
    }
  });
  return day;
}

/** A window of somebody who has ticked all runs of a day and is elsewhere in the program. */
export async function signInForAnalysis(world: World, { eventID, sessionID }: Day): Promise<Page> {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  const option = (value: string) => ({ label: value, value });
  const runs = world.server.store.where('RunSheet', 'sessionID', sessionID).map(({ _id }) => option(_id));
  const [{ _id: person }] = world.server.store.where('Person', 'username', 'tom');
  await world.signIn(page, 'tom');
  await page.getByRole('link', { name: 'Analysis' }).first().waitFor();
  await page.evaluate(
    async ([layout, choices, owner]) => {
      localStorage.setItem('KPI-layoutConfig', JSON.stringify(layout));
      // No version is given and no upgrade is handled, so the program must have created the object
      // store before. That is why this comes after the sign-in and the wait for the link.
      const opening = indexedDB.open('Velmora');
      await new Promise((resolve) => opening.addEventListener('success', resolve));
      const writing = opening.result.transaction('kpiDashboard', 'readwrite');
      for (const [key, value] of Object.entries(choices))
        writing.objectStore('kpiDashboard').put(value, `${key} ${owner}`);
      // The values are stored for certain only when the transaction is complete, not when `put`
      // returns.
      await new Promise((resolve) => writing.addEventListener('complete', resolve));
      opening.result.close();
    },
    [layout, { selectedEvents: [option(eventID)], selectedRuns: runs }, `${world.address}/graphql ${person}`] as const,
  );
  return page;
}

/** What the plot library keeps at the element that it has drawn into. */
type Drawn = HTMLElement & { data?: { y?: unknown[]; text?: string[]; name?: string }[] };

/** Milliseconds from the click in the menu until all plots show some runs, and until they and the table show all. */
export const openDashboard = (page: Page, runs: number) =>
  page.evaluate(async (runs) => {
    const plots = () => [...document.querySelectorAll<Drawn>('figure')];
    // Counts different texts over all traces, and the name of a trace that has none. Traces with
    // the texts a, b and b, c make three runs; a figure that nothing is drawn into yet makes zero.
    const runsIn = ({ data = [] }: Drawn) => new Set(data.flatMap(({ name, text }) => text ?? [name])).size;
    const until = async (isThere: () => boolean) => {
      while (!isThere()) await new Promise((resolve) => setTimeout(resolve));
      // The next frame comes when this one is painted.
      await new Promise(requestAnimationFrame);
      // `start` is declared further down, which works because `until` is first called after it is
      // set.
      return performance.now() - start;
    };
    // Looked up before the clock starts, so that the search isn't measured.
    const link = [...document.querySelectorAll('a')].find(({ hash }) => hash.startsWith('#/analysis/kpi-overview'));
    const start = performance.now();
    if (link) link.click();
    else location.hash = '#/analysis/kpi-overview/';
    // The length is checked too, since `every` is true for an empty list and would end the wait
    // before there is a plot.
    const first = await until(() => plots().length === 4 && plots().every((plot) => runsIn(plot) > 0));
    // Without a grid this is NaN, and without the attribute 0. Neither is greater than the number
    // asked for, so the wait goes on.
    const columns = () => Number(document.querySelector('[role=grid]')?.getAttribute('aria-colcount'));
    const all = await until(() => plots().every((plot) => runsIn(plot) >= runs) && columns() > 4 * runs);
    return { first, all };
  }, runs);

/** Waits until all plots and the table show a value, and gives the time of that moment and the longest task until then. */
export const waitForValue = (page: Page, value: number) =>
  page.evaluate(async (value) => {
    let longest = 0;
    const observer = new PerformanceObserver((tasks) => {
      for (const { duration } of tasks.getEntries()) longest = Math.max(longest, duration);
    });
    observer.observe({ type: 'longtask' });
    // Compares the exact number, while the table is searched for its text with three decimals:
    // 71.5 has to be in the plots as 71.5 and in the table as 71.500.
    const isIn = ({ data = [] }: Drawn) => data.some(({ y }) => y?.includes(value));
    const isThere = () =>
      [...document.querySelectorAll<Drawn>('figure')].every(isIn) &&
      document.querySelector('[role=grid]')?.textContent?.includes(value.toFixed(3));
    while (!isThere()) await new Promise((resolve) => setTimeout(resolve));
    await new Promise(requestAnimationFrame);
    // Milliseconds since the epoch instead of since the page was loaded, so that it can be
    // compared with a time taken outside the page.
    const shown = performance.timeOrigin + performance.now();
    // Long tasks are reported only after they have ended, so the observer gets time to hear of the
    // last one. `shown` is already taken, but tasks within this pause count for `longest` as well.
    await new Promise((resolve) => setTimeout(resolve, 300));
    observer.disconnect();
    return { shown, longest };
  }, value);

/** Pulls a splitter to and fro: the frame that one in twenty exceeds, and how long after it the plots have their size. */
export async function dragSplitter(page: Page) {
  const splitter = page.locator('.flexlayout__splitter.flexlayout__splitter_horz').first();
  const box = await splitter.boundingBox();
  if (!box) throw new Error('There is no splitter.');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await page.mouse.move(x, y);
  await page.mouse.down();
  // Deliberately not awaited here: the page records its frames for two seconds while the mouse
  // moves below, and the result is collected at the end.
  const frames = page.evaluate(async () => {
    const durations: number[] = [];
    let last = await new Promise<number>(requestAnimationFrame);
    const end = last + 2000;
    while (last < end) {
      const now = await new Promise<number>(requestAnimationFrame);
      durations.push(now - last);
      last = now;
    }
    // Of 100 sorted durations this is the one at index 95, with four longer ones after it.
    return durations.sort((a, b) => a - b)[Math.floor(durations.length * 0.95)];
  });
  for (let step = 0; step < 100; step++) {
    // Swings up to 150 pixels to either side, about twice in 100 steps.
    await page.mouse.move(x + 150 * Math.sin(step / 8), y);
    await new Promise((resolve) => setTimeout(resolve, 16));
  }
  await page.mouse.up();
  const sized = await page.evaluate(async () => {
    const start = performance.now();
    // A plot without a drawing counts as 0 wide, so it keeps the wait going until it is drawn.
    const isSized = (plot: Element) =>
      Math.abs((plot.querySelector('.main-svg')?.clientWidth ?? 0) - plot.clientWidth) < 2;
    while (![...document.querySelectorAll('figure')].every(isSized)) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  return { frame: await frames, sized };
}
