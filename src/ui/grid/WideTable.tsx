import type { ReactNode } from 'react';
import { cn } from '../cn.ts';
import { showCutText } from './showCutText.ts';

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

function watchWidth(frame: HTMLElement | null) {
  if (!frame || !window.ResizeObserver) return;
  const observer = new ResizeObserver(() => {
    const isWide = frame.scrollWidth > frame.clientWidth;
    frame.toggleAttribute('data-wide', isWide);
    const head = isWide && frame.querySelector('thead');
    const [top, left] = head ? coveredBy(head) : [0, 0];
    // The browser brings a field that gets the focus beside them, not under them.
    frame.style.scrollPadding = `${top}px 0 0 ${left}px`;
  });
  for (const element of [frame, ...frame.children]) observer.observe(element);
  return () => observer.disconnect();
}

/** Room for a table that may be wider than its place: then it scrolls by itself, and `keptHead` and `keptCell` stay. */
export function WideTable({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div
      ref={watchWidth}
      onPointerOver={showCutText}
      // Thousands of cells that may have to stay are slow to paint, so they only do once they would leave.
      onScroll={({ currentTarget }) => currentTarget.toggleAttribute('data-moved', currentTarget.scrollLeft > 0)}
      className={cn('group/table overflow-x-auto data-wide:max-h-[80vh] print:max-h-none!', className)}
    >
      {children}
    </div>
  );
}
