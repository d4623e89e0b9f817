import type { PointerEvent } from 'react';

/** Cells with a tip by this means; others have one of their own. */
const told = new WeakSet<Element>();

/** Tells the whole text of a cell that shows only the beginning of it. For the pointer's way over any table. */
export function showCutText({ target }: PointerEvent) {
  const cell = target instanceof Element && target.closest<HTMLElement>('.ag-cell, .ag-header-cell, td, th');
  if (!cell || (cell.title && !told.has(cell))) return;
  const isCut = [cell, ...cell.querySelectorAll('*')].some(
    (part) => part.scrollWidth > part.clientWidth && getComputedStyle(part).textOverflow === 'ellipsis',
  );
  if (isCut) told.add(cell);
  if (isCut || cell.title) cell.title = isCut ? (cell.textContent ?? '').trim() : '';
}
