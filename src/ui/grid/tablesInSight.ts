import { maxBy } from 'es-toolkit';
import type { TableInSight } from './coverCutColumns.ts';

/** Of rows that lie one below the other, those between two heights: thousands needn't be measured. */
function rowsBetween(rows: readonly HTMLTableRowElement[], top: number, bottom: number) {
  let [from, to] = [0, rows.length];
  while (from < to) {
    const middle = (from + to) >> 1;
    if (rows[middle].getBoundingClientRect().bottom < top) from = middle + 1;
    else to = middle;
  }
  const end = rows.findIndex((row, index) => index >= from && row.getBoundingClientRect().top > bottom);
  return rows.slice(from, end < 0 ? undefined : end);
}

/** The tables that a frame scrolls. Only the cells of one row are measured, whose columns all others share. */
export function tablesInSight(frame: HTMLElement): TableInSight[] {
  const edge = frame.getBoundingClientRect();
  const x = edge.left + frame.clientLeft;
  return [...frame.querySelectorAll<HTMLTableElement>(':scope > table')].map((table) => {
    const inSight: TableInSight = { left: 0, right: frame.clientWidth, columns: [] };
    const bodies = [...table.tBodies].flatMap(({ rows }) => [...rows]);
    const heads = maxBy([...(table.tHead?.rows ?? []), ...bodies.slice(0, 1)], ({ cells }) => cells.length);
    if (!heads) return inSight;
    const count = heads.cells.length;
    let place = heads.getBoundingClientRect().left;
    inSight.columns = [...heads.cells].flatMap((cell, column) => {
      const { left, right, width } = cell.getBoundingClientRect();
      const shift = left - place;
      place += width;
      // A cell that stays isn't where its row would have put it.
      if (shift > 1) inSight.left = Math.max(inSight.left, right - x);
      if (shift < -1) inSight.right = Math.min(inSight.right, left - x);
      if (Math.abs(shift) > 1) return [];
      const cells = () =>
        [...(table.tHead?.rows ?? []), ...rowsBetween(bodies, edge.top, edge.bottom)].flatMap(({ cells }) =>
          cells.length === count ? [cells[column]] : [...cells],
        );
      return [{ left: left - x, right: right - x, cells }];
    });
    return inSight;
  });
}
