import type { AgPublicEventType, Column, GridApi } from 'ag-grid-community';
import { sumBy } from 'es-toolkit';
import { coverCutColumns, watchCells } from './coverCutColumns.ts';

const widthOf = (columns: readonly Column[]) => sumBy(columns, (column) => column.getActualWidth());

function update(api: GridApi, frame: HTMLElement) {
  if (api.isDestroyed()) return;
  const left = widthOf(api.getDisplayedLeftColumns());
  const columns = api.getDisplayedCenterColumns().map((column) => {
    const place = left + (column.getLeft() ?? 0) - frame.scrollLeft;
    const cells = () => {
      const id = `[col-id="${CSS.escape(column.getColId())}"]`;
      const texts = `.ag-cell${id}, .ag-header-cell${id} .ag-header-cell-label, .ag-header-group-cell-label`;
      return [...frame.querySelectorAll<HTMLElement>(texts)];
    };
    return { left: place, right: place + column.getActualWidth(), cells };
  });
  // The grid's own scroll bar lies over the last of them.
  const bar = frame.parentElement?.querySelector<HTMLElement>('.ag-body-vertical-scroll')?.offsetWidth ?? 0;
  const right = frame.clientWidth - bar - widthOf(api.getDisplayedRightColumns());
  coverCutColumns(frame, [{ left, right, columns }]);
  return right - left;
}

/** The grid doesn't share out again what its scroll bar took or gives back when there are more or fewer rows. */
function fillRoom(api: GridApi) {
  const columns = api.getDisplayedCenterColumns();
  if (columns.some((column) => column.getFlex())) api.applyColumnState({ state: [{ colId: columns[0].getColId() }] });
}

const changes: AgPublicEventType[] = [
  'columnMoved',
  'columnResized',
  'displayedColumnsChanged',
  'gridSizeChanged',
  'modelUpdated',
];

/** The data grid places its columns itself, and draws only those in sight. */
export function coverGridColumns(api: GridApi, area: HTMLElement | null) {
  const frame = area?.querySelector<HTMLElement>('.ag-grid-viewport');
  if (!frame) return;
  let before = '';
  const { lookSoon } = watchCells(frame, () => {
    const room = update(api, frame);
    if (!room) return;
    const width = widthOf(api.getDisplayedCenterColumns());
    const gap = width === room ? '' : `${width} of ${room}`;
    // Columns that couldn't fill it just now can't do so now either.
    if (gap && gap !== before) fillRoom(api);
    before = gap;
  });
  for (const change of changes) api.addEventListener(change, lookSoon);
  lookSoon();
}
