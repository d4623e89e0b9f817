import type { GridApi } from 'ag-grid-community';
import { type FocusEvent, useEffect, useMemo, useRef } from 'react';

/** ms: by then a removed row has faded out, and the dialog that asked about it is closed. */
const untilGone = 500;

type Place = { element: HTMLElement; rowIndex: number; column: string };

/**
 * When the row that holds the focus is deleted, the row in its place gets it, or the head of an empty list. `area` goes to
 * the element around the grid, `rowsChanged` is called for new rows.
 */
export function useRowFocus(getApi: () => GridApi | undefined) {
  const last = useRef<Place>(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return useMemo(() => {
    function restore() {
      const place = last.current;
      const api = getApi();
      if (!place || !api || place.element.isConnected || document.activeElement !== document.body) return;
      last.current = undefined;
      const rows = api.getDisplayedRowCount();
      if (rows) api.setFocusedCell(Math.min(place.rowIndex, rows - 1), place.column);
      else api.setFocusedHeader(place.column);
    }
    return {
      area: {
        onFocus({ target }: FocusEvent<HTMLElement>) {
          const rowIndex = Number(target.closest('.ag-row')?.getAttribute('row-index') ?? Number.NaN);
          const column = target.closest('.ag-cell')?.getAttribute('col-id');
          last.current = column && rowIndex >= 0 ? { element: target, rowIndex, column } : undefined;
        },
        onBlur({ target, relatedTarget }: FocusEvent<HTMLElement>) {
          // A dialog about the row gives the focus back; whoever goes elsewhere doesn't want it back.
          if (target.isConnected && !relatedTarget?.closest('[role=dialog], [role=alertdialog]'))
            last.current = undefined;
        },
      },
      rowsChanged() {
        if (!last.current) return;
        clearTimeout(timer.current);
        timer.current = setTimeout(restore, untilGone);
      },
    };
  }, [getApi]);
}
