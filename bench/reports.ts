/*
 * Measures how long the server takes to make a report as a preview and as a PDF, how long saves
 * wait meanwhile, and how soon a large table opens in the browser. Loading the module does the
 * preparation: it opens a world, fills its store, signs a page in and picks the event there. The
 * measurements share that world, and the requests carry the token that the page got at its
 * sign-in.
 */
import { openWorld } from '../e2e/world.ts';
import { newId } from '../server/write.ts';
import { type Figure, time } from './figure.ts';

const RUNS = 60;
const PLOTS = 6;

const world = await openWorld();
const { store } = world.server;
const [event] = store.where('Event', 'name', 'Autodromo Sereno');
const runs = store
  .where('Session', 'eventID', event._id)
  .flatMap(({ _id }) => store.where('RunSheet', 'sessionID', _id))
  .map((run) => ({ run, laps: store.where('Lap', 'runSheetID', run._id) }));
const [template] = store.where('ReportTemplate', 'name', 'For the sponsors');
const [{ model }] = store.where('FlexLayoutConfig', 'intendedFor', 'REPORT');

type Node = { component?: string; children?: Node[] };
const plotsIn = (node: Node): Node[] =>
  node.component === 'newPlot' ? [node] : (node.children ?? []).flatMap((child) => plotsIn(child));
const known = plotsIn(model.layout);
/**
 * Goes round the plots that the layout has until there are enough: four of them give the places 0,
 * 1, 2, 3, 0, 1.
 */
const plots = Array.from({ length: PLOTS }, (_, index) => known[index % known.length]);

const table = {
  columnWeights: Array(6).fill(1),
  rows: Array.from({ length: 20 }, (_, row) => Array.from({ length: 6 }, (_, column) => `**Lap ${row}** in ${column}`)),
  hasHeaderRow: false,
};

store.transaction(() => {
  // Starts from the runs that are there, so an event with 60 or more gets no copies. `runs` itself
  // doesn't grow: with 8 originals, count 8 copies the first again and count 9 the second.
  for (let count = runs.length; count < RUNS; count++) {
    const { run, laps } = runs[count % runs.length];
    const copy = { ...run, _id: newId(), NRun: count, NRunTiming: count };
    store.put('RunSheet', copy);
    // The laps need the new run's ID, or they would count as further laps of the original.
    for (const lap of laps) store.put('Lap', { ...lap, _id: newId(), runSheetID: copy._id });
  }
  const [notes] = store.where('ReportNote', 'eventID', event._id);
  const note = { _id: newId(), title: 'Large table', mode: 'table', text: JSON.stringify(table) };
  store.put('ReportNote', { ...notes, pageAppendix: { notes: [note] } });
});

const page = await world.open();
await world.signIn(page, 'marta', '/protocol/report');
const token = await page.evaluate(() => JSON.parse(localStorage.getItem('security.jwt') ?? ''));
const post = async (path: string, body: object) => {
  const answer = await fetch(world.address + path, {
    method: 'POST',
    headers: { authorization: token, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  // `fetch` doesn't reject on an error status: without this, a refused request would be timed as a
  // quick answer.
  if (!answer.ok) throw new Error(await answer.text());
  return answer.arrayBuffer();
};

const on = { active: true };
const reportConfig = {
  reportTitle: template.reportTitle,
  logo: template.logo,
  pageConfigs: {
    overview: { ...on, showFuelConsumption: true },
    sessions: { ...on, showTimingOverview: true },
    appendix: on,
    weather: { ...on, splitDataByDays: false },
    kpi: {
      active: false,
      showSessionLines: true,
      layout: { _id: null, model: { ...model, layout: { type: 'row', children: plots } } },
    },
  },
};
const report = (mode = '') => post(`/reports/premade/${event._id}/${mode}`, { reportConfig });

let saved = 0;
const saveRunSheet = () =>
  post('/graphql', {
    query: 'mutation ($id: MongoID!, $info: String) { updateRunSheet(_id: $id, record: { info: $info }) { recordId } }',
    variables: { id: runs[0].run._id, info: `${++saved}` },
  });

/** The longest that somebody waits for the save of a run sheet while a PDF is made. */
async function slowestSave() {
  // Cleared in `finally`, so that a report that fails ends the loop below too. The report isn't
  // awaited here, because the saves have to run beside it.
  let isMaking = true;
  const making = report('download-print').finally(() => {
    isMaking = false;
  });
  let slowest = 0;
  while (isMaking) {
    slowest = Math.max(slowest, await time(saveRunSheet)());
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
  await making;
  return slowest;
}

await page.getByLabel('Event', { exact: true }).click();
await page.getByRole('option', { name: event.name, exact: true }).click();
/** From the click on its tab until all cells of the table are there. */
async function openTable() {
  // Leaves the appendix first. Were its cells still there from the last time, the wait would end
  // at once.
  await page.getByRole('tab', { name: 'Run Plan' }).click();
  await page.waitForTimeout(300);
  return page.evaluate(async () => {
    const tab = [...document.querySelectorAll<HTMLElement>('[role=tab]')].find(({ textContent }) =>
      textContent?.includes('Appendix'),
    );
    // Taken in the page, so that the way from the test to the browser isn't counted.
    const start = performance.now();
    tab?.click();
    // 20 rows of 6 cells, as in `table`.
    while (document.querySelectorAll('[role=textbox][aria-label^="Row "]').length < 120)
      await new Promise((resolve) => requestAnimationFrame(resolve));
    return performance.now() - start;
  });
}

export const figures: Figure[] = [
  { name: `Preview of a report with ${RUNS} runs and ${PLOTS} plots`, unit: 'ms', limit: 2000, measure: time(report) },
  { name: 'Its PDF', unit: 'ms', limit: 5000, measure: time(() => report('download-print')) },
  { name: 'The slowest save of a run sheet meanwhile', unit: 'ms', limit: 100, measure: slowestSave, times: 5 },
  { name: 'A table of 20 x 6 cells in a note opened', unit: 'ms', limit: 300, measure: openTable, times: 10 },
];
export const end = () => world.close();
