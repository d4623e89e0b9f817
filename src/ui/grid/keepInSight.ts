import { scrollParentOf } from '../scrollParentOf.ts';

const topOf = (element: Element) => element.getBoundingClientRect().top;

/**
 * Changes in what a table scrolls, and leaves the row where it is that the person works in or sees first: else a table
 * that gets a height of its own begins at its top.
 */
export function keepInSight(table: HTMLElement, change: () => void) {
  const outer = scrollParentOf(table);
  const start = Math.max(outer ? topOf(outer) : 0, topOf(table));
  const used = document.activeElement;
  const row =
    used && table.contains(used) ? used : [...table.querySelectorAll('tbody tr')].find((one) => topOf(one) >= start);
  const before = row && topOf(row);
  change();
  if (!row || before === undefined) return;
  // What the table itself can't make up for, its surroundings do.
  for (const scroller of [table, outer]) if (scroller) scroller.scrollTop += topOf(row) - before;
}
