/*
 * Fills in setup sheets in browser pages and checks that the stored setup, the same page and the
 * page of a colleague agree. Entries are made in the units of the sheet and stored in base units,
 * so the expected figures differ between page and store. Where a test needs a certain starting
 * point, it writes it straight into the store with update inside a transaction. The tests share
 * one world, and several use the same AMGGT3C190 setup; the one that locks it comes after those
 * that fill it in.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { update } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Takes the first setup of that style, so tests that name the same style work on the same record
 * and meet what earlier ones left in it.
 */
const setupOf = (style: string) =>
  world.server.store.all('CarSetup').find(({ setupSheetStyle }) => setupSheetStyle === style) as Stored;
/**
 * The name is the path of the value in the stored setup, such as frontLeft.hRide, which is why the
 * same names serve for entries and for expectations.
 */
const field = (page: Page, name: string) => page.getByTestId(`setupsheetfield-${name}`);

test('an engineer sets up a car in its own sheet, and a colleague sees it at once', async () => {
  const { _id } = setupOf('AMGGT3C190');
  const [page, colleague] = [await world.open(), await world.open()];
  await world.signIn(page, 'admin', `/setupsheets/${_id}`);
  await world.signIn(colleague, 'admin', `/setupsheets/${_id}`);
  await field(colleague, 'frontLeft.hRide').waitFor();

  // A decimal comma is accepted: 61,5 is stored as 0.0615 and shown to the colleague as 61.5.
  await field(page, 'frontLeft.hRide').fill('61,5');
  // Filling sets the text but doesn't leave the field. Tab does, as a person would at the end of
  // an entry.
  await page.keyboard.press('Tab');
  // 185 is stored as 185000 and shown again as 1.85, so the sheet reads this entry in another unit
  // than the one it displays.
  await field(page, 'frontLeft.pTyreTarget').fill('185');
  await field(page, 'systemsConfigValues.ABS').fill('7');
  await page.keyboard.press('Tab');
  await field(page, 'front.spring.kSpring').selectOption('300');
  // The option is found by its label, Caster 13, while the stored name is Caster13 without the
  // space.
  await field(page, 'front.kinematics.name').selectOption('Caster 13');
  await field(page, 'frontLeft.damper.manufacturer').selectOption('Multimatic');
  await field(page, 'frontLeft.damper.spec').selectOption('Customer');
  await field(page, 'frontLeft.damper.NDamperReboundHS').fill('12');
  await page.keyboard.press('Tab');

  // Changes arrive in the store some time after the entry, so it is asked until they match. The
  // ABS position is kept as text, '7', unlike the clicks of the damper, which are a number.
  await expect
    .poll(() => world.server.store.get('CarSetup', _id))
    .toMatchObject({
      frontLeft: {
        hRide: 0.0615,
        pTyreTarget: 185_000,
        damper: { manufacturer: 'Multimatic', spec: 'Customer', NDamperReboundHS: 12 },
      },
      front: { spring: { kSpring: 300_000 }, kinematics: { name: 'Caster13' } },
      systemsConfigValues: { ABS: '7' },
    });
  const shown = () =>
    Promise.all(
      ['frontLeft.hRide', 'frontLeft.pTyreTarget', 'front.spring.kSpring', 'frontLeft.damper.NDamperReboundHS'].map(
        (name) => field(colleague, name).inputValue(),
      ),
    );
  // The colleague's page has not been reloaded so far, so these figures can only have come to it
  // while it was open.
  await expect.poll(shown).toEqual(['61.5', '1.85', '300', '12']);
  // After a reload the figures come from a fresh load, which shows that they don't merely live in
  // the open page.
  await colleague.reload();
  await field(colleague, 'frontLeft.hRide').waitFor();
  await expect.poll(shown).toEqual(['61.5', '1.85', '300', '12']);
});

test('another maker of dampers takes the old model along, and the clicks that it never has', async () => {
  const { _id } = setupOf('AMGGT3C190');
  const page = await world.open();
  await world.signIn(page, 'admin', `/setupsheets/${_id}`);
  const damper = (name: string) => field(page, `rearLeft.damper.${name}`);
  await damper('manufacturer').selectOption({ index: 1 });
  await damper('spec').selectOption({ index: 1 });
  await damper('NDamperBumpLS').fill('7');
  await page.keyboard.press('Tab');
  const stored = () => world.server.store.get('CarSetup', _id)?.rearLeft.damper;
  // Model and clicks must have reached the store before the maker changes. Otherwise the checks
  // for undefined below would pass without anything having been removed.
  await expect.poll(stored).toMatchObject({ spec: expect.any(String), NDamperBumpLS: 7 });
  await damper('manufacturer').selectOption({ index: 0 });
  await expect.poll(() => stored()?.spec).toBeUndefined();
  // Asked once and not polled: when the model is gone, its clicks have to be gone as well.
  expect(stored()?.NDamperBumpLS).toBeUndefined();
});

