/*
 * Drives the administration of tracks, layouts, events and sessions in a browser and compares the
 * server's store before and after. The tests share one world and run in turn: the first renames
 * the layout "Grand Prix" to "Grand Prix 2027", so the second finds it by its acronym and the
 * third by a pattern that fits both names. Changes that reach further than the edited record are
 * tried twice, first with "Back", which must leave the store alone, then confirmed.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { create } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * The exact name matters: "Save" would otherwise match "Save Page 1" and "Save Championship
 * Standings", too.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click();
/**
 * Hands the page a file made from text, without one on the disk. The type is given separately from
 * the name, so a picture can be announced that is none.
 */
const pick = (page: Page, name: string, text: string, mimeType = 'text/csv') =>
  page.locator('input[type=file]').setInputFiles({ name, mimeType, buffer: Buffer.from(text) });

/**
 * Three points with a right angle, 1000 along x and then 800 along y, so a rotation visibly
 * changes the drawn path.
 */
const map = 'x,y,time,distance\n0,0,0,0\n1000,0,10,1000\n1000,800,18,1800';

test('a layout and its map are edited on several tabs and saved at once', async () => {
  const { store } = world.server;
  const [layout] = store.where('TrackLayout', 'name', 'Grand Prix');
  // Reads the store at each call, while `layout` remains the state from before the test.
  const stored = () => store.get('TrackLayout', layout._id);
  const page = await world.open();
  await world.signIn(page, 'claire', '/admin/tracks');

  await page.getByRole('button', { name: 'Karlsholm Ring' }).click();
  const row = page.getByRole('row', { name: /Grand Prix/ });
  await row.getByText('4.71km').waitFor();
  await row.getByRole('button', { name: 'edit item' }).click();
  // Just over the limit of 30 km. The message is a warning and does not stop the save: 30,001 m is
  // stored at the end.
  await page.getByLabel('Lap Length (Official)').fill('30.001');
  await page.keyboard.press('Tab');
  await page.getByText('is greater than 30km').waitFor();
  await openTab(page, 'Track Information');
  await page.getByLabel('Pit Loss').fill('');
  await page.getByLabel('Pit Length').fill('340.5');

  await openTab(page, 'Track Map XY');
  await pick(page, 'map.csv', map);
  const drawing = page.getByRole('img', { name: 'Track map' }).locator('path');
  const lines = () => drawing.getAttribute('d');
  // The path as drawn before the rotation; the poll below waits until it differs, and `turned` is
  // then the one to compare with.
  const straight = await lines();
  await page.getByLabel('Rotation').fill('90');
  await expect.poll(lines).not.toBe(straight);
  const turned = await lines();

  // The fourth line below the header has four cells, as it should, but no numbers in them.
  await pick(page, 'notes.csv', `${map}\nfour,cells,are,here`);
  await page.getByText(/^Line: 4 is faulty/).waitFor();
  await pick(page, 'gps.csv', 'lat,lon\n11.5,48.1,0,0');
  await page.getByText('Expected coordinate type of file to be: xy, but got: latlong instead.').waitFor();
  // Both files were refused, and neither the map nor its rotation was lost.
  await expect.poll(lines).toBe(turned);

  // A tab is left only with what can be saved.
  await openTab(page, 'Overview');
  const name = page.getByLabel('Name');
  await name.fill('');
  await openTab(page, 'Track Map XY');
  // Instead of the other tab, the click leads back to the empty field.
  await expect.poll(() => name.evaluate((field) => field === document.activeElement)).toBe(true);
  await name.fill('Grand Prix 2027');
  // A map that was picked is still there after a look at another one.
  await openTab(page, 'Track Map XY');
  await expect.poll(lines).toBe(turned);
  // Up to here everything lives in the page; picking files and changing tabs has stored nothing.
  expect(stored()).toEqual(layout);

  // What somebody else stores meanwhile stays.
  store.transaction(() => store.put('TrackLayout', { ...layout, lapLengthRoulette: 4700 }));
  await press(page, 'Save');
  await page.getByText('Track layout updated').waitFor();
  await page.getByRole('heading', { name: 'Track List' }).waitFor();
  // The 4700 stored by somebody else survives, so the save doesn't write back the layout as it was
  // loaded. The emptied pit loss is gone; toEqual takes a missing field and an undefined one as
  // the same. The rotation is kept as a line at the end of the map.
  expect(stored()).toEqual({
    ...layout,
    name: 'Grand Prix 2027',
    lapLengthRoulette: 4700,
    lapLengthOfficial: 30_001,
    pitLoss: undefined,
    pitLength: 340.5,
    mapTrackXyCsv: `${map}\nDefaultRotation=90`,
  });
});

