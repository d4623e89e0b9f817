/*
 * Checks reports from the records in a store to the HTML body, the laid-out page and the joined
 * PDF. Most tests add records, let reportOf build the page and match its text; those that measure
 * layout load tables into a real browser through onPaper and run only where one is found. One
 * store, one folder of files and one signed-in user serve all tests, so records pile up, and a
 * test that builds a report adds an event of its own to stay apart from the others.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { constants, deflateSync } from 'node:zlib';
import { PDFDocument } from '@cantoo/pdf-lib';
import { afterAll, expect, test } from 'vitest';
import { reportConfigSchema } from '../../src/reports/config/report-config.ts';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { finishReport } from './attachments.ts';
import { endReportBrowser, hasBrowser, withPage } from './browser.ts';
import { noteContent } from './notes.ts';
import { repeatGroups } from './repeatGroups.ts';
import { openReport } from './report.ts';
import { reportPage } from './reportPage.ts';
import { reportStyle } from './style.ts';
import { type Column, table } from './table.ts';

const { add, ask, get, asker, signIn } = openStore();
/**
 * Uploads are written here under the IDs of their File records, not their names, because that is
 * where the report looks for them.
 */
const files = mkdtempSync(join(tmpdir(), 'report-'));
afterAll(async () => {
  await endReportBrowser();
  rmSync(files, { recursive: true });
});

/**
 * Goes under the pages that a test asks for, so these two are off unless the test names them. The
 * spread is shallow: naming runInfo replaces its columns as well.
 */
const hidden = { runInfo: { active: false, columns: [] }, weather: { active: false, splitDataByDays: false } };

/**
 * Parses the settings with the real schema, opens the report for whoever is signed in at the
 * moment of the call, and draws its pages. Entries of pageConfigs win over hidden, while more
 * holds settings that stand beside the pages, such as selectedContestants.
 */
async function reportOf(eventID: string, pageConfigs: Fields, more: Fields = {}) {
  const config = reportConfigSchema.parse({ ...more, pageConfigs: { ...hidden, ...pageConfigs } });
  const report = openReport({ ...asker(), files }, get('Event', eventID), config);
  const page = await reportPage(report);
  // Cut at the body, so that matches can't hit the title, styles or fonts in the head.
  return { report, body: page.slice(page.indexOf('<body>')) };
}

test('notes look as they were written, with pictures of this server only', async () => {
  const eventID = add('Event', { name: 'Łódź' });
  const picture = add('File', { name: 'wing.png', mimeType: 'image/png' });
  writeFileSync(join(files, picture), 'wing');
  // String.replace would fill in $&, and the comment looks like the mark that placeOf leaves for a
  // plot, so both must come out as escaped text. Of the three pictures only the first has an
  // address that ends in the upload path and a plain ID: spy.png lacks the path, and ../records.db
  // has characters that the pattern in uploadedPicture does not take.
  const text = [
    `**Łukasz** $& <!--plot 0-->`,
    `![wing](http://localhost/upload/file/download/${picture})`,
    `![spy](http://localhost:9/spy.png) ![up](http://localhost/upload/file/download/../records.db)`,
  ].join('\n\n');
  const table = {
    columnWeights: [3, 1],
    rows: [
      ['Part', '*Life*'],
      ['Wing', ''],
    ],
    hasHeaderRow: true,
    cellBackgrounds: [
      ['', ''],
      ['', '#ffcc00'],
    ],
  };
  const page = 'pageAppendix';
  await ask('addReportNote', { eventID, page, text, title: 'Łukasz', mode: 'markdown' }, '{ _id }');
  await ask('addReportNote', { eventID, page, text: JSON.stringify(table), mode: 'table' }, '{ _id }');
  const { body } = await reportOf(eventID, { appendix: { active: true } });
  expect(body).toContain('<strong>Łukasz</strong> $&amp; &lt;!--plot 0--&gt;');
  // One img tag is left, and it holds the bytes of the file itself, so the page needs no request
  // for it.
  expect(body.match(/<img[^>]*>/g)).toEqual([
    `<img src="data:image/png;base64,${Buffer.from('wing').toString('base64')}" alt="wing"/>`,
  ]);
  expect(body).toMatch(/spy.*up/);
  // Weights of 3 and 1 sum to 4, which gives the first column 3 / 4 of the breadth.
  expect(body).toContain('<col style="width:75.00%">');
  // Markdown counts within cells too, and the cell beside Wing keeps its background although it
  // has no text.
  expect(body).toMatch(/<th[^>]*>.*<em>Life<\/em>.*<\/th>.*<td style="[^"]*background:#ffcc00;color:black"/);
});

