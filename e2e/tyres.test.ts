/*
 * Fills in the tyres of run sheets in real browser pages and compares what the pages show with
 * what the server's store holds. The tests share one world, and the last two work on the same run,
 * so a later test starts from what an earlier one stored. Each opens its pages at a run, enters
 * values by test id, and then polls the store, because a change arrives there some time after the
 * key press. Fields take the units people write, while the store holds pascals, kelvins and
 * metres.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { update } from '../server/write.ts';
import { corners } from '../src/domain/corners.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// When the world fails to open, there is nothing to close, and the question mark keeps that first
// error from being hidden by a second one.
afterAll(() => world?.close());

const field = (page: Page, name: string) => page.getByTestId(`runsheetfield-${name}`);
/**
 * Reads the record anew at each call, so that a poll sees the run as it is by then.
 */
const runNow = (_id: string) => world.server.store.get('RunSheet', _id);

async function openRun(person: 'aiko' | 'tom' | 'admin', runSheetID: string) {
  const page = await world.open();
  await world.signIn(page, person, `/protocol/runsheets/${runSheetID}`);
  // Callers go on to fill in fields at once, so the page is handed over only when the form is
  // there.
  await field(page, 'tyreFL.pTyreStartRun').waitFor();
  return page;
}

test('three people fill in the tyres of one run while its set changes and the server restarts', async () => {
  const [run] = world.server.store.where('RunSheet', 'info', 'Quali preparation');
  // The position of a person in this list is the `place` that decides below which corner and which
  // list points are theirs.
  const pages = await Promise.all((['aiko', 'tom', 'admin'] as const).map((person) => openRun(person, run._id)));

  const rounds = 4;
  /** Each has a corner's pressure and temperature, and one point of the lists that all three fill in. */
  const entriesOf = (place: number, round: number) => [
    [`tyre${corners[place]}.pTyreStartRun`, `1.${place + 5}${round}`],
    [`tyre${corners[place]}.TTyrePostRun`, `${80 + place}.${round}`],
    [`tyreFL.TTyreSurface[${place}]`, `${90 + place}.${round}`],
    [`tyreFL.hTyreTread[${place}]`, `${place + 1}.${round}0`],
  ];
  // Changing rounds change every value, so an old value that won over a newer one would show. For
  // place 2 in round 4 the entries are a pressure of 1.74, a temperature of 82.4, a surface point
  // of 92.4 and a tread of 3.40.
  const setSelect = (page: Page) => field(page, 'tyreset');
  const setName = '7-M4';
  async function write(page: Page, place: number) {
    for (let round = 1; round <= rounds; round++) {
      // Filling a field moves the focus to it, which leaves the one before.
      for (const [name, text] of entriesOf(place, round)) await field(page, name).fill(text);
      // No further field takes the focus from the last one of a round, so Tab has to leave it.
      await page.keyboard.press('Tab');
      // Only the first person changes the set, halfway through, so that the remaining rounds are
      // entered on a run that already has other tyres.
      if (place === 0 && round === 2) await setSelect(page).selectOption({ label: setName });
    }
  }
  // The restart runs beside the three writers and not before or after them. `map` hands each page
  // its index as `place`.
  await Promise.all([world.restartServer(1000, true), ...pages.map(write)]);

  // Only the last round counts: four entries of each person, twelve in all, and every page has to
  // show all twelve, including those its user didn't type.
  const entries = pages.flatMap((_, place) => entriesOf(place, rounds));
  const [set] = world.server.store.where('TyreSet', 'name', setName);
  for (const page of pages) {
    const shown = () => Promise.all(entries.map(async ([name]) => [name, await field(page, name).inputValue()]));
    await expect.poll(shown).toEqual(entries);
    await expect.poll(() => setSelect(page).inputValue()).toBe(set._id);
  }
  // Converting units leaves rounding errors, as in 80.4 + 273.15, so numbers are compared to six
  // decimals.
  const near = (value: number) => expect.closeTo(value, 6);
  // The pressure 1.54 of the first corner is stored as 154000, and the tread 1.40 as 0.0014. The
  // IDs of the tyres must be those of the new set, next to values that were entered before and
  // after it was chosen.
  await expect
    .poll(() => runNow(run._id))
    .toMatchObject({
      tyreSetID: set._id,
      tyreFL: {
        tyreID: set.tyreIDFL,
        pTyreStartRun: near(154_000),
        TTyrePostRun: near(80.4 + 273.15),
        TTyreSurface: [90.4, 91.4, 92.4].map((value) => near(value + 273.15)),
        hTyreTread: [0.0014, 0.0024, 0.0034].map(near),
      },
      tyreFR: { tyreID: set.tyreIDFR, pTyreStartRun: near(164_000) },
      tyreRL: { tyreID: set.tyreIDRL, pTyreStartRun: near(174_000) },
    });
});

