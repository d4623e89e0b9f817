import type { Page } from 'playwright-core';
import type { World } from '../../e2e/world.ts';
import type { DemoPerson } from '../../server/demo/persons.ts';
import { copySetup } from '../../server/operations/car-setups.ts';
import type { Stored } from '../../server/store.ts';
import { create, update } from '../../server/write.ts';

/** What the selects above the run sheets choose. */
export type Day = ReturnType<typeof addLongDay>;

/** A session of a car with many runs, each a copy of one that the demo data has, with a setup of its own. */
export function addLongDay({ server }: World, runs: number, laps: number) {
  const { store } = server;
  const context = { ...server, claims: null, address: '' };
  const [{ _id, setupID, ...run }] = store.where('RunSheet', 'info', 'Quali preparation');
  const known = store.where('Lap', 'runSheetID', _id);
  const jobs = store.where('Job', 'runSheetID', _id);
  const { _id: sessionID, ...session } = store.get('Session', run.sessionID) as Stored;
  const event = store.get('Event', session.eventID) as Stored;
  const season = store.get('Season', event.seasonID) as Stored;
  return store.transaction(() => {
    const day = create(context, 'Session', { ...session, name: 'Long day', shortName: 'Long' });
    let prevRunSheetID: string | undefined;
    for (let place = 0; place < runs; place++) {
      const numbers = { NRun: place + 1, NRunTiming: place + 1 };
      const copy = create(context, 'RunSheet', { ...run, ...numbers, prevRunSheetID, sessionID: day._id });
      const setup = copySetup(context, setupID, { runSheetID: copy._id });
      update(context, 'CarSetup', setup._id, { setupInfo: `Run ${place + 1}` });
      prevRunSheetID = copy._id;
      for (const { _id, ...job } of jobs) create(context, 'Job', { ...job, runSheetID: copy._id });
      for (let lap = 0; lap < laps; lap++) {
        const { _id, ...record } = known[lap % known.length];
        create(context, 'Lap', { ...record, runSheetID: copy._id, NLapRun: lap + 1 });
      }
    }
    // Whoever works with the setups has their sheets open.
    for (const { _id, blocks } of store.all('RunSheetStyle'))
      update(context, 'RunSheetStyle', _id, {
        blocks: blocks.map((block: object) => ({ ...block, defaultOpenState: true })),
      });
    const { contestantID } = run;
    const { raceSeriesID } = season;
    return { raceSeriesID, seasonID: season._id, eventID: event._id, sessionID: day._id, contestantID };
  });
}

/** A window of somebody who has chosen this day and is elsewhere in the program. */
export async function signInFor(world: World, day: Day, as: DemoPerson = 'tom'): Promise<Page> {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await page.evaluate((value) => {
    localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value));
  }, day);
  await world.signIn(page, as);
  await page.getByRole('link', { name: 'Protocol' }).waitFor();
  return page;
}

/** Milliseconds from the click in the menu until the first run can be read and filled in. */
export const openRunSheets = (page: Page, laps: number) =>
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
  }, laps);

let letters = 0;

/** From a letter typed into a field until the browser has painted it, without the wait for the screen's next turn. */
export const typeLetter = (page: Page, selector: string) =>
  page.evaluate(
    // The same text again would be no change, and nothing would be painted.
    ([selector, letter]) =>
      new Promise<number>((resolve) => {
        requestAnimationFrame(() => {
          const field = document.querySelector<HTMLInputElement>(selector);
          const start = performance.now();
          const value = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value');
          value?.set?.call(field, `${field?.value.slice(-20)}${letter}`);
          field?.dispatchEvent(new Event('input', { bubbles: true }));
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(performance.now() - start);
          port2.postMessage(null);
        });
      }),
    [selector, 'abcdefgh'[letters++ % 8]],
  );
