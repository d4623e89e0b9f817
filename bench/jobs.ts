/*
 * Measures the list of operational jobs with 10,000 of them in the store: its first opening, and a
 * job changed on the server while it is shown. The runs and jobs are copies of a demo run and one
 * of its jobs. `open` brings a new page up to the list; the first figure closes that page again,
 * whereas the one opened at load time stays and receives all pushes. Requests of that page are
 * watched, because a push must not make it read the list again.
 */
import { openWorld } from '../e2e/world.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';

const RUNS = 500;
/** Of each run. */
const JOBS = 20;

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const [example] = store.where('RunSheet', 'info', 'Quali preparation');
/**
 * Prefers a job with comments, so that the copies carry them too. The empty id of the fallback
 * doesn't matter, as each copy gets its own.
 */
const template = store.where('Job', 'runSheetID', example._id).find(({ comments }) => comments) ?? { _id: '' };
/**
 * Climbs from the run's session to its event, season and series, which the filter of the page
 * needs.
 */
const raceSeriesID = store.get(
  'Season',
  store.get('Event', store.get('Session', example.sessionID)?.eventID)?.seasonID,
)?.raceSeriesID;

/**
 * Eight digits per number, filled up with f in front: `idOf(2, 5)` is ffffffff0000000200000005.
 * Run and job ids can't meet, since `idOf(2)` has sixteen f.
 */
const idOf = (...numbers: number[]) =>
  numbers
    .map((number) => `${number}`.padStart(8, '0'))
    .join('')
    .padStart(24, 'f');
// Before all others, so that the first page shows them.
const first = idOf(0, 0);
store.transaction(() => {
  for (let run = 0; run < RUNS; run++) {
    const runSheetID = idOf(run);
    // The links to neighbours are cleared, or all copies would point to those of the example.
    store.put('RunSheet', {
      ...example,
      _id: runSheetID,
      NRunTiming: run + 1,
      prevRunSheetID: null,
      nextRunSheetID: null,
    });
    for (let job = 0; job < JOBS; job++) {
      const description = `Job ${run + 1}.${job + 1}`;
      store.put('Job', { ...template, _id: idOf(run, job), runSheetID, description, index: job + 1 });
    }
  }
});

async function open() {
  const page = await world.open();
  const filter = { dropdownFilters: { raceSeriesIDs: [raceSeriesID] } };
  // The filter is stored before signing in, so that the list finds it when it first opens.
  await page.evaluate((text) => localStorage.setItem('all-jobs.combinedFilter', text), JSON.stringify(filter));
  await world.signIn(page, 'marta', '/jobs/my-jobs');
  await page.getByRole('tab', { name: 'Operational Jobs' }).waitFor();
  // The code of the page is here, its jobs are not.
  await page.waitForTimeout(1000);
  const start = performance.now();
  await page.getByRole('tab', { name: 'Operational Jobs' }).click();
  await page.locator('.ag-row[row-id]').first().waitFor();
  return { page, duration: performance.now() - start };
}

async function firstOpening() {
  const { page, duration } = await open();
  await page.context().close();
  return duration / 1000;
}

const { page } = await open();
let reads = 0;
// Attached after the first opening, whose own reading of the list therefore isn't counted.
page.on('request', (request) => {
  if (request.postData()?.includes('GetAllJobsForAllJobsPage')) reads++;
});
const clock = () => performance.timeOrigin + performance.now();
/**
 * Pushes go to a row that is on screen, since the grid draws only rows near the visible part and a
 * change elsewhere might never show.
 */
const shownID = await page.locator('.ag-row[row-id]').first().getAttribute('row-id');
let pushes = 0;

/** From the server's write of a job until its row shows it. */
async function pushJob() {
  const description = `Push ${++pushes}`;
  // Looks through the text of the whole grid, which works because every push has a new number in
  // its description.
  const shown = page.evaluate(async (text) => {
    const isThere = () => document.querySelector('.ag-root')?.textContent?.includes(text);
    while (!isThere()) await new Promise((resolve) => setTimeout(resolve));
    return performance.timeOrigin + performance.now();
  }, description);
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = clock();
  store.transaction(() => update(context, 'Job', shownID ?? first, { description }));
  const duration = (await shown) - start;
  // Fails the measurement outright: a list read again could show the new text too, and the time
  // would then say nothing about the push.
  if (reads) throw new Error('A pushed job made the page read its list again');
  return duration;
}

export const figures: Figure[] = [
  { name: `${RUNS * JOBS} jobs of a season opened`, unit: 's', limit: 1.5, measure: firstOpening, times: 5 },
  { name: 'A job pushed into them', unit: 'ms', limit: 100, measure: pushJob },
];
export const end = () => world.close();
