/*
 * Follows sets of tyres from creation and warehouse through heating to imports and reports, in a
 * browser and with the store as witness. place() and entryNow() read the store afresh and give the
 * car's selection and its entry in the event; open() writes that selection to localStorage before
 * the sign-in, so that pages start with this car. The tests share one world and add to it, so the
 * one that counts sets takes their number beforehand. Uploads are built in memory, and downloads
 * are read back as text.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Without SHOTS in the environment no picture is taken, and the call does nothing.
 */
const shot = async (page: Page, name: string) =>
  process.env.SHOTS && page.screenshot({ path: `${process.env.SHOTS}/${name}.png` });

/** The event at which car 7 has run, and the car. */
function place() {
  const { store } = world.server;
  // One known run sheet is the way in: it names the session and the car, and the session leads up
  // to event, season and series.
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  const { eventID } = store.get('Session', run.sessionID) as Stored;
  const { seasonID } = store.get('Event', eventID) as Stored;
  const { raceSeriesID } = store.get('Season', seasonID) as Stored;
  return { raceSeriesID, seasonID, eventID, sessionID: run.sessionID, contestantID: run.contestantID };
}

async function open(path: string, page?: Page) {
  const opened = page ?? (await world.open());
  await opened.evaluate(
    (selection) => localStorage.setItem('runsheet.mainviewSelections', JSON.stringify(selection)),
    place(),
  );
  await world.signIn(opened, 'aiko', path);
  return opened;
}

const entryNow = () => {
  const { eventID, contestantID } = place();
  return world.server.store.get('Event', eventID)?.contestants.find(({ _id }: Stored) => _id === contestantID);
};

test('a tyre engineer creates a run of sets for an event', async () => {
  const { store } = world.server;
  const { contestantID } = place();
  const before = entryNow().tyreSetIDs.length;
  const page = await open('/tyres/tyresheet/event-tyres');
  await page.getByRole('button', { name: 'Add event tyre' }).click();
  await page.getByRole('menuitem', { name: 'Create Multiple Tyres' }).click();
  await page.getByRole('heading', { name: 'Add event tyres' }).waitFor();
  await page.getByLabel('Chassis (x)').fill('C7');
  // Both ends count, so 1:40 is 40 sets, over the limit of 30, and 98:100 further down is three.
  await page.getByLabel('Set Number(s)').fill('1:40');
  // x is replaced by the chassis and s by the set number. Without p, the position, the four tyres
  // of a set would share one name, so the form asks for something to tell them apart and Save
  // stays disabled.
  await page.getByLabel('Name Format').fill('x-s');
  await page.getByText('That is 40 set numbers, and at most 30 can be created at once').waitFor();
  await page.getByLabel('Set Number(s)').fill('98:100');
  await page.getByText('to tell the tyres apart').waitFor();
  expect(await page.getByRole('button', { name: 'Save' }).isDisabled()).toBe(true);
  await page.getByLabel('Name Format').fill('x-s p');
  await page.getByLabel('Compound').fill('Hard');
  await page.getByLabel('Minimum Pressure (Team)').fill('165');
  await shot(page, 'create');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('3 tyre sets created, with 12 tyres').waitFor();
  // It leads back without asking about changes that are stored by now.
  await page.getByRole('gridcell', { name: 'C7-098' }).waitFor();

  // In the names 98 and 99 are padded to the width of 100, while the number stays a plain 99.
  const [set] = store.where('TyreSet', 'name', 'C7-099');
  expect(set.number).toBe(99);
  expect(store.get('Tyre', set.tyreIDRL)).toMatchObject({ name: 'C7-099 RL', compound: 'Hard', pTyreMinTeam: 165_000 });
  expect(entryNow().tyreSetIDs).toHaveLength(before + 3);
  expect(store.get('Contestant', contestantID)?.tyreSetIDs).toContain(set._id);
});

