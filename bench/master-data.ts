/*
 * Fills an empty world with 20,000 persons, as many tags and as many contestants, then times in
 * the browser how fast a tree and two tables of them react to a click. All the preparation runs
 * while the module loads: the records are written first, and the pages are opened on them
 * afterwards. What `figures` holds are functions that each repeat one click on a page that stays
 * open. The pages share one world, so `end` may come only after the last measurement.
 */
import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import { create } from '../server/write.ts';
import type { Figure } from './figure.ts';

const SERIES = 10;
const SEASONS = 10;
const CARS = 200;
/**
 * Persons and tags are counted with it directly, while contestants reach it through nested loops:
 * 10 series with 10 seasons of 200 cars make 20,000.
 */
const COUNT = SERIES * SEASONS * CARS;

const world = await openWorld({ data: 'empty' });
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const many = (count: number) => Array.from({ length: count }, (_, index) => index);

store.transaction(() => {
  for (const index of many(COUNT)) {
    create(context, 'Person', { name: `Person ${index}`, username: `p${index}`, role: 'MECHANIC', isActive: true });
    // The first in every order is another one.
    create(context, 'Tag', { label: `Tag ${(index + 5000) % COUNT}`, tagType: 'ISSUE' });
  }
  for (const series of many(SERIES)) {
    const { _id: raceSeriesID } = create(context, 'RaceSeries', { name: `Series ${series}` });
    for (const season of many(SEASONS)) {
      const { _id: seasonID } = create(context, 'Season', { name: `Season ${season}`, raceSeriesID });
      for (const car of many(CARS)) create(context, 'Contestant', { seasonID, startNumber: `${car}` });
    }
  }
});

async function open(path: string) {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'admin', path);
  return page;
}

/** Milliseconds from a click until an element has another text, or is there at all. */
const clickUntilChanged = (page: Page, clicked: string, changed: string) =>
  page.evaluate(
    async ([clicked, changed]) => {
      const text = () => document.querySelector(changed)?.textContent;
      const before = text();
      const start = performance.now();
      document.querySelector<HTMLElement>(clicked)?.click();
      // A missing or empty element counts as not yet changed, so a row that is blank for a moment
      // doesn't end the wait. For the tree `before` is undefined, and the first item with a text
      // ends it.
      while (!text() || text() === before) {
        if (performance.now() - start > 10_000) throw new Error(`A click on ${clicked} changed nothing`);
        await new Promise(requestAnimationFrame);
      }
      return performance.now() - start;
    },
    [clicked, changed],
  );

const [{ _id: personID }] = store.where('Person', 'username', 'tom');
const person = await open(`/admin/persons/${personID}`);
const tree = '[aria-label="Editable Contestant IDs"]';
await person.locator(`${tree} [aria-label="Open the list"]`).waitFor();

async function openTree() {
  const duration = await clickUntilChanged(person, `${tree} [aria-label="Open the list"]`, '[role="treeitem"]');
  await person.locator(`${tree} [aria-label="Close the list"]`).click();
  // An item left over from this call would be the text that the next call compares with.
  await person.getByRole('treeitem').first().waitFor({ state: 'detached' });
  return duration;
}

async function sorted(path: string) {
  const page = await open(path);
  const firstRow = '[row-index="0"] [col-id]';
  await page.locator(firstRow, { hasText: /\w/ }).first().waitFor();
  // Each call sorts on from the order that the last one left, so the first row has to differ
  // between successive orders.
  return () => clickUntilChanged(page, '.ag-header-cell-label', firstRow);
}

export const figures: Figure[] = [
  { name: `A tree of ${COUNT} contestants opened`, unit: 'ms', limit: 300, measure: openTree },
  { name: `${COUNT} persons sorted`, unit: 'ms', limit: 300, measure: await sorted('/admin/persons') },
  { name: `${COUNT} tags sorted`, unit: 'ms', limit: 300, measure: await sorted('/admin/tags') },
];

export const end = () => world.close();
