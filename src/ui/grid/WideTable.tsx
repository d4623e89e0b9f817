import type { ReactNode } from 'react';
import { cn } from '../cn.ts';
import { useIsForPaper } from '../drawEverything.ts';
import { showCutText } from '../showCutText.ts';
import { coverCutColumns, watchCells } from './coverCutColumns.ts';
import { keepInSight } from './keepInSight.ts';
import { standStill } from './standStill.ts';
import { tablesInSight } from './tablesInSight.ts';

/** On a head, and on the cells of the columns that tell which row it is, with a `left` for each but the first. */
export const keptHead = 'group-data-wide/table:sticky group-data-wide/table:top-0 group-data-wide/table:z-2';
export const keptCell = 'group-data-moved/table:sticky group-data-moved/table:z-1 group-data-moved/table:bg-inherit';
/** The same, for every cell of a table whose first column tells it. */
export const firstKept =
  'group-data-moved/table:first:sticky first:left-0 group-data-moved/table:first:z-1 group-data-moved/table:first:bg-inherit';

/** px that a sheet has between its margins and those of the page: the narrower one of the two common formats. */
const SHEET = 720;

/** On paper nobody can scroll to the last columns. The sheets of a car have a size of their own there, and so do tabs. */
function fitSheet(frame: HTMLElement, isForPaper: boolean) {
  frame.style.zoom = '';
  if (!isForPaper || frame.closest('article, .flexlayout__layout')) return;
  frame.style.width = `${SHEET}px`;
  const { scrollWidth } = frame;
  frame.style.width = '';
  if (scrollWidth > SHEET) frame.style.zoom = String(SHEET / scrollWidth);
}

/** Thousands of cells that may have to stay are slow to paint, so they only do once they would leave. */
function keepColumns(frame: HTMLElement) {
  frame.toggleAttribute('data-moved', frame.scrollLeft > 0);
  standStill(frame);
}

/** For what is in sight once nothing moves. */
function showColumns(frame: HTMLElement) {
  const isWide = frame.hasAttribute('data-wide') && getComputedStyle(frame).overflowX !== 'visible';
  const tables = isWide ? tablesInSight(frame) : [];
  coverCutColumns(frame, tables);
  const top = (isWide && frame.querySelector('thead')?.offsetHeight) || 0;
  const left = Math.max(0, ...tables.map((table) => table.left));
  const right = Math.max(0, ...tables.map((table) => frame.clientWidth - table.right));
  // The browser brings a field that gets the focus beside what stays, not under it.
  frame.style.scrollPadding = `${top}px ${right}px 0 ${left}px`;
}

function watchFrame(frame: HTMLElement | null) {
  if (!frame || !window.ResizeObserver) return;
  fitSheet(frame, useIsForPaper.getState());
  const stop = useIsForPaper.subscribe((isForPaper) => fitSheet(frame, isForPaper));
  const cells = watchCells(frame, () => showColumns(frame));
  const observer = new ResizeObserver(() => {
    const isWide = frame.scrollWidth > frame.clientWidth;
    if (isWide !== frame.hasAttribute('data-wide'))
      keepInSight(frame, () => frame.toggleAttribute('data-wide', isWide));
    keepColumns(frame);
    cells.lookSoon();
  });
  const watch = () => {
    for (const element of [frame, ...frame.children]) observer.observe(element);
  };
  watch();
  // Some frames have several tables, which come and go.
  const children = new MutationObserver(watch);
  children.observe(frame, { childList: true });
  return () => {
    stop();
    cells.stop();
    children.disconnect();
    observer.disconnect();
  };
}

/** Room for a table that may be wider than its place: then it scrolls by itself, and `keptHead` and `keptCell` stay. */
export function WideTable({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div
      ref={watchFrame}
      onPointerOver={showCutText}
      onScroll={({ currentTarget }) => keepColumns(currentTarget)}
      className={cn(
        // In the usual windows the last row in sight is a cut one, which tells that there are more.
        'group/table relative isolate overflow-x-auto data-wide:bg-page data-wide:max-h-[calc(80vh-10px)] print:max-h-none! print:[&_tr]:break-inside-avoid',
        className,
      )}
    >
      {children}
    </div>
  );
}
