/*
 * Cuts off the answers to changes that the server has already made, and checks that sending them
 * again does not make them twice. There are two ways to do so: `road`, an address of its own that
 * is told after which operation to break, and loseAnswers(), which intercepts the requests inside
 * the browser. In the second case the page has to say that the change may have been saved, the
 * function given back restores the network, and the same button is pressed again. What counts is
 * what the store then holds.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Stored } from '../server/store.ts';
import { road, world } from './worldAndRoad.ts';

const lastRun = () => world.server.store.where('RunSheet', 'info', 'Quali preparation')[0];
const jobsNamed = (name: string) => world.server.store.where('Job', 'description', name);

async function openJobs(address = world.address) {
  const page = await world.open();
  // localStorage belongs to the page's origin, so the page must already be open. It is set before
  // the sign-in, so that the requests from there on can use this address.
  await page.evaluate((address) => localStorage.setItem('api.address', JSON.stringify(address)), address);
  await world.signIn(page, 'tom', `/protocol/runsheets/${lastRun()._id}`);
  await page.getByTestId('job-list').waitFor();
  return page;
}

async function addJob(page: Page, name: string) {
  await page.getByTestId('job-list').getByRole('button', { name: 'Add Job' }).first().click();
  await page.getByLabel('Description').fill(name);
  await page.getByRole('button', { name: 'Save' }).click();
}

test('what the browser sends again by itself is done once', async () => {
  const page = await openJobs(road.address);
  // It does so on connections that have worked before.
  await addJob(page, 'Tape the splitter');
  await page.getByTestId('job-row').filter({ hasText: 'Tape the splitter' }).waitFor();
  // Set only after the first job is there, so that the connection has been in use when it breaks.
  road.breakAfter('mutation AddJob(');
  await addJob(page, 'Clean the splitter');
  await page.getByTestId('job-row').filter({ hasText: 'Clean the splitter' }).waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(jobsNamed('Clean the splitter')).toHaveLength(1);
});

test('a planned run is deleted alone', async () => {
  const { store } = world.server;
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const [session] = store.where('Session', 'shortName', 'FP2');
  const [car] = store.where('Contestant', 'startNumber', '7');
  const isOfCar = ({ contestantID }: Stored) => contestantID === car._id;
  // Gives the ids in the order of the plan, as this order is what the rows of the page are counted
  // by.
  const runs = (): string[] => {
    const plan = store.where('RunPlan', 'sessionID', session._id).find(isOfCar);
    return plan?.runs.map(({ _id }: Stored) => _id);
  };
  const [layout] = store.where('FlexLayoutConfig', 'name', 'Run plan');
  await page.evaluate(
    ([layout, address]) => {
      localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(layout));
      localStorage.setItem('api.address', JSON.stringify(address));
    },
    [layout, road.address] as const,
  );
  const runSheet = store.where('RunSheet', 'sessionID', session._id).find(isOfCar);
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${runSheet?._id}`);
  // Row "Run 2" is the one at index 1. toSpliced gives a copy without it, to compare with later.
  const left = runs().toSpliced(1, 1);
  const removal = 'mutation RemoveRunFromRunPlan(';
  road.breakAfter(removal);
  // Waiting starts before the click. Started afterwards, it could miss an answer that comes
  // quickly.
  const answer = page.waitForResponse((response) => !!response.request().postData()?.includes(removal));
  await page.getByRole('row', { name: 'Run 2' }).getByRole('button', { name: 'Delete this run' }).click();
  await answer;
  // If the request were carried out twice by position, the run that moved up into second place
  // would be gone, too.
  expect(runs()).toEqual(left);
});

/**
 * The server does what it is asked to, but its answer is lost, and so is all else from then on, until the function that
 * this gives is called.
 */
async function loseAnswers(page: Page, operation: string) {
  const pattern = '**/graphql';
  let isLost = false;
  await page.route(pattern, async (route) => {
    // postData() is null for requests without a body, hence the ?. and the !! below.
    const isMeant = route.request().postData()?.includes(`mutation ${operation}(`);
    // Once true it stays true, so later requests fail as well, whatever they ask for.
    isLost ||= !!isMeant;
    // A dialog may send several at once.
    if (isMeant) await route.fetch();
    await (isLost ? route.abort() : route.continue());
  });
  // Removing the route lets requests through again; until then the page stays cut off.
  return () => page.unroute(pattern);
}

