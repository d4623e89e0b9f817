import type { ReactNode } from 'react';
import { cn } from '../cn.ts';
import { useIsForPaper } from '../drawEverything.ts';
import { keepInSight } from './keepInSight.ts';
import { showCutText } from './showCutText.ts';
import { standStill } from './standStill.ts';

/** On a head, and on the cells of the columns that tell which row it is, with a `left` for each but the first. */
export const keptHead = 'group-data-wide/table:sticky group-data-wide/table:top-0 group-data-wide/table:z-2';
export const keptCell = 'group-data-moved/table:sticky group-data-moved/table:z-1 group-data-moved/table:bg-inherit';
/** The same, for every cell of a table whose first column tells it. */
export const firstKept =
  'group-data-moved/table:first:sticky group-data-moved/table:first:left-0 group-data-moved/table:first:z-1 group-data-moved/table:first:bg-inherit';

const [keptClass] = keptCell.split(' ');
const [firstKeptClass] = firstKept.split(' ');

/** px at the top and at the left of the frame that what stays there covers. */
function coveredBy(head: HTMLTableSectionElement) {
  const cells = [...(head.rows[0]?.cells ?? [])];
  const kept = cells.filter(
    ({ classList }, place) => classList.contains(keptClass) || (place === 0 && classList.contains(firstKeptClass)),
  );
  return [head.offsetHeight, kept.reduce((width, cell) => width + cell.offsetWidth, 0)];
}

/** px that a sheet has between its margins and those of the page: the narrower one of the two common formats. */
const SHEET = 720;

/** On paper nobody can scroll to the last columns. The sheets of a car have a size of their own there. */
function fitSheet(frame: HTMLElement, isForPaper: boolean) {
  frame.style.zoom = '';
  if (!isForPaper || frame.closest('article')) return;
  frame.style.width = `${SHEET}px`;
  const { scrollWidth } = frame;
  frame.style.width = '';
  if (scrollWidth > SHEET) frame.style.zoom = String(SHEET / scrollWidth);
}

function watchFrame(frame: HTMLElement | null) {
  if (!frame || !window.ResizeObserver) return;
  fitSheet(frame, useIsForPaper.getState());
  const stop = useIsForPaper.subscribe((isForPaper) => fitSheet(frame, isForPaper));
  const observer = new ResizeObserver(() => {
    const isWide = frame.scrollWidth > frame.clientWidth;
    if (isWide !== frame.hasAttribute('data-wide'))
      keepInSight(frame, () => frame.toggleAttribute('data-wide', isWide));
    const head = isWide && frame.querySelector('thead');
    const [top, left] = head ? coveredBy(head) : [0, 0];
    // The browser brings a field that gets the focus beside them, not under them.
    frame.style.scrollPadding = `${top}px 0 0 ${left}px`;
    standStill(frame);
  });
  for (const element of [frame, ...frame.children]) observer.observe(element);
  return () => {
    stop();
    observer.disconnect();
  };
}

/** Room for a table that may be wider than its place: then it scrolls by itself, and `keptHead` and `keptCell` stay. */
export function WideTable({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div
      ref={watchFrame}
      onPointerOver={showCutText}
      // Thousands of cells that may have to stay are slow to paint, so they only do once they would leave.
      onScroll={({ currentTarget }) => {
        currentTarget.toggleAttribute('data-moved', currentTarget.scrollLeft > 0);
        standStill(currentTarget);
      }}
      className={cn(
        // In the usual windows the last row in sight is a cut one, which tells that there are more.
        'group/table overflow-x-auto data-wide:max-h-[calc(80vh-10px)] print:max-h-none! print:[&_tr]:break-inside-avoid',
        className,
      )}
    >
      {children}
    </div>
  );
}
