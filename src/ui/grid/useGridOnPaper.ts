import type { GridApi } from 'ag-grid-community';
import { type RefObject, useEffect, useRef } from 'react';
import { useIsForPaper } from '../drawEverything.ts';

/** px that a sheet in landscape has between its margins: the narrower one of the two common formats. */
const SHEET = 1010;
/** ms after which the page has its size on the screen again. */
const BACK = 100;

/** On paper a grid shows all rows of its page and all columns, as large as they fit the sheet. */
export function useGridOnPaper(getApi: () => GridApi | undefined, area: RefObject<HTMLElement | null>) {
  const place = useRef(0);
  useEffect(
    () =>
      useIsForPaper.subscribe((isForPaper) => {
        const api = getApi();
        const frame = area.current;
        // A tab of a workspace has a place of its own on the sheet.
        if (!api || api.isDestroyed() || !frame || frame.closest('.flexlayout__layout')) return;
        const list = frame.querySelector('.ag-grid-viewport');
        if (isForPaper) place.current = list?.scrollTop ?? 0;
        else setTimeout(() => list?.scrollTo({ top: place.current }), BACK);
        const width = api.getAllDisplayedColumns().reduce((sum, column) => sum + column.getActualWidth(), 0);
        frame.style.zoom = isForPaper ? String(Math.min(1, SHEET / width)) : '';
        api.setGridOption('domLayout', isForPaper ? 'print' : 'normal');
      }),
    [getApi, area],
  );
}