const maybeSaved = (page: Page) =>
  page.getByRole('alert').filter({ hasText: 'The server has not answered. It may have saved this.' }).first();

test('a comment is there once when its answer was lost, and twice when it is meant twice', async () => {
  const page = await openJobs();
  const [job] = world.server.store.where('Job', 'runSheetID', lastRun()._id);
  // Reads the job anew at each call. A job without comments gives an empty list.
  const texts = () => world.server.store.get('Job', job._id)?.comments?.map(({ text }: Stored) => text) ?? [];
  const before = texts();
  const row = page.getByTestId('job-row').filter({ hasText: job.description });
  await row.getByRole('button', { name: /Details/ }).click();
  const box = page.getByRole('region', { name: `Comments of ${job.description}` }).getByLabel('Add a comment');
  const answer = await loseAnswers(page, 'AddJobComment');
  await box.fill('Done');
  await box.press('Enter');
  await maybeSaved(page).waitFor();
  await answer();
  // The text is still in the box, so this sends the same comment again. It has to be recognised as
  // the one already saved: the box empties, and the list has grown by one.
  await box.press('Enter');
  await expect.poll(() => box.inputValue()).toBe('');
  expect(texts()).toEqual([...before, 'Done']);
  // Typed anew after a success, the same words are a new comment.
  await box.fill('Done');
  await box.press('Enter');
  await expect.poll(texts).toEqual([...before, 'Done', 'Done']);
});

test('a comment on an issue is there once', async () => {
  const page = await world.open();
  const [issue] = world.server.store.all('IssueQuery');
  const count = () => world.server.store.get('IssueQuery', issue._id)?.comments?.length ?? 0;
  const before = count();
  await world.signIn(page, 'tom', `/issue-manager/${issue._id}`);
  await page.locator('aside [contenteditable=true]').fill('Seen again');
  const answer = await loseAnswers(page, 'AddIssueComment');
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  await maybeSaved(page).waitFor();
  // From here on the network works again. The button is then pressed without changing the text.
  await answer();
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  await page.getByRole('article').filter({ hasText: 'Seen again' }).first().waitFor();
  await expect.poll(() => page.locator('aside [contenteditable=true]').textContent()).toBe('');
  expect(count()).toBe(before + 1);
});

test('what is tracked of a part is recorded once, in the moment of the first press', async () => {
  const { store } = world.server;
  // Taken from an existing record, so this part is one that measurements are kept of.
  const [{ partID }] = store.all('TrackingMeasurementRecord');
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'marta', `/parts/${partID}`);
  const dialog = page.getByRole('dialog');
  for (const [collection, operation, open] of [
    [
      'TrackingRecord',
      'AddTrackingRecordGeneral',
      async () => {
        await page.getByRole('button', { name: 'Tracking History' }).click();
        await page.getByRole('button', { name: 'New Record' }).first().click();
        await dialog.getByLabel(/^Type/).selectOption('GENERAL');
      },
    ],
    [
      'TrackingMeasurementRecord',
      'AddTrackingMeasurementRecord',
      async () => {
        await page.getByRole('button', { name: 'Measurement History' }).click();
        await page.getByRole('button', { name: 'Add new measurements' }).click();
      },
    ],
  ] as const) {
    // Whole records and not just their number, as they are compared field by field at the end.
    const records = () => store.where(collection, 'partID', partID);
    const before = records().length;
    await open();
    // What the dialog before was told is gone.
    await maybeSaved(page).waitFor({ state: 'detached' });
    const answer = await loseAnswers(page, operation);
    await dialog.getByTestId('submit-btn').click();
    await maybeSaved(page).waitFor();
    const first = records();
    // The server has saved although the page got no answer. Without this check a request that
    // never arrived would pass as well.
    expect(first.length).toBeGreaterThan(before);
    await answer();
    await dialog.getByTestId('submit-btn').click();
    await dialog.waitFor({ state: 'detached' });
    // Equal in every field, so the second press neither added a record nor gave the first one
    // another time.
    expect(records()).toEqual(first);
  }
});
