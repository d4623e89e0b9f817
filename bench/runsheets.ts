import { openWorld } from '../e2e/world.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { heap } from './page/heap.ts';
import { addLongDay, openRunSheets, signInFor, typeLetter } from './page/long-day.ts';

const RUNS = 20;
const LAPS = 30;
const INFO = '[data-testid="runsheetfield-info"]';

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const selection = addLongDay(world, RUNS, LAPS);

async function firstOpening() {
  const page = await signInFor(world, selection);
  const duration = await openRunSheets(page, LAPS);
  await page.context().close();
  return duration / 1000;
}

const page = await signInFor(world, selection);
await openRunSheets(page, LAPS);

/** Scrolls to the end and gives the duration of the frame that only one in twenty exceeds. */
const scroll = () =>
  page.evaluate(async () => {
    const list = document.querySelector('article')?.closest('.overflow-y-auto') as HTMLElement;
    list.scrollTop = 0;
    const frames: number[] = [];
    let last = await new Promise(requestAnimationFrame);
    while (list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
      list.scrollTop += 60;
      const now = await new Promise(requestAnimationFrame);
      frames.push((now as number) - (last as number));
      last = now;
    }
    list.scrollTop = 0;
    return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)];
  });
// Every run has been near the screen from here on, and is drawn.
await scroll();

const clock = () => performance.timeOrigin + performance.now();
const [firstRun] = store.where('RunSheet', 'sessionID', selection.sessionID);
const [, lap] = store.where('Lap', 'runSheetID', firstRun._id);
let pushes = 0;

/** From the server's write of a lap until a page shows it. */
async function pushLap() {
  const comment = `Push ${++pushes}`;
  const shown = page.evaluate(async (text) => {
    const isThere = () => document.querySelector('article')?.textContent?.includes(text);
    while (!isThere()) await new Promise((resolve) => setTimeout(resolve));
    return performance.timeOrigin + performance.now();
  }, comment);
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = clock();
  store.transaction(() => update(context, 'Lap', lap._id, { lapComment: comment }));
  return (await shown) - start;
}

async function openAndLeave(times: number) {
  for (let time = 0; time < times; time++) {
    await openRunSheets(page, LAPS);
    await page.getByRole('link', { name: 'Home' }).click();
    await page.getByText('Current Active Sessions').waitFor();
  }
  return heap(page);
}

// The first times fill caches and compile the code.
const before = await openAndLeave(10);
const after = await openAndLeave(50);
await openRunSheets(page, LAPS);
// The page has most to draw while laps can be typed in.
await page.getByLabel('Manual', { exact: true }).check();
await scroll();

const COMMENT = '[aria-label="Comment, lap 5"]';
/** A window in which the laps have to be scrolled sideways, with the cursor in a comment: only where it is do letters cost. */
async function openNarrow() {
  const narrow = await signInFor(world, selection);
  await narrow.setViewportSize({ width: 1280, height: 800 });
  await openRunSheets(narrow, LAPS);
  await narrow.locator(COMMENT).first().click();
  await narrow.locator(`input${COMMENT}`).waitFor();
  // A person takes longer from the click to the first letter.
  await narrow.waitForTimeout(200);
  return narrow;
}
let narrow: ReturnType<typeof openNarrow> | undefined;
const typeComment = async () => {
  narrow ??= openNarrow();
  return typeLetter(await narrow, `input${COMMENT}`);
};

export const figures: Figure[] = [
  { name: `${RUNS} run sheets of ${LAPS} laps opened`, unit: 's', limit: 1.5, measure: firstOpening, times: 5 },
  { name: 'A letter typed into one of them', unit: 'ms', limit: 16, measure: () => typeLetter(page, INFO) },
  { name: 'A lap pushed by the server', unit: 'ms', limit: 50, measure: pushLap },
  { name: 'A frame while scrolling through them', unit: 'ms', limit: 34, measure: scroll, times: 3 },
  {
    name: 'Memory after opening and leaving them 50 times',
    unit: 'MB',
    limit: 1.2 * before,
    measure: () => after,
    times: 1,
  },
  { name: "A letter typed into a lap's comment at 1280 px", unit: 'ms', limit: 16, measure: typeComment },
];
export const end = () => world.close();