test('a corner is copied with its bump stop and its clicks, as far as the person decides on them', async () => {
  const { server } = world;
  const [{ _id: specificationID }] = server.store.all('AnySpecification').filter(({ name }) => /bump/i.test(name));
  // Writes both front corners into the store, lets tom press the first Copy button and returns the
  // damper that the right corner has afterwards. `before` is what stood there, so the result tells
  // whether it was replaced or kept.
  const copied = async (style: string, damper: object, before: object) => {
    const { _id } = setupOf(style);
    const setup = { frontLeft: { damper, bumpStop: { specificationID } }, frontRight: { damper: before } };
    // The write carries no claims of a person, so the starting point doesn't depend on what tom
    // may change.
    server.store.transaction(() => update({ ...server, claims: null, address: '' }, 'CarSetup', _id, setup));
    const page = await world.open();
    await world.signIn(page, 'tom', `/setupsheets/${_id}`);
    await page.getByRole('button', { name: 'Copy', exact: true }).first().click();
    const corner = () => server.store.get('CarSetup', _id)?.frontRight;
    // The bump stop goes along in both cases and so marks the end of the copy. Reading the damper
    // earlier could return the old one and be mistaken for a refusal.
    await expect.poll(() => corner()?.bumpStop?.specificationID).toBe(specificationID);
    return corner()?.damper;
  };
  const kw = { manufacturer: 'KW', spec: 'Standard', NDamperBumpLS: 4, NDamperReboundLS: 6 };
  // The comparison is exact, so the 9 clicks of NDamperBumpHS on the right must vanish with the
  // old damper and not mix with the copied one. In the second case nothing of the Koni may arrive,
  // and the 9 clicks of NDamperBumpLS stay.
  expect(await copied('AMGGT4C190', kw, { NDamperBumpHS: 9 })).toEqual(kw);
  // Only chief engineers decide on the dampers of this one.
  expect(await copied('TATUUS_T318', { manufacturer: 'Koni', spec: '0086' }, { NDamperBumpLS: 9 })).toEqual({
    NDamperBumpLS: 9,
  });
});

test('a lock that a colleague sets reaches an open sheet', async () => {
  const { _id } = setupOf('AMGGT3C190');
  const page = await world.open();
  await world.signIn(page, 'admin', `/setupsheets/${_id}`);
  const height = field(page, 'rearLeft.hRide');
  // The field must be open for entry at first; otherwise its being disabled later would say
  // nothing about the lock.
  await expect.poll(() => height.isEnabled()).toBe(true);
  const { server } = world;
  server.store.transaction(() => update({ ...server, claims: null, address: '' }, 'CarSetup', _id, { isLocked: true }));
  await expect.poll(() => height.isEnabled()).toBe(false);
});

/**
 * The writer at index 0 works in the first page, the one at index 1 in the second. Since they
 * share no field, neither can overwrite the other and the fourth entry of each is the one
 * expected.
 */
interface Shift {
  /** Both have fields of their own, with an entry for each of four rounds. */
  writers: Record<string, number[]>[];
  /**
   * What the setup must contain after the fourth round, in stored units. For F319, 24 and 28
   * become 0.024 and 0.028, and the front height is their mean, 0.026, which comes out right only
   * if the last entries of both people are in.
   */
  stored: object;
}

/** What two people write into the same car at once. */
const shifts: Record<string, Shift> = {
  F319: {
    writers: [
      {
        'frontLeft.hRide': [21, 22, 23, 24],
        'mBallasts.A': [1, 2, 3, 4],
        'powertrain.rGearRatios.gear5': [2, 1, 2, 1],
      },
      {
        'frontRight.hRide': [22, 24, 26, 28],
        'mBallasts.D (Keel)': [2, 3, 4, 5],
        'powertrain.rGearRatios.gear6': [2, 1, 2, 1],
      },
    ],
    stored: {
      frontLeft: { hRide: 0.024, hRideMeasurement: 0.0957 },
      frontRight: { hRide: 0.028, hRideMeasurement: 0.0917 },
      // It follows from both sides.
      front: { hRide: 0.026, hRideMeasurement: 0.0937 },
      mBallasts: { A: 4, 'D (Keel)': 5 },
      powertrain: { rGearRatios: { gear5: 1, gear6: 1.16666666666667 } },
    },
  },
  AMGGT4C190: {
    writers: [
      { 'systemsConfigValues.ABS': [1, 2, 3, 4], 'rearLeft.hRide': [81, 82, 83, 84] },
      { 'systemsConfigValues.TC': [5, 6, 7, 8], 'rearRight.hRide': [85, 86, 87, 88] },
    ],
    stored: {
      systemsConfigValues: { ABS: '4', TC: '8' },
      rearLeft: { hRide: 0.084 },
      rearRight: { hRide: 0.088 },
    },
  },
};