test.runIf(hasBrowser())('a photograph is no larger than paper needs it', async () => {
  const eventID = add('Event', { name: 'Round 1' });
  const id = add('File', { name: 'wing.bmp', mimeType: 'image/bmp' });
  const [width, height] = [2400, 600];
  // A row takes 3 * 2400 = 7200 bytes, a multiple of four, so the format needs no padding and the
  // file is exactly 54 + 4,320,000 bytes long.
  const bitmap = Buffer.alloc(54 + 3 * width * height, 0x7f);
  // Size of the file, where the pixels begin, size of the head, width, height, one plane of 24 bits, no compression.
  const head = [bitmap.length, 0, 54, 40, width, height, 1 + (24 << 16), 0, 0, 0, 0, 0, 0];
  // Two letters and 13 numbers of four bytes fill the 54 bytes of the head; the last number starts
  // at byte 2 + 4 * 12 = 50. The seventh packs two values of 16 bits, with 1 in the low half and
  // 24 in the high one.
  bitmap.write('BM');
  for (const [index, value] of head.entries()) bitmap.writeUInt32LE(value, 2 + 4 * index);
  writeFileSync(join(files, id), bitmap);
  const text = `![wing](http://localhost/upload/file/download/${id})`;
  await ask('addReportNote', { eventID, page: 'pageAppendix', text }, '{ _id }');
  const { body } = await reportOf(eventID, { appendix: { active: true } });
  expect(body).toContain('src="data:image/jpeg;base64,');
  // The limit is about 432,000 characters for the whole body. Put in unchanged, the bitmap alone
  // would take some 5.76 million in base64.
  expect(body.length).toBeLessThan(bitmap.length / 10);
});

test('pages without anything to show stay on the screen', async () => {
  const eventID = add('Event', { name: 'Round 1' });
  add('Session', { eventID, name: 'Race' });
  const on = { active: true, showTimingOverview: true, showFuelConsumption: true };
  const { body } = await reportOf(eventID, { overview: on, sessions: on, appendix: on });
  // All three sections are in the body and only the class tells them apart: Sessions has Race to
  // list, the others have nothing. They follow the order of the pages in reportPage, not that of
  // the settings.
  expect(body.match(/<section class="\w*"><h2>\w+/g)).toEqual([
    '<section class="nothing"><h2>Overview',
    '<section class=""><h2>Sessions',
    '<section class="nothing"><h2>Appendix',
  ]);
});

