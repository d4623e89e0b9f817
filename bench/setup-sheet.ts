/*
 * Measures two kinds of setup sheet in the browser: how soon one opens, how soon a typed letter
 * shows, and how soon a value written by the server arrives. A `Sheet` holds what differs between
 * them, so the same functions serve both. For each, `figuresOf` keeps one page with the sheet open
 * for the typing and the pushes, while every measured opening gets a window of its own. The
 * figures are prepared as the module loads, one sheet after the other.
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

interface Sheet {
  name: string;
  setup: Stored;
  /** As many as are counted until it is open. */
  fields: number;
  counted: string;
  /** A block that starts closed. */
  opener?: string;
  typed: string;
  /** Where the toe of the front left wheel is shown, and what its record is with this toe. */
  toe: string;
  withToe: (corner: Stored, xToe: number) => object;
}

const flexible: Sheet = {
  name: 'A setup sheet of 300 fields',
  setup: addLargeSetup(world),
  fields: 300,
  counted: '[data-field-key] :is(input, select)',
  typed: fieldOf('frontLeft.aCamber'),
  toe: fieldOf('frontLeft.xToe'),
  // Only the toe is replaced: the other values of the wheel have to stay in the record that is
  // written.
  withToe: (corner, xToe) => ({ ...corner, xToe }),
};

const tracked: Sheet = {
  name: 'A HALVERN_XE sheet with its tracking open',
  setup: store.where('CarSetup', 'setupSheetStyle', 'HALVERN_XE')[0],
  fields: 146,
  counted: '[data-testid^="setupsheetfield-info.customIDs."]',
  opener: 'button[aria-label="Open Tracking"]',
  typed: fieldOf('info.customIDs.Seats'),
  toe: fieldOf('frontLeft.suspension.xToe'),
  // Here the toe lies one level deeper, so both levels are copied.
  withToe: (corner, xToe) => ({ ...corner, suspension: { ...corner.suspension, xToe } }),
};

function fieldOf(name: string) {
  return `[data-testid="setupsheetfield-${name}"]`;
}

async function openElsewhere() {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'tom');
  await page.getByText('Current Active Sessions').waitFor();
  return page;
}

/** Milliseconds from the address of the sheet until all its fields are painted. */
const openSheet = (page: Page, { setup, fields, counted, opener, typed }: Sheet) =>
  page.evaluate(
    async ({ id, fields, counted, opener, typed }) => {
      const start = performance.now();
      location.hash = `#/setupsheets/${id}`;
      // The field to type into is asked for as well, since the count alone doesn't say that it is
      // among those drawn.
      const areThere = () => document.querySelector(typed) && document.querySelectorAll(counted).length >= fields;
      while (!areThere()) {
        // Tried again with each frame, as the button may not be drawn yet when the address
        // changes.
        if (opener) document.querySelector<HTMLElement>(opener)?.click();
        await new Promise(requestAnimationFrame);
      }
      // The next frame comes when this one is painted.
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    { id: setup._id, fields, counted, opener, typed },
  );

/** Seconds, in a window that hasn't shown it before. */
async function firstOpening(sheet: Sheet) {
  const page = await openElsewhere();
  const duration = await openSheet(page, sheet);
  await page.context().close();
  return duration / 1000;
}

/**
 * Milliseconds since the epoch. `performance.now()` alone starts at another moment in Node than in
 * the page, and the two couldn't be subtracted.
 */
const clock = () => performance.timeOrigin + performance.now();
let pushes = 0;

/** From the server's write of a toe until a page shows it. */
async function pushToe(page: Page, { setup, toe, withToe }: Sheet) {
  // Goes from 0.1 to 3.9, then 0 and 0.1 again. Two pushes in a row always differ, so the value of
  // the last one can't end the wait.
  const millimetres = (++pushes % 40) / 10;
  const shown = page.evaluate(
    async ([field, millimetres]) => {
      // One sheet shows "2.0", another "2".
      const read = () => document.querySelector<HTMLInputElement>(field)?.value;
      // An empty field would be read as 0 and match the fortieth push, so it is ruled out first.
      while (!read() || Number(read()) !== millimetres) await new Promise((resolve) => setTimeout(resolve));
      return performance.timeOrigin + performance.now();
    },
    [toe, millimetres] as const,
  );
  // The page has to be watching before the write, or the start of its watching would count.
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = clock();
  // Read anew, so that the write builds on the wheel as it is now. The record has metres: 2 mm are
  // written as 0.002.
  const { frontLeft } = store.get('CarSetup', setup._id) as Stored;
  store.transaction(() =>
    update(context, 'CarSetup', setup._id, { frontLeft: withToe(frontLeft, millimetres / 1000) }),
  );
  return (await shown) - start;
}

async function figuresOf(sheet: Sheet): Promise<Figure[]> {
  const page = await openElsewhere();
  await openSheet(page, sheet);
  // Lets the work that follows the opening end before anything is typed.
  await page.waitForTimeout(1000);
  const { name, typed } = sheet;
  return [
    { name: `${name} opened`, unit: 's', limit: 1, measure: () => firstOpening(sheet), times: 5 },
    { name: '… a letter typed into it', unit: 'ms', limit: 16, measure: () => typeLetter(page, typed) },
    { name: '… a value pushed by the server', unit: 'ms', limit: 50, measure: () => pushToe(page, sheet) },
  ];
}

export const figures: Figure[] = [...(await figuresOf(flexible)), ...(await figuresOf(tracked))];
export const end = () => world.close();
