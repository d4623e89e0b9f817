import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import type { Stored } from '../server/store.ts';
import { create, update } from '../server/write.ts';
import type { Figure } from './figure.ts';

const RUNS = 20;
const LAPS = 30;

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const selection = addLongDay();

/** A session of a car with many runs, each a copy of one that the demo data has. */
function addLongDay() {
  const [{ _id, setupID, ...run }] = store.where('RunSheet', 'info', 'Quali preparation');
  const laps = store.where('Lap', 'runSheetID', _id);
  const { _id: sessionID, ...session } = store.get('Session', run.sessionID) as Stored;
  const event = store.get('Event', session.eventID) as Stored;
  const season = store.get('Season', event.seasonID) as Stored;
  return store.transaction(() => {
    const day = create(context, 'Session', { ...session, name: 'Long day', shortName: 'Long' });
    for (let place = 0; place < RUNS; place++) {
      const numbers = { NRun: place + 1, NRunTiming: place + 1 };
      const copy = create(context, 'RunSheet', { ...run, ...numbers, sessionID: day._id });
      for (let lap = 0; lap < LAPS; lap++) {
        const { _id, ...record } = laps[lap % laps.length];
        create(context, 'Lap', { ...record, runSheetID: copy._id, NLapRun: lap + 1 });
      }
    }
    const { contestantID } = run;
    const { raceSeriesID } = season;
    return { raceSeriesID, seasonID: season._id, eventID: event._id, sessionID: day._id, contestantID };
  });
}

async function signedIn() {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await page.evaluate((value) => {
    localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value));
  }, selection);
  await world.signIn(page, 'tom');
  await page.getByRole('link', { name: 'Protocol' }).waitFor();
  return page;
}

/** Milliseconds from the click in the menu until the first run can be read and filled in. */
const openRunSheets = (page: Page) =>
  page.evaluate(async (laps) => {
    const link = [...document.querySelectorAll('a')].find((one) => one.hash === '#/protocol/runsheets');
    const start = performance.now();
    link?.click();
    const isThere = () =>
      document.querySelector('[data-testid="runsheetfield-info"]') &&
      document.querySelectorAll('article:first-of-type tr').length > laps;
    while (!isThere()) await new Promise(requestAnimationFrame);
    // The next frame comes when this one is painted.
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  }, LAPS);

async function firstOpening() {
  const page = await signedIn();
  const duration = await openRunSheets(page);
  await page.context().close();
  return duration / 1000;
}

const page = await signedIn();
await openRunSheets(page);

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

let letters = 0;

/** From a typed letter until the browser has painted it, without the wait for the screen's next turn. */
const typeLetter = () =>
  page.evaluate(
    // The same text again would be no change, and nothing would be painted.
    (letter) =>
      new Promise<number>((resolve) => {
        requestAnimationFrame(() => {
          const field = document.querySelector<HTMLInputElement>('[data-testid="runsheetfield-info"]');
          const start = performance.now();
          const value = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value');
          value?.set?.call(field, `${field?.value.slice(-20)}${letter}`);
          field?.dispatchEvent(new Event('input', { bubbles: true }));
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(performance.now() - start);
          port2.postMessage(null);
        });
      }),
    'abcdefgh'[letters++ % 8],
  );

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

/** Megabytes that the page's scripts hold. */
async function heap(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}

async function openAndLeave(times: number) {
  for (let time = 0; time < times; time++) {
    await openRunSheets(page);
    await page.getByRole('link', { name: 'Home' }).click();
    await page.getByText('Current Active Sessions').waitFor();
  }
  return heap(page);
}

// The first times fill caches and compile the code.
const before = await openAndLeave(10);
const after = await openAndLeave(50);
await openRunSheets(page);
// The page has most to draw while laps can be typed in.
await page.getByLabel('Manual', { exact: true }).check();
await scroll();

export const figures: Figure[] = [
  { name: `${RUNS} run sheets of ${LAPS} laps opened`, unit: 's', limit: 1.5, measure: firstOpening, times: 5 },
  { name: 'A letter typed into one of them', unit: 'ms', limit: 16, measure: typeLetter },
  { name: 'A lap pushed by the server', unit: 'ms', limit: 50, measure: pushLap },
  { name: 'A frame while scrolling through them', unit: 'ms', limit: 34, measure: scroll, times: 3 },
  {
    name: 'Memory after opening and leaving them 50 times',
    unit: 'MB',
    limit: 1.2 * before,
    measure: () => after,
    times: 1,
  },
];
export const end = () => world.close();