test('a report holds the runs of the chosen cars that its reader may see', async () => {
  const contestants = ['7', '8'].map((startNumber) => ({ _id: add('Contestant', { startNumber }), driverIDs: [] }));
  const eventID = add('Event', { name: 'Round 1', contestants });
  const sessionID = add('Session', { eventID, name: 'Race' });
  for (const [index, { _id: contestantID }] of contestants.entries())
    add('RunSheet', {
      sessionID,
      contestantID,
      NRunTiming: 1,
      NRun: 1,
      runType: `type ${index}`,
      info: `run ${index}`,
    });
  const runInfo = { active: true, columns: ['info'] };
  // The choice names the second car, so the run of the first must be missing from report.runs as
  // well as from the text.
  const { report, body } = await reportOf(eventID, { runInfo }, { selectedContestants: [contestants[1]._id] });
  expect(report.runs.map(({ info }) => info)).toEqual(['run 1']);
  expect(body).toContain('Car 8');
  expect(body).not.toContain('Car 7');

  // Now nothing is chosen, which would mean all cars, and what the reader may see is the only
  // limit. The sign-in has to come before reportOf, which asks for the user when it is called.
  signIn('MECHANIC', { visibleContestantIDs: [contestants[0]._id] });
  const limited = await reportOf(eventID, { runInfo });
  // Signed in again before the assertions, so that a failing one does not leave the later tests
  // with the limits of the mechanic.
  signIn('ADMIN');
  expect(limited.report.runs.map(({ info }) => info)).toEqual(['run 0']);
  expect(limited.body).toContain('Car 7');
  expect(limited.body).not.toContain('Car 8');
});

test('the laps of a run are those that were driven', async () => {
  const contestantID = add('Contestant', { startNumber: '7' });
  const eventID = add('Event', { name: 'Round 1', contestants: [{ _id: contestantID }] });
  const sessionID = add('Session', { eventID, name: 'Race' });
  const runSheetID = add('RunSheet', { sessionID, contestantID, NRunTiming: 1, NRun: 1 });
  // One lap was driven and five more are planned for the same run. The count must be 1; if planned
  // laps were counted too, it would be 1 + 5 = 6.
  add('Lap', { runSheetID, NLapRun: 1, lapType: 'PUSH', tLapMax: 90 });
  const planned = { runSheetID, lapType: 'PUSH', lapCount: 5, lapTime: 91 };
  await ask('applyLapSequenceToRunSheet', planned, '{ success }');
  const { body } = await reportOf(eventID, { runInfo: { active: true, columns: ['lapcount'] } });
  expect(body).toMatch(/<td[^>]*>1<\/td>/);
  expect(body).not.toMatch(/<td[^>]*>6<\/td>/);
});

test('a report for one car says nothing of the issues and plans of another', async () => {
  const [seven, eight] = ['7', '8'].map((startNumber) => add('Contestant', { startNumber }));
  const eventID = add('Event', { name: 'Round 1', contestants: [{ _id: seven }, { _id: eight }] });
  const sessionID = add('Session', { eventID, name: 'Race' });
  const runOf = (contestantID: string) => add('RunSheet', { sessionID, contestantID });
  // The first two contradict themselves on purpose: the run belongs to one car and contestantIDs
  // names the other. The run decides, so "run of 8" shows up in the report for car 8 and "run of
  // 7" does not. An issue that names no car concerns everybody.
  const issues: [description: string, of: Fields][] = [
    ['run of 7', { runSheetID: runOf(seven), contestantIDs: [eight] }],
    ['run of 8', { runSheetID: runOf(eight), contestantIDs: [seven] }],
    ['car 7', { contestantIDs: [seven] }],
    ['both cars', { contestantIDs: [seven, eight] }],
    ['garage', { contestantIDs: [] }],
  ];
  for (const [index, [description, of]] of issues.entries())
    add('IssueQuery', { eventID, description, number: `${index}`, ...of });
  // Both plans are selected, so it is the choice of cars that has to drop one of them. The ID in
  // the description tells whose plan is in the text.
  const selectedRunPlanIDs = [seven, eight].map((contestantID) =>
    add('RunPlan', { sessionID, contestantID, runs: [{ NRun: 1, description: `plan of ${contestantID}` }] }),
  );
  const pages = { issues: { active: true, columns: ['description'] }, runPlan: { active: true, selectedRunPlanIDs } };
  const textsOf = async (selectedContestants: string[]) => {
    const { body } = await reportOf(eventID, pages, { selectedContestants });
    return [...body.matchAll(/<td class="sentence">([^<]+)/g)].map(([, text]) => text);
  };
  // The plan comes first because Run Plan stands before Issues among the pages. Without a choice,
  // all five issues and both plans appear, seven in all.
  expect(await textsOf([eight])).toEqual([`plan of ${eight}`, 'run of 8', 'both cars', 'garage']);
  expect(await textsOf([])).toHaveLength(7);
});

