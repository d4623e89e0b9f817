/*
 * Measures a KPI dashboard over one session of 200 runs with 30 laps: opening it, opening it
 * again, a lap written while it is shown, a splitter being dragged, and memory. A single signed-in
 * page is opened while the file loads, and the later figures share it. The first figure uses a
 * fresh page per opening and leaves its times in `opened`, where the second picks them up.
 * Functions that leave the dashboard open it again before they return, so the next measurement
 * finds it on screen.
 */
import { openWorld } from '../e2e/world.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { addAnalysisDay, dragSplitter, openDashboard, signInForAnalysis, waitForValue } from './page/analysis-day.ts';
import { heap } from './page/heap.ts';

const RUNS = 200;
const LAPS = 30;

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const day = addAnalysisDay(world, RUNS, LAPS);

/** Seconds of one opening, of which two figures are made */
const opened: { first: number; all: number }[] = [];
/**
 * Both times of an opening are kept. The first figure reads the last entry; the second removes one
 * per call and gets 0 from an empty list, so it has to be measured after the first.
 */
async function openFirst() {
  const page = await signInForAnalysis(world, day);
  opened.push(await openDashboard(page, RUNS));
  await page.context().close();
}

const page = await signInForAnalysis(world, day);
const leave = async () => {
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByText('Current Active Sessions').waitFor();
};
await openDashboard(page, RUNS);

async function openAgain() {
  await leave();
  return (await openDashboard(page, RUNS)).all / 1000;
}

const [{ _id: runSheetID }] = store.where('RunSheet', 'sessionID', day.sessionID);
const [, lap] = store.where('Lap', 'runSheetID', runSheetID);
let pushes = 0;

/** From the server's write of a lap until all plots and the table show it, and the longest task meanwhile. */
async function pushLap() {
  // A new value per push, 100.001 and then 100.002, so that what an earlier push left on screen
  // can't end the wait.
  const value = 100 + ++pushes / 1000;
  // The wait begins before the write, and the pause after it gives the page time to start
  // watching; otherwise the value could arrive unseen.
  const waiting = waitForValue(page, value);
  await new Promise((resolve) => setTimeout(resolve, 100));
  const start = performance.timeOrigin + performance.now();
  const lapKPI = { vCar: { Lap: { Max: value } }, pTyreFL: { Lap: { Mean: value } }, TBrakeDiscFMax: value };
  store.transaction(() => update(context, 'Lap', lap._id, { tLapMax: value, lapKPI }));
  const { longest, shown } = await waiting;
  return { duration: shown - start, longest };
}

/**
 * The heap is read with the dashboard closed, so it shows what the visits leave behind and not
 * what an open dashboard needs.
 */
async function memoryAfter(visits: number) {
  for (let visit = 0; visit < visits; visit++) await openAgain();
  await leave();
  const used = await heap(page);
  await openDashboard(page, RUNS);
  return used;
}

/** After ten visits, which fill caches and compile the code, and after fifty more */
const measureMemory = async () => [await memoryAfter(10), await memoryAfter(50)];
/**
 * Holds the promise, not the result, so a second call of the figure gets the same two readings and
 * the sixty visits happen once.
 */
let memory: ReturnType<typeof measureMemory> | undefined;
let before = 0;

const name = `the KPI dashboard with ${RUNS} runs of ${LAPS} laps`;
export const figures: Figure[] = [
  {
    name: `The first runs of ${name}`,
    unit: 's',
    limit: 1,
    measure: async () => {
      await openFirst();
      return (opened.at(-1)?.first ?? 0) / 1000;
    },
    times: 3,
  },
  { name: 'All of them', unit: 's', limit: 5, measure: () => (opened.pop()?.all ?? 0) / 1000, times: 3 },
  { name: 'All of them, opened again', unit: 's', limit: 1.5, measure: openAgain, times: 5 },
  { name: 'A lap pushed to it', unit: 'ms', limit: 200, measure: async () => (await pushLap()).duration, times: 15 },
  {
    name: 'The longest block by that lap',
    unit: 'ms',
    limit: 100,
    measure: async () => (await pushLap()).longest,
    times: 15,
  },
  {
    name: 'A frame while a splitter is drawn',
    unit: 'ms',
    limit: 34,
    measure: async () => (await dragSplitter(page)).frame,
    times: 3,
  },
  {
    name: 'The plots at their new size after that',
    unit: 'ms',
    limit: 500,
    measure: async () => (await dragSplitter(page)).sized,
    times: 3,
  },
  {
    name: 'Memory after 50 visits to it',
    unit: 'MB',
    // A function because `before` is 0 until the measurement has run. A first reading of 50 MB
    // allows 60 MB.
    limit: () => 1.2 * before,
    measure: async () => {
      memory ??= measureMemory();
      const [first, last] = await memory;
      before = first;
      return last;
    },
    times: 1,
  },
];
export const end = () => world.close();
