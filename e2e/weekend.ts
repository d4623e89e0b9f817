/*
 * Plays `runs` runs of a race weekend on three signed-in pages and returns what was typed, the
 * runs added, the errors, the count of page changes and a memory ratio. Each turn of the main loop
 * waits until its run is in the store, then has two pages comment on it while laps are stored and
 * the first page adds the next run. Three troubles follow chosen turns. The inner functions share
 * the lists, the counter and `manager`, which `crash` replaces.
 */
import type { Page } from 'playwright-core';
import type { Stored } from '../server/store.ts';
import { create } from '../server/write.ts';
import type { World } from './world.ts';

/** Runs of one car in one session. */
const SESSION_RUNS = 20;
/** What people look at between two entries. */
const ELSEWHERE = ['/home', '/protocol/runsheets', '/profile', '/protocol/setupsheets', '/protocol/run-compare'];
/**
 * Eight paths, the three of master data first. Only the page held in `manager` walks them; the
 * mechanic's page keeps to ELSEWHERE.
 */
const MASTER_DATA = ['/admin/persons', '/admin/tracks', '/admin/event-manager/race-series', ...ELSEWHERE];
/** What a lost connection makes the browser and the page say. */
const CUT = /ERR_(CONNECTION|INTERNET|NETWORK|EMPTY|SOCKET)|Failed to fetch|WebSocket connection|signal timed out/;

/**
 * The value stays the text that was typed, such as "22.0". Whoever compares it with a stored
 * number has to convert it.
 */
interface Entry {
  runSheetID: string;
  field: string;
  value: string;
}

/**
 * Counts from 1 with two digits: place 0 is "Day 01", place 9 is "Day 10".
 */
const sessionName = (place: number) => `Day ${String(place + 1).padStart(2, '0')}`;
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const fieldOf = (page: Page, name: string) => page.getByTestId(`runsheetfield-${name}`);

/**
 * A race weekend: an engineer adds the runs, two colleagues write into them and look at other pages in between, laps
 * arrive, the server is restarted, a connection is cut, and a window dies and is opened again. Tells what was typed,
 * what the pages complained of, and how their memory has grown since the first tenth.
 */