test('a corrected lap length reaches all runs on the layout, after a question', async () => {
  const { store } = world.server;
  const [layout] = store.where('TrackLayout', 'acronym', 'GP');
  // A run has many laps, so the Set leaves each run once; otherwise the number in the question
  // would not fit.
  const runs = [...new Set(store.where('Lap', 'trackLayoutID', layout._id).map(({ runSheetID }) => runSheetID))];
  // Distances come in the order of `runs`, which lets the comparison at the end go by index.
  const distances = () => runs.map((id) => store.get('RunSheet', id)?.mileage);
  const before = distances();
  const page = await world.open();
  await world.signIn(page, 'claire', `/admin/track-layout/${layout._id}/overview`);
  await page.getByLabel('Lap Length (Car Data)').fill('5');
  await press(page, 'Save');
  await page.getByText(`This changes the distance of ${runs.length} runs on this layout since`).waitFor();
  await press(page, 'Back');
  // Waits until the question has gone, so that the next "Save" is not pressed behind it.
  await page.getByText('This changes the distance').waitFor({ state: 'detached' });
  expect(distances()).toEqual(before);
  await press(page, 'Save');
  await press(page, `Correct ${runs.length} runs`);
  await page.getByText('Track layout updated').waitFor();
  // Laps out of the pits and into them have lengths of their own.
  const ordinary = runs.map((id) =>
    store.where('Lap', 'runSheetID', id).filter((lap) => !/^(IN|OUT)$/.test(lap.lapType)),
  );
  // Metres that each ordinary lap gains. If the layout had 4710 m before, that is 290, and a run
  // with 10 such laps gets 2900 m longer. A lap without a type counts as ordinary here, as the
  // pattern doesn't match it.
  const longer = 5000 - layout.lapLengthCarData;
  expect(distances()).toEqual(before.map((distance, run) => distance + ordinary[run].length * longer));
});

test('laps that name no layout change their length with the first one of the event, after a question', async () => {
  const { server } = world;
  const { store } = server;
  // With more than one layout, another can become the first of the event.
  const [event] = store.all('Event').filter(({ trackLayoutIDs }) => trackLayoutIDs.length > 1);
  const [session] = store.where('Session', 'eventID', event._id).filter(({ shortName }) => shortName === 'Q');
  const run = store.transaction(() => {
    const context = { ...server, claims: null, address: '' };
    const { _id: runSheetID } = create(context, 'RunSheet', { sessionID: session._id, NRun: 1 });
    // The lap is given no trackLayoutID, so its length has to come from the event. Being the run's
    // only lap, it makes up the whole distance.
    create(context, 'Lap', { runSheetID, tLapManual: 104, NLapRun: 1 });
    return runSheetID;
  });
  const distance = () => store.get('RunSheet', run)?.mileage;
  const before = distance();
  const page = await world.open();
  await world.signIn(page, 'claire', `/admin/event-manager/events/edit/${event._id}`);
  await page
    .getByRole('button', { name: /Grand Prix/ })
    .first()
    .click();
  await press(page, 'Save');
  await page.getByText('this changes the distance of 1 run of this event').waitFor();
  await press(page, 'Back');
  expect(distance()).toBe(before);
  await press(page, 'Save');
  await press(page, 'Change 1 run');
  // A single lap changes, so the drop is the difference between the lap lengths of the two
  // layouts, here more than 1000 m.
  await expect.poll(distance).toBeLessThan(before - 1000);
});