test("a run's tyres are filled in with the keyboard alone, and without looking at it", async () => {
  const [run] = world.server.store.where('RunSheet', 'info', 'Race fuel');
  const page = await openRun('aiko', run._id);
  const { keyboard } = page;
  const [set] = world.server.store.where('TyreSet', 'name', '7-S2');
  await field(page, 'tyreset').focus();
  // A focused select picks the option whose label starts with the typed letters.
  await keyboard.type('7-S2');
  await keyboard.press('Tab');
  await expect.poll(() => runNow(run._id)?.tyreSetID).toBe(set._id);
  // The single tyres are those of the set.
  for (const _ of corners) await keyboard.press('Tab');

  // Types blindly into whatever has the focus. The key after each text must lead to the next
  // field, so the order of the texts is the order of the fields, and one field too many or too few
  // would shift all that follow.
  const enter = async (texts: readonly (string | number)[], key = 'Tab') => {
    for (const text of texts) {
      await keyboard.type(String(text));
      await keyboard.press(key);
    }
  };
  const start = [151, 152, 153, 154];
  const target = [191, 192, 193, 194];
  // Three ways to write a pressure: 185 without a separator, 1,86 with a comma and 1.87 with a
  // point. They have to end up as 185000, 186000 and 187000.
  const after = [185, '1,86', '1.87', 188];
  const bled = [181, 182, 183, 184];
  for (const row of [start, target, after]) await enter(row);
  // The key of the number pad does the same.
  await enter(bled, 'Enter');
  await enter([60, 61, 62, 63]);
  await enter([80, 81, 82, 83]);
  // Three points for each of the four corners, corner after corner.
  const surface = Array.from({ length: 12 }, (_, place) => 85 + place);
  await enter(surface);
  const tread = Array.from({ length: 12 }, (_, place) => `1.${10 + place}`);
  await enter(tread);

  const near = (value: number) => expect.closeTo(value, 6);
  const expected = corners.map((corner, place) => {
    // Cuts out the three points of one corner. Place 1 gets the entries 3 to 5, which are 88, 89
    // and 90 for the surface and 1.13, 1.14 and 1.15 for the tread.
    const points = <Point>(list: readonly Point[]) => list.slice(3 * place, 3 * place + 3);
    const values = {
      pTyreStartRun: near(start[place] * 1000),
      pTyreTarget: near(target[place] * 1000),
      pTyrePostRun: near((185 + place) * 1000),
      pTyrePostRunBleed: near(bled[place] * 1000),
      TTyre: near(60 + place + 273.15),
      TTyrePostRun: near(80 + place + 273.15),
      TTyreSurface: points(surface).map((value) => near(value + 273.15)),
      hTyreTread: points(tread).map((text) => near(Number(text) / 1000)),
      tyreID: set[`tyreID${corner}`],
    };
    return [`tyre${corner}`, values];
  });
  await expect.poll(() => runNow(run._id)).toMatchObject(Object.fromEntries(expected));
  // Typed as 185, yet shown in the usual notation.
  expect(await field(page, 'tyreFL.pTyrePostRun').inputValue()).toBe('1.85');

  // The arrow keys lead to the buttons, which Tab passes.
  await field(page, 'tyreFL.pTyreStartRun').focus();
  // With the caret before the first character, the left arrow has no more text to pass and goes on
  // to the button.
  await keyboard.press('Home');
  await keyboard.press('ArrowLeft');
  const button = page.getByRole('button', { name: 'Read default pressure from event settings' });
  await expect.poll(() => button.evaluate((element) => element === document.activeElement)).toBe(true);
  await keyboard.press('Enter');
  // The typed start pressures ended at 154000, so this value can only come from the button.
  await expect.poll(() => runNow(run._id)?.tyreRR.pTyreStartRun).toBe(155_000);
});