test.each(Object.entries(shifts))(
  'two people fill in %s while the server restarts, and every last entry is there',
  async (style, { writers, stored }) => {
    const { _id } = setupOf(style);
    const pages = [await world.open(), await world.open()];
    // Both sheets are loaded before the server goes down, so the restart meets people at work and
    // not pages that are still opening.
    for (const page of pages) {
      await world.signIn(page, 'admin', `/setupsheets/${_id}`);
      await field(page, 'frontLeft.hRide').waitFor();
    }
    async function write(page: Page, writer: Record<string, number[]>) {
      // Rounds are the outer loop, so a field is left and taken up again with the others in
      // between, and its four entries spread over the time of the restart.
      for (const round of [0, 1, 2, 3])
        for (const [name, entries] of Object.entries(writer)) {
          // Gears are chosen by their place in the list.
          if (name.includes('Gear')) await field(page, name).selectOption({ index: entries[round] });
          else await field(page, name).fill(String(entries[round]));
          await page.keyboard.press('Tab');
        }
    }
    // The restart and both writers run at the same time; a writer doesn't wait for the server to
    // be back.
    await Promise.all([world.restartServer(1000, true), ...pages.map((page, side) => write(page, writers[side]))]);
    // world.server is looked up at each attempt and not kept from before the restart.
    await expect.poll(() => world.server.store.get('CarSetup', _id)).toMatchObject(stored);
    // Pairs of field name and entries for the ride heights of both writers, so each page is also
    // checked for what the other person wrote.
    const heights = writers.flatMap((writer) => Object.entries(writer).filter(([name]) => name.endsWith('hRide')));
    for (const page of pages) {
      const shown = () => Promise.all(heights.map(([name]) => field(page, name).inputValue()));
      // The pages show the entry of the last round in the sheet's unit, for F319 '24' and '28'.
      await expect.poll(shown).toEqual(heights.map(([, entries]) => String(entries[3])));
    }
  },
);

test('a setup is given to a run in place of another, whose readers are led to it', async () => {
  const { store } = world.server;
  const [first, second] = [setupOf('F218_2020'), setupOf('ZELT318')];
  // A run that already has a setup is needed, as the test is about replacing one.
  const run = store.all('RunSheet').find(({ setupID }) => setupID) as Stored;
  const session = store.get('Session', run.sessionID) as Stored;
  const former = store.get('CarSetup', run.setupID) as Stored;

  const { startNumber } = store.get('Contestant', run.contestantID) as Stored;
  const eventName: string = store.get('Event', session.eventID)?.name;

  // Goes down the tree from event to session, car and run, and stops with the dialog open. The
  // caller presses Assign, which lets the first use look at the dialog before anything is decided.
  async function assign(page: Page) {
    const entry = (name: string | RegExp) => page.getByRole('treeitem', { name });
    await page.getByRole('button', { name: 'Advanced' }).click();
    await page.getByRole('button', { name: 'Manual Run Sheet ID Assignment' }).click();
    await page.getByRole('textbox', { name: 'Event: search' }).fill(eventName);
    await entry(eventName).click();
    await page.getByRole('textbox', { name: 'Run: search' }).click();
    await entry(session.shortName).click();
    await entry(`#${startNumber}`).first().click();
    // The word boundary keeps Run 1 from matching Run 10 too.
    await entry(new RegExp(`^Run ${run.NRunTiming}\\b`)).click();
  }
  // Setup and run point at each other. Reading both ends shows an assignment that was stored on
  // one side alone.
  const linked = (setup: Stored) => [
    store.get('CarSetup', setup._id)?.runSheetID,
    store.get('RunSheet', run._id)?.setupID,
  ];

  const page = await world.open();
  await world.signIn(page, 'admin', `/setupsheets/${first._id}`);
  await assign(page);
  await page.getByRole('dialog').getByText(former.title, { exact: true }).waitFor();
  // Choosing a run in the dialog changes nothing yet: the setup keeps its old run, and the run its
  // former setup.
  expect(linked(first)).toEqual([first.runSheetID, former._id]);
  await page.getByRole('button', { name: 'Assign', exact: true }).click();
  // The run has driven with the parts of the other setup.
  await page.getByRole('button', { name: 'Correct th' }).click();
  await expect.poll(() => linked(first)).toEqual([run._id, first._id]);
  await page.getByText(`${session.name} Run ${run.NRun}`).waitFor();

  await page.getByRole('button', { name: 'Auto-Rename' }).click();
  await expect
    .poll(() => store.get('CarSetup', first._id)?.title)
    .toContain(`Run ${run.NRunTiming} (Data: ${run.NRun} )`);

  const colleague = await world.open();
  await world.signIn(colleague, 'admin', `/setupsheets/${second._id}`);
  await assign(colleague);
  await colleague.getByRole('button', { name: 'Assign', exact: true }).click();
  await colleague.getByRole('button', { name: 'Correct th' }).click();
  // This is the first person's page, still on the setup that has just lost the run. The notice
  // there leads to the setup that took its place.
  await page.getByRole('button', { name: /assigned to this run has been changed/ }).click();
  await expect.poll(() => page.getByTestId('setup-sheet-title').inputValue()).toBe(second.title);
  // Its own move to the run was no reason to take the sheet away.
  expect(await colleague.getByTestId('setup-sheet-title').inputValue()).toBe(second.title);
});

