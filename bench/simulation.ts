/*
 * Measures how soon the plots of a simulation page show their curves: when it is opened again,
 * after a reload, when one curve is switched and when its colour changes. `openSlots` fills eight
 * slots through the page itself, reads from the browser and the store which setups they hold, and
 * only then writes results for these setups. All measurements share the one page it returns, so
 * each finds it as the last one left it. Each ends when all four plots have drawn what is
 * expected, not when the page has merely reacted.
 */
import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import type { Stored } from '../server/store.ts';
import type { Figure } from './figure.ts';

const RESULTS = 5;
const CHANNELS = 50;
const SAMPLES = 2_000;
const PLOTS = 4;
/**
 * Six runs and two setups make eight slots, so each plot has 8 x 5 = 40 curves.
 */
const CURVES = 8 * RESULTS;

const world = await openWorld();
const { store } = world.server;

/**
 * The first channel is the x axis and rises evenly from 10 to 89.96. The others are waves that the
 * seed lifts by a tenth each, so that no two results coincide: channel 1 with seed 3 starts at
 * sin(1) + 0.3 = 1.1415.
 */
const channel = (index: number, seed: number) => ({
  channelName: index === 0 ? 'vCar' : `channel${index}`,
  channelValue: Array.from({ length: SAMPLES }, (_, at) =>
    index === 0 ? 10 + at * 0.04 : Number((Math.sin(at / 300 + index) + seed / 10 + at / SAMPLES).toFixed(4)),
  ),
});
/** Nothing but results of the size that the page must bear */
function fill(setupIDs: string[]) {
  store.transaction(() => {
    // Results from before would add curves, and the exact count that is waited for would never be
    // met.
    for (const { _id } of store.all('SimResult')) store.remove('SimResult', _id);
    for (const [slot, carSetupID] of setupIDs.entries())
      for (let index = 0; index < RESULTS; index++) {
        const time = new Date().toISOString();
        // Slot 7 and index 4 give an ID of 22 letters and "74", and the seed 39. The IDs stay
        // distinct while slot and index have one digit each.
        store.put('SimResult', {
          _id: `${slot}${index}`.padStart(24, 'a'),
          carSetupID,
          simType: 'STEADY_STATE_STRAIGHT_LINE',
          simulationService: 'CANOPY',
          status: 'COMPLETE',
          createdAt: time,
          updatedAt: time,
          carSetupModifiedAt: store.get('CarSetup', carSetupID)?.updatedAt,
          data: Array.from({ length: CHANNELS }, (_, one) => channel(one, slot * RESULTS + index)),
        });
      }
  });
}

const plot = (index: number) => ({
  type: 'tab',
  name: `Plot ${index}`,
  component: 'plotlyPlotSimulation',
  config: {
    timeBase: 'Sim',
    dataScope: 'STEADY_STATE_STRAIGHT_LINE',
    xAxisType: 'DATA',
    xChannel: { name: 'vCar' },
    yChannel: [{ id: 'y', name: `channel${index}`, decimals: 4, mode: 'lines' }],
  },
});
const tabs = (...children: object[]) => ({ type: 'tabset', weight: 50, children });
const column = (...children: object[]) => ({ type: 'row', weight: 50, children });
const runTree = { type: 'tab', name: 'Run Tree', component: 'runSelectTree', config: { showRunSelection: true } };
const layout = (...children: object[]) => ({ global: {}, borders: [], layout: { type: 'row', children } });

async function show(page: Page, model: object) {
  // From a page of the same address, a step that changes only the part after # wouldn't load the
  // program anew. The blank page between forces that.
  await page.goto('about:blank');
  // The program's own address has to be open, since `localStorage` belongs to an origin. The
  // layout is written there, and the second load starts with it.
  await page.goto(world.url);
  const config = { _id: '', name: 'Bench', intendedFor: 'SIMULATION', model };
  await page.evaluate((one) => localStorage.setItem('SIMULATION-layoutConfig', JSON.stringify(one)), config);
  await page.goto('about:blank');
  await page.goto(`${world.url}#/simulation/`);
}

/** Six runs and two setups in their slots, and all of their results switched on */
async function openSlots() {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'tom', '/home');
  const setupInput = { type: 'tab', name: 'Setup Input', component: 'setupInput' };
  // The slots are filled in a layout without plots, which comes first because there are no results
  // for them yet.
  await show(page, layout(tabs(runTree), tabs(setupInput)));
  const [session] = store.where('Session', 'shortName', 'FP1');
  const { name } = store.get('Event', session.eventID) as Stored;
  await page.getByRole('group', { name: 'Events' }).getByRole('textbox').fill(name);
  await page.getByRole('treeitem', { name }).first().getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  const runs = page.getByRole('tree', { name: 'Runs' }).getByRole('treeitem', { name: /^Run \d/ });
  for (let index = 0; index < 6; index++) await runs.nth(index).getByTestId('selection-mark').click();
  await page.getByRole('button', { name: 'Show Setup 1' }).click();
  for (const number of [1, 2]) {
    await page.getByRole('button', { name: `Copy to setup ${number}` }).click();
    // Waits until one copy is there before the next is asked for.
    await page.getByRole('region', { name: 'Setup-Based Sims' }).getByText(`User setup ${number}`).waitFor();
  }
  // Read after the copies, when the setups of the person are in the store.
  const [{ userSimulationSettings }] = store.where('Person', 'username', 'tom');
  const ticked = await page.evaluate(() => {
    const key = Object.keys(sessionStorage).find((one) => one.startsWith('simulation ')) ?? '';
    return JSON.parse(sessionStorage.getItem(key) ?? '{}').runSlots.map(({ setupID }: { setupID: string }) => setupID);
  });
  // The order gives the slots their numbers: the runs have 0 to 5, the two setups 6 and 7.
  fill([...ticked, ...userSimulationSettings.userDefinedSetupIDs]);
  await show(page, layout(column(tabs(plot(1)), tabs(plot(2))), column(tabs(plot(3)), tabs(plot(4)))));
  return page;
}

