import { openWorld } from '../e2e/world.ts';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import type { Figure } from './figure.ts';
import { addLargeSetup } from './page/large-setup.ts';
import { typeLetter } from './page/long-day.ts';

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const setup = addLargeSetup(world);
const FIELD = '[data-testid="setupsheetfield-frontLeft.aCamber"]';

async function openElsewhere() {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'tom');
  await page.getByText('Current Active Sessions').waitFor();
  return page;
}

/** Seconds from the address of the sheet until all its fields are painted, in a window that hasn't shown it before. */
async function firstOpening() {
  const page = await openElsewhere();
  const duration = await page.evaluate(
    async ([id, field]) => {
      const start = performance.now();
      location.hash = `#/setupsheets/${id}`;
      const areThere = () =>
        document.querySelector(field) && document.querySelectorAll('[data-field-key] :is(input, select)').length >= 300;
      while (!areThere()) await new Promise(requestAnimationFrame);
      // The next frame comes when this one is painted.
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [setup._id, FIELD],
  );
  await page.context().close();
  return duration / 1000;
}

const page = await openElsewhere();
await page.goto(`${world.url}#/setupsheets/${setup._id}`);
await page.locator(FIELD).waitFor();
await page.waitForTimeout(1000);

const clock = () => performance.timeOrigin + performance.now();
let pushes = 0;

/** From the server's write of a camber until a page shows it. */
async function pushCamber() {
  const degrees = (++pushes % 40) / 10;
  const shown = page.evaluate(
    async ([field, text]) => {
      while (document.querySelector<HTMLInputElement>(field)?.value !== text)
        await new Promise((resolve) => setTimeout(resolve));
      return performance.timeOrigin + performance.now();
    },
    [FIELD.replace('aCamber', 'xToe'), degrees.toFixed(1)],
  );
  await new Promise((resolve) => setTimeout(resolve, 50));
  const start = clock();
  const { frontLeft } = store.get('CarSetup', setup._id) as Stored;
  store.transaction(() =>
    update(context, 'CarSetup', setup._id, { frontLeft: { ...frontLeft, xToe: degrees / 1000 } }),
  );
  return (await shown) - start;
}

export const figures: Figure[] = [
  { name: 'A setup sheet of 300 fields opened', unit: 's', limit: 1, measure: firstOpening, times: 5 },
  { name: 'A letter typed into one of them', unit: 'ms', limit: 16, measure: () => typeLetter(page, FIELD) },
  { name: 'A setup value pushed by the server', unit: 'ms', limit: 50, measure: pushCamber },
];
export const end = () => world.close();
