import './cut-columns.css';
import { debounce } from 'es-toolkit';
import { findCut, isCut, type Span } from './findCut.ts';
import { textsOfCell } from './textsOfCell.ts';

/** What a frame shows of a table between the columns that stay, in px from the frame's own corner. */
export interface TableInSight extends Span {
  /** The others, with their heads, the cells in sight, and those that belong to several columns. */
  columns: readonly (Span & { cells: () => readonly HTMLElement[] })[];
}

/** What each frame hides, and the cells that say so. */
const marks = new WeakMap<HTMLElement, Set<HTMLElement>>();

/**
 * A figure that is cut reads as another one, so "…" stands in its place until somebody scrolls there. All else of its
 * column stays in sight: its head, its ground, and what is whole.
 */
export function coverCutColumns(frame: HTMLElement, tables: readonly TableInSight[]) {
  const hidden = new Set<HTMLElement>();
  const dots = new Map<HTMLElement, number>();
  // All is measured before anything is written, or the browser would lay out the page for each cell.
  for (const { columns, ...table } of tables) {
    const corner = frame.getBoundingClientRect().left + frame.clientLeft;
    const sight = { left: table.left + corner, right: table.right + corner };
    for (const cell of columns.flatMap((column) => (isCut(column, table) ? column.cells() : []))) {
      const box = cell.getBoundingClientRect();
      if (!isCut(box, sight)) continue;
      const cut = findCut(textsOfCell(cell, box, sight), sight);
      for (const { holder } of cut.hidden) hidden.add(holder);
      if (cut.dots !== undefined) dots.set(cell, cut.dots - box.left - cell.clientLeft);
    }
  }
  if (!marks.has(frame)) {
    if (!hidden.size) return;
    frame.addEventListener('focusin', showWhole);
  }
  showAll(frame);
  for (const element of hidden) element.toggleAttribute('data-cut-text', true);
  for (const [cell, place] of dots) {
    cell.toggleAttribute('data-cut-cell', true);
    cell.style.setProperty('--cut', `${place}px`);
  }
  marks.set(frame, new Set([...hidden, ...dots.keys()]));
}

/** Whoever comes to a field by key reads all of it. */
function showWhole({ target }: FocusEvent) {
  const field = target as Element;
  const cell = field.closest('td, th, .ag-cell, .ag-header-cell');
  if (field.matches(':focus-visible') && cell?.matches('[data-cut-cell], :has([data-cut-text])'))
    cell.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

function showAll(frame: HTMLElement) {
  for (const element of marks.get(frame) ?? []) {
    element.removeAttribute('data-cut-text');
    element.removeAttribute('data-cut-cell');
  }
  marks.get(frame)?.clear();
}

/** ms after which nothing moves any more in a table, and its new cells are drawn. */
const REST = 50;

/**
 * Calls `look` once a frame is at rest that was scrolled, or whose texts have changed: what moves by needs no "…", and
 * nobody waits for it. Gives a function that does the same for any other reason, and one that ends it.
 */
export function watchCells(frame: HTMLElement, look: () => void) {
  const lookSoon = debounce(look, REST);
  let place = frame.scrollLeft;
  const scrolled = () => {
    if (frame.scrollLeft !== place) showAll(frame);
    place = frame.scrollLeft;
    lookSoon();
  };
  frame.addEventListener('scroll', scrolled);
  // Columns glide to their places.
  frame.addEventListener('transitionend', lookSoon);
  const observer = new MutationObserver(lookSoon);
  observer.observe(frame, { childList: true, characterData: true, subtree: true });
  const stop = () => {
    lookSoon.cancel();
    observer.disconnect();
    frame.removeEventListener('scroll', scrolled);
    frame.removeEventListener('transitionend', lookSoon);
  };
  return { lookSoon, stop };
}
