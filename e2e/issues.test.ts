/*
 * Plays the issue manager in browser pages while something gets in the way: a colleague's change,
 * a refused request or a slow one. `does` runs a server operation past the page, and `refuse` and
 * `hold` catch single mutations between page and server. The tests then compare what the form
 * still holds with what the store has. They share one world and find issues by their exact
 * description, so a changed title or a deleted issue is felt by each test after it.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Context } from '../server/context.ts';
import { operations } from '../server/operations/issues.ts';
import type { Fields } from '../server/store.ts';
import { issueWorkbook } from '../src/issues/import/exampleIssueWorkbook.ts';
import { afterComingBack } from './comeBack.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Gives undefined if no issue has exactly this description, and the first one if several have it.
 */
const issueNamed = (description: string) => world.server.store.where('IssueQuery', 'description', description)[0];
/**
 * Matches any row that contains the text, so a short description can find several rows.
 */
const row = (page: Page, description: string) => page.getByRole('row').filter({ hasText: description });
/**
 * Several messages may be on show at once. Without `first` the wait would fail when two of them
 * contain the text.
 */
const toast = (page: Page, text: string) => page.getByRole('alert').filter({ hasText: text }).first().waitFor();
const save = (page: Page) => page.getByTestId('save-button').click();
/**
 * `fill` replaces what is in the editor. To go on with a text, a test has to click and type
 * instead.
 */
const writeComment = (page: Page, text: string) => page.locator('aside [contenteditable=true]').fill(text);

/** What a colleague does meanwhile. */
function does(name: keyof typeof operations, args: Fields) {
  const { server } = world;
  // The operation runs in the test's own process with Marta as an administrator. It uses neither
  // the network nor the page's session, so the page can't learn of it from an answer.
  const [{ _id: sub }] = server.store.where('Person', 'username', 'marta');
  return server.store.transaction(() =>
    operations[name](args, { ...server, claims: { sub, role: 'ADMIN' }, address: '' } as Context),
  );
}

/** Lets the server refuse one operation until the answer is called. */
async function refuse(page: Page, operation: string) {
  const pattern = '**/graphql';
  // The refusal is an ordinary answer with an error in it, as GraphQL gives it, and not a broken
  // connection. The bracket after the name keeps AddIssue from catching AddIssueComment as well.
  await page.route(pattern, (route) =>
    route.request().postData()?.includes(`mutation ${operation}(`)
      ? route.fulfill({ json: { errors: [{ message: 'The disk is full' }] } })
      : route.continue(),
  );
  // Without a handler, `unroute` removes every route on this pattern, those of `hold` included. So
  // the two don't mix on one page.
  return () => page.unroute(pattern);
}

/** Keeps one operation from the server until the answer is called. */
async function hold(page: Page, operation: string) {
  // Replaced by the real resolver as soon as the promise is made. Once it has been called the gate
  // stays open, and later requests of the same name pass at once.
  let goOn = () => {};
  const hasGoneOn = new Promise<void>((resolve) => (goOn = resolve));
  await page.route('**/graphql', async (route) => {
    if (route.request().postData()?.includes(`mutation ${operation}(`)) await hasGoneOn;
    // `fallback` hands the request to the route that was set before this one, where `continue`
    // would send it off. That lets a page hold two operations, each with its own release.
    await route.fallback();
  });
  return () => goOn();
}

