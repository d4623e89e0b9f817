/*
 * Measures the issue manager on a large store: opening an issue from the list, typing a comment
 * below forty others, and ticking a row of a long import. Issues and setups are copies of one demo
 * record each. Opening uses a new page every time, while the discussion and the import are each
 * prepared once in a page of their own, which their figure then uses again and again.
 */
import { openWorld } from '../e2e/world.ts';
import { issueWorkbook } from '../src/issues/import/exampleIssueWorkbook.ts';
import type { Figure } from './figure.ts';

const ISSUES = 10_000;
const SETUPS = 20_000;
const COMMENTS = 40;
const ROWS = 2_000;

const world = await openWorld();
const { store } = world.server;
/**
 * Takes the id off the example, so that the rest can be spread into copies with ids of their own.
 */
const [{ _id: _, ...issue }] = store.all('IssueQuery');
const [{ _id: __, ...setup }] = store.all('CarSetup');
const idOf = (kind: string, index: number) => kind + `${index}`.padStart(23, '0');
store.transaction(() => {
  for (let index = 0; index < SETUPS; index++)
    store.put('CarSetup', { ...setup, _id: idOf('e', index), title: `Setup ${index}` });
  for (let index = 0; index < ISSUES; index++)
    store.put('IssueQuery', { ...issue, _id: idOf('f', index), number: `${index}`, description: `Issue ${index}` });
});

/** Milliseconds from the click on a row until its form is whole, the code of the page included. */
async function openIssue() {
  const page = await world.open();
  await world.signIn(page, 'marta', '/issue-manager');
  const row = page.locator('.ag-row[row-index="1"] [col-id="description"]');
  await row.getByText(/\w/).waitFor();
  // The list has all that it reads.
  await page.waitForTimeout(1500);
  const duration = await page.evaluate(async () => {
    const start = performance.now();
    document.querySelector<HTMLElement>('.ag-row[row-index="1"] [col-id="description"]')?.click();
    // A select reports a value only when one of its options is chosen, so this waits for the lists
    // of choices as well as for the issue itself.
    const isWhole = () =>
      ['seasonID', 'userEnumIssueStatusID'].every(
        (name) => document.querySelector<HTMLSelectElement>(`select[name="${name}"]`)?.value,
      );
    while (!isWhole()) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await page.context().close();
  return duration;
}

/**
 * Index 0 was stored by the loop above; putting it again under the same id replaces it with an
 * issue that has comments.
 */
const discussed = idOf('f', 0);
store.transaction(() => {
  const text = 'The **third** time this season:\n\n- car 27\n- car 28\n\n| Run | Lap |\n| --- | --- |\n| 3 | 12 |';
  const comments = Array.from({ length: COMMENTS }, (_, index) => ({ _id: idOf('c', index), text }));
  store.put('IssueQuery', { ...issue, _id: discussed, comments });
});
const discussion = await world.open({ viewport: { width: 1600, height: 1000 } });
await world.signIn(discussion, 'marta', `/issue-manager/${discussed}`);
// The measured letters are added to a comment that has already been begun, so its first letter
// isn't part of the figure.
await discussion.locator('aside [contenteditable=true]').fill('Seen');
await discussion.waitForTimeout(1000);

const importing = await world.open();
await world.signIn(importing, 'marta', '/issue-manager/importIssue');
/**
 * The letters are the columns of the sheet. A and C return in the label of a row, which makes row
 * 7 "Import 7 Issue 7".
 */
const rows = Array.from({ length: ROWS }, (_, index) => ({ A: `${index}`, C: `Issue ${index}`, D: 'Seen twice' }));
// The file is handed over only when the button is enabled, as a sign that the page is ready for
// it.
await importing.getByRole('button', { name: 'Select Issue File' }).and(importing.locator(':enabled')).waitFor();
await importing
  .locator('input[type=file]')
  .setInputFiles({ name: 'issues.xlsx', mimeType: '', buffer: Buffer.from(issueWorkbook(rows)) });
// Waits for the very row that `tickRow` clicks; a missing box would be skipped silently there and
// give a meaningless time.
await importing.getByLabel('Import 7 Issue 7', { exact: true }).waitFor();

/** From a letter typed into the new comment until the browser has painted it. */
const writeLetter = () =>
  discussion.evaluate(
    () =>
      new Promise<number>((resolve) => {
        // Focused one frame ahead, so that the cost of focusing stays out of the measured time.
        document.querySelector<HTMLElement>('aside [contenteditable=true]')?.focus();
        requestAnimationFrame(() => {
          const start = performance.now();
          document.execCommand('insertText', false, 'a');
          // A message sent during an animation frame is handled as a task of its own after it,
          // which lets the frame's layout and painting come first.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(performance.now() - start);
          port2.postMessage(null);
        });
      }),
  );

/** From the click on a row's box until it is drawn. */
const tickRow = () =>
  importing.evaluate(async () => {
    const box = document.querySelector<HTMLElement>('[aria-label="Import 7 Issue 7"]');
    const start = performance.now();
    // Every call flips the box, so ticking and unticking take turns.
    box?.click();
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  });

export const figures: Figure[] = [
  {
    name: `An issue of ${ISSUES} opened, beside ${SETUPS} setups`,
    unit: 'ms',
    limit: 500,
    measure: openIssue,
    times: 5,
  },
  {
    name: `A letter typed beside ${COMMENTS} comments of an issue`,
    unit: 'ms',
    limit: 16,
    measure: writeLetter,
  },
  { name: `A row ticked of ${ROWS} to import`, unit: 'ms', limit: 50, measure: tickRow },
];
export const end = () => world.close();
