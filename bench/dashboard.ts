/*
 * Measures the protocol dashboard while laps keep arriving: typing a letter, a new best lap
 * reaching the strip and the run sheet, and choosing another run. All figures share one page, and
 * `shown` holds the place of the run it displays, which both the choosing and the pushing rely on.
 * A timer writes to the store in the background from loading until `end`.
 */
import { openWorld } from '../e2e/world.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { openProtocolDashboard, showRun, waitForBestLap } from './page/dashboard-day.ts';
import { addLongDay, typeLetter } from './page/long-day.ts';

const RUNS = 25;
const LAPS = 30;
const INFO = '[data-testid="runsheetfield-info"]';

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const day = addLongDay(world, RUNS, LAPS);
const runs = store.where('RunSheet', 'sessionID', day.sessionID);
const page = await openProtocolDashboard(world, runs[0]._id, LAPS);

const lapsOf = (place: number) => store.where('Lap', 'runSheetID', runs[place]._id);
const write = (id: string, fields: object) => store.transaction(() => update(context, 'Lap', id, fields));

// Two cars pass the line every second while everything else is measured.
let passed = 0;
const timing = setInterval(() => {
  // The writes go round the first three runs, 1, 2, 0 and again 1, each to the sixth lap. Pushed
  // best laps go to the ninth, so the two don't touch the same lap.
  passed++;
  write(lapsOf(passed % 3)[5]._id, { lapComment: `Lap ${passed}` });
}, 500);

let shown = 0;
const showNext = () => {
  // Begins with run 1, as run 0 is open already, and returns to 0 after 24.
  shown = (shown + 1) % RUNS;
  return showRun(page, runs[shown]._id, LAPS);
};

let pushes = 0;
/** From the server's write of a best lap until the strip and the run sheet show it. */
async function pushLap() {
  // Falls with each push, 79.999 and then 79.998, so that every one beats those pushed before it.
  const tLapMax = 80 - ++pushes / 1000;
  const waiting = waitForBestLap(page, runs[shown]._id, tLapMax);
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = performance.timeOrigin + performance.now();
  write(lapsOf(shown)[8]._id, { tLapMax });
  return (await waiting) - start;
}

export const figures: Figure[] = [
  { name: 'A letter typed on the protocol dashboard', unit: 'ms', limit: 16, measure: () => typeLetter(page, INFO) },
  { name: 'A lap pushed to its strip and run sheet', unit: 'ms', limit: 100, measure: pushLap, times: 15 },
  { name: 'Another run chosen in the strip', unit: 'ms', limit: 200, measure: showNext, times: RUNS },
];
export const end = () => {
  // The timer stops first, since it would otherwise go on writing to a world that is being closed.
  clearInterval(timing);
  return world.close();
};
