/*
 * Measures the weather page with large documents: opening it, the arrival of a reading, the
 * longest wait for a key and a zoom carried over to the other plots. Loading the module fills the
 * store and runs `openPlots` once; that page stays open for `addReading` and `zoom`, while later
 * runs close theirs. `added` serves both, as the time of the next reading and the place of the
 * next zoom. `zoomLinked` leaves Auto Follow unchecked on the shared page and stands last in
 * `figures`.
 */
import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import { readingAt } from '../server/operations/weather-reading.ts';
import type { Stored } from '../server/store.ts';
import type { Figure } from './figure.ts';

const DOCUMENTS = 5;
const READINGS = 6_000;

const world = await openWorld();
const { store } = world.server;
const { _id: eventID, name } = store.get('Event', store.all('Weather')[0].eventIDs[0]) as Stored;
const minute = 60_000;
/**
 * 6,000 minutes are 100 hours; the last reading, at index 5,999, lies one minute before now.
 */
const begin = Date.now() - READINGS * minute;
const data = Array.from({ length: READINGS }, (_, index) => readingAt(new Date(begin + index * minute)));
const ids = Array.from({ length: DOCUMENTS }, (_, index) => `${index}`.padStart(24, 'a'));
store.transaction(() => {
  // The service of the demo would add readings of its own.
  for (const config of store.all('WeatherServiceConfig'))
    store.put('WeatherServiceConfig', { ...config, isActive: false });
  for (const _id of ids)
    store.put('Weather', {
      _id,
      eventIDs: [eventID],
      type: 'MEASUREMENT',
      source: _id,
      time: new Date().toISOString(),
      data,
    });
});

const choices = {
  'weatherPage-selectedEvents': [{ value: eventID, label: name }],
  'weatherPage-selectedWeatherIDs': ids,
};

/** All plots show lines. */
const isDrawn = (page: Page) =>
  page.waitForFunction(() => {
    const plots = [...document.querySelectorAll('.js-plotly-plot')];
    // `every` is true for an empty list, so the number of plots is asked for as well.
    return plots.length === 3 && plots.every((plot) => plot.querySelectorAll('.scatterlayer .js-line').length >= 5);
  });

/** Milliseconds from the click in the menu until all plots are drawn, their code and readings included. */
async function openPlots() {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await page.evaluate((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value));
  }, Object.entries(choices));
  await world.signIn(page, 'tom', '/home');
  await page.getByRole('link', { name: 'Weather' }).waitFor();
  // Gives the start page time to finish, so that its work doesn't count as opening the plots.
  await page.waitForTimeout(1500);
  const start = performance.now();
  await page.getByRole('link', { name: 'Weather' }).click();
  await isDrawn(page);
  const duration = performance.now() - start;
  if (openPage) await page.context().close();
  else openPage = page;
  return duration;
}
/**
 * Has to stand before the first call: `openPlots` reads it, and a `let` can't be read until its
 * declaration has run.
 */
let openPage: Page | undefined;
await openPlots();
/**
 * The compiler doesn't see the assignment inside `openPlots` and takes the variable for undefined,
 * hence the cast.
 */
const page = openPage as unknown as Page;
await page.waitForTimeout(2000);

