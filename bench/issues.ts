import { openWorld } from '../e2e/world.ts';
import type { Figure } from './figure.ts';

const ISSUES = 10_000;
const SETUPS = 20_000;

const world = await openWorld();
const { store } = world.server;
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

export const figures: Figure[] = [
  {
    name: `An issue of ${ISSUES} opened, beside ${SETUPS} setups`,
    unit: 'ms',
    limit: 500,
    measure: openIssue,
    times: 5,
  },
];
export const end = () => world.close();