test('nothing typed is lost to a colleague, a comment, a job or a refusal', async () => {
  const title = 'Rear bumper mount cracked after contact';
  const { _id, comments } = issueNamed(title);
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'tom', '/issue-manager');
  await row(page, title).getByText(title).click();
  // Typed here and not saved until further down: this is the text that has to outlive each step in
  // between.
  await page.getByLabel('Root Cause').fill('Bolt too short');

  // Nobody tells the page what a colleague does, but it looks.
  does('addComment', { subjectID: _id, text: 'Stop the car now' });
  const warning = page.getByRole('article').filter({ hasText: 'Stop the car now' });
  await expect.poll(afterComingBack(page, async () => `${await warning.count()}`)).toBe('1');
  // Tom gets no buttons on a comment that somebody else wrote.
  expect(await warning.getByRole('button').count()).toBe(0);
  expect(await page.getByLabel('Root Cause').inputValue()).toBe('Bolt too short');

  // A colleague changes another field, and the page hears of it when a comment has it read again.
  does('updateIssue', { _id, record: { containment: 'Taped', area: 'Rear' } });
  await writeComment(page, 'Seen on car 27, too');
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  await page.getByRole('article').filter({ hasText: 'Seen on car 27, too' }).waitFor();
  // Tom hasn't touched this field, so the form takes over the colleague's value, while Root Cause
  // beside it keeps his own.
  await page.getByLabel('Containment').and(page.locator('textarea')).filter({ hasText: 'Taped' }).waitFor();
  await page.getByRole('button', { name: /Jobs \|/ }).click();
  await page.getByRole('button', { name: 'Add Sub-task' }).first().click();
  await page.getByLabel('Description').fill('Order longer bolts');
  await page.keyboard.press('Enter');
  await page.getByTestId('job-row').filter({ hasText: 'Order longer bolts' }).waitFor();
  expect(await page.getByLabel('Root Cause').inputValue()).toBe('Bolt too short');

  // The save fails at the server, so the form has to stay open with its text until the second try.
  const answer = await refuse(page, 'UpdateIssue');
  await save(page);
  await toast(page, 'The disk is full');
  expect(await page.getByLabel('Root Cause').inputValue()).toBe('Bolt too short');
  // A button that was blocked by its own work has the focus again.
  await expect.poll(() => page.getByTestId('save-button').and(page.locator(':focus')).count()).toBe(1);
  await answer();
  // This one the page has not heard of.
  does('updateIssue', { _id, record: { area: 'Rear end' } });
  await save(page);
  await page.getByRole('heading', { name: 'Issue Manager' }).waitFor();
  // The form last read "Rear" as the area. That "Rear end" is still there shows that saving
  // doesn't write back fields which Tom left alone.
  expect(issueNamed(title)).toMatchObject({ rootCause: 'Bolt too short', containment: 'Taped', area: 'Rear end' });
  // Two more than at the start, one from the colleague and one from the page.
  expect(issueNamed(title).comments).toHaveLength((comments?.length ?? 0) + 2);

  does('updateIssue', { _id, record: { description: title } });
  await page.close();
});

test('an issue is created once, whatever becomes of its comment', async () => {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'tom', '/issue-manager');
  await row(page, 'Front splitter touches the ground').waitFor();
  await page.getByRole('button', { name: 'Add new issue' }).click();
  await page.getByRole('menuitem', { name: 'Add Issue' }).click();
  await page.getByLabel('Project').selectOption({ index: 1 });
  await page.getByLabel('Season').selectOption({ index: 1 });
  await page.getByLabel('Title').fill('Door handle broke off');
  // Tom is no administrator, so he can see this status but not choose it.
  expect(await page.getByRole('option', { name: 'Closed (ADMIN or FAULT ADMIN only)' }).isDisabled()).toBe(true);
  await writeComment(page, 'In the last stint');
  // The waiting starts before the save, or the request could be gone by the time anyone looks for
  // it.
  const adding = page.waitForRequest((request) => !!request.postData()?.includes('mutation AddIssue('));
  await save(page);
  // Nobody has typed a number, so the page itself must have put one into the record.
  expect((await adding).postDataJSON().variables.record.number).toMatch(/\d/);
  const question = page.getByRole('dialog', { name: 'Add Comment to Issue?' });
  await question.getByText('In the last stint').waitFor();
  // Escape declines the question. The issue is created by now, but its comment is not, and the
  // text has to stay in the editor.
  await page.keyboard.press('Escape');
  await question.waitFor({ state: 'hidden' });

  // It is an issue like others now, and what was written is still there.
  const answer = await refuse(page, 'AddIssueComment');
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  await toast(page, 'The disk is full');
  await answer();
  // The second save meets an issue that exists. It has to update that one, and to ask again about
  // the comment, which is still not stored.
  await save(page);
  await question.getByRole('button', { name: 'Add Comment' }).click();
  await page.getByRole('heading', { name: 'Issue Manager' }).waitFor();
  const created = world.server.store.where('IssueQuery', 'description', 'Door handle broke off');
  // One issue after two saves, with one comment after a refused try and a successful one.
  expect(created).toHaveLength(1);
  expect(created[0].comments.map(({ text }: Fields) => text)).toEqual(['In the last stint']);
  expect(created[0].number).toMatch(/\d/);

  // The next one starts where this one was.
  await page.getByRole('button', { name: 'Add new issue' }).click();
  await page.getByRole('menuitem', { name: 'Add Issue' }).click();
  // What is typed already is only given up on purpose.
  await page.getByLabel('Title').fill('Door handle rattles');
  await page.getByRole('button', { name: 'Use previous values' }).click();
  const loss = page.getByRole('dialog', { name: 'You have unsaved changes' });
  // Cancel keeps the typed title. The second round confirms the loss, and only then do the values
  // of the previous issue come in.
  await loss.getByRole('button', { name: 'Cancel' }).click();
  expect(await page.getByLabel('Title').inputValue()).toBe('Door handle rattles');
  await page.getByRole('button', { name: 'Use previous values' }).click();
  await loss.getByRole('button', { name: 'Use previous values' }).click();
  await expect.poll(() => page.getByLabel('Season').inputValue()).toBe(created[0].seasonID);
  await writeComment(page, 'No title yet');
  // A comment needs an issue to belong to. Adding one to a form without a title therefore stores
  // the issue first, under the name "New issue".
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  await page.getByRole('heading', { name: 'New issue' }).waitFor();
  // Polled, since the issue is stored before its comment and the heading may already be there in
  // between.
  await expect.poll(() => issueNamed('New issue').comments).toHaveLength(1);
  await page.close();
});

