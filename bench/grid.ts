/*
 * Compares the opening of two kinds of grid with that of the library alone. Both sides of a pair
 * go through the same call in the same page, so that only the kind of grid differs.
 */
import type { Figure } from './figure.ts';
import type { Grid } from './page/grid.tsx';
import { openPage } from './page/open-page.ts';

const page = await openPage('bench/page/grid.tsx');
await page.waitForFunction(() => 'openGrid' in window);
const open = (kind: Grid) => () => page.evaluate((grid) => window.openGrid(grid), kind);

/** `Table` may take 1.2 times what the library takes. */
const compare = (name: string, table: Grid, library: Grid): Figure => ({
  name,
  unit: 'ms',
  // With 100 ms for the library, 120 ms are allowed.
  limit: (bare) => 1.2 * bare,
  measure: open(table),
  bare: open(library),
});

// The first ones take longer, whichever comes first.
for (let run = 0; run < 20; run++) await open('library')();

export const figures: Figure[] = [
  compare('A grid of 10,000 rows and 30 columns opened', 'table', 'library'),
  compare('The same with columns sized to their content', 'sizedTable', 'sizedLibrary'),
];

export const end = () => page.context().browser()?.close();
