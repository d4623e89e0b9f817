import { maxBy } from 'es-toolkit';
import type { TableInSight } from './coverCutColumns.ts';

/** The tables that a frame scrolls. Only the cells of one row are measured, whose columns all others share. */
export function tablesInSight(frame: HTMLElement): TableInSight[] {
  const edge = frame.getBoundingClientRect();
  const [x, y] = [edge.left + frame.clientLeft, edge.top + frame.clientTop];
  return [...frame.querySelectorAll<HTMLTableElement>(':scope > table')].map((table) => {
    const { top, bottom } = table.getBoundingClientRect();
    const inSight: TableInSight = {
      top: Math.max(0, top - y),
      bottom: Math.min(frame.clientHeight, bottom - y),
      left: 0,
      right: frame.clientWidth,
      room: frame.clientWidth,
      columns: [],
    };
    const bodies = [...table.tBodies].flatMap(({ rows }) => [...rows]);
    const heads = maxBy([...(table.tHead?.rows ?? []), ...bodies.slice(0, 1)], ({ cells }) => cells.length);
    if (!heads) return inSight;
    const count = heads.cells.length;
    let place = heads.getBoundingClientRect().left;
    inSight.columns = [...heads.cells].flatMap((cell, column) => {
      const { left, right, width } = cell.getBoundingClientRect();
      const shift = left - place;
      place += width;
      const style = getComputedStyle(cell);
      if (style.left !== 'auto' || style.right !== 'auto') inSight.room -= width;
      // A cell that stays isn't where its row would have put it.
      if (shift > 1) inSight.left = Math.max(inSight.left, right - x);
      if (shift < -1) inSight.right = Math.min(inSight.right, left - x);
      if (Math.abs(shift) > 1) return [];
      const cells = () => bodies.flatMap(({ cells }) => (cells.length === count ? [cells[column]] : []));
      return [{ left: left - x, right: right - x, cells }];
    });
    return inSight;
  });
}
