/*
 * Measures how long a table of all BoP fields takes to appear for ten sessions of twenty cars. The
 * store is filled once with copies of a demo session and one bulletin for each. Every measurement
 * then opens its own page, places a layout with two tabs in the browser's storage, signs in, ticks
 * the sessions and times the switch to the second tab from within the page.
 */
import { openWorld } from '../e2e/world.ts';
import { BopFieldLabelConfig } from '../src/domain/bop-fields.ts';
import type { Figure } from './figure.ts';

const SESSIONS = 10;
const CARS = 20;

const world = await openWorld();
const { store } = world.server;
const fields = Object.keys(BopFieldLabelConfig);
const [session] = store.all('Session');
/**
 * One letter and 23 digits make an id of 24 characters, and the letter keeps the kinds apart:
 * sessions have a, bulletins b, cars c.
 */
const idOf = (kind: string, index: number) => kind + `${index}`.padStart(23, '0');
const selectedSessions = Array.from({ length: SESSIONS }, (_, at) => ({
  value: idOf('a', at),
  label: `Session ${at}`,
}));
store.transaction(() => {
  for (const [at, { label, value: sessionID }] of selectedSessions.entries()) {
    const tSessionStart = new Date(Date.now() + at * 3_600_000).toISOString();
    store.put('Session', { ...session, _id: sessionID, name: label, tSessionStart });
    // Values differ between cars and sessions but repeat on every run: session 3 and car 4 give 12
    // % 7 = 5, so 1255. The car ids are the same in each session, so a car can be followed across
    // them.
    const carBop = Array.from({ length: CARS }, (_, car) => ({
      ...Object.fromEntries(fields.map((field) => [field, 1250 + ((at * car) % 7)])),
      _id: idOf('c', car),
      carSpec: `Car ${car}`,
      highlightColour: '#0ea5e9',
      pEngineBoost: { 3000: 20 + at },
      make: 'Halden',
      modelYear: '2026',
      homologation: 'GT',
    }));
    store.put('Bop', { _id: idOf('b', at), sessionID, name: `Bulletin ${at}`, carBop });
  }
});

/**
 * Boost is the selected tab, which leaves the table of Limits to be opened by the measured click.
 */
const model = {
  global: {},
  borders: [],
  layout: {
    type: 'row',
    children: [
      {
        type: 'tabset',
        selected: 0,
        children: [
          { type: 'tab', name: 'Boost', component: 'bopBoostTable', config: {} },
          { type: 'tab', name: 'Limits', component: 'bopTrackerTable', config: { selectedBopFields: fields } },
        ],
      },
    ],
  },
};

/** Milliseconds from the click on its tab until the table is painted, its answer from the server included. */
async function openTable() {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  // Stored before signing in, so that the layout is already there when the tracker page starts.
  await page.evaluate((layout) => localStorage.setItem('BOP-layoutConfig', JSON.stringify(layout)), {
    _id: '',
    name: 'All',
    intendedFor: 'BOP',
    model,
  });
  await world.signIn(page, 'tom', '/analysis/bop-tracker/');
  const tree = page.getByRole('group', { name: 'Sessions' });
  await tree.getByRole('textbox').fill('Session ');
  for (const { label } of selectedSessions)
    await page.getByRole('treeitem', { name: label, exact: true }).getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  await page.getByTestId('bop-boost-table').waitFor();
  // Lets work left over from choosing the sessions finish outside the measured time.
  await page.waitForTimeout(1500);
  const duration = await page.evaluate(
    async (rows) => {
      const tab = [...document.querySelectorAll<HTMLElement>('.flexlayout__tab_button')].find(({ textContent }) =>
        textContent?.includes('Limits'),
      );
      const start = performance.now();
      // A scripted click sends no pointer events of its own, so the press is sent first, as a real
      // mouse would.
      tab?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
      tab?.click();
      // The table counts as there at 22 rows per field, so five fields would need 110. The timeout
      // hands control back to the page between looks; without it the table could never be drawn.
      while (document.querySelectorAll('[data-testid="bop-tracker-table"] tbody tr').length < rows)
        await new Promise((resolve) => setTimeout(resolve));
      // A timeout set within an animation frame runs after that frame has been painted.
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      return performance.now() - start;
    },
    fields.length * (CARS + 2),
  );
  await page.context().close();
  return duration;
}

export const figures: Figure[] = [
  {
    name: `A BoP table of ${SESSIONS} sessions, ${CARS} cars and all ${fields.length} fields`,
    unit: 'ms',
    limit: 500,
    measure: openTable,
    times: 5,
  },
];
export const end = () => world.close();
