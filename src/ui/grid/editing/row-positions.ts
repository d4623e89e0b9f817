import type { GridApi } from 'ag-grid-community';

// A grid numbers its rows apart from those that are pinned above and below. Here they have one order: as they are seen.

export const countRows = (api: GridApi) =>
  api.getPinnedTopRowCount() + api.getDisplayedRowCount() + api.getPinnedBottomRowCount();

/** What the element of a row is marked with as `row-index`: "t-0", "0" or "b-0". */
export function rowMarkAt(api: GridApi, position: number): string {
  const above = api.getPinnedTopRowCount();
  const rows = api.getDisplayedRowCount();
  if (position < above) return `t-${position}`;
  return position < above + rows ? `${position - above}` : `b-${position - above - rows}`;
}

export function rowPositionOf(api: GridApi, row: Element): number {
  const [index, pinned] = (row.getAttribute('row-index') ?? '').split('-').reverse();
  const above = pinned === 't' ? 0 : api.getPinnedTopRowCount();
  return above + Number(index) + (pinned === 'b' ? api.getDisplayedRowCount() : 0);
}

/** Pinned rows are always in sight. */
export function showRowAt(api: GridApi, position: number) {
  const mark = Number(rowMarkAt(api, position));
  if (!Number.isNaN(mark)) api.ensureIndexVisible(mark);
}
