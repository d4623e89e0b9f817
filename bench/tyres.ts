/*
 * Measures three waits on tyre pages filled with extra sets: from the menu to the first tyres,
 * from Enter to the next field, and from frame to frame while scrolling. Loading the module adds
 * the sets and unlocks two pages, so this work stays out of the figures. `goOn` carries on with
 * the field focused at load, `scroll` brings its own page to the front, and `showTyres` takes a
 * new page for each run.
 */
import type { Page } from 'playwright-core';
import { addManyTyres } from '../e2e/many-tyres.ts';
import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';

const SETS = 200;
const world = await openWorld();
const chosen = addManyTyres(world, SETS);

async function open(path: string): Promise<Page> {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  // Stored before signing in, so that the selection is there when `path` opens.
  await page.evaluate((value) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(value)), chosen);
  await world.signIn(page, 'aiko', path);
  return page;
}

/** Every column shows, and every value is a field. */
async function openUnlocked(path: string) {
  const page = await open(path);
  await page.getByRole('button', { name: /^Columns/ }).click();
  await page.getByRole('button', { name: 'All', exact: true }).click();
  await page.keyboard.press('Escape');
  await page.getByText('Locked', { exact: true }).click();
  // Being in the DOM is enough; the field tells that the values have turned into inputs.
  await page.getByLabel('Weight T001 FL', { exact: true }).waitFor({ state: 'attached' });
  return page;
}

/** Milliseconds from the click in the menu until the first tyres can be read. */
async function showTyres() {
  const page = await open('/home');
  const link = page.locator('a[href*="/tyres/"]').first();
  await link.waitFor();
  // Click and clock both run in the page, which keeps the round trips of Playwright out of the
  // time.
  const taken = await link.evaluate(async (element) => {
    const start = performance.now();
    (element as HTMLElement).click();
    while (!document.querySelector('.ag-row [col-id=name]')?.textContent?.includes('T001'))
      await new Promise(requestAnimationFrame);
    // Callbacks of a frame run before it is painted, so one more frame has to pass until the row
    // is on the screen.
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await page.context().close();
  return taken;
}

const scanning = await openUnlocked('/tyres/tyresheet/event-tyre-barcode-scanning');
const event = await openUnlocked('/tyres/tyresheet/event-tyres');
await scanning.bringToFront();
await scanning.getByLabel('Barcode Regulation T001 FL', { exact: true }).click();
let codes = 0;

/** Milliseconds from Enter behind a code until the next field can take one. */
async function goOn() {
  // The listeners must be in place before Enter is pressed. `insertText` sends no keydown, so the
  // first one heard is Enter.
  const isText = await scanning.evaluate(() => {
    const start = { at: 0 };
    addEventListener('keydown', () => Object.assign(start, { at: performance.now() }), { capture: true, once: true });
    const next = new Promise((resolve) => {
      const look = ({ target }: FocusEvent) => {
        // What looks like a field gets the focus first, and the field from it.
        if (!(target as HTMLElement).matches('input, select')) return;
        removeEventListener('focusin', look);
        resolve(performance.now() - start.at);
      };
      addEventListener('focusin', look);
    });
    // Kept on `window` instead of returned: `evaluate` would wait for the promise, and Enter would
    // never be pressed.
    Object.assign(window, { next });
    return /^(Barcode|Compound)/.test(document.activeElement?.getAttribute('aria-label') ?? '');
  });
  if (isText) await scanning.keyboard.insertText(`CODE ${codes++}`);
  await scanning.keyboard.press('Enter');
  return scanning.evaluate(() => (window as unknown as { next: Promise<number> }).next);
}

/** Milliseconds of the slower frames, of which one in twenty takes longer, while the wheel goes through all sets. */
async function scroll() {
  await event.bringToFront();
  return event.evaluate(async () => {
    const list = [...document.querySelectorAll('.ag-root *')].find(
      (element) => element.scrollHeight > element.clientHeight + 1000 && element.clientHeight > 200,
    ) as HTMLElement;
    list.scrollTop = 0;
    const frames = [];
    let last = performance.now();
    // `scrollTop` can be a fraction and stop just short of the end, hence the tolerance of one
    // pixel.
    while (list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
      list.scrollTop += 53;
      await new Promise(requestAnimationFrame);
      const now = performance.now();
      frames.push(now - last);
      last = now;
    }
    // Of 200 sorted frames this takes index 190, which leaves nine slower ones behind it.
    return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)];
  });
}

export const figures: Figure[] = [
  { name: `An event's tyres shown, ${SETS} sets`, unit: 'ms', limit: 1500, measure: showTyres, times: 3 },
  { name: `From Enter to the next field, ${4 * SETS} tyres`, unit: 'ms', limit: 50, measure: goOn },
  { name: `A slow frame of scrolling through ${SETS} unlocked sets`, unit: 'ms', limit: 50, measure: scroll, times: 3 },
];

export const end = () => world.close();