test('the run plan says whether fuel is added or all that there is, car by car', async () => {
  const [ten, nine] = ['10', '9'].map((startNumber) => add('Contestant', { startNumber }));
  const eventID = add('Event', { name: 'Round 1', contestants: [{ _id: ten }, { _id: nine }] });
  const sessionID = add('Session', { eventID, name: 'Race' });
  // After draining, the refuelled amount is all there is, so 60 reads "Start 60.0", and draining
  // without refuelling leaves "Start 0.0". Fuel put in without draining reads "Add 60.0". The last
  // run says neither and gives no text, so each car has three entries.
  const runs = [
    { mFuelRefuel: 60 },
    { mFuelRefuel: 60, fuelDrainedBeforeRun: true },
    { fuelDrainedBeforeRun: true },
    {},
  ];
  const selectedRunPlanIDs = [ten, nine].map((contestantID) => add('RunPlan', { sessionID, contestantID, runs }));
  const { body } = await reportOf(eventID, { runPlan: { active: true, selectedRunPlanIDs } });
  expect([...body.matchAll(/(?:Start|Add) [\d.]+/g)].map(([text]) => text)).toEqual([
    ...['Add 60.0', 'Start 60.0', 'Start 0.0', 'Add 60.0', 'Start 60.0', 'Start 0.0'],
  ]);
  // The event and the selection both put car 10 first. Sorting the numbers as text would do the
  // same, since "10" comes before "9" there; they must be ordered by value.
  expect(body.match(/Car \d+ · Race/g)).toEqual(['Car 9 · Race', 'Car 10 · Race']);
});

test('a run without a setup changes nothing, and the next one is compared with the last setup', async () => {
  const contestantID = add('Contestant', { startNumber: '7' });
  const eventID = add('Event', { name: 'Round 1', contestants: [{ _id: contestantID }] });
  const sessionID = add('Session', { eventID, name: 'Race' });
  for (const [index, setupInfo] of ['soft', null, 'soft', 'hard'].entries()) {
    // For null no setup is added, and the run is stored with null as its setupID.
    const setupID = setupInfo && add('CarSetup', { setupInfo });
    add('RunSheet', { sessionID, contestantID, NRun: index + 1, NRunTiming: index + 1, setupID });
  }
  const element = {
    field: 'setup.setupInfo',
    unitType: { type: 'STRING', unit: null },
    gain: 1,
    offset: 0,
    decimals: 0,
  };
  const fields = [{ label: 'Info', textAlign: 'text-left', elements: [element] }];
  const tableConfig = { groupBy: '', fontSize: 'text-xs', horizontal: false, fields };
  const { body } = await reportOf(eventID, { carSetup: { active: true, tableConfig } });
  // Each entry is the text with the mark of its cell joined on. The second run has only a dash,
  // and the third is compared with the first: soft to soft is no change. Compared with the empty
  // run before it, it would be marked. Only hard differs from the last setup.
  expect([...body.matchAll(/<span class="(\w*)">([^<]*)/g)].map(([, mark, text]) => text + mark)).toEqual([
    ...['soft', '-', 'soft', 'hardchange'],
  ]);
});