test('a set from the warehouse goes to an event and leaves it again', async () => {
  const { store } = world.server;
  const { eventID, seasonID, raceSeriesID, contestantID } = place();
  const nameOf = (kind: string, id: string) => store.get(kind, id)?.name;
  const [set] = store.where('TyreSet', 'name', '8-S1');
  const page = await open('/tyres/warehouse');
  const row = page.getByRole('row', { name: '8-S1' });
  await row.getByRole('button', { name: '8-S1', exact: true }).click();
  await page.getByText('8-S1 FL').waitFor();
  await shot(page, 'warehouse-tyres');
  await page.keyboard.press('Escape');

  await row.getByRole('button', { name: 'Event', exact: true }).click();
  const picker = page.getByRole('dialog');
  await picker.getByRole('button', { name: nameOf('RaceSeries', raceSeriesID), exact: true }).click();
  await picker.getByRole('button', { name: nameOf('Season', seasonID), exact: true }).click();
  await shot(page, 'warehouse-picker');
  await picker.getByRole('button', { name: 'Back' }).click();
  await picker.getByRole('button', { name: nameOf('Season', seasonID), exact: true }).click();
  await picker.getByRole('button', { name: nameOf('Event', eventID), exact: true }).click();
  await picker.getByRole('button', { name: '#7', exact: true }).click();
  await page.getByText('Tyre set assigned').waitFor();
  // Once the dialog is closed, the focus has to be back on the button that opened it, so that the
  // keyboard goes on from there.
  const hasFocus = () =>
    row.getByRole('button', { name: 'Event', exact: true }).evaluate((button) => button === document.activeElement);
  await expect.poll(hasFocus).toBe(true);
  expect(entryNow().tyreSetIDs).toContain(set._id);

  // Car 8 has it there, too, and keeps it.
  await row.getByRole('button', { name: /^All \d+ events/ }).click();
  await shot(page, 'warehouse-events');
  const assignment = new RegExp(`^${nameOf('Event', eventID)} - .*#7`);
  await page.getByRole('dialog').getByRole('button', { name: assignment }).click();
  const question = page.getByRole('dialog', { name: 'Removal confirmation' });
  // Both cars are marked for removal at first, and this click takes car 8 out of it.
  await question.getByLabel('#8').click();
  await shot(page, 'warehouse-remove');
  await question.getByRole('button', { name: 'Remove' }).click();
  await page.getByText('Tyre set unassigned').waitFor();
  const holders = store.get('Event', eventID)?.contestants.filter((one: Stored) => one.tyreSetIDs?.includes(set._id));
  expect(holders.map(({ _id }: Stored) => _id)).toEqual([expect.not.stringMatching(contestantID)]);
});

test('two people heat the same tyre, and no stage is lost', async () => {
  const { store } = world.server;
  const [one, two] = await Promise.all([open('/protocol/tyre-heating'), open('/protocol/tyre-heating')]);
  const name = '7-S1 FL';
  const tyre = () => store.where('Tyre', 'name', name)[0];
  const stages = () => tyre().heatingSchedule.map(({ temperature, duration }: Stored) => [temperature, duration]);
  const [first, ...others] = stages();
  const field = (page: Page, what: string, stage: number) => page.getByLabel(`${what} of stage ${stage}, ${name}`);
  // Window two has to show the old stages before window one adds one, or it would have nothing
  // outdated to save from.
  await field(two, 'Duration', 1).waitFor();

  await one.getByRole('button', { name: `Add stage, ${name}` }).click();
  // The first, the others and the new one, numbered from 1: of three stages, others holds two, and
  // the new one is number 4.
  const added = others.length + 2;
  await field(one, 'Temperature', added).fill('95');
  await field(one, 'Temperature', added).blur();
  await expect.poll(() => stages().at(-1)).toEqual([95, 0]);
  // This window still shows the stages as they were.
  await field(two, 'Duration', 1).fill('77');
  await field(two, 'Duration', 1).blur();
  // The whole list is compared. A save from the outdated window must change one duration and keep
  // the stage that window did not know of.
  await expect.poll(stages).toEqual([[first[0], 77], ...others, [95, 0]]);
  await field(two, 'Temperature', added).waitFor();
  await shot(two, 'heating');
  await two.getByRole('button', { name: `Remove stage ${added}, ${name}` }).click();
  await expect.poll(stages).toEqual([[first[0], 77], ...others]);
  // Window one edits a stage that is gone. The value cannot be stored, so it is kept as an unsaved
  // change, which gives its reason on a click.
  await field(one, 'Temperature', added).fill('96');
  await field(one, 'Temperature', added).blur();
  await one.getByRole('button', { name: '1 change not saved' }).click();
  await one.getByText('Somebody has removed this stage.').waitFor();
});

test('a tyre stays where it is while its stages make the table scroll by itself', async () => {
  const page = await open('/protocol/tyre-heating');
  const add = page.getByRole('button', { name: /^Add stage/ }).last();
  await add.scrollIntoViewIfNeeded();
  const placeNow = async () => (await add.boundingBox())?.y;
  const place = await placeNow();
  const isWide = () => page.locator('[data-wide]').count();
  // The comma and the space stay in the name, so the selector below looks for labels that end in,
  // say, ", 7-S1 FL", and passes over a longer name that happens to end alike.
  const name = (await add.getAttribute('aria-label'))?.replace('Add stage', '') ?? '';
  const stages = page.getByRole('button', { name: /^Remove stage/ }).and(page.locator(`[aria-label$="${name}"]`));
  // Stages are added until the table is marked as wide. The limit of 20 ends the loop if that does
  // not happen.
  while (!(await isWide())) {
    const before = await stages.count();
    expect(before).toBeLessThan(20);
    await add.click();
    await expect.poll(() => stages.count()).toBe(before + 1);
  }
  // A precision of -1 allows a difference of less than 5 pixels.
  await expect.poll(placeNow).toBeCloseTo(place ?? 0, -1);
});

