/*
 * Plays several people working at once on the jobs of a run sheet, and checks that their browser
 * pages and the server's store agree. What is done through a page is looked for in other pages or
 * in the store, while what `does` and `job` write straight into the store has to reach the open
 * pages without a reload. One world is opened for the tests together, so the jobs, comments and
 * closings of one test are still there in the next. Counts are therefore worked out from the store
 * and not written down as numbers.
 */
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Context } from '../server/context.ts';
import { operations as issueOperations } from '../server/operations/issues.ts';
import { operations } from '../server/operations/jobs.ts';
import type { Fields, Stored } from '../server/store.ts';
import { create } from '../server/write.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * The username has to exist: without a match `[0]` is undefined and reading `_id` throws.
 */
const person = (username: string) => world.server.store.where('Person', 'username', username)[0]._id;

/** What a colleague does meanwhile, or the same person in another window. */
function does<T>(work: (context: Context) => T, by = 'marta'): T {
  // The work runs inside one store transaction, under the claims of the person named, so an
  // operation sees that person as its caller. No browser takes part, which is why this also works
  // while the server is stopped.
  const { server } = world;
  return server.store.transaction(() => work({ ...server, claims: { sub: person(by) }, address: '' }));
}
const job = (name: keyof typeof operations, args: Fields) =>
  does((context) => operations[name](args, context)) as Fields;

/** The last run of a car, and the jobs that are its own. */
const lastRun = () => world.server.store.where('RunSheet', 'info', 'Quali preparation')[0];
const jobsOf = (runSheetID: string) => world.server.store.where('Job', 'runSheetID', runSheetID);
/**
 * Searches the whole store and takes the first match, so the tests use it for descriptions they
 * have made up themselves. A job that was in the run sheet from the start is looked up through
 * `jobsOf`, as another run may have one of the same name.
 */
const named = (description: string) => world.server.store.where('Job', 'description', description)[0];

/**
 * The run sheet marks its jobs with a test id, whereas the job lists are grids whose rows are
 * found by their role. Both helpers match a part of the row's text, so a description must not be
 * contained in that of another job shown.
 */
const row = (page: Page, description: string) => page.getByTestId('job-row').filter({ hasText: description });
const gridRow = (page: Page, description: string) => page.getByRole('row').filter({ hasText: description });
/** A row that fades away may be there twice for a moment. */
const areGone = (rows: Locator) => expect.poll(() => rows.count()).toBe(0);

