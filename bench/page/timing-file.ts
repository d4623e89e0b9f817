/*
 * Drives the timing import in a browser and measures it from within the page. A page is opened
 * once and signed in with a chosen contestant; then files can be loaded into it again and again,
 * and laps dragged in what was loaded. The CSV is made in memory, and a counter gives each file
 * another day.
 */
import type { Page } from 'playwright-core';
import type { World } from '../../e2e/world.ts';

/**
 * 50 cars with 800 laps each make 40,000 lines, and 40 runs of 20 laps for each car.
 */
const CARS = 50;
const LAPS = 800;
const LAPS_OF_RUN = 20;

/** A race of fifty cars; the first is that of the chosen contestant. */
function makeFile(start: number) {
  const lines = ['header'];
  for (let lap = 0; lap < LAPS; lap++)
    for (let car = 0; car < CARS; car++) {
      // The cars follow each other by 100 ms, at most 4.9 seconds within a lap of 90, so the lines
      // stay in order of time.
      const tDay = new Date(start + lap * 90_000 + car * 100).toISOString();
      // The first lap of a run has 1 and its last has 2: laps 0 and 20 give 1, lap 19 gives 2.
      const pit = lap % LAPS_OF_RUN === 0 ? 1 : lap % LAPS_OF_RUN === LAPS_OF_RUN - 1 ? 2 : 0;
      // Numbers start at 7, which is the contestant that `openTimingImport` selects.
      lines.push(`${tDay},carLap,${car + 7},ABC,${lap + 1},${90 + (car % 9)}.125,${pit},30.125|30|30,70|80|60`);
    }
  return Buffer.from(lines.join('\n'));
}

export async function openTimingImport(world: World) {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  const [{ _id: contestantID, seasonID }] = world.server.store.where('Contestant', 'startNumber', '7');
  const [{ _id: eventID }] = world.server.store.where('Event', 'seasonID', seasonID);
  // The selection is stored before signing in, so it is there when the import page opens.
  await page.evaluate((value) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value)), {
    seasonID,
    eventID,
    contestantID,
  });
  await world.signIn(page, 'admin', '/timing-import/');
  await page.getByText('Connect an imported car').waitFor();
  return page;
}

let files = 0;

/** Milliseconds from "Load File" until the connected car shows its laps. */
export async function loadTimingFile(page: Page) {
  // Another day each time, so that what is shown changes.
  const start = Date.UTC(2026, 5, 1 + files++, 10);
  const buffer = makeFile(start);
  await page.locator('input[type=file]').setInputFiles({ name: 'race.csv', mimeType: 'text/csv', buffer });
  return page.evaluate(async () => {
    const button = [...document.querySelectorAll('button')].find((one) => one.textContent === 'Load File');
    const shown = () => document.querySelector('[aria-label="Run 1"] [role=listitem]');
    const before = shown();
    const start = performance.now();
    button?.click();
    // A new element for the first lap ends the wait at once. If the page keeps the old element,
    // there is nothing to tell them apart, and 50 ms have to pass instead.
    while (button?.disabled || !shown() || (before && before === shown() && performance.now() - start < 50))
      await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
}

/** Moves a lap through the runs, and gives the duration of the frame that only one in twenty exceeds. */
export async function dragLaps(page: Page) {
  const lap = page.locator('[aria-label="Run 1"] [role=listitem]').nth(2);
  await lap.scrollIntoViewIfNeeded();
  const { x, y } = (await lap.boundingBox()) ?? { x: 0, y: 0 };
  // Not awaited yet: the page records its frames while the mouse is moved from here.
  const frames = page.evaluate(async () => {
    const durations: number[] = [];
    let last = await new Promise<number>(requestAnimationFrame);
    // The 0 marks the end of the drag. The loop looks again after its frame, since the button may
    // have been released meanwhile, and a duration pushed after the mark would hide it.
    addEventListener('pointerup', () => durations.push(0), { once: true });
    while (durations.at(-1) !== 0) {
      const now = await new Promise<number>(requestAnimationFrame);
      if (durations.at(-1) !== 0) durations.push(now - last);
      last = now;
    }
    // Of 121 entries the one at index 114 is taken; the mark sorts to the front.
    return durations.sort((a, b) => a - b)[Math.floor(durations.length * 0.95)];
  });
  await page.mouse.move(x + 60, y + 12);
  await page.mouse.down();
  for (let step = 1; step <= 120; step++) {
    await page.mouse.move(x + 60 + 3 * step, y + 12 + 3 * step);
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
  await page.mouse.up();
  return frames;
}