test('a set is made on the spot, measured and corrected, and gives way to a single tyre', async () => {
  const { store } = world.server;
  const [run] = store.where('RunSheet', 'info', 'Race fuel');
  const [page, colleague] = await Promise.all([openRun('aiko', run._id), openRun('tom', run._id)]);
  const dialog = page.getByRole('dialog');
  await field(page, 'tyreset').selectOption({ label: 'Add new Tyre Set' });
  await dialog.getByLabel('Name').fill('Scrubbed');
  await page.keyboard.press('Enter');
  await dialog.waitFor({ state: 'detached' });
  // Follows the link from the run to its set, which shows that the new set was also put on the
  // run.
  await expect.poll(() => store.get('TyreSet', runNow(run._id)?.tyreSetID)?.name).toBe('Scrubbed');
  const [set] = store.where('TyreSet', 'name', 'Scrubbed');
  await expect
    .poll(() => store.get('Event', store.get('Session', run.sessionID)?.eventID)?.contestants)
    .toContainEqual(expect.objectContaining({ _id: run.contestantID, tyreSetIDs: expect.arrayContaining([set._id]) }));

  // Enters one depth in the dialog and returns the wear records of the front right tyre. The store
  // is read once, without a poll, so the record must be there when the dialog has gone.
  async function measure(name: string, depth: string) {
    await page.getByRole('button', { name: 'Edit Wear' }).click();
    await dialog.getByLabel(name).fill(depth);
    await page.keyboard.press('Enter');
    await dialog.waitFor({ state: 'detached' });
    return store.where('TyreWear', 'tyreID', set.tyreIDFR);
  }
  const [first] = await measure('FR O1', '2,8');
  const corrected = await measure('FR I5', '2.5');
  // 2,8 millimetres become 0.0028. Markers that nobody measured are null, and the second entry
  // must keep the first.
  const wearMarkers = { O1: 0.0028, OM2: null, M3: null, MI4: null, I5: 0.0025 };
  // One measurement, which still is of that moment.
  expect(corrected).toEqual([{ ...first, wearMarkers }]);

  await field(page, 'tyreFL.tyreID').selectOption({ label: '7-S1 FL' });
  const [single] = store.where('Tyre', 'name', '7-S1 FL');
  await expect.poll(() => runNow(run._id)?.tyreFL.tyreID).toBe(single._id);
  // A single tyre at one corner takes the set off the run, but the other corners keep the tyres
  // they had from it.
  expect(runNow(run._id)).toMatchObject({ tyreRR: { tyreID: set.tyreIDRR } });
  expect(runNow(run._id)?.tyreSetID ?? null).toBeNull();
  // Nobody can choose a rear tyre here, but another program may have put it on.
  const [rear] = store.where('Tyre', 'name', '7-S1 RL');
  const context = { ...world.server, claims: null, address: '' };
  // Writes through the server's own `update`, past the choices that the page offers.
  store.transaction(() => update(context, 'RunSheet', run._id, { tyreFR: { tyreID: rear._id } }));
  await expect.poll(() => field(page, 'tyreFR.tyreID').locator('option:checked').innerText()).toBe(rear.name);

  // His window was open before there was such a set. Who comes back to a list within a second finds it as it was.
  const sets = field(colleague, 'tyreset');
  async function comeBack() {
    // Focusing a field that already has the focus fires no event, so it has to be left first.
    await sets.blur();
    await sets.focus();
    return sets.innerText();
  }
  await expect.poll(comeBack).toContain('Scrubbed');
  await sets.selectOption({ label: 'Scrubbed' });
  await expect.poll(() => runNow(run._id)?.tyreSetID).toBe(set._id);
});