test('a setup is compared with those of the same car', async () => {
  const contestants = ['7', '8'].map((startNumber) => ({ _id: add('Contestant', { startNumber }) }));
  const eventID = add('Event', { name: 'Round 1', contestants });
  const sessionID = add('Session', { eventID, name: 'Race' });
  // The info differs in each of the four runs, so any comparison that is made at all leaves a
  // mark.
  for (const [car, { _id: contestantID }] of contestants.entries())
    for (const NRun of [1, 2]) add('RunSheet', { sessionID, contestantID, NRun, info: `car ${car}, run ${NRun}` });
  const element = { field: 'runSheet.info', unitType: { type: 'STRING', unit: null }, gain: 1, offset: 0, decimals: 0 };
  const fields = [{ label: 'Info', textAlign: 'text-left', elements: [element] }];
  const tableConfig = { groupBy: '', fontSize: 'text-xs', horizontal: false, fields };
  const { body } = await reportOf(eventID, { carSetup: { active: true, tableConfig } });
  // The first run of the second car has no mark, although it differs from the run listed before
  // it, which belongs to the other car. Only the second run of each car has one to be compared
  // with.
  expect([...body.matchAll(/<span class="(\w*)">car (\d)/g)].map(([, mark, car]) => [car, mark])).toEqual([
    ['0', ''],
    ['0', 'change'],
    ['1', ''],
    ['1', 'change'],
  ]);
});

/** What an expression gives in a page that is ready for paper. */
const onPaper = (content: string, expression: string) =>
  withPage(async (opened) => {
    // Takes the steps of printReport up to printing, with the real styles and repeatGroups, so
    // that an expression measures the layout that would go on paper. Scripts need not be switched
    // off here, as the content comes from the tests.
    const { frameTree } = await opened.send('Page.getFrameTree');
    const html = `<style>${reportStyle()}</style>${content}`;
    await opened.send('Page.setDocumentContent', { frameId: frameTree.frame.id, html });
    await repeatGroups(opened);
    // returnByValue brings the result back as plain data; without it, an array would arrive as a
    // mere reference to an object in the browser.
    return (await opened.send('Runtime.evaluate', { expression, returnByValue: true })).result.value;
  });

test.runIf(hasBrowser())(
  'a long link breaks in its column, ordinary words do not, and all tables are as wide',
  async () => {
    // 390 characters without a space, far more than one of twelve columns can hold in 1024 px. The
    // & and the quotes are there because they have to be escaped in HTML.
    const link = `https://example.com/${'some-folder/'.repeat(30)}?a=1&b='2'`;
    const columns: Column<string>[] = Array.from({ length: 12 }, (_, index) => ({
      head: `Comment ${index}`,
      kind: 'sentence',
      show: (row) => (index === 3 ? `${row} ${link}` : 'Underbody'),
    }));
    // Two groups of 1 row make a short table, which stays whole; two groups of 15 make a long one,
    // which repeatGroups splits.
    const tables = [1, 15].map((count) => {
      const groups = ['one', 'two'].map((heading) => ({ heading, rows: Array<string>(count).fill('Aquaplaning') }));
      return table(columns, groups, 'dense').text;
    });
    // The first part is how far the right edge of each table lies from that of the window. The
    // second counts the cells whose text takes more than one line, since a range gives a rectangle
    // for each line; the fourth column, which holds the link, and the cells around nested tables
    // are left out.
    const read = `[[...document.querySelectorAll('table')].map((one) => Math.round(one.getBoundingClientRect().right - innerWidth)),
    [...document.querySelectorAll('td:not(.groups, :nth-child(4))')].filter((cell) => {
      const word = document.createRange();
      word.selectNodeContents(cell);
      return word.getClientRects().length > 1;
    }).length]`;
    // Four tables are measured: the short one, the long one and its two groups. All end at the
    // edge of the window, and no ordinary word is broken.
    expect(await onPaper(`<body>${tables.join('')}</body>`, read)).toEqual([[0, 0, 0, 0], 0]);

    // The same in a note.
    const note = noteContent({ picture: () => undefined }, `|a|b|\n|-|-|\n|Underbody|${link}|`, 'markdown');
    const column = `[...document.querySelectorAll('td')].map((cell) => {
      const word = document.createRange();
      word.selectNodeContents(cell);
      return word.getClientRects().length > 1;
    })`;
    // The word stays on one line and the link takes several.
    expect(await onPaper(`<body>${note?.text}</body>`, column)).toEqual([false, true]);
  },
);

