import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';
import { addLongDay, openRunSheets, signInFor, typeLetter } from './page/long-day.ts';

const RUNS = 60;
const LAPS = 500;

const world = await openWorld();
const manyRuns = addLongDay(world, RUNS, 30);
const manyLaps = addLongDay(world, 1, LAPS);

/** Milliseconds of the longest task while the page is scrolled to its end and until five seconds after. */
async function scrollThrough() {
  // Runs are drawn when they first come near the screen, so each time needs a page that hasn't seen them.
  const page = await signInFor(world, manyRuns);
  await openRunSheets(page, 30);
  const longest = await page.evaluate(async (runs) => {
    let longest = 0;
    const observer = new PerformanceObserver((tasks) => {
      for (const { duration } of tasks.getEntries()) longest = Math.max(longest, duration);
    });
    observer.observe({ type: 'longtask' });
    const list = document.querySelector('article')?.closest('.overflow-y-auto') as HTMLElement;
    for (let run = 0; run < runs; run++) {
      list.scrollTop += list.scrollHeight / runs;
      await new Promise(requestAnimationFrame);
    }
    await new Promise((resolve) => setTimeout(resolve, 5000));
    return longest;
  }, RUNS);
  await page.context().close();
  return longest;
}

const page = await signInFor(world, manyLaps);
await openRunSheets(page, 5);
await page.getByLabel('Manual', { exact: true }).check();
await page.getByLabel('Comment, lap 3', { exact: true }).click();
await page.keyboard.type('Traffic');

export const figures: Figure[] = [
  {
    name: `A letter typed into a lap comment at ${LAPS} laps`,
    unit: 'ms',
    limit: 16,
    measure: () => typeLetter(page, 'input:focus'),
  },
  {
    name: `The longest block within 5 s of scrolling through ${RUNS} runs`,
    unit: 'ms',
    limit: 200,
    measure: scrollThrough,
    times: 3,
  },
];

export const end = () => world.close();