test('whoever goes on while an issue is being stored loses no letter, and stays where they are', async () => {
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'tom', '/issue-manager/create');
  await writeComment(page, 'Found in scrutineering');
  // Adding the comment has to create the issue first. With that held, there is time to type while
  // it is under way.
  const store = await hold(page, 'AddIssue');
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  const title = page.getByLabel('Title');
  await page.getByLabel('Issue Number').click();
  await page.keyboard.press('Tab');
  await page.keyboard.type('The wing ');
  store();
  // Until the page of the stored issue has taken the place of this one.
  let typed = 'The wing ';
  // One letter after another goes in while the page for the stored issue replaces the form, so
  // that some fall into the change itself. How many there are depends on the machine, hence the
  // count in `typed`.
  while (!(await page.getByRole('heading', { name: /^Issue - / }).count())) {
    await page.keyboard.type('x');
    typed += 'x';
  }
  await page.keyboard.type(' is loose');
  // Each letter is there and in order, so neither the text nor the focus was lost when the pages
  // changed.
  expect(await title.inputValue()).toBe(`${typed} is loose`);
  // Gives the issue a fixed name again, by which the end of the test finds it.
  await title.fill('The wing is loose');

  const update = await hold(page, 'UpdateIssue');
  await save(page);
  const { _id } = issueNamed('Front splitter touches the ground');
  // Changing the hash from within leaves the document loaded, so the held save of the first issue
  // is still under way when the second one opens.
  await page.evaluate((id) => {
    location.hash = `/issue-manager/${id}`;
  }, _id);
  await page.getByRole('heading', { name: 'Front splitter touches the ground' }).waitFor();
  await page.getByLabel('Root Cause').fill('Too');
  // The answer for the issue that was left arrives in the middle of a word. It must not lead away,
  // take the focus or reset the form, so "Too" and " low" end up together.
  update();
  await toast(page, 'Issue updated');
  await page.keyboard.type(' low');
  expect(await page.getByLabel('Root Cause').inputValue()).toBe('Too low');
  expect(issueNamed('The wing is loose').comments).toHaveLength(1);
  await page.close();
});

test('who goes on with a comment and adds it is not asked about it any more', async () => {
  // The first test has used this issue too, so its comments are counted from here rather than
  // expected as a fixed number.
  const { _id, comments } = issueNamed('Rear bumper mount cracked after contact');
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'tom', `/issue-manager/${_id}`);
  await page.getByLabel('Root Cause').fill('Thread worn');
  await writeComment(page, 'It was');
  const goOn = await hold(page, 'UpdateIssue');
  await save(page);
  // The save has been sent with "It was" in the editor, and the rest of the sentence is written
  // while it is held.
  await page.locator('aside [contenteditable=true]').click();
  await page.keyboard.type(' the thread');
  goOn();
  await toast(page, 'Issue updated');
  await page.getByRole('button', { name: 'Add comment/files' }).click();
  // One more and not two: the half sentence from the time of the save isn't stored beside the
  // whole one.
  await expect.poll(() => world.server.store.get('IssueQuery', _id)?.comments).toHaveLength(comments.length + 1);
  await page.getByRole('article').filter({ hasText: 'the thread' }).waitFor();
  // Looked for only after the comment has appeared, when a question about it would have had its
  // chance to open.
  expect(await page.getByRole('dialog').count()).toBe(0);
  await page.close();
});