test('a run sheet, the jobs of the weekend and those of a person follow each other and the server', async () => {
  const { store } = world.server;
  const run = lastRun();
  const session = store.get('Session', run.sessionID) as Stored;
  // High enough for all their rows: the grids draw only what is in sight.
  const viewport = { width: 1400, height: 4000 };
  const [engineer, chief, mechanic] = await Promise.all([1, 2, 3].map(() => world.open({ viewport })));
  await world.signIn(engineer, 'tom', `/protocol/runsheets/${run._id}`);
  // The filter is put into local storage before the sign-in leads to the list, so the list finds
  // it when it first opens. Closed jobs are hidden for the chief and the mechanic; the run sheet
  // of the engineer goes on showing them.
  const filter = { dropdownFilters: { eventIDs: [session.eventID], hideClosed: true } };
  await chief.evaluate((text) => localStorage.setItem('all-jobs.combinedFilter', text), JSON.stringify(filter));
  await world.signIn(chief, 'marta', '/jobs/car-jobs');
  await mechanic.evaluate(() =>
    localStorage.setItem('my-jobs.combinedFilter', JSON.stringify({ dropdownFilters: { hideClosed: true } })),
  );
  await world.signIn(mechanic, 'sven', '/jobs/my-jobs');
  await gridRow(chief, 'Torque the wheel nuts').first().waitFor();
  await gridRow(mechanic, 'Torque the wheel nuts').first().waitFor();

  // Added in the run sheet, it is in everybody's list; taken by the mechanic, the engineer sees it.
  const list = engineer.getByTestId('job-list');
  await list.getByRole('button', { name: 'Add Job' }).first().click();
  await engineer.getByLabel('Description').fill('Check the clutch');
  await engineer.getByLabel('Assign People: search').fill('Sven');
  await engineer.getByRole('treeitem', { name: 'Sven Harms' }).click();
  await engineer.getByRole('button', { name: 'Save' }).click();
  await row(engineer, 'Check the clutch').waitFor();
  await gridRow(chief, 'Check the clutch').getByText('FP2 Run 3').waitFor();
  // The actions stand apart from the rest of their row.
  await gridRow(mechanic, 'Check the clutch').waitFor();
  // Searching by the description finds the part of the row that holds the text, not the one with
  // the buttons. The `row-id` is the job's `_id` and leads to the buttons as well.
  const clutch = mechanic.locator(`[row-id="${named('Check the clutch')._id}"]`);
  await clutch.getByRole('button', { name: 'Acknowledge Job' }).click();
  await row(engineer, 'Check the clutch').getByText('ACKNOWLEDGED').waitFor();

  // A sub-task brings its job to whoever has to do it.
  expect(await gridRow(mechanic, 'Download the logger').count()).toBe(0);
  const logger = jobsOf(run._id).find(({ description }) => description === 'Download the logger') as Stored;
  // The sub-task names Sven, while its parent job isn't changed. The parent was absent from his
  // list just before, so its appearance there is due to the sub-task.
  const subTask = { description: 'Find the cable', parentID: logger._id, assigneeIDs: [person('sven')] };
  job('addJob', { record: subTask, target: 'JOB_SUBTASK' });
  await gridRow(mechanic, 'Download the logger').waitFor();
  does((context) => issueOperations.addComment({ subjectID: logger._id, text: 'It is in the truck' }, context));
  await engineer.getByText('It is in the truck').waitFor();

  // A session that nobody knew when the event was chosen, and its first run.
  const added = does((context) => {
    const { eventID } = session;
    // The session is created first because the run sheet refers to its `_id`; both are written in
    // the same transaction. Its short name and the run number 1 make up the "SD Run 1" that the
    // chief's list has to show further down.
    const sessionID = create(context, 'Session', { eventID, name: 'Shakedown', shortName: 'SD' })._id;
    return create(context, 'RunSheet', { sessionID, contestantID: run.contestantID, NRun: 1, NRunTiming: 1 });
  });
  const record = { description: 'Warm up the gearbox', runSheetID: added._id, assigneeIDs: [person('sven')] };
  job('addJob', { record, target: 'JOB' });
  await gridRow(chief, 'Warm up the gearbox').getByText('SD Run 1').waitFor();
  await gridRow(mechanic, 'Warm up the gearbox').waitFor();

  // While nobody can be told, one is closed, one deleted and one given away.
  const start = await world.stopServer();
  job('manageJobs', { jobIDs: [named('Check the clutch')._id], action: 'CLOSE' });
  job('removeJob', { _id: logger._id });
  job('updateJob', { _id: named('Warm up the gearbox')._id, record: { assigneeIDs: [person('pavel')] } });
  await start();
  // The same closing shows in two ways: the run sheet keeps the row and marks it, and the lists
  // that hide closed jobs drop it. The job given to Pavel leaves only the mechanic's list.
  await row(engineer, 'Check the clutch').getByText('CLOSED').waitFor();
  await row(engineer, 'Download the logger').waitFor({ state: 'detached' });
  await areGone(gridRow(chief, 'Check the clutch'));
  for (const gone of ['Check the clutch', 'Download the logger', 'Warm up the gearbox'])
    await areGone(gridRow(mechanic, gone));

  // All as the server has it.
  const isOpen = ({ closedAt, cancelledAt }: Stored) => !closedAt && !cancelledAt;
  // Counts the jobs that name Sven themselves and are neither closed nor cancelled. The number in
  // the link has to be the same.
  const mine = store.all('Job').filter(({ assigneeIDs }) => assigneeIDs?.includes(person('sven')));
  await mechanic.getByRole('link', { name: `Jobs ${mine.filter(isOpen).length}` }).waitFor();
  await expect.poll(() => engineer.getByTestId('job-row').count()).toBe(jobsOf(run._id).length);
  // Goes from the event to its sessions, from these to their runs and on to the jobs, which takes
  // in the session added above. Only `closedAt` is looked at, so a cancelled job still counts
  // here, unlike in the mechanic's number. With 12 such jobs the text sought is "to 12 of 12",
  // which also means that none is left for a further page.
  const sessions = store.where('Session', 'eventID', session.eventID).map(({ _id }) => _id);
  const runs = store.all('RunSheet').filter(({ sessionID }) => sessions.includes(sessionID));
  const shown = runs.flatMap(({ _id }) => jobsOf(_id)).filter(({ closedAt }) => !closedAt);
  await chief.getByText(`to ${shown.length} of ${shown.length}`).first().waitFor();
});