test('no figure of the widest table in a run sheet covers its neighbour', async () => {
  const { server } = world;
  const { _id: setupID } = setupOf('AMGGT3C190QDR');
  const run = server.store.all('RunSheet').findLast(({ setupID }) => setupID) as Stored;
  // Figures with many characters: 0.1025 is shown as 102.5, and the camber is stored in radians
  // but shown as -3.25 degrees.
  const corner = { hRide: 0.1025, suspension: { aCamber: (-3.25 * Math.PI) / 180, xBumpStopGap: 0.01225 } };
  const setup = { frontLeft: corner, frontRight: corner, rearLeft: corner, rearRight: corner };
  // One transaction fills the setup and gives it to the run, so no reader sees the run with a
  // setup that is half prepared.
  server.store.transaction(() => {
    const writer = { ...server, claims: null, address: '' };
    update(writer, 'CarSetup', setupID, setup);
    update(writer, 'RunSheet', run._id, { setupID });
  });
  const page = await world.open();
  await world.signIn(page, 'marta', `/protocol/runsheets/${run._id}`);
  await page.getByRole('button', { name: 'Setup Sheet', exact: true }).click();
  // Widths mean something only with the figures in place, so the measuring waits until one of them
  // is shown.
  await expect.poll(() => field(page, 'frontLeft.suspension.aCamber').inputValue()).toBe('-3.25');
  // A cell whose content is wider than its visible box runs into its neighbour. One pixel is
  // allowed for rounding.
  const isCovering = (cells: Element[]) => cells.filter((cell) => cell.scrollWidth > cell.clientWidth + 1).length;
  const cells = page.locator('td:has([data-testid^="setupsheetfield-"]) > div > div');
  // If the selector matched nothing, a count of zero covering cells would prove nothing.
  expect(await cells.count()).toBeGreaterThan(30);
  await expect.poll(() => cells.evaluateAll(isCovering)).toBe(0);
});

test.each(['FLEX', 'VORTAN_ORECA_LMP2'])(
  'the figures of a %s setup are whole and stand apart in any width',
  async (style) => {
    const { server } = world;
    const { _id } = setupOf(style);
    const suspension = { aToe: (-12.25 * Math.PI) / 180, hToeShim: -0.01225, hPushRodShim: -0.01225 };
    const writer = { ...server, claims: null, address: '' };
    server.store.transaction(() => update(writer, 'CarSetup', _id, { frontLeft: { hRide: 0.1025, suspension } }));
    const page = await world.open();
    await world.signIn(page, 'admin', `/setupsheets/${_id}`);
    await expect.poll(() => field(page, 'frontLeft.hRide').inputValue()).toBe('102.5');
    // Runs in the browser, so its helper is defined inside. It returns the labels of the inputs at
    // fault, and a failing test then names them.
    const faults = (inputs: Element[]) => {
      // The last input has no neighbour and gets an empty frame at 0, 0, which the comparison
      // below doesn't count as covering.
      const frameOf = (input?: Element) => input?.closest('span')?.getBoundingClientRect() ?? new DOMRect();
      return inputs
        .filter((input, at) => {
          // An input is at fault if its text is cut off, if the next one in the same row begins
          // more than a pixel before it ends, or if it sticks out of its section. With a right
          // edge at 200, a neighbour at 198 covers it and one at 199.5 doesn't.
          const { right, top } = frameOf(input);
          const next = frameOf(inputs[at + 1]);
          const end = input.closest('section')?.getBoundingClientRect().right ?? 0;
          const isCovered = next.top === top && next.left > frameOf(input).left && next.left < right - 1;
          return input.scrollWidth > input.clientWidth + 1 || isCovered || right > end;
        })
        .map(({ ariaLabel }) => ariaLabel);
    };
    // The same page is resized in steps and asked repeatedly, as the layout may need a moment to
    // follow.
    for (const width of [800, 860, 1030, 1280]) {
      await page.setViewportSize({ width, height: 800 });
      const inputs = page.locator('main section input[data-testid^="setupsheetfield-"]');
      await expect.poll(() => inputs.evaluateAll(faults), { message: `${width} px` }).toEqual([]);
    }
  },
);