export async function driveWeekend(world: World, runs: number) {
  // Taken once, as is `context`: the restart below doesn't reread the files, so the store stays
  // the same one. With `rereads` both would hold a closed store.
  const { store } = world.server;
  const context = { ...world.server, claims: null, address: '' };
  const errors: string[] = [];
  const entries: Entry[] = [];
  const added: string[] = [];
  let opened = 0;

  const [example] = store.where('RunSheet', 'info', 'Quali preparation');
  // Without its `_id` the session serves as a pattern; otherwise each copy would carry the id of
  // the example.
  const { _id, ...session } = store.get('Session', example.sessionID) as Stored;
  const event = store.get('Event', session.eventID) as Stored;
  const season = store.get('Season', event.seasonID) as Stored;
  // Rounded up, so a last session may stay partly filled: 45 runs give three, "Day 01" to "Day
  // 03". `runs` must be at least 1, since the first session is read right below.
  const sessions = store.transaction(() =>
    Array.from({ length: Math.ceil(runs / SESSION_RUNS) }, (_, place) =>
      create(context, 'Session', { ...session, name: sessionName(place), shortName: sessionName(place) }),
    ),
  );
  const selection = {
    raceSeriesID: season.raceSeriesID,
    seasonID: season._id,
    eventID: event._id,
    sessionID: sessions[0]._id,
    contestantID: example.contestantID,
  };

  function watch(page: Page, person: string) {
    page.on('pageerror', (error) => errors.push(`${person}: ${error.stack}`));
    page.on('console', (message) => {
      // Only console errors pass through this filter. An exception that the page doesn't catch
      // counts even while the connection is cut.
      if (message.type() === 'error' && !CUT.test(message.text())) errors.push(`${person}: ${message.text()}`);
    });
  }

  // The selection is stored before signing in, because `signIn` loads the program anew and so
  // finds it there. Watching begins once the menu shows; earlier errors aren't gathered.
  async function arrive(person: 'tom' | 'marta' | 'admin') {
    const page = await world.open({ viewport: { width: 1600, height: 900 } });
    await page.evaluate((value) => {
      localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value));
    }, selection);
    await world.signIn(page, person);
    await page.getByRole('link', { name: 'Protocol' }).waitFor();
    watch(page, person);
    return page;
  }

  // Changes only the hash, so the document stays loaded: memory adds up over the whole weekend,
  // and it works offline too.
  async function go(page: Page, path: string) {
    opened++;
    await page.evaluate((hash) => {
      location.hash = hash;
    }, path);
  }

  // The connection is cut only when the field is there, since the run sheet has to load first. It
  // is cut for the whole browser context, and the caller must restore it. An entry is noted once
  // typed, whether or not it has arrived.
  async function write(page: Page, runSheetID: string, field: string, value: string, isCut = false) {
    await go(page, `/protocol/runsheets/${runSheetID}`);
    await fieldOf(page, field).waitFor();
    if (isCut) await page.context().setOffline(true);
    await fieldOf(page, field).fill(value);
    await page.keyboard.press('Tab');
    entries.push({ runSheetID, field, value });
  }

  const engineer = await arrive('tom');
  const mechanic = await arrive('marta');
  let manager = await arrive('admin');

  async function addRun(place: number) {
    const number = (place % SESSION_RUNS) + 1;
    await go(engineer, '/protocol/runsheets');
    // The first run of each session has to choose it: place 20 gives number 1 and "Day 02". The
    // division is whole here, as only multiples of 20 get in.
    if (number === 1) {
      await engineer.getByRole('combobox', { name: 'Session', exact: true }).click();
      await engineer.getByRole('option', { name: sessionName(place / SESSION_RUNS) }).click();
    }
    await engineer.getByTestId('add-run-button').first().click();
    // Exact, or "Run 1" would also find "Run 10".
    const heading = engineer.getByRole('heading', { name: `Run ${number}`, exact: true });
    const info = engineer.getByRole('article').filter({ has: heading }).getByLabel('Info', { exact: true });
    await info.fill(`Weekend run ${place}`);
    await engineer.keyboard.press('Tab');
    added.push(`Weekend run ${place}`);
    await go(engineer, ELSEWHERE[place % ELSEWHERE.length]);
  }

  /** The newest run, as soon as its name has arrived. */
  async function runAt(place: number): Promise<string> {
    // Asks the store and not a page, so a run counts only when the server has it. The loop ends
    // only then.
    for (;;) {
      const [run] = store.where('RunSheet', 'info', `Weekend run ${place}`);
      if (run) return run._id;
      await pause(20);
    }
  }

  /** Writes and leaves at once: what was typed must arrive all the same. */
  async function comment(page: Page, runSheetID: string, field: string, place: number) {
    await write(page, runSheetID, field, `${field} ${place}`);
    for (const step of [1, 2]) {
      const pages = page === manager ? MASTER_DATA : ELSEWHERE;
      // Two neighbouring pages each time, wrapping around: place 3 with five pages gives indexes 2
      // and 3.
      await go(page, pages[(place * 2 + step) % pages.length]);
      await pause(100);
    }
  }

  async function drive(runSheetID: string) {
    for (let lap = 1; lap <= 3; lap++) {
      const record = { runSheetID, NLapRun: lap, tLapMax: 90 + lap, lapType: 'PUSH' };
      // Goes straight to the store, as laps come from no page. Their `tLapMax` values are 91, 92
      // and 93.
      store.transaction(() => create(context, 'Lap', record));
      await pause(100);
    }
  }

  // All three start together. Awaiting the restart first would have the server back before
  // anything is typed.
  const restart = (runSheetID: string, place: number) =>
    Promise.all([
      world.restartServer(1500),
      write(mechanic, runSheetID, 'weather.TAir', `${10 + (place % 30)}.0`),
      write(manager, runSheetID, 'weather.TTrack', `${20 + (place % 30)}.0`),
    ]);

  async function cut(runSheetID: string, place: number) {
    await write(mechanic, runSheetID, 'weather.TTrack', `${30 + (place % 30)}.0`, true);
    // Leaves the run sheet while still offline, so the value has to outlast its field.
    await go(mechanic, '/home');
    await pause(1500);
    await mechanic.context().setOffline(false);
  }

  /** A window whose process dies while its edits wait for the connection. */
  async function crash(runSheetID: string, place: number) {
    // The context outlives its page. It keeps the storage, and with it the sign-in, for the window
    // opened below.
    const browser = manager.context();
    await write(manager, runSheetID, 'weather.rHumidity', `${10 + (place % 80)}.0`, true);
    const protocol = await browser.newCDPSession(manager);
    // Not awaited, since a dying process may never answer. The wait for the event starts in the
    // same tick, so it can't be missed.
    void protocol.send('Page.crash').catch(() => {});
    await manager.waitForEvent('crash');
    await manager.close();
    // Online again only after the old window is closed, so that what waited is left to the new
    // one.
    await browser.setOffline(false);
    manager = await browser.newPage();
    watch(manager, 'admin');
    await manager.goto(world.url);
  }

  // Sums the live bytes of all three pages. Each goes to the same page and is rid of garbage
  // first, or the two measurements couldn't be compared.
  async function heap() {
    let bytes = 0;
    for (const page of [engineer, mechanic, manager]) {
      await go(page, '/home');
      await page.getByText('Current Active Sessions').waitFor();
      await pause(500);
      const protocol = await page.context().newCDPSession(page);
      await protocol.send('HeapProfiler.collectGarbage');
      bytes += (await protocol.send('Runtime.getHeapUsage')).usedSize;
      await protocol.detach();
    }
    return bytes;
  }

  const at = (part: number) => Math.floor(runs * part);
  // Keys are whole places: 40 runs give 12, 20 and 28. With very few runs they coincide and the
  // later entry wins: for 2 runs, `crash` replaces `cut` at place 1.
  const troubles = new Map<number, (runSheetID: string, place: number) => Promise<unknown>>([
    [at(0.3), restart],
    [at(0.5), cut],
    [at(0.7), crash],
  ]);
  let firstMemory = 0;
  await addRun(0);
  for (let place = 0; place < runs; place++) {
    const run = await runAt(place);
    // These can run side by side because each has a page of its own, or none. The last turn adds
    // no run.
    await Promise.all([
      place + 1 < runs && addRun(place + 1),
      comment(mechanic, run, 'problemComments', place),
      comment(manager, run, 'driverComments', place),
      drive(run),
    ]);
    // After the others have finished, as it drives the same pages.
    await troubles.get(place)?.(run, place);
    if (place === at(0.1)) firstMemory = await heap();
  }
  // A growth of 1.2 means a fifth more than after the early turn. `opened` is read before the last
  // measurement, whose three page changes it therefore leaves out.
  return { entries, added, errors, opened, growth: (await heap()) / firstMemory };
}
