/*
 * Lets two people write the notes and debriefs of one event in separate pages and checks what
 * reaches the store, what the other one sees and who is asked when both changed the same text.
 * Further tests cover slow picture uploads, refused saves, a stopped server and pages that close
 * or crash. The helpers write() and leave() are kept apart because leaving a text is what usually
 * saves it. All tests share one world and one event, so later ones find the texts of earlier ones
 * and mostly check for parts of a text.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { DemoPerson } from '../server/demo/persons.ts';
import { holdMoment } from './holdMoment.ts';
import { openWorld, type World } from './world.ts';

let world: World;
let eventID: string;

beforeAll(async () => {
  world = await openWorld();
  eventID = world.server.store.all('Event').find(({ name }) => name === 'Karlsholm Ring')?._id ?? '';
});
afterAll(() => world.close());

/**
 * Both read the store at each call, as polling needs, and fall back to something empty, so that a
 * poll goes on while there is no note yet instead of failing on undefined.
 */
const event = () => world.server.store.get('Event', eventID) ?? { _id: '' };
const notes = () => world.server.store.where('ReportNote', 'eventID', eventID)[0]?.pageOverview?.notes ?? [];

async function openReport(person: DemoPerson): Promise<Page> {
  const page = await world.open();
  await world.signIn(page, person, '/protocol/report');
  await page.getByRole('region', { name: 'Event Debrief' }).waitFor();
  return page;
}
/**
 * The name has to match exactly, and the locator looks the text up anew at each use, so it still
 * works after a change of tab.
 */
const textOf = (page: Page, name: string) =>
  page.getByRole('region', { name, exact: true }).locator('[contenteditable=true]');
/** Without leaving the text. */
async function write(page: Page, name: string, text: string) {
  // The click may put the caret anywhere in the text. Control+End moves it to the end, so the
  // words are appended, and an empty text just places the caret.
  await textOf(page, name).click();
  await page.keyboard.press('Control+End');
  await page.keyboard.type(text);
}
/**
 * Any other field would do: what counts is that the text loses the focus.
 */
const leave = (page: Page) => page.getByLabel('Notes Title').click();
const conflict = (page: Page) => page.getByText('Someone else changed this note while you were editing it.');

