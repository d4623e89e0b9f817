/** px of a column that may be out of sight before anything that stands in it is. */
const PADDING = 4;

interface Column {
  left: number;
  right: number;
  cells: () => readonly Element[];
}

/** What a frame shows of a table, in px from the frame's own corner. */
export interface TableInSight {
  top: number;
  bottom: number;
  /** Where the columns that stay leave off, and where they begin again. */
  left: number;
  right: number;
  /** px of a scroll bar that lies over the table there, but not over its head */
  bar?: number;
  /** px between them, wherever the table is scrolled to */
  room: number;
  /** The others */
  columns: readonly Column[];
}

const controlIn = (cell: Element) => cell.querySelector<HTMLInputElement | HTMLSelectElement>('input, select');

/** One sees of words that they go on, but not of "P3", "PR" or "12 mbar". */
const isFigure = (text: string) => /^\W*\d/.test(text) || (/\w/.test(text) && !/\p{Ll}{3}/u.test(text));

/** Numbers stand at the right, also those that are still to come. */
const holdsFigures = (cells: readonly Element[]) =>
  cells.length > 0 &&
  (!/left|start/.test(getComputedStyle(controlIn(cells[0]) ?? cells[0]).textAlign) ||
    cells.some((cell) => isFigure(controlIn(cell)?.value ?? cell.textContent ?? '')));

/** The remains of columns of figures at both ends, from where to where. */
export function findRemains({ left, right, bar = 0, room, columns }: Omit<TableInSight, 'top' | 'bottom'>) {
  const isCut = (column: Column, edge: number) =>
    column.left < edge - PADDING &&
    column.right > edge + PADDING &&
    // Else nobody could ever read it.
    column.right - column.left <= room &&
    holdsFigures(column.cells());
  const first = columns.find((column) => isCut(column, left));
  const last = columns.find((column) => isCut(column, right));
  const remains = { first: first && [left, first.right], last: last && [last.left, right + bar] };
  // Where no whole column is in sight, the one that is cut less is better than nothing.
  if (first && last && first.right > last.left - 1)
    delete remains[first.right - left > right - last.left ? 'first' : 'last'];
  return remains;
}

function stripOf({ top, bottom }: TableInSight, [from, to]: number[], line: string) {
  const strip = document.createElement('div');
  strip.className = `absolute border-line bg-inherit ${line}`;
  const box = { left: from, width: to - from, top, height: bottom - top };
  for (const [name, px] of Object.entries(box)) strip.style.setProperty(name, `${px}px`);
  return strip;
}

/** What holds the strips of each frame */
const covers = new WeakMap<Element, HTMLElement>();

function addCover(frame: HTMLElement) {
  const cover = document.createElement('div');
  // It takes no room, and stays where it is while the table moves below it.
  cover.className = 'sticky top-0 left-0 z-30 size-0 bg-inherit print:hidden';
  cover.ariaHidden = 'true';
  covers.set(frame, cover);
  frame.prepend(cover);
  frame.addEventListener('focusin', ({ target }) => showWhole(target as Element, cover));
  return cover;
}

/**
 * A figure that is cut reads as another one, so a strip of the table's ground covers what is left of its column, until
 * somebody scrolls there. The frame must have that ground as its own. The cells stay as they are.
 */
export function coverCutColumns(frame: HTMLElement, tables: readonly TableInSight[]) {
  const strips = tables.flatMap((table) => {
    const { first, last } = findRemains(table);
    return [...(first ? [stripOf(table, first, 'border-r')] : []), ...(last ? [stripOf(table, last, 'border-l')] : [])];
  });
  if (strips.length || covers.has(frame)) (covers.get(frame) ?? addCover(frame)).replaceChildren(...strips);
}

/** Brings the cell that gets the focus out from under a strip. */
function showWhole(target: Element, cover: HTMLElement) {
  const cell = target.closest('td, th, .ag-cell, .ag-header-cell');
  if (!cell || !cover.childElementCount) return;
  const { left, right } = cell.getBoundingClientRect();
  const isCovered = [...cover.children].some((strip) => {
    const edge = strip.getBoundingClientRect();
    return left < edge.right - 1 && right > edge.left + 1;
  });
  if (isCovered) cell.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}