test('the selects above own jobs narrow them, and an old choice that never did is gone', async () => {
  const page = await world.open({ viewport: { width: 1400, height: 1600 } });
  // No job belongs to a series or session with the ID "gone". If the stored choice still had an
  // effect, the list would be empty and the count below would never get above 1.
  const old = { dropdownFilters: { hideClosed: true, raceSeriesIDs: ['gone'], sessionIDs: ['gone'] } };
  await page.evaluate((text) => localStorage.setItem('my-jobs.combinedFilter', text), JSON.stringify(old));
  await world.signIn(page, 'sven', '/jobs/my-jobs');
  // Reads the total from the pager: "1 to 20 of 57" gives 57. Text without such a number gives
  // NaN, which is neither greater nor less than anything, so the polls below go on.
  const count = async () =>
    Number(
      /of (\d+)/.exec(
        await page
          .getByText(/to \d+ of \d+/)
          .first()
          .innerText(),
      )?.[1],
    );
  await expect.poll(count).toBeGreaterThan(1);
  const all = await count();
  await page.getByLabel('Race Series').first().click();
  await page.getByRole('option', { name: 'Electra Formula Series' }).click();
  await expect.poll(count).toBeLessThan(all);
});

test('three jobs with a person each, one closed and one commented on, without the mouse', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', `/protocol/runsheets/${lastRun()._id}`);
  const { keyboard } = page;
  // The focus is set by hand only here, as a starting point. From then on the test uses keys
  // alone, and each round of the loop relies on the focus that the previous one left behind.
  await page.getByTestId('job-list').getByRole('button', { name: 'Add Job' }).first().focus();
  for (const [description, name] of [
    ['Check the belts', 'Sven'],
    ['Empty the catch tank', 'Pavel'],
    ['Call the driver', 'Aiko'],
  ]) {
    await keyboard.press('Enter');
    // Typing goes to whatever has the focus, so the first letters would be lost if the dialog
    // hadn't moved it to the description yet.
    await expect
      .poll(() => page.getByLabel('Description').evaluate((field) => field === document.activeElement))
      .toBe(true);
    await keyboard.type(description);
    await keyboard.press('Tab');
    await keyboard.press('Tab');
    await keyboard.type(name);
    await page.getByRole('treeitem', { name }).waitFor();
    await keyboard.press('Enter');
    // Enter has chosen the person, and Escape closes the list of people but not the dialog around
    // it. The button for removing the person proves that the choice is still there.
    await keyboard.press('Escape');
    await page.getByRole('button', { name: `Remove ${name}` }).waitFor();
    // Back in the list, the next one is a key away.
    while (!(await page.evaluate(() => document.activeElement?.textContent === 'Save'))) await keyboard.press('Tab');
    await keyboard.press('Enter');
    await row(page, description).getByText(name).waitFor();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    // The dialog has to hand the focus back to the button that opened it, or the Enter at the
    // start of the next round would go nowhere.
    await expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toBe('Add Job');
  }

  // Tabs on until a control with this label in the row of that job has the focus. `evaluateAll`
  // doesn't wait and gives false for a row that isn't there, so the limit of 200 steps is what
  // ends a vain search.
  const tabTo = async (name: string, within: string) => {
    for (let step = 0; step < 200; step++) {
      await keyboard.press('Tab');
      const isThere = await row(page, within)
        .getByLabel(name)
        .evaluateAll((all) => all.some((one) => one === document.activeElement));
      if (isThere) return;
    }
    throw new Error(`${name} is out of reach`);
  };
  await tabTo('Close Job', 'Check the belts');
  await keyboard.press('Enter');
  await row(page, 'Check the belts').getByText('CLOSED').waitFor();
  // The focus is still there.
  await keyboard.press('Shift+Tab');
  // `tabTo` presses Tab before it looks and would pass over a button that has the focus already.
  // After the step back its first Tab lands on the same button again.
  await tabTo('Close Job', 'Check the belts');
  await tabTo('Details of Call the driver', 'Call the driver');
  await keyboard.press('Enter');
  const comments = page.getByRole('region', { name: 'Comments of Call the driver' });
  await comments.waitFor();
  // If 30 steps don't reach the field, the text is typed elsewhere and the wait for it below
  // fails.
  for (let step = 0; step < 30; step++) {
    await keyboard.press('Tab');
    if (await comments.getByLabel('Add a comment').evaluate((field) => field === document.activeElement)) break;
  }
  await keyboard.type('He is at the hotel');
  await keyboard.press('Enter');
  await comments.getByText('He is at the hotel').waitFor();
  // An array in `toMatchObject` has to match in length too, so this also shows that the comment
  // was stored just once.
  expect(named('Call the driver').comments).toMatchObject([{ text: 'He is at the hotel' }]);
  expect(named('Check the belts').closedByID).toBe(person('tom'));
});