test.runIf(hasBrowser())('the groups of a long table repeat their names, and its columns stay in line', async () => {
  const columns: Column<string>[] = ['Part', 'Life'].map((head) => ({ head, show: (row) => row }));
  // One group has much wider words than the other. If each nested table found its own breadths,
  // their second columns would start at different places.
  const groups = ['short', 'rather long'].map((heading) => ({ heading, rows: Array<string>(9).fill(heading) }));
  const read = `[[...document.querySelectorAll('thead')].map((head) => head.innerText.trim()),
    [...new Set([...document.querySelectorAll('td:last-child:not(.groups)')].map((cell) => Math.round(cell.getBoundingClientRect().x)))].length]`;
  const found = await onPaper(table(columns, groups, 'compact').text, read);
  // The first head is that of the whole table, with a tab between its cells as innerText writes
  // them; the others are the group names that repeatGroups moved into heads. The 1 counts the
  // different left edges of the last column.
  expect(found).toEqual([['Part\tLife', 'short', 'rather long'], 1]);
});

test('a part that was reset at the event starts with what it had run before', async () => {
  const trackingSourceID = add('TrackingSource', { sources: [{ _id: 'driven', aliasType: 'RunDistance' }] });
  const trackingItemID = add('TrackingItem', { name: 'RunDistance', trackingSourceID, cumulativeCalculation: true });
  const specificationID = add('AnySpecification', { type: 'CUSTOM', trackingItemIDs: [trackingItemID] });
  const partID = add('Part', { reference: 'GB-06', specificationID });
  const parentID = add('AnyAssembly', { type: 'CHASSIS' });
  add('PartInstance', { parentID, partID });
  const contestantID = add('Contestant', { startNumber: '7' });
  // Adds an event of one day with two runs, at 10 and at 12 o'clock, each with a setup that uses
  // the same chassis and so the same part. The mileage is in metres and counts for each run; the
  // day must have one digit to fit the dates.
  const drive = (day: number, mileage: number) => {
    const dates = { tEventStart: `2026-05-0${day}T08:00:00.000Z`, tEventEnd: `2026-05-0${day}T18:00:00.000Z` };
    const eventID = add('Event', { ...dates, contestants: [{ _id: contestantID }] });
    const sessionID = add('Session', { eventID });
    for (const hour of ['10', '12']) {
      const setupID = add('CarSetup', { chassisAssemblyID: parentID });
      const startTimeManual = `2026-05-0${day}T${hour}:00:00.000Z`;
      add('RunSheet', { sessionID, contestantID, setupID, mileage, startTimeManual });
    }
    return eventID;
  };
  drive(1, 200_000);
  const eventID = drive(2, 30_000);
  // Falls between the two runs of the second event, so one of them counts before the reset and one
  // after it.
  const reset = { partID, trackingItemID, type: 'GENERAL', reset: true, date: '2026-05-02T11:00:00.000Z' };
  await ask('addTrackingRecordGeneral', { record: reset }, '{ recordId }');
  const tableColumns = ['Reference', 'Start km', 'End km', 'Difference km'];
  const { body } = await reportOf(eventID, { parts: { active: true, tableColumns } });
  const cells = [...body.matchAll(/<td[^>]*>([^<]*)/g)].map(([, text]) => text);
  // The part starts with 2 * 200 = 400 km from the first event. At the end it has 30 km, the one
  // run since the reset, while the difference is the 2 * 30 = 60 km of this event. It is therefore
  // not the end less the start.
  expect(cells).toEqual(['GB-06', '400.0', '30.0', '60.0']);
});

