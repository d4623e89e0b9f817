/*
 * Measures what a car of 300 parts costs in the browser and on the server as runs add up. The
 * browser figures share one world, with a fresh page for each opening of the car and a lasting one
 * for the search. The server figures call the operations directly on seasons of 1, 200 and 2000
 * runs, each in a store of its own. All of this is prepared when the module loads, so that the
 * figures time only the step they name.
 */
import { openWorld } from '../e2e/world.ts';
import { addDemoData } from '../server/demo/demo.ts';
import { lifetimeMileage } from '../server/operations/tracking.ts';
import { openServer } from '../server/server.ts';
import { answersOf } from '../server/testing/answers.ts';
import { type Figure, time } from './figure.ts';
import { addLongSeason } from './page/long-season.ts';

const RUNS = 200;
const RUNS_OF_SEASON = 2000;

const world = await openWorld();
const { assemblyID } = addLongSeason(world.server, RUNS);

/** Milliseconds until the car stands with all its parts and what they have run, the code of the page included. */
async function openCar() {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'marta', '/home');
  await page.getByRole('link', { name: 'Protocol' }).waitFor();
  const duration = await page.evaluate(async (id) => {
    const start = performance.now();
    // Looks once per frame until `find` gives something, so a result is noticed at most about a
    // frame late.
    const until = async <Found>(find: () => Found | undefined) => {
      for (;;) {
        const found = find();
        if (found) return found;
        await new Promise(requestAnimationFrame);
      }
    };
    // Changing the hash moves within the loaded program, without a reload. The clock has started
    // before it, so code fetched for this view counts too.
    location.hash = `#/assemblies/${id}`;
    const button = await until(() =>
      [...document.querySelectorAll('button')].find(({ textContent }) => textContent === 'Expand all'),
    );
    button.click();
    // The part is on screen, and its mileage beside it.
    await until(() =>
      [...document.querySelectorAll('.ag-row')].some((row) => /Part 0\d+.* km/.test(row.textContent ?? '')),
    );
    return performance.now() - start;
  }, assemblyID);
  await page.context().close();
  return duration;
}

/**
 * This page stays open for `searchLetter`, with the tree expanded before the first letter.
 */
const page = await world.open({ viewport: { width: 1600, height: 1000 } });
await world.signIn(page, 'marta', `/assemblies/${assemblyID}`);
await page.getByRole('button', { name: 'Expand all' }).click();
await page.getByText('Part 0003').waitFor();

/**
 * Counts across calls, so that each measurement types the next text in the cycle.
 */
let letters = 0;

/** From a letter typed into the search until the tree shows what it finds. */
const searchLetter = () =>
  page.evaluate(
    async (text) => {
      const field = document.querySelector<HTMLInputElement>('[data-testid="assembly-parts-name-filter"]');
      const rows = () => document.querySelector('[role=treegrid],[role=grid]')?.getAttribute('aria-rowcount');
      await new Promise(requestAnimationFrame);
      const before = rows();
      const start = performance.now();
      // React tracks the value set through its own element. The setter of the prototype goes past
      // that, so the input event is taken as a real change.
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
      field?.dispatchEvent(new Event('input', { bubbles: true }));
      // The wait ends when the number of rows changes, so neighbouring texts must find different
      // numbers: of the names in the car, 100 begin with "Part 00", ten with "Part 001" and one
      // with "Part 0012". Timeouts look more often than frames would.
      while (rows() === before) await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - start;
    },
    ['Part 00', 'Part 001', 'Part 0012', 'Part 001'][letters++ % 4],
  );

/** A season after so many runs, without a disk that would hide the difference. */
function openSeason(runs: number) {
  // Every season has its own database in memory, so writes to one don't slow down another.
  const server = openServer('src/api', ':memory:');
  addDemoData(server);
  const { context, runSheetID, setupID } = addLongSeason(server, runs);
  const answers = answersOf(context) as Record<string, (variables: object) => Promise<object>>;
  const ask = async (name: string, variables: object) => {
    // An operation can give its error back as a value. Thrown here, it stops the bench instead of
    // counting as a quick answer.
    const answer = await answers[name](variables);
    if (answer instanceof Error) throw answer;
  };
  const drive = () => ask('ForceAddLap', { runSheetID, lap: { NLapRun: 1 } });
  const start = () => ask('InsertRun', { insertAfterRunSheetID: runSheetID, sourceSetupID: setupID });
  /** What all parts have run, which everybody waits for after a write. */
  const mileagesAfter = (write: () => Promise<void>) => async () => {
    // The write is finished before the clock starts, so only the reading afterwards is in the
    // figure.
    await write();
    return time(() => server.store.all('Part').map((part) => lifetimeMileage(server.store, part)))();
  };
  return {
    drive: time(drive),
    start: time(start),
    mileagesAfterLap: mileagesAfter(drive),
    mileagesAfterStart: mileagesAfter(start),
  };
}
/**
 * `early` is what `late` is compared with: both do the same work and differ in the number of runs
 * before it.
 */
const [early, late, season] = [1, RUNS, RUNS_OF_SEASON].map(openSeason);
// A few more records to look through, but not one for each run.
const noMoreThan = (before: number) => before * 2 + 2;

/**
 * A limit is a number, or a function of the figure beside it: with 3 ms after the first run,
 * `noMoreThan` allows 8. The lap and run figures write to their season each time, so it grows a
 * little while they are measured.
 */
export const figures: Figure[] = [
  { name: `A car of 300 parts opened after ${RUNS} runs`, unit: 'ms', limit: 1000, measure: openCar, times: 5 },
  { name: 'A letter in its search, until the tree shows it', unit: 'ms', limit: 50, measure: searchLetter },
  {
    name: `A lap after ${RUNS} runs (beside: after the first)`,
    unit: 'ms',
    limit: noMoreThan,
    measure: late.drive,
    bare: early.drive,
  },
  {
    name: `A new run after ${RUNS} runs (beside: after the first)`,
    unit: 'ms',
    limit: noMoreThan,
    measure: late.start,
    bare: early.start,
    times: 10,
  },
  {
    name: `What 5,000 parts have run after a lap of ${RUNS_OF_SEASON} runs`,
    unit: 'ms',
    limit: 200,
    measure: season.mileagesAfterLap,
    times: 10,
  },
  {
    name: 'The same after a new run',
    unit: 'ms',
    limit: 200,
    measure: season.mileagesAfterStart,
    times: 10,
  },
];
export const end = () => world.close();
