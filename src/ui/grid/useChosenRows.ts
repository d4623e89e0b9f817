import type { GridApi } from 'ag-grid-community';
import { useCallback, useState } from 'react';

const rowSelection = {
  mode: 'multiRow',
  checkboxes: true,
  headerCheckbox: true,
  selectAll: 'filtered',
  enableClickSelection: false,
} as const;

const selectionColumnDef = {
  pinned: 'left',
  lockPosition: 'left',
  suppressMovable: true,
  suppressHeaderMenuButton: true,
} as const;

const same = (a: readonly unknown[], b: readonly unknown[]) =>
  a.length === b.length && a.every((row, index) => row === b[index]);

/** The rows that are ticked. One that a filter has hidden since isn't meant any more, but is again when it comes back. */
export function useChosenRows<Row>() {
  const [rows, setRows] = useState<readonly Row[]>([]);
  const look = useCallback(({ api }: { api: GridApi<Row> }) => {
    const chosen = api.getSelectedNodes().flatMap(({ displayed, data }) => (displayed && data ? [data] : []));
    setRows((before) => (same(before, chosen) ? before : chosen));
  }, []);
  return { rows, options: { rowSelection, selectionColumnDef, onSelectionChanged: look, onModelUpdated: look } };
}
