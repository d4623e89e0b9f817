import type { Figure } from './figure.ts';
import type { Grid } from './page/grid.tsx';
import { openPage } from './page/open-page.ts';

const page = await openPage('bench/page/grid.tsx');
await page.waitForFunction(() => 'openGrid' in window);
const open = (kind: Grid) => () => page.evaluate((grid) => window.openGrid(grid), kind);

async function median(measure: () => Promise<number>) {
  const values: number[] = [];
  for (let run = 0; run < 21; run++) values.push(await measure());
  return values.sort((a, b) => a - b)[10];
}

/** `Table` may take 1.2 times what the library takes in the same run. */
const compare = async (name: string, table: Grid, library: Grid): Promise<Figure> => ({
  name,
  unit: 'ms',
  limit: 1.2 * (await median(open(library))),
  measure: open(table),
  bare: open(library),
});

await median(open('library'));

export const figures: Figure[] = [
  await compare('A grid of 10,000 rows and 30 columns opened', 'table', 'library'),
  await compare('The same with columns sized to their content', 'sizedTable', 'sizedLibrary'),
];

export const end = () => page.context().browser()?.close();