test('two people edit a job, an action spares what is hidden, and a refused comment is still there', async () => {
  const run = lastRun();
  const page = await world.open();
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  await row(page, 'Clean the windscreen').getByRole('button', { name: 'Edit Job' }).click();
  const windscreen = jobsOf(run._id).find(({ description }) => description === 'Clean the windscreen') as Stored;
  await page.getByLabel('Job Number').fill('9');
  // Marta changes two fields while Tom's dialog is open with the old ones and a new number. All
  // three changes have to survive his Save, so it may send only what he touched; the whole form
  // would bring the old description back.
  job('updateJob', { _id: windscreen._id, record: { description: 'Clean all windows', priority: 'PRIO1_MAXIMUM' } });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect
    .poll(() => world.server.store.get('Job', windscreen._id))
    .toMatchObject({ index: 9, description: 'Clean all windows', priority: 'PRIO1_MAXIMUM' });

  // Chosen while all show, then hidden: they stay as they are. So does a cancelled one, which would read as done.
  const record = { description: 'Repaint the car', runSheetID: run._id, assigneeIDs: [person('tom')] };
  const cancelled = job('addJob', { record, target: 'JOB' }).recordId;
  job('manageJobs', { jobIDs: [cancelled], action: 'CANCEL' });
  await row(page, 'Repaint the car').getByText('CANCELLED').waitFor();
  await page.getByRole('button', { name: 'Actions on many jobs' }).click();
  await page.getByRole('menuitem', { name: 'Close Multiple Jobs' }).click();
  const apply = await page.getByRole('button', { name: 'Apply' }).boundingBox();
  expect(apply?.x).toBeLessThan(1240);
  await page.getByLabel('Select all').check();
  await page.getByLabel('Show only my jobs').check();
  // A job without `assigneeIDs` counts as one's own, but one with an empty list doesn't. The
  // cancelled job names Tom and still belongs to the others, as it has to be spared.
  const mine = jobsOf(run._id).filter(
    ({ _id, assigneeIDs }) => _id !== cancelled && (!assigneeIDs || assigneeIDs.includes(person('tom'))),
  );
  // `includes` compares objects, not IDs, so this needs the store to hand out the same object for
  // a job both times.
  const others = jobsOf(run._id).filter((one) => !mine.includes(one));
  // The product is zero as soon as one of the groups is empty, and an empty group would pass the
  // checks below without showing anything.
  expect(mine.length * others.length).toBeGreaterThan(0);
  await page.getByRole('button', { name: 'Apply' }).click();
  await page.getByRole('button', { name: 'Close Selected Jobs' }).click();
  await expect.poll(() => mine.every(({ _id }) => world.server.store.get('Job', _id)?.closedAt)).toBe(true);
  expect(others.map(({ _id }) => world.server.store.get('Job', _id)?.closedAt)).toEqual(
    others.map(({ closedAt }) => closedAt),
  );
  await page.getByLabel('Show only my jobs').uncheck();

  // Refuses the adding of comments and lets other requests through. Comments made with `does`
  // don't pass through the browser and aren't affected. This holds until the route is taken off
  // again near the end of the test.
  await page.route('**/graphql', (route) =>
    route.request().postData()?.includes('AddJobComment')
      ? route.fulfill({ json: { errors: [{ message: 'Not today' }] } })
      : route.continue(),
  );
  await row(page, 'Clean all windows')
    .getByRole('button', { name: /Details/ })
    .click();
  const box = page.getByRole('region', { name: 'Comments of Clean all windows' }).getByLabel('Add a comment');
  await box.fill('Use the blue cloth');
  await box.press('Enter');
  await page.getByText('Not today').waitFor();
  // It even outlives its field.
  await row(page, 'Clean all windows')
    .getByRole('button', { name: /Details/ })
    .click();
  // The first click folds the details and takes the field away, the second draws a new one. `box`
  // is a locator and is looked up anew, so it reads the new field.
  await row(page, 'Clean all windows')
    .getByRole('button', { name: /Details/ })
    .click();
  expect(await box.inputValue()).toBe('Use the blue cloth');

  // A colleague's words are the colleague's.
  const subjectID = windscreen._id;
  // A function, because the comments are to be read afresh at each check and by the polls.
  const comments = () => world.server.store.get('Job', subjectID)?.comments;
  const area = page.getByRole('region', { name: 'Comments of Clean all windows' });
  does((context) => issueOperations.addComment({ subjectID, text: 'Not now' }, context));
  await area.getByText('Not now').waitFor();
  expect(await area.getByRole('button', { name: /^(Edit|Delete) comment$/ }).count()).toBe(0);
  // The refused comment never got into the store, so the colleague's is the first one there.
  const [{ _id: theirs }] = comments();
  does((context) => issueOperations.removeComment({ subjectID, commentID: theirs }, context));

  // What nobody has touched isn't stored over what was changed in another window.
  does((context) => issueOperations.addComment({ subjectID, text: 'There is no cloth' }, context), 'tom');
  await area.getByRole('button', { name: 'Edit comment' }).click();
  const [{ _id: commentID }] = comments();
  const said = { subjectID, commentID, text: 'It is in the truck' };
  does((context) => issueOperations.updateComment(said, context), 'tom');
  // The placeholder has to follow the change made meanwhile before this finds the field. Enter is
  // then pressed without typing, and the store must keep the newer text.
  await area.getByPlaceholder('It is in the truck').press('Enter');
  await area.getByText('It is in the truck').waitFor();
  expect(comments()).toMatchObject([{ text: 'It is in the truck' }]);

  // The last comment stands in the row. Its dialog stays when another one becomes the last.
  await row(page, 'Clean all windows')
    .getByRole('button', { name: /Details/ })
    .click();
  await page
    .getByRole('row', { name: /It is in the truck/ })
    .getByRole('button', { name: 'Edit comment' })
    .click();
  // Marta's comment takes the place in the row from which the dialog was opened. The dialog must
  // still save to Tom's comment, which is the first of the two.
  does((context) => issueOperations.addComment({ subjectID, text: 'I have it' }, context));
  await page.getByText('I have it').waitFor();
  await page.getByRole('dialog').getByLabel('Comment').fill('It is in the red truck');
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect.poll(comments).toMatchObject([{ text: 'It is in the red truck' }, { text: 'I have it' }]);

  // A job that a colleague deletes gives back what was being written there.
  await page.unroute('**/graphql');
  await row(page, 'Clean all windows')
    .getByRole('button', { name: /Details/ })
    .click();
  await box.fill('The mirrors, too');
  // The row and its field go with the job, so the page has to quote the unsent text in a message.
  job('removeJob', { _id: subjectID });
  await page.getByText('The job was deleted while you were writing: "The mirrors, too"').waitFor();
});