test('a part and other issues are linked, and the list finds older priorities', async () => {
  const title = 'Windscreen wiper lifts at speed';
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  await world.signIn(page, 'tom', `/issue-manager/${issueNamed(title)._id}`);
  await page.getByRole('button', { name: 'Select a part' }).click();
  const part = page
    .getByRole('dialog')
    .getByRole('checkbox', { name: /^Choose / })
    .first();
  // No particular part is expected. The label of the first one, "Choose" and its reference, tells
  // what the field and the store must have afterwards.
  const reference = (await part.getAttribute('aria-label'))?.replace('Choose ', '');
  await part.click();
  await expect.poll(() => page.getByLabel('Selected Part:').inputValue()).toBe(reference);
  await page.getByRole('button', { name: 'Link an issue' }).click();
  await page.getByLabel('Linked issue').click();
  await page.getByRole('option', { name: /Left door does not latch/ }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Link Issue', exact: true }).click();
  await page.getByRole('button', { name: 'Open Left door does not latch' }).waitFor();
  await save(page);
  await expect.poll(() => issueNamed(title).linkedIssueIDs).toContain(issueNamed('Left door does not latch')._id);
  // The issue keeps the id of the part, so the part is looked up to compare its reference.
  expect(world.server.store.get('Part', issueNamed(title).partID)?.reference).toBe(reference);

  // Nothing was behind the page.
  await page.waitForURL(/#\/home/);
  await page.goto(`${world.url}#/issue-manager`);
  await page.getByRole('group', { name: 'CAT' }).getByRole('button').click();
  await page.getByRole('treeitem', { name: '2' }).click();
  // The number to expect is counted in the store: category 2 must find each priority that has HIGH
  // anywhere in its text. An issue without a priority doesn't match.
  const meant = world.server.store.all('IssueQuery').filter(({ priority }) => /HIGH/.test(priority));
  // Makes sure that a plain HIGH is among them. Without one, the older form would go untested and
  // the count would still agree.
  expect(meant.some(({ priority }) => priority === 'HIGH')).toBe(true);
  await page.getByText(`of ${meant.length}`, { exact: false }).first().waitFor();

  // A deleted issue says so where it is still open.
  const gone = issueNamed('Rain light flickers')._id;
  // Opened once while it exists, so the page has read it. After the removal, the same address must
  // give the message and not the issue from before.
  await page.goto(`${world.url}#/issue-manager/${gone}`);
  await page.getByRole('heading', { name: /Rain light flickers/ }).waitFor();
  await page.getByRole('button', { name: 'Back' }).or(page.getByTestId('back-button')).first().click();
  world.server.store.transaction(() => world.server.store.remove('IssueQuery', gone));
  await page.goto(`${world.url}#/issue-manager/${gone}`);
  await page.getByText('This issue does not exist any more.').waitFor();
  await page.close();
});

test('issues of a workbook are created once, and a refused one says why', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/issue-manager/importIssue');
  // Both ticked rows have the number 900, so one query for it shows what became of each. Tom may
  // create the open one, but not the closed one.
  const rows = [
    { A: '900', C: 'Jack handle bent', F: 'OPEN', I: 'sven' },
    { A: '900', C: 'Jack wheel lost', F: 'CLOSED' },
    { A: '901', C: 'Not taken over' },
  ];
  const file = (name: string, buffer: Uint8Array) => ({ name, mimeType: '', buffer: Buffer.from(buffer) });
  // Files go straight to the input without a press on this button, so the test waits for the
  // button to be enabled before it hands one over.
  await page.getByRole('button', { name: 'Select Issue File' }).and(page.locator(':enabled')).waitFor();
  const input = page.locator('input[type=file]');
  // A workbook with another sheet name is refused with the name of the missing one, and the same
  // input has to take the next file.
  await input.setInputFiles(file('list.xlsx', issueWorkbook([], 'Sheet 1')));
  await toast(page, 'no sheet "Global Issues List"');
  await input.setInputFiles(file('list.xlsx', issueWorkbook(rows)));
  await page.getByLabel('Import 900 Jack handle bent').check();
  await page.getByLabel('Import 900 Jack wheel lost').check();
  const start = page.getByRole('button', { name: 'Import Selected Issues' });
  // Both clicks come before the page has drawn anything.
  await start.evaluate((button: HTMLElement) => [button.click(), button.click()]);
  // Tom may not close an issue.
  await row(page, 'Jack wheel lost').getByText('Only an administrator').waitFor();
  await row(page, 'Jack handle bent').getByText('Created').waitFor();
  // Another press tries again what failed. The row already created must not be made a second time,
  // so just one failure is reported.
  await start.click();
  await page.getByText('1 issue could not be created').first().waitFor();
  const created = world.server.store.where('IssueQuery', 'number', '900');
  // A single entry after two clicks at once and a later third.
  expect(created.map(({ description }) => description)).toEqual(['Jack handle bent']);
  await page.close();
});

test('an issue of a run belongs where the run does, and a closed one can still be edited', async () => {
  const { store } = world.server;
  const page = await world.open({ viewport: { width: 1600, height: 1000 } });
  const [run] = store.where('RunSheet', 'info', 'Quali preparation');
  // By its address: nothing is selected anywhere.
  await world.signIn(page, 'tom', `/protocol/runsheets/${run._id}`);
  await page.getByRole('button', { name: 'Add Issue' }).first().click();
  await page.getByRole('menuitem', { name: 'Add Issue (Full Page)' }).click();
  await expect.poll(() => page.getByLabel('RunSheet').inputValue()).toBe(run._id);
  // The session isn't in the address. It has to be found through the run.
  await expect.poll(() => page.getByLabel('Session').inputValue()).toBe(run.sessionID);
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Add Issue' }).first().waitFor();

  // The id of a status differs from its key, so it is looked up first, and then an issue that has
  // it.
  const [closed] = store.where('AnyUserEnum', 'systemKey', 'CLOSED');
  const [issue] = store.where('IssueQuery', 'userEnumIssueStatusID', closed._id);
  await page.goto(`${world.url}#/issue-manager/${issue._id}`);
  await page.getByLabel('Area').fill('Somewhere else');
  await save(page);
  // Tom may not close an issue, but saving another field of a closed one is allowed and leaves its
  // status alone.
  await expect
    .poll(() => store.get('IssueQuery', issue._id))
    .toMatchObject({ area: 'Somewhere else', userEnumIssueStatusID: closed._id });
  await page.close();
});

test('back from an issue, one goes on in the list where one was', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/issue-manager');
  const { description } = world.server.store.where('IssueQuery', 'number', '20')[0];
  const far = row(page, description).first();
  // The wheel turns what is under the mouse, so the mouse has to be over the list first.
  await page.getByRole('gridcell').first().hover();
  // Only rows near those in sight are drawn.
  await expect.poll(() => page.mouse.wheel(0, 300).then(() => far.isVisible())).toBe(true);
  await far.getByText(description).click();
  await expect.poll(() => page.getByLabel('Title').inputValue()).toBe(description);
  await page.goBack();
  // No scrolling this time: as far rows aren't drawn, this one appears only if the list has
  // returned to its old place.
  await far.waitFor();
  await page.close();
});

