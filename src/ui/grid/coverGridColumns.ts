import type { AgPublicEventType, Column, GridApi } from 'ag-grid-community';
import { debounce, sumBy } from 'es-toolkit';
import { coverCutColumns } from './coverCutColumns.ts';

const widthOf = (columns: readonly Column[]) => sumBy(columns, (column) => column.getActualWidth());

function update(api: GridApi, frame: HTMLElement) {
  if (api.isDestroyed()) return;
  const { top } = frame.getBoundingClientRect();
  const end = frame.querySelector('.ag-grid-scrolling-container')?.getBoundingClientRect().bottom ?? top;
  const start = widthOf(api.getDisplayedLeftColumns());
  const columns = api.getDisplayedCenterColumns().map((column) => {
    const left = start + (column.getLeft() ?? 0) - frame.scrollLeft;
    const cells = () => [...frame.querySelectorAll(`.ag-cell[col-id="${CSS.escape(column.getColId())}"]`)];
    return { left, right: left + column.getActualWidth(), cells };
  });
  // The grid's own scroll bar lies over the last of them.
  const bar = frame.parentElement?.querySelector<HTMLElement>('.ag-body-vertical-scroll')?.offsetWidth ?? 0;
  const pinned = widthOf(api.getDisplayedRightColumns());
  const right = frame.clientWidth - bar - pinned;
  const bottom = Math.min(frame.clientHeight, end - top);
  coverCutColumns(frame, [{ top: 0, bottom, left: start, right, bar: pinned ? 0 : bar, room: right - start, columns }]);
  return right - start;
}

/** The grid doesn't share out again what its scroll bar took or gives back when there are more or fewer rows. */
function fillRoom(api: GridApi, room: number) {
  const columns = api.getDisplayedCenterColumns();
  if (widthOf(columns) === room || !columns.some((column) => column.getFlex())) return;
  api.applyColumnState({ state: [{ colId: columns[0].getColId() }] });
}

const changes: AgPublicEventType[] = [
  'columnMoved',
  'columnResized',
  'displayedColumnsChanged',
  'gridSizeChanged',
  'modelUpdated',
];
/** ms after which the cells that have come into sight are drawn */
const DRAWN = 50;

/** The data grid places its columns itself, and draws only those in sight. */
export function coverGridColumns(api: GridApi, area: HTMLElement | null) {
  const frame = area?.querySelector<HTMLElement>('.ag-grid-viewport');
  if (!frame) return;
  let filled = 0;
  const updateSoon = debounce(() => {
    const room = update(api, frame);
    if (!room || room === filled) return;
    filled = room;
    fillRoom(api, room);
  }, DRAWN);
  for (const change of changes) api.addEventListener(change, updateSoon);
  let place = frame.scrollLeft;
  frame.addEventListener('scroll', () => {
    if (frame.scrollLeft === place) return;
    place = frame.scrollLeft;
    update(api, frame);
    updateSoon();
  });
  updateSoon();
}