test('two people write the debriefs of an event, and nothing is lost', async () => {
  const [marta, tom] = await Promise.all([openReport('marta'), openReport('tom')]);

  // Each their own text, and one after the other the same: nobody's own save counts as a colleague's.
  await write(marta, 'Event Debrief', 'Third place.');
  await write(tom, 'FP1 Debrief', 'Fuel pump changed.');
  // The keyboard leads out of a text as well.
  await marta.keyboard.press('Tab');
  await leave(tom);
  await expect.poll(() => event().debriefNotes).toBe('Third place.');
  await expect.poll(() => textOf(tom, 'Event Debrief').innerText()).toBe('Third place.');
  await expect.poll(() => textOf(marta, 'FP1 Debrief').innerText()).toBe('Fuel pump changed.');
  // Three saves in quick succession by the same person. If the echo of one of them were taken for
  // a colleague's change, the question would appear and the count below would not be 0.
  for (const text of [' Good', ' tyres', ' too.']) {
    await write(tom, 'Event Debrief', text);
    await leave(tom);
  }
  await expect.poll(() => event().debriefNotes).toBe('Third place. Good tyres too.');
  expect(await conflict(tom).count()).toBe(0);

  // A colleague's text doesn't take the caret away from whoever is about to write.
  await textOf(tom, 'Q Debrief').click();
  await write(marta, 'Q Debrief', 'Third row.');
  await leave(marta);
  await expect.poll(() => textOf(tom, 'Q Debrief').innerText()).toBe('Third row.');
  await tom.keyboard.type(' Rain at the end.');
  await expect.poll(() => textOf(tom, 'Q Debrief').innerText()).toBe('Third row. Rain at the end.');

  // Both at the same time: whoever comes second is asked, also after leaving the page.
  const goOn = await holdMoment(marta);
  await write(tom, 'Event Debrief', ' Two penalties.');
  await write(marta, 'Event Debrief', ' Sponsor visit.');
  // Tom has typed but not left his text when marta's version is stored, so he is second and gets
  // the question. Changing tabs takes his text off the page and back, and it has to be there
  // still.
  await leave(marta);
  await expect.poll(() => event().debriefNotes).toContain('Sponsor visit.');
  await conflict(tom).waitFor();
  await tom.getByRole('tab', { name: 'Session' }).click();
  await tom.getByRole('tab', { name: 'Overview' }).click();
  await expect.poll(() => textOf(tom, 'Event Debrief').innerText()).toContain('Two penalties.');
  // Tom's version replaces the one marta has just saved, which turns the roles round: now she is
  // asked, and with "Use theirs" she gets his text.
  await tom.getByRole('button', { name: 'Keep mine' }).click();
  await expect.poll(() => event().debriefNotes).toContain('Two penalties.');
  // What was saved a moment ago and is gone again: its author is asked, too.
  await conflict(marta).waitFor();
  await goOn();
  await marta.getByRole('button', { name: 'Use theirs' }).click();
  await expect.poll(() => textOf(marta, 'Event Debrief').innerText()).toContain('Two penalties.');

  // The server is away while somebody writes and goes on to another page.
  const away = world.restartServer(3000, true);
  await write(marta, 'FP2 Debrief', 'Written without a server.');
  await marta.getByRole('link', { name: 'Home' }).click();
  await away;
  await expect
    .poll(
      () =>
        world.server.store.where('Session', 'eventID', eventID).find(({ shortName }) => shortName === 'FP2')
          ?.debriefNotes,
    )
    .toBe('Written without a server.');
});

test('a note that a colleague removes leaves what was being written to its author', async () => {
  const [marta, tom] = await Promise.all([openReport('marta'), openReport('tom')]);
  // Two quick clicks may make just one note: after a single removal below, the list has to be
  // empty.
  await marta.getByRole('button', { name: 'Add note' }).dblclick({ delay: 100 });
  // From the title Tab leads into the text, and Shift+Tab from there to its tools.
  await tom.getByRole('region', { name: 'New Note' }).getByLabel('Title').click();
  await tom.keyboard.press('Tab');
  await tom.keyboard.type('Brake ducts were open');
  // Tom hasn't left his text, so his words exist in his page alone when the note disappears. He
  // can bring them back as a new note, which keeps the title.
  await marta.getByRole('button', { name: 'Remove note' }).click();
  await marta.getByRole('button', { name: 'Remove', exact: true }).click();
  await expect.poll(notes).toEqual([]);
  await tom.getByRole('button', { name: 'Add mine as a new note' }).click();
  await expect
    .poll(() => notes().map(({ title, text }: { title: string; text: string }) => [title, text]))
    .toEqual([['New Note', 'Brake ducts were open']]);
  await expect.poll(() => textOf(marta, 'New Note').innerText()).toBe('Brake ducts were open');

  // A window that closes in the middle: the next one sends it.
  await write(marta, 'New Note', ' on lap 4');
  // A page closed this way still runs its beforeunload handlers, which a plain close skips. The
  // next page has the same context and so the same storage, and it opens at home, so sending
  // doesn't depend on the report being shown.
  await marta.close({ runBeforeUnload: true });
  const again = await marta.context().newPage();
  await again.goto(`${world.url}#/home`);
  await expect.poll(() => notes()[0].text).toBe('Brake ducts were open on lap 4');
});