test('a page that was opened by its address leads home, since nothing is behind it', async () => {
  const [event] = world.server.store.all('Event');
  const page = await world.open();
  await world.signIn(page, 'admin');
  // A new page in the same context is signed in already but has no history of its own, as when a
  // link is opened in a new tab.
  const opened = await page.context().newPage();
  await opened.goto(`${world.url}#/admin/event-manager/events/edit/${event._id}`);
  await opened.getByTestId('cancel-button').click();
  await opened.waitForURL(/#\/home/);
  await page.context().close();
});

test('who saves a text in the same moment as a colleague hears of it, and can still save it', async () => {
  const [{ _id }] = world.server.store.all('IssueQuery');
  // Reads the store at each call, so that a poll sees later changes.
  const stored = () => world.server.store.get('IssueQuery', _id);
  const page = await world.open();
  await world.signIn(page, 'tom', `/issue-manager/${_id}`);
  // The exact label keeps out others that merely contain the word.
  await page.getByLabel('Details', { exact: true }).fill('The bolt was loose');
  await save(page);
  await toast(page, 'Issue updated');
  // The colleague's form had read the issue before.
  does('updateIssue', { _id, record: { descriptionDetails: 'The nut was missing', area: 'Front' } });
  const question = page.getByRole('alertdialog', { name: /Somebody else .*The bolt was loose/ });
  await question.getByRole('button', { name: 'Save my text' }).click();
  // Saving the text again brings back Tom's words and leaves the colleague's area, so the second
  // save doesn't undo the rest of that change.
  await expect.poll(stored).toMatchObject({ descriptionDetails: 'The bolt was loose', area: 'Front' });
});