test("the files of an event's tyres", async () => {
  const { store } = world.server;
  const page = await open('/tyres/tyresheet/event-tyres');
  const choose = async (entry: string) => {
    await page.getByTestId('table-settings-menu').click();
    await page.getByRole('menuitem', { name: entry }).click();
  };
  /** The text of a PDF stands in it as it is. */
  const written = async (start: () => Promise<void>) => {
    // The wait is set up before the click, since a download that begins while nobody listens would
    // be missed.
    const [download] = await Promise.all([page.waitForEvent('download'), start()]);
    if (process.env.SHOTS) await download.saveAs(`${process.env.SHOTS}/${download.suggestedFilename()}`);
    // latin1 makes one character of each byte, so the binary parts of the file cannot break the
    // search for text.
    return { name: download.suggestedFilename(), text: readFileSync(await download.path(), 'latin1') };
  };

  const tyreLine = (set: number, position: string) =>
    `${set}|${position}||Soft|RIM${set}${position}||AS${set}${position}|0326|215|M9|2050|5|200|210|220|230|240`;
  const lines = ['LF', 'RF', 'LR', 'RR'].map((position) => tyreLine(41, position));
  // The broken line is the ninth: a line with a bar, three empty ones and four tyres come before
  // it. The tyre after it is still imported, which makes five.
  const text = ['|', '', '', '', ...lines, '41|?', tyreLine(42, 'LF')].join('\r\n');
  await page.getByLabel('Tyre file').waitFor({ state: 'attached' });
  await page
    .getByLabel('Tyre file')
    .setInputFiles({ name: 'tyres.csv', mimeType: 'text/csv', buffer: Buffer.from(text) });
  await page.getByText('Line 9: It has 2 fields in place of 17').waitFor();
  await shot(page, 'import');
  await page.getByRole('button', { name: 'Import Tyres' }).click();
  await page.getByText('5 tyres imported').waitFor();
  const { eventID } = place();
  const setName = `Set 41 - #7 - ${store.get('Event', eventID)?.name}`;
  expect(store.where('TyreSet', 'name', setName)).toHaveLength(1);
  await page.getByText(setName).first().waitFor();

  await page.getByRole('button', { name: 'Add event tyre' }).click();
  await page.getByRole('menuitem', { name: 'Import from Template' }).click();
  const entry = { setNumbers: '51', nameFormat: 'T-s p', type: { name: 'set' }, addTyreSetToEvent: true };
  const template = (entries: unknown) => ({
    name: 'template.json',
    mimeType: 'application/json',
    buffer: Buffer.from(JSON.stringify(entries)),
  });
  const file = page.getByRole('dialog').locator('input[type=file]');
  // The limit of the form holds for a template, too, and the message counts the entries from 1.
  await file.setInputFiles(template([{ ...entry, setNumbers: '1:40' }]));
  await shot(page, 'template');
  await page.getByRole('button', { name: 'Add Tyres' }).click();
  await page.getByText('Entry 1: That is 40 set numbers').waitFor();
  await file.setInputFiles(template([entry]));
  await page.getByRole('button', { name: 'Add Tyres' }).click();
  await page.getByText('4 tyres created from the template').waitFor();
  await page.getByText('T-51').first().waitFor();

  const list = await written(() => choose('Download Loading List'));
  expect(list.name).toMatch(/^Loading_List_.*_Car7\.pdf$/);
  expect(list.text).toContain('RIM41RF');

  await choose('Export Mileage Report');
  await shot(page, 'report');
  // The listener is added once the report dialog is open, so it sees what printing asks for: one
  // query for the infos of run sheets, and no other with RunSheet in its name. Requests without a
  // named query add an empty text.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(/query (\w+)/.exec(request.postData() ?? '')?.[1] ?? ''));
  const report = await written(() => page.getByRole('button', { name: 'Print' }).click());
  expect(report.name).toMatch(/^Mileage_Report_.*_Car7\.pdf$/);
  // A PDF puts its text in round brackets, so this finds 7-S1 as a whole piece of text and not as
  // the start of 7-S1 FL.
  expect(report.text).toContain('(7-S1)');
  expect(asked.filter((name) => name.includes('RunSheet'))).toEqual(['GetRunSheetInfosBySessionIDs']);

  await page.getByRole('link', { name: 'Tyre Mileage' }).click();
  await page.getByText('Event Start').waitFor();
  await shot(page, 'graph');
});
