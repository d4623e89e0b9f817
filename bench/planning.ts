/*
 * Measures the run planner and the timing import in the browser, up to the moment when a change
 * can be seen. One planned day is shared by the plan figures: opening it takes a new page each
 * time, while typing, choosing and pushed laps use one that stays open. Pushed laps are written
 * straight to the store and reach the page through the server. The import has a page of its own.
 */
import { openWorld } from '../e2e/world.ts';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { typeLetter } from './page/long-day.ts';
import { addPlannedDay, openBesidePlan, showPlan } from './page/planning-day.ts';
import { dragLaps, loadTimingFile, openTimingImport } from './page/timing-file.ts';

const RUNS = 20;
const LAPS = 30;

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
/**
 * The plan has 21 runs: 20 that were driven and one to come, which `choose` works on.
 */
const { day, plan } = addPlannedDay(world, RUNS, LAPS);

async function openPlan() {
  const page = await openBesidePlan(world, day, plan as never);
  const duration = await showPlan(page);
  await page.context().close();
  return duration;
}

const page = await openBesidePlan(world, day, plan as never);
await showPlan(page);

/** From another choice in the last run, which is still to come, until the fuel at its end follows. */
const choose = () =>
  page.evaluate(async () => {
    const runs = () => document.querySelectorAll('tbody:has([data-testid="runplanfield-description"])');
    let list = runs()[0].parentElement as Element;
    // Climbs from the table to the element that really scrolls: its content is higher than itself
    // and its overflow isn't visible.
    while (list.scrollHeight <= list.clientHeight || getComputedStyle(list).overflowY === 'visible')
      list = list.parentElement as Element;
    // Only what is in sight is drawn.
    for (let still = 0; still < 10; still++) {
      // Drawing more rows can make the list longer, so the count starts again whenever its end has
      // moved away. The loop stops after several frames in a row at the end.
      if (list.scrollTop + list.clientHeight < list.scrollHeight - 1) still = 0;
      list.scrollTop = list.scrollHeight;
      await new Promise(requestAnimationFrame);
    }
    const select = [...runs()].at(-1)?.querySelector('select[aria-label="Fuel is"]') as HTMLSelectElement;
    const fuel = () => select.closest('td')?.textContent;
    const before = fuel();
    const start = performance.now();
    // Switches between two values, so that every call is a change.
    select.value = select.value === 'Add' ? 'Start' : 'Add';
    select.dispatchEvent(new Event('change', { bubbles: true }));
    while (fuel() === before) await new Promise((resolve) => setTimeout(resolve));
    return performance.now() - start;
  });

const [run] = store.where('RunSheet', 'sessionID', day.sessionID);
/**
 * The last lap as it was at the start. `pushLap` reckons from this time, not from the one it wrote
 * last.
 */
const last = store.where('Lap', 'runSheetID', run._id).find(({ NLapRun }) => NLapRun === LAPS) as Stored;
// The run goes on.
store.transaction(() => update(context, 'RunSheet', run._id, { endTimeLTS: null }));
let pushes = 0;
/** From the moment in which the server hears of a lap's end until the live times of its run move. */
async function pushLap() {
  // Not awaited yet: the page must read the old times before the lap is written. The 50 ms below
  // give it time for that.
  const waiting = page.evaluate(async () => {
    const live = () =>
      document.querySelector('tbody:has([data-testid="runplanfield-description"]) td:nth-child(2)')?.textContent;
    const before = live();
    while (live() === before) await new Promise((resolve) => setTimeout(resolve));
    // Page and bench have different zero points for `performance.now()`. With `timeOrigin` added,
    // both give the time since the epoch and can be subtracted.
    return performance.timeOrigin + performance.now();
  });
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = performance.timeOrigin + performance.now();
  // The first push ends the lap 10 seconds later than it did, the second 20, so the time differs
  // on each call.
  const tDay = new Date(Date.parse(last.tDay) + 10_000 * ++pushes).toISOString();
  store.transaction(() => update(context, 'Lap', last._id, { tDay }));
  return (await waiting) - start;
}

const imported = await openTimingImport(world);
const FIELD = 'tbody [data-testid="runplanfield-mFuelRefuel"]';

export const figures: Figure[] = [
  { name: `A plan of ${RUNS} runs with ${LAPS} laps opened`, unit: 'ms', limit: 1000, measure: openPlan, times: 5 },
  { name: 'A letter typed into it', unit: 'ms', limit: 16, measure: () => typeLetter(page, FIELD) },
  { name: 'A choice in it, until the fuel follows', unit: 'ms', limit: 200, measure: choose, times: 10 },
  { name: 'A pushed lap, until its live times follow', unit: 'ms', limit: 100, measure: pushLap, times: 15 },
  {
    name: '40,000 laps of a timing file shown',
    unit: 'ms',
    limit: 1000,
    measure: () => loadTimingFile(imported),
    times: 5,
  },
  {
    name: 'A frame while one of 800 laps is dragged',
    unit: 'ms',
    limit: 34,
    // Works on the same page as the figure above and drags the laps shown there.
    measure: () => dragLaps(imported),
    times: 3,
  },
];
export const end = () => world.close();