let added = 0;
/** Adds a reading, and gives the milliseconds until the plots show it, or the longest time in which no key was heard. */
async function addReading(what: 'shown' | 'blocked') {
  // Read anew for each call, so that a reading is appended to those added before.
  const one = store.get('Weather', ids[2]) as Stored;
  // With `added` at 1 this is 6,001 minutes after `begin`, behind all readings stored at load.
  const time = new Date(begin + (READINGS + ++added) * minute);
  // Not awaited yet: the page has to be watching before the reading is stored.
  const clock = page.evaluate(
    (text) =>
      new Promise<{ shownAt: number; blocked: number }>((resolve) => {
        let blocked = 0;
        let last = performance.now();
        let shownAt = 0;
        const { port1, port2 } = new MessageChannel();
        // The page posts messages to itself without a pause. A long gap between two of them means
        // that its thread was busy and could not have heard a key either.
        port1.onmessage = () => {
          const now = performance.now();
          blocked = Math.max(blocked, now - last);
          last = now;
          const plots = [...document.querySelectorAll('.js-plotly-plot')] as unknown as { data: { x: Date[] }[] }[];
          const isShown = plots.every(({ data }) =>
            data.some(({ x }) => new Date(x[x.length - 1]).getTime() >= new Date(`${text}Z`).getTime()),
          );
          // `timeOrigin` turns the page's clock into time since the epoch, which can be compared
          // with `Date.now()` of this process.
          if (isShown && !shownAt) shownAt = performance.timeOrigin + now;
          // Watches for another 300 ms, so that work following the first display counts as blocked
          // time, too.
          if (shownAt && performance.timeOrigin + now > shownAt + 300) resolve({ shownAt, blocked });
          else port2.postMessage(null);
        };
        port2.postMessage(null);
      }),
    time.toISOString().slice(0, -1),
  );
  await page.waitForTimeout(100);
  const start = Date.now();
  store.transaction(() => store.put('Weather', { ...one, data: [...one.data, readingAt(time)] }));
  const { blocked, shownAt } = await clock;
  return what === 'shown' ? shownAt - start : blocked;
}

/** Draws a frame in the first plot, and gives the milliseconds from letting go until the others show its range, too. */
async function zoom() {
  const area = await page.locator('.js-plotly-plot .nsewdrag').first().boundingBox();
  if (!area) throw new Error('There is no plot');
  const y = area.y + area.height / 2;
  // Starts at 0.2, 0.3 or 0.4 of the width in turn, so consecutive zooms differ. The drag covers
  // another 0.4 and ends at 0.8 at most, inside the plot.
  const left = area.x + area.width * (0.2 + 0.1 * (++added % 3));
  const follows = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const plots = [...document.querySelectorAll('.js-plotly-plot')] as unknown as {
          layout: { xaxis: { range: unknown[] } };
        }[];
        const rangeOf = (index: number) => JSON.stringify(plots[index].layout.xaxis.range);
        const before = rangeOf(0);
        const released = () => {
          const start = performance.now();
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => {
            // The plots may agree before the zoom already, so the first must have left its old
            // range, too.
            const isLinked = rangeOf(0) !== before && rangeOf(1) === rangeOf(0) && rangeOf(2) === rangeOf(0);
            if (isLinked) resolve(performance.now() - start);
            else port2.postMessage(null);
          };
          port2.postMessage(null);
        };
        addEventListener('mouseup', released, { once: true, capture: true });
      }),
  );
  await page.mouse.move(left, y);
  await page.mouse.down();
  await page.mouse.move(left + area.width * 0.4, y, { steps: 5 });
  await page.mouse.up();
  const duration = await follows;
  // Two clicks show all again.
  await page.waitForTimeout(500);
  await page.mouse.dblclick(left, y);
  // The next run takes `before` from the first plot, so the full range has to be back by then.
  await page.waitForTimeout(700);
  return duration;
}
let isLinked = false;
async function zoomLinked() {
  if (!isLinked) await page.getByLabel('Auto Follow').uncheck();
  isLinked = true;
  return zoom();
}

export const figures: Figure[] = [
  {
    name: `Plots of ${DOCUMENTS} weather documents with ${READINGS} readings each`,
    unit: 'ms',
    limit: 1500,
    measure: openPlots,
    times: 5,
  },
  {
    name: 'A new reading in one of them, in all plots',
    unit: 'ms',
    limit: 300,
    measure: () => addReading('shown'),
    times: 15,
  },
  {
    name: 'The longest wait for a key meanwhile',
    unit: 'ms',
    limit: 100,
    measure: () => addReading('blocked'),
    times: 15,
  },
  { name: 'A zoom in one plot, in the others', unit: 'ms', limit: 100, measure: zoomLinked, times: 10 },
];
export const end = () => world.close();
