/*
 * Loads timing files into the import page, regroups their laps there and checks what reaches the
 * run sheets in the server's store. The lines of the file are computed from one start time, so the
 * expected lap times and the end of the last run follow from the same numbers. Both tests share
 * one world: the first writes laps and runs, the second follows the chosen car from one page to
 * another.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { update } from '../server/write.ts';
import { dragByKeys } from './dragByKeys.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

/**
 * Laps end every 100 s from here: the first at 21:59:40 UTC, the second at 22:01:20, so the date
 * of the track changes within the first run.
 */
const start = Date.parse('2026-06-06T21:58:00Z');
/** Two runs of three laps over midnight of the track, and a third that the run sheets don't know yet. */
const lines = Array.from({ length: 12 }, (_, lap) => {
  const tDay = new Date(start + (lap + 1) * 100_000).toISOString();
  // Lap times rise by 0.1 s from 99.0, so each lap can be told by its time. The seventh field is 1
  // on the first of every three laps, 2 on the last and 0 between; the test meets these as OUT and
  // IN.
  return `${tDay},carLap,7,ABC,${lap + 1},${(99 + lap / 10).toFixed(1)},${lap % 3 === 0 ? 1 : lap % 3 === 2 ? 2 : 0},33|33|33`;
});

async function load(page: Page, name: string, text: string) {
  await page.locator('input[type=file]').setInputFiles({ name, mimeType: 'text/csv', buffer: Buffer.from(text) });
  await page.getByRole('button', { name: 'Load File' }).click();
}

/**
 * Sorted by run number, so the index is the place of the run: [2] is the third. Each call reads
 * the store again.
 */
const runsOfCar = () => {
  const { store } = world.server;
  const [session] = store.where('Session', 'shortName', 'FP2');
  const [car] = store.where('Contestant', 'startNumber', '7');
  return store
    .where('RunSheet', 'sessionID', session._id)
    .filter(({ contestantID }) => contestantID === car._id)
    .sort((a, b) => a.NRun - b.NRun);
};
const lapsOf = (runSheetID: string) =>
  world.server.store.where('Lap', 'runSheetID', runSheetID).sort((a, b) => a.NLapRun - b.NLapRun);

test('an engineer regroups the laps of a timing file and writes them into the run sheets', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/timing-import/');
  await load(page, 'timing.csv', ['header', ...lines].join('\n'));
  await page.getByText('Connected to imported car #7').waitFor();
  // Exact, as "Run 1" would otherwise match "Run 10" as well.
  const run = (number: number) => page.getByRole('region', { name: `Run ${number}`, exact: true });
  const laps = (number: number) =>
    run(number)
      .getByRole('listitem')
      .getByRole('button', { name: /^\d+ L/ });

  // The second lap is moved below the third by keyboard, and the fourth run joins the third.
  await laps(1).nth(1).focus();
  // Each key is paired with the text that belongs to it: Space picks the lap up, the arrow moves
  // it by one place, Space puts it down.
  await dragByKeys(page, [
    ['Space', 'lap 2 is in run 1, in place 2 of '],
    ['ArrowDown', 'lap 2 is in run 1, in place 3 of '],
    ['Space', 'Put lap 2 in run 1, in place 3 of '],
  ]);
  // Place 3 now holds lap 2, and it ends in IN: the type goes with the place in the run, not with
  // the lap.
  await expect.poll(() => laps(1).nth(2).textContent()).toMatch(/^3L2.*IN$/);
  // Removing the run keeps its laps: 3 of run 4 join the 3 of run 3.
  await run(4).getByRole('button', { name: 'Remove the run.' }).click();
  await expect.poll(() => laps(3).count()).toBe(6);

  // A file of something else takes nothing away.
  await load(page, 'weather.csv', 'tDay,TAir\n2026-06-06T10:00:00Z,293');
  await page.getByText('weather.csv has no laps.').waitFor();
  await expect.poll(() => laps(3).count()).toBe(6);

  const [first, second, third] = runsOfCar();
  const context = { ...world.server, claims: null, address: '' };
  // Changes the stored run as somebody else would, while the import page is open.
  const lock = (isLocked: boolean) =>
    world.server.store.transaction(() => update(context, 'RunSheet', second._id, { isLocked }));
  lock(true);
  await page.getByRole('button', { name: 'Write to Runs' }).click();
  const question = page.getByRole('dialog');
  await question.getByText('Locked: Run 2').waitFor();
  // One locked run holds up the whole import, though the other two could be written.
  expect(await question.getByRole('button', { name: 'Apply' }).isDisabled()).toBe(true);
  await question.getByRole('button', { name: 'Cancel' }).click();
  lock(false);
  await page.getByRole('button', { name: 'Write to Runs' }).click();
  await question.getByText('48 stored laps are deleted').waitFor();
  await question.getByRole('button', { name: 'Apply' }).click();
  await page.getByText('Applied the timing of car #7: 3 runs updated, 0 runs added.').waitFor();

  // In the file the times are 99.0, 99.1 and 99.2. After the move the lap of 99.2 s, once the
  // last, stands in the middle, and the one of 99.1 s comes in.
  expect(lapsOf(first._id).map(({ tLapMax, lapType }) => [tLapMax, lapType])).toEqual([
    [99, 'OUT'],
    [99.2, expect.anything()],
    [99.1, 'IN'],
  ]);
  expect(lapsOf(third._id)).toHaveLength(6);
  // The twelfth lap ends 12 × 100 s after the start, at 22:18 UTC, so the joined run ends with the
  // last lap of run 4.
  expect(runsOfCar()[2].endTime).toBe(new Date(start + 1_200_000).toISOString());
  // What is stored now shows beside the imported runs.
  await page.getByRole('list').filter({ hasText: 'Quali preparation' }).getByText('6 laps').waitFor();
});

test('the car that is chosen here is the one of the run sheets, too, without a reload', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/protocol/runsheets');
  const shown = page.getByRole('combobox', { name: 'Contestant', exact: true });
  // The selection may load late; a digit shows that a car is there before its text is read.
  await expect.poll(() => shown.textContent()).toMatch(/\d/);
  const before = (await shown.textContent()) ?? '';
  // Only the part after # changes, so the browser keeps the page and its state, which is what the
  // test is about.
  await page.goto(`${world.url}#/timing-import/`);
  await page.getByRole('combobox', { name: 'Pick Contestant' }).click();
  const other = page.getByRole('option').filter({ hasNotText: before }).first();
  // Read before the click, since the list closes with it.
  const chosen = await other.textContent();
  await other.click();
  await page.goBack();
  await expect.poll(() => shown.textContent()).toBe(chosen);
});
