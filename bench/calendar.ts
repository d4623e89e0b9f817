/*
 * Measures a calendar over a store of 20,000 sessions, first opened from the menu and then moved
 * on by a week. Both figures share one signed-in page. Opening reloads it each time, while the
 * weeks move on from wherever the calendar stands, so the second figure needs the first to have
 * left the calendar open.
 */
import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';

const SESSIONS = 20_000;

const world = await openWorld();
const { store } = world.server;
const [session] = store.all('Session');
const hour = 3_600_000;
store.transaction(() => {
  // Some forty years of them, around today
  for (let index = 0; index < SESSIONS; index++) {
    // Starts lie 18 hours apart, with index 10,000 at the present moment. A week of 168 hours so
    // holds nine or ten sessions, wherever the calendar is turned.
    const start = Date.now() + (index - SESSIONS / 2) * 18 * hour;
    const [tSessionStart, tSessionEnd] = [start, start + hour].map((time) => new Date(time).toISOString());
    store.put('Session', { ...session, _id: `c${`${index}`.padStart(23, '0')}`, tSessionStart, tSessionEnd });
  }
});

const page = await world.open();
await world.signIn(page, 'tom', '/home');
const entry = /^\d\d:\d\d - /;

/** Milliseconds from the click in the menu until the sessions of this week are there, read from the server */
async function openCalendar() {
  await page.goto(`${world.url}#/home`);
  // Going to an address that differs only after its # doesn't load the page again; the reload
  // does, and drops what the page held in memory.
  await page.reload();
  await page.getByRole('link', { name: 'Calendar' }).waitFor();
  await page.waitForTimeout(1500);
  const start = performance.now();
  await page.getByRole('link', { name: 'Calendar' }).click();
  await page.getByText(entry).first().waitFor();
  return performance.now() - start;
}

/** From the click on "next" until the sessions of that week are painted */
const nextWeek = () =>
  page.evaluate(async () => {
    const textOf = () => document.querySelector('.session-calendar [role=heading]')?.textContent;
    const entries = () => [...document.querySelectorAll('.session-calendar [data-tooltip-id]')];
    // Entries are compared as elements, not by their text, since two weeks may show the same
    // times.
    const [before, old] = [textOf(), new Set(entries())];
    const start = performance.now();
    document.querySelector<HTMLElement>('[aria-label="Next Week"]')?.click();
    // The click has taken effect once the heading changes or an unknown entry appears. The heading
    // may change before the sessions arrive, hence the second wait for a new entry.
    while (textOf() === before && entries().every((entry) => old.has(entry)))
      await new Promise((resolve) => setTimeout(resolve));
    while (!entries().some((entry) => !old.has(entry))) await new Promise((resolve) => setTimeout(resolve));
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  });

export const figures: Figure[] = [
  { name: `A calendar of ${SESSIONS} sessions`, unit: 'ms', limit: 1000, measure: openCalendar, times: 5 },
  { name: 'Its next week', unit: 'ms', limit: 100, measure: nextWeek, times: 15 },
];
export const end = () => world.close();