test('the picture of a track opens in a new window, where its scripts do not run', async () => {
  const [track] = world.server.store.where('Track', 'name', 'Autodromo Sereno');
  const page = await world.open();
  // Behind a proxy the server doesn't know its own address.
  await page.route('**/graphql', async (route) => {
    // Passes the real answer on with just the upload address replaced by one where nothing
    // answers. A page that used the address as sent could not show the picture. The route is set
    // before signing in, so the first answers are covered as well.
    const response = await route.fetch();
    const body = (await response.text()).replaceAll(`${world.address}/upload`, 'http://127.0.0.1:1/upload');
    await route.fulfill({ response, body });
  });
  await world.signIn(page, 'admin', `/admin/tracks/${track._id}`);
  await page.getByText('No image uploaded.').waitFor();
  const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><rect width="300" height="200"/>';
  // If it ran, the root element would have the id "run", which can be looked for afterwards.
  const script = '<script>document.documentElement.setAttribute("id", "run")</script>';
  await pick(page, 'broken.png', 'no picture', 'image/png');
  await page.getByText('"broken.png" is no picture that can be shown').waitFor();
  await pick(page, 'map.svg', `${drawing}${script}</svg>`, 'image/svg+xml');

  // The wait for the new window has to begin before the click that opens it.
  const [picture] = await Promise.all([
    page.context().waitForEvent('page'),
    page.getByRole('link', { name: 'Track map image' }).click(),
  ]);
  // count() doesn't wait, so without this a window still loading would have no "#run" for the
  // wrong reason.
  await picture.waitForLoadState();
  expect(await picture.locator('svg').count()).toBe(1);
  expect(await picture.locator('#run').count()).toBe(0);

  await page.getByLabel('Altitude (m)').fill('');
  await press(page, 'Remove image');
  await press(page, 'Delete Track Image');
  await page.getByText('No image uploaded.').waitFor();
  await press(page, 'Save');
  await page.getByRole('heading', { name: 'Track List' }).waitFor();
  // Apart from the altitude the track is as before: the picture that was added and removed leaves
  // nothing behind.
  expect(world.server.store.get('Track', track._id)).toEqual({ ...track, altitude: undefined });
});

test('a track that events need is not deleted, and says so', async () => {
  const page = await world.open();
  await world.signIn(page, 'admin', '/admin/tracks');
  const row = page.getByRole('row', { name: /Autodromo Sereno/ });
  await row.getByRole('button', { name: 'delete item' }).click();
  // This is only a notice, and the deletion can still be tried; the refusal comes after "Delete
  // Track", because of the events.
  await page.getByText('Please note this track has 1 track layout that may be used in events').waitFor();
  await press(page, 'Delete Track');
  await page.getByText(/still used by .* event/).waitFor();
  expect(world.server.store.where('Track', 'name', 'Autodromo Sereno')).toHaveLength(1);
});

test('the standings of a session are put right and go to the timing as a file', async () => {
  const { store } = world.server;
  const [session] = store.all('Session');
  const driver = { startNumber: '7', acronym: 'ABC', driverID: 'a', contestantID: 'c', prevRacePositions: [2, 1] };
  const other = { ...driver, startNumber: '8', acronym: 'DEF', driverID: 'b' };
  // Stored with rank 2 first; after the save below the list is in order of rank.
  const driverChampionshipStandings = [
    { ...other, rank: 2, points: 18 },
    { ...driver, rank: 1, points: 20 },
  ];
  const live = ({ startNumber, acronym, driverID }: typeof driver) => ({ startNumber, acronym, driverID });
  // ABC starts at position 1 and DEF at 2, the reverse of what "Move DEF up" should leave.
  const liveStandings = [driver, other].map((one, place) => ({ ...live(one), position: place + 1 }));
  store.transaction(() => store.put('Session', { ...session, driverChampionshipStandings, liveStandings }));

  const page = await world.open();
  await world.signIn(page, 'admin', `/admin/event-manager/sessions/edit/${session._id}`);
  await page.getByLabel('points of ABC').fill('25');
  await page.getByLabel('Export DEF').uncheck();
  // Exported before saving, so the file has to take the 25 points from the page; the store still
  // says 20.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Export Standing to CHX')]);
  expect(download.suggestedFilename()).toBe('ChronalisImport');
  const file = await readFile(await download.path(), 'latin1');
  // DEF is missing because its box is cleared. Lines end in CRLF and an empty line closes the
  // entry.
  expect(file).toBe('[Driver(7,ABC)]\r\nChampionshipPoints=25\r\n\r\n');

  await press(page, 'Save Championship Standings');
  await page.getByText('Championship standings saved').waitFor();
  await press(page, 'Move DEF up');
  await press(page, 'Save Page 1');
  await page.getByText('Live standings saved').waitFor();
  // Clearing the export box did not remove DEF from the standings. The positions are numbered anew
  // after the move, and fields the page doesn't edit, like prevRacePositions, are still there.
  expect(store.get('Session', session._id)).toMatchObject({
    driverChampionshipStandings: [
      { ...driver, rank: 1, points: 25 },
      { ...other, rank: 2, points: 18 },
    ],
    liveStandings: [
      { ...live(other), position: 1 },
      { ...live(driver), position: 2 },
    ],
  });
});
