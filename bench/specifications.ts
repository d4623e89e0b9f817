/*
 * Measures the editor of a car's specification with a large list of elements: how soon it opens,
 * and how soon a typed character shows on three of its tabs. The car is made a draft before any
 * page opens. Each measured opening has a new window, while the typing shares one page that goes
 * from tab to tab.
 */
import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { addLargeSetup } from './page/large-setup.ts';
import { typeLetter } from './page/long-day.ts';

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const id: string = addLargeSetup(world).chassisSpecID;
// Whoever describes a car works on a draft.
store.transaction(() => update(context, 'AnySpecification', id, { released: false }));

const path = `/specifications/chassis-specs/${id}`;
const field = (name: string) => `[data-testid="inputformfield-${name}"]`;

async function openElsewhere() {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'marta');
  await page.getByText('Current Active Sessions').waitFor();
  return page;
}

/** Milliseconds from the address of a tab until what is looked for is painted. */
const openTab = (page: Page, tab: string, shown: string) =>
  page.evaluate(
    async ([hash, shown]) => {
      const start = performance.now();
      location.hash = hash;
      // The address changes without a load, so the selector has to name something that only the
      // wanted tab shows.
      while (!document.querySelector(shown)) await new Promise(requestAnimationFrame);
      // The next frame comes when this one is painted.
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [`#${path}/${tab}`, shown] as const,
  );

/** Seconds, in a window that hasn't shown it before. */
async function firstOpening() {
  const page = await openElsewhere();
  // Waits for a cell in a row of the grid: its header alone would be there without any springs.
  const duration = await openTab(page, 'suspension-components/main-springs', '.ag-row [col-id=kSpring]');
  await page.context().close();
  return duration / 1000;
}

const page = await openElsewhere();
/**
 * The opening isn't part of the result: only what `typeLetter` measures is returned. Each call
 * opens the tab, since the last one may have left the page on another.
 */
const typeOn = async (tab: string, name: string) => {
  await openTab(page, tab, field(name));
  return typeLetter(page, field(name));
};

/**
 * The chassis itself isn't an element. With fewer than 500 the figures would belie their names, so
 * the module stops here.
 */
const count = store.all('AnySpecification').filter(({ type }: Stored) => type !== 'CHASSIS').length;
if (count < 500) throw new Error(`There are only ${count} elements.`);

export const figures: Figure[] = [
  { name: 'The editor of a car with 500 elements opened', unit: 's', limit: 1, measure: firstOpening, times: 5 },
  {
    name: '… a letter typed beside its list of springs',
    unit: 'ms',
    limit: 16,
    measure: () => typeOn('suspension-components/main-springs', 'version'),
  },
  { name: '… a digit typed among its masses', unit: 'ms', limit: 16, measure: () => typeOn('mass', 'mass.base.COGx') },
  {
    name: '… a digit typed among its measurements',
    unit: 'ms',
    limit: 16,
    measure: () => typeOn('measurements', 'measurements.xWheelbase'),
  },
];
export const end = () => world.close();