test('the tables of a layout stand in their order, those of a layout within it among them', async () => {
  const eventID = add('Event', { name: 'Round 1' });
  for (const [index, mCarWeightEmptyMin] of [1300, 1310].entries()) {
    const sessionID = add('Session', { eventID, name: `FP${index}`, tSessionStart: `2026-05-0${index + 1}T08:00:00Z` });
    add('Bop', {
      sessionID,
      name: `Bulletin ${index}`,
      carBop: [{ carSpec: 'H24', make: 'Halden', mCarWeightEmptyMin }],
    });
  }
  const tab = (name: string, selectedBopFields: string[]) => ({
    type: 'tab',
    name,
    component: 'bopTrackerTable',
    config: { selectedBopFields },
  });
  const row = (...children: object[]) => ({ layout: { type: 'row', children: [{ type: 'tabset', children }] } });
  const inner = { type: 'tab', component: 'subLayout', config: { model: row(tab('Inner', ['mCarWeightEmptyMin'])) } };
  // The nested layout stands between two tables, so its own must come out between them too. Last
  // has no fields and still gets its heading, while Grid is no such table and gets none.
  const model = row(tab('First', ['make']), inner, tab('Last', []), { type: 'tab', name: 'Grid', component: 'grid' });
  const { body } = await reportOf(eventID, {
    kpi: { active: false, layout: { _id: null, model }, showSessionLines: null },
  });
  expect(body.match(/(?<=<h3>)[^<]+/g)).toEqual(['First', 'Inner', 'Last']);
  // The s flag lets the dots run across line breaks. Both sessions must be named before the two
  // weights, in the order of their starts.
  expect(body).toMatch(/FP0: Bulletin 0.*FP1: Bulletin 1.*>1300<.*>1310</s);
});

/** A small file with an object stream of this many megabytes. */
function packed(megabytes: number): Buffer {
  // The full flush ends the data on a whole byte, forgets what came before and does not mark the
  // last block, so copies can be strung together and unpack as one stream. Equal bytes shrink
  // about a thousandfold, so hundreds of megabytes fit in less than one.
  const one = deflateSync(Buffer.alloc(2 ** 20, ' '), { finishFlush: constants.Z_FULL_FLUSH });
  // The first two bytes are the head of it all.
  const content = Buffer.concat([one, ...Array.from({ length: megabytes - 1 }, () => one.subarray(2))]);
  const object = `1 0 obj <</Type/ObjStm/N 0/First 0/Filter/FlateDecode/Length ${content.length}>> stream\n`;
  return Buffer.concat([Buffer.from(`%PDF-1.7\n${object}`), content, Buffer.from('\nendstream endobj\n')]);
}

test('the pages of a regulation follow the report, and a file that can not be read is named', async () => {
  const pdfOf = async (pages: number) => {
    const pdf = await PDFDocument.create();
    for (let page = 0; page < pages; page++) pdf.addPage();
    return pdf.save();
  };
  const eventID = add('Event', { name: 'Round 1' });
  // No page is needed, only the report object, whose attach method collects the files below.
  const { report } = await reportOf(eventID, {});
  const upload = (name: string, content: Uint8Array | string) => {
    const id = add('File', { name, mimeType: 'application/pdf' });
    writeFileSync(join(files, id), content);
    return report.attach(get('File', id));
  };
  expect(await upload('bulletin.pdf', await pdfOf(2))).toMatchObject({ text: expect.stringContaining('its 2 pages') });
  // The first only begins like a PDF; the second is small on disk but would unpack to 600
  // megabytes. Both must be refused with a reason instead of an exception.
  const refused: [name: string, content: Uint8Array | string, reason: string][] = [
    ['torn.pdf', '%PDF-1.7 torn', 'it is damaged'],
    ['packed.pdf', packed(600), 'it holds more'],
  ];
  for (const [name, content, reason] of refused)
    expect(await upload(name, content)).toMatchObject({
      text: expect.stringContaining(`joined to the report: ${reason}`),
    });
  const joined = await PDFDocument.load(await finishReport(await pdfOf(3), report.attachments));
  // 3 pages of the report and 2 of the bulletin; the refused files add none.
  expect(joined.getPageCount()).toBe(5);
  expect(joined.getCreator()).toBe('VELMORA');
});