test('a comment that is being written outlives its window, for its author alone', async () => {
  const page = await world.open();
  const context = page.context();
  const path = `/protocol/runsheets/${lastRun()._id}`;
  // Both windows and both people look at the field of the first job row, so it is the same job
  // throughout.
  const boxIn = (window: Page) => window.getByTestId('job-row').getByLabel('Add a comment').first();
  await world.signIn(page, 'tom', path);
  await boxIn(page).fill('The cable is too');
  await page.close();
  // A page of the same browser context shares its local storage with the closed one, as another
  // window of the same browser does.
  const next = await context.newPage();
  // Marta comes first on purpose: her visit must neither show Tom's text nor remove it, since he
  // has to find it afterwards.
  for (const [username, text] of [
    ['marta', ''],
    ['tom', 'The cable is too'],
  ] as const) {
    await next.goto(world.url);
    await world.signIn(next, username, path);
    await boxIn(next).waitFor();
    await expect.poll(() => boxIn(next).inputValue()).toBe(text);
  }

  // What one window has sent waits in no other one.
  const other = await context.newPage();
  await other.goto(`${world.url}#${path}`);
  await boxIn(other).fill('The cable is too short');
  await expect.poll(() => boxIn(next).inputValue()).toBe('The cable is too short');
  await boxIn(next).press('Enter');
  await expect.poll(() => boxIn(other).inputValue()).toBe('');
  // The reload shows that the sent text is gone from what is kept as well, not just from the
  // field.
  await other.reload();
  await boxIn(other).waitFor();
  expect(await boxIn(other).inputValue()).toBe('');
});
