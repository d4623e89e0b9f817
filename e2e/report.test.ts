/*
 * Drives the report page in a real browser against one running world that the tests share, so what
 * one test stores may still be there for the next. Each test opens a page of its own, signs in as
 * marta and goes to the report; where an event is chosen, the tabs and the preview then show the
 * data of that event. Results are read from the screen, from inside the preview's frame, from the
 * server's store and from the downloaded PDF.
 */
import { readFile } from 'node:fs/promises';
import { PDFDocument } from '@cantoo/pdf-lib';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
/**
 * The preview is a document of its own in an iframe. Locators of the page don't reach into it, so
 * whatever is expected in the report has to be looked up through this.
 */
const preview = (page: Page) => page.frameLocator('iframe[title="Preview of the report"]');

/**
 * Both names are exact, because a plain name would also fit longer labels and options that contain
 * it. The option is searched in the whole page, not below the control, so no other open list may
 * offer the same one.
 */
async function choose(page: Page, label: string, option: string) {
  await page.getByLabel(label, { exact: true }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

test('the report of a weekend: choose the event, write a note, download the PDF', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/protocol/report');
  await choose(page, 'Event', 'Autodromo Sereno');
  await choose(page, 'Report template', 'For the sponsors');
  await page.getByRole('region', { name: 'Result', exact: true }).locator('[contenteditable=true]').click();
  // The caret goes to the end first, so the text is added to what the note already says and
  // doesn't split it.
  await page.keyboard.press('Control+End');
  await page.keyboard.type(' Łódź was watching.');

  // Without a pause: the preview waits for what is still being saved.
  await openTab(page, 'Preview');
  await preview(page).getByText('Łódź was watching.').waitFor();
  await preview(page).getByRole('heading', { name: 'Performance', exact: true }).waitFor();
  await expect.poll(() => preview(page).locator('svg.plot').count()).toBeGreaterThan(5);

  // A colleague's note joins by itself.
  const [event] = world.server.store.where('Event', 'name', 'Autodromo Sereno');
  const colleague = await world.open();
  await world.signIn(colleague, 'tom', '/protocol/report');
  await choose(colleague, 'Event', 'Autodromo Sereno');
  await colleague.getByRole('region', { name: 'Event Debrief' }).locator('[contenteditable=true]').click();
  await colleague.keyboard.press('Control+End');
  await colleague.keyboard.type(' Well done.');
  await colleague.getByLabel('Notes Title').click();
  // The store is asked before marta's preview. If only the next wait fails, the note was saved but
  // didn't reach the other page.
  await expect.poll(() => world.server.store.get('Event', event._id)?.debriefNotes).toContain('Well done.');
  await preview(page).getByText('Well done.').waitFor();

  // The wait starts before the click, since a download that began earlier than the wait would be
  // missed. It is awaited only after the click.
  const downloading = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Generate & Download PDF' }).click();
  const download = await downloading;
  expect(download.suggestedFilename()).toMatch(/^\d{4}-Autodromo_Sereno-Race_report_\d{4}\.pdf$/);
  // path() resolves once the download is finished, and loading the file shows that it really is a
  // PDF.
  const pdf = await PDFDocument.load(await readFile(await download.path()));
  expect(pdf.getPageCount()).toBeGreaterThan(8);
});

test('in the smallest window no page of the report is wider than its place', async () => {
  const page = await world.open({ viewport: { width: 800, height: 600 } });
  await world.signIn(page, 'marta', '/protocol/report');
  // all() takes the tabs that exist at that moment and doesn't wait. On a page not drawn yet the
  // list would be empty and the loop would check nothing.
  await page.getByRole('region', { name: 'Event Debrief' }).waitFor();
  for (const tab of await page.getByRole('tab').all()) {
    await tab.click();
    const content = page.getByRole('tabpanel').locator('> div').first();
    await content.waitFor();
    // Content that sticks out makes scrollWidth larger than clientWidth, say 812 against 800. Both
    // the whole page and the tab's content are measured, as either could be the one that scrolls
    // sideways.
    const tooWide = () =>
      content.evaluate((content) =>
        [document.documentElement, content].some(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth),
      );
    await expect.poll(tooWide, { message: await tab.innerText() }).toBe(false);
  }
});

test('the sessions whose limits are compared belong to one event', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/protocol/report');
  await choose(page, 'Event', 'Autodromo Sereno');
  await openTab(page, 'BoP');
  const limitsOf = (session: string) => page.getByRole('button', { name: `Add/Edit BoP For: ${session}` });
  // A count of 0, as expected below, would also hold before anything is drawn, so one session has
  // to be seen first.
  await limitsOf('Race - R').waitFor();
  await page.getByRole('button', { name: 'Open the list' }).click();
  await page.getByRole('treeitem', { name: 'Q', exact: true }).click();
  await expect.poll(() => limitsOf('Qualifying').count()).toBe(0);
  await page.keyboard.press('Escape');
  // Also while another tab is open.
  await openTab(page, 'Overview');
  // Going to another event and back brings Qualifying back into the comparison, and with nothing
  // deselected there is nothing to reset.
  await choose(page, 'Event', 'Karlsholm Ring');
  await choose(page, 'Event', 'Autodromo Sereno');
  await openTab(page, 'BoP');
  await limitsOf('Qualifying').waitFor();
  expect(await page.getByRole('button', { name: 'Reset sessions' }).isDisabled()).toBe(true);
});

test('what was chosen of an event stays chosen, also with a template', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/protocol/report');
  await choose(page, 'Event', 'Autodromo Sereno');
  await choose(page, 'Report template', 'For the sponsors');
  await openTab(page, 'Run Plan');
  await page.getByLabel('Select run plans to display').click();
  await page.getByRole('treeitem', { name: '7' }).getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  await openTab(page, 'KPI');
  await choose(page, 'Lap types filter (Empty = All)', 'Cool');
  await page.keyboard.press('Escape');

  // Between these two addresses only the part after the # differs, so the report is left and
  // entered again without the document being loaded anew.
  await page.goto(`${world.url}#/home`);
  await page.goto(`${world.url}#/protocol/report`);
  await openTab(page, 'KPI');
  await page.getByText('Cool', { exact: true }).waitFor();
  await openTab(page, 'Preview');
  await preview(page).getByRole('heading', { name: 'Car 7 · Race · Two stops' }).waitFor();
});

test('a run of the event tells what the table of setups can show', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/protocol/report');
  await choose(page, 'Event', 'Autodromo Sereno');
  await openTab(page, 'Car Setup');
  await page.getByRole('button', { name: 'Search Channels for Dropdown' }).click();
  await page.getByRole('button', { name: 'Update Dropdown' }).first().click();
  await page.getByRole('dialog').waitFor({ state: 'hidden' });
  // The click is itself the check: it waits until the button can be pressed, and the test fails if
  // that never happens.
  await page.getByRole('button', { name: 'Append Row' }).click();
});

test('settings that were not applied are not lost with their tab', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/protocol/report');
  await openTab(page, 'Car Setup');
  await page.getByRole('button', { name: 'Append Row' }).click();
  await openTab(page, 'Issues');
  // Cancel has to leave the tab as it was, with its button still there. Only discarding lets the
  // change to Issues through, where Group By appears.
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Append Row' }).waitFor();
  await openTab(page, 'Issues');
  await page.getByRole('button', { name: 'Discard changes' }).click();
  await page.getByLabel('Group By').waitFor();
});