/** Milliseconds on the page's clock until all plots show so many curves. Those of one colour share a trace, with gaps. */
const waitForCurves = (page: Page, count: number) =>
  page.evaluate(
    async ([plots, count]) => {
      type Plot = { data?: { y: (number | null)[] }[]; calcdata?: unknown[] };
      // Each curve brings one gap, so the number of nulls is the number of curves. Plotly fills
      // `calcdata` when it works out the traces: until it has one for each, this is false, which
      // equals no count.
      const curvesIn = ({ data = [], calcdata }: Plot) =>
        calcdata?.length === data.length && data.flatMap(({ y }) => y.filter((value) => value === null)).length;
      const drawn = () =>
        [...document.querySelectorAll('.js-plotly-plot')].filter((one) => curvesIn(one as unknown as Plot) === count);
      while (drawn().length < plots) await new Promise(requestAnimationFrame);
      // This clock starts with the load of the page. `reload` can take it as a duration, the
      // others subtract a start from the same clock.
      return performance.now();
    },
    [PLOTS, count] as const,
  );

const page = await openSlots();
await waitForCurves(page, CURVES);

async function openAgain() {
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByText('Current Active Sessions').waitFor();
  // The link changes only the part after #, so the page and its clock live on and the two times
  // can be compared.
  const start = await page.evaluate(() => {
    const start = performance.now();
    document.querySelector<HTMLElement>('nav a[href="#/simulation"]')?.click();
    return start;
  });
  return ((await waitForCurves(page, CURVES)) - start) / 1000;
}

/** The whole program, with all that this machine keeps */
async function reload() {
  // Returns as soon as the new page begins, so that the wait runs while the program loads.
  await page.reload({ waitUntil: 'commit' });
  return (await waitForCurves(page, CURVES)) / 1000;
}

const openFirst = page.getByRole('button', { name: 'Results of slot 1' }).last();
// A click on an open group would close it and hide the eye and the colour that are measured.
if ((await openFirst.getAttribute('aria-expanded')) === 'false') await openFirst.click();
/**
 * Follows the eye in the page: 39 curves when it is off, 40 when on. `openAgain` and `reload` wait
 * for 40, so they need an even number of toggles before them.
 */
let isShown = true;
async function toggleEye() {
  isShown = !isShown;
  const start = await page.evaluate(() => {
    const start = performance.now();
    document.querySelector<HTMLElement>('button[aria-label^="Show Straight"]')?.click();
    return start;
  });
  return (await waitForCurves(page, isShown ? CURVES : CURVES - 1)) - start;
}

/**
 * Each call takes the next button of the palette, so the colour differs from the last one. After
 * 20 it starts again with the first.
 */
let colours = 0;
/** From the click on a colour of the palette */
async function changeColour() {
  await page
    .getByRole('button', { name: /color set - click|Automatic color/ })
    .last()
    .click();
  const palette = page.getByRole('group', { name: 'Colours' });
  await palette.waitFor();
  return palette.evaluate(
    async (group, [plots, index]) => {
      const button = group.querySelectorAll<HTMLElement>('button[title]')[index];
      type Plot = { data?: { marker: { color: string } }[] };
      // The title of a button is its colour, in the form in which the trace has it.
      const isDrawn = ({ data }: Plot) => data?.some(({ marker }) => marker.color === button.title);
      const start = performance.now();
      button.click();
      const drawn = () =>
        [...document.querySelectorAll('.js-plotly-plot')].filter((one) => isDrawn(one as unknown as Plot));
      while (drawn().length < plots) await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [PLOTS, colours++ % 20] as const,
  );
}

const name = `eight slots of ${RESULTS} simulations with ${CHANNELS} channels of ${SAMPLES} samples`;
export const figures: Figure[] = [
  { name: `The curves of ${name}, opened again`, unit: 's', limit: 1.5, measure: openAgain, times: 5 },
  { name: 'The same after a reload of the program', unit: 's', limit: 1.5, measure: reload, times: 5 },
  { name: 'An eye among them, until four plots show it', unit: 'ms', limit: 150, measure: toggleEye, times: 10 },
  { name: 'Another colour for one of them', unit: 'ms', limit: 150, measure: changeColour, times: 10 },
];
export const end = () => world.close();