test('a table that two people fill in, and a save that fails', async () => {
  const [marta, tom] = await Promise.all([openReport('marta'), openReport('tom')]);
  const note = (page: Page) => page.getByRole('region', { name: 'New Note', exact: true });
  const cell = (page: Page, place: string) => note(page).getByRole('textbox', { name: place, exact: true });
  const rows = () => {
    // A table is stored as JSON in the text of the note, with its cells as rows of strings:
    // rows()[1][1] is row 2, column 2.
    const [{ pageAppendix }] = world.server.store.where('ReportNote', 'eventID', eventID);
    return JSON.parse(pageAppendix.notes[0].text).rows;
  };
  // Takes the place of the outer leave() within this test. The tab is focused and not clicked: the
  // cell loses the focus while the view stays as it is.
  const leave = (page: Page) => page.getByRole('tab', { name: 'Appendix' }).focus();

  for (const page of [marta, tom]) await page.getByRole('tab', { name: 'Appendix' }).click();
  await marta.getByRole('button', { name: 'Add note' }).click();
  await note(marta).getByRole('button', { name: 'Table mode' }).click();
  await cell(marta, 'Row 1, column 1').click();
  // Tab goes to the next cell and from the end of a row to the next row. After Tyre, Laps and Soft
  // the caret stands in row 2, column 2, where 19 belongs.
  for (const text of ['Tyre', 'Laps', 'Soft']) {
    await marta.keyboard.type(text);
    await marta.keyboard.press('Tab');
  }
  await marta.keyboard.type('19');
  // Right out of a cell: nothing may move under the pointer.
  await note(marta).getByRole('button', { name: 'Add row' }).click();
  await expect.poll(rows).toEqual([
    ['Tyre', 'Laps'],
    ['Soft', '19'],
    ['', ''],
  ]);

  // Both in the same table: nobody's cells go unasked.
  await expect.poll(() => cell(tom, 'Row 2, column 2').innerText()).toBe('19');
  // Tom changes row 1 and marta row 2, yet he is asked, because the table is one text and is saved
  // as a whole.
  await cell(tom, 'Row 1, column 1').click();
  await tom.keyboard.type(' set');
  await note(marta).getByRole('group', { name: 'Row 2, column 2' }).locator('[contenteditable=true]').click();
  await marta.keyboard.press('End');
  await marta.keyboard.type('.5');
  await leave(marta);
  await expect.poll(() => rows()[1][1]).toBe('19.5');
  await conflict(tom).waitFor();
  await leave(tom);
  // While the question is open, leaving the cell saves nothing: the store still has Tyre without
  // his addition.
  expect(rows()[0][0]).toBe('Tyre');
  await tom.getByRole('button', { name: 'Use theirs' }).click();
  await expect.poll(() => cell(tom, 'Row 2, column 2').innerText()).toBe('19.5');

  // The server refuses: the text waits for its author, also on another page and after a reload.
  await tom.route('**/graphql', (route) =>
    route.request().postData()?.includes('updateReportNote')
      ? route.fulfill({ json: { errors: [{ message: 'The disk is full' }] } })
      : route.continue(),
  );
  await cell(tom, 'Row 1, column 1').click();
  await tom.keyboard.type(' name');
  await leave(tom);
  await tom.getByText('Your text is not saved. The disk is full').waitFor();
  // Until then it is sent again by itself.
  await tom.getByText('1 change not saved').waitFor();
  await tom.getByRole('link', { name: 'Home' }).click();
  // The route still refuses at this point, so the text can't have reached the server and has to
  // come back from the browser's storage. The route is lifted afterwards, and "Keep mine" then
  // gets through.
  await tom.reload();
  await tom.unroute('**/graphql');
  await tom.getByRole('link', { name: 'Report', exact: true }).click();
  await tom.getByRole('tab', { name: 'Appendix' }).click();
  await tom.getByRole('button', { name: 'Keep mine' }).click();
  await expect.poll(rows).toEqual([
    ['Tyre name', 'Laps'],
    ['Soft', '19.5'],
    ['', ''],
  ]);
});

/** A picture that goes its way only when the test lets it. */
async function pasteSlowly(page: Page, name: string) {
  // Returned to the test, which calls it to let the upload go. The executor below runs at once, so
  // the real function is in place before anyone can call it.
  let send = () => {};
  const sent = new Promise<void>((resolve) => {
    send = resolve;
  });
  await page.route('**/upload/file/**', async (route) => {
    // Uploads wait, while requests of other kinds, such as fetching a stored picture, go on at
    // once.
    if (route.request().method() === 'POST') await sent;
    await route.continue();
  });
  await textOf(page, name).evaluate(async (area) => {
    // An empty canvas gives a small but valid PNG, so no picture file is needed.
    const canvas = Object.assign(document.createElement('canvas'), { width: 8, height: 8 });
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File([blob ?? ''], 'wing.png', { type: 'image/png' }));
    // Bubbling lets a listener further up see the event, and being cancelable lets the editor keep
    // the browser from pasting by itself.
    area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  // The picture is shown from a blob address while its upload is held. Once it is there, the paste
  // has been taken in and the test may go on.
  await textOf(page, name).locator('img[src^=blob]').waitFor();
  return send;
}

test('a picture goes where it was pasted, whatever its person does meanwhile', async () => {
  const page = await openReport('marta');
  const debriefs = () => world.server.store.where('Session', 'eventID', eventID);
  const textIn = (session: string) => debriefs().find(({ shortName }) => shortName === session)?.debriefNotes ?? '';
  // Matches a Markdown image without a description whose address is the server's download path.
  // The blob address doesn't match, so a hit means that the upload has arrived in the text.
  const picture = /!\[\]\(http\S+\/upload\/file\/download\/[\w-]+\)/;

  // Writing on in another note
  await write(page, 'R Debrief', 'The wing:');
  await page.keyboard.press('Enter');
  let send = await pasteSlowly(page, 'R Debrief');
  // Moves the caret past the picture, so that the next words stand behind it.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.type('It is bent.');
  await write(page, 'FP1 Debrief', 'Long ');
  // What is saved during the upload leaves the picture out. Once it has arrived, it has to stand
  // between the two sentences, where it was pasted.
  await expect.poll(() => textIn('R')).toMatch(/^The wing:\s+It is bent\.$/);
  send();
  await expect.poll(() => textIn('R')).toMatch(new RegExp(`^The wing:\\s+${picture.source}\\s*It is bent\\.$`));
  // Typed without a click: "Long " becomes "Long sentence" only if the arriving picture has left
  // the caret in the other note.
  await page.keyboard.type('sentence');
  await leave(page);
  await expect.poll(() => textIn('FP1')).toContain('Long sentence');
  // Each slow paste adds a route with a promise of its own, so the old one is taken away before
  // the next.
  await page.unroute('**/upload/file/**');

  // On another tab, and back before it is there
  await write(page, 'Q Debrief', 'Floor:');
  send = await pasteSlowly(page, 'Q Debrief');
  await page.getByRole('tab', { name: 'Session' }).click();
  // The text is not on the page now, so the picture has to get into the stored debrief without its
  // editor.
  send();
  await expect.poll(() => textIn('Q')).toMatch(picture);
  await page.unroute('**/upload/file/**');
  await page.getByRole('tab', { name: 'Overview' }).click();
  await textOf(page, 'Q Debrief').locator('img').waitFor();
  send = await pasteSlowly(page, 'Q Debrief');
  // There and back while the upload is held: the blob picture has to show again, and the finished
  // upload has to replace it. With the one from before, the debrief then has two pictures.
  await page.getByRole('tab', { name: 'Session' }).click();
  await page.getByRole('tab', { name: 'Overview' }).click();
  await textOf(page, 'Q Debrief').locator('img[src^=blob]').waitFor();
  send();
  await expect.poll(() => textIn('Q').match(new RegExp(picture, 'g'))).toHaveLength(2);
  expect(await conflict(page).count()).toBe(0);
});

test('a note saves what it shows as soon as it is left', async () => {
  const page = await openReport('marta');
  const note = page.getByRole('region', { name: 'Event Debrief', exact: true });
  await write(page, 'Event Debrief', '');
  await note.getByRole('button', { name: 'Insert image' }).click();
  const dialog = page.getByRole('dialog');
  const choose = (name: string, mimeType: string) =>
    dialog.locator('input[type=file]').setInputFiles({ name, mimeType, buffer: Buffer.from('<svg/>') });
  // The content is the same for both files, so name and type alone make the difference: the first
  // is refused with a message, and the dialog stays open for the second.
  await choose('floor.heic', 'image/heic');
  await page.getByText(/floor\.heic: browsers can't show this kind of picture\. JPEG/).waitFor();
  await choose('floor.svg', 'image/svg+xml');
  await dialog.getByRole('button', { name: 'Save' }).click();
  // Nobody has left the text with leave() here: saving the dialog is enough to store the picture.
  await expect.poll(() => event().debriefNotes).toMatch(/upload\/file\/download/);

  const other = page.getByRole('region', { name: 'FP2 Debrief', exact: true });
  await write(page, 'FP2 Debrief', '');
  await other.getByRole('button', { name: 'Insert Table' }).click();
  await other.getByRole('table').locator('[contenteditable=true]').last().click();
  await page.keyboard.type('Last cell');
  // Straight out of the cell, so what was typed there has to be taken over at the moment the focus
  // goes.
  await leave(page);
  const session = () => world.server.store.where('Session', 'eventID', eventID).find((one) => one.shortName === 'FP2');
  await expect.poll(() => session()?.debriefNotes).toContain('Last cell');

  // Tab leads into a text that begins with a table, too.
  await write(page, 'FP1 Debrief', '');
  // One Tab out of the FP1 text has to end in the FP2 text. The check below asks for session(),
  // which is still FP2.
  await page.keyboard.press('Tab');
  await page.keyboard.type('Below the table');
  await leave(page);
  await expect.poll(() => session()?.debriefNotes).toContain('Below the table');
});

test('a debrief whose machine dies while it is written is saved by the next window, and never over a newer one', async () => {
  const page = await openReport('tom');
  const stored = () =>
    world.server.store.where('Session', 'eventID', eventID).find(({ shortName }) => shortName === 'FP1')?.debriefNotes;
  // Waits until the browser's storage has the text, then kills the page's process. No handler for
  // leaving or closing runs in a crash, so what was kept before is all that remains.
  async function writeAndDie(page: Page, text: string) {
    await write(page, 'FP1 Debrief', text);
    const kept = () => page.evaluate(() => Object.values(localStorage).join());
    await expect.poll(kept).toContain(text);
    // The navigation can't end normally, so it isn't awaited and its error is dropped. The wait
    // for the crash begins in the same turn, before the event can arrive.
    page.goto('chrome://crash').catch(() => {});
    await page.waitForEvent('crash');
  }
  await writeAndDie(page, ' The rear steps out');
  // The server knows nothing of the text yet, so the next window must have sent it from the
  // storage they share.
  expect(stored()).not.toContain('The rear');
  const second = await page.context().newPage();
  await second.goto(`${world.url}#/protocol/report`);
  await expect.poll(stored).toContain('The rear steps out');
  await expect.poll(() => textOf(second, 'FP1 Debrief').innerText()).toContain('The rear steps out');

  await writeAndDie(second, ' in turn 4');
  // Marta's text is stored after the second window has died, so what that window kept is based on
  // an older version.
  const marta = await openReport('marta');
  await write(marta, 'FP1 Debrief', ' no more');
  await leave(marta);
  await expect.poll(stored).toContain('steps out no more');
  const third = await page.context().newPage();
  await third.goto(`${world.url}#/home`);
  // The third window may not send the kept text by itself. It reports the change and shows it on
  // request, while the store keeps marta's words.
  await third.getByText('1 change not saved').click();
  await third.getByRole('dialog').getByText('steps out in turn 4').waitFor();
  expect(stored()).toContain('steps out no more');
});
