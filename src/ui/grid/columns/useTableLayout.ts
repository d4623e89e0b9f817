/*
 * Keeps three things in step: the grid's column state, the `layout` shown in React, and what is
 * saved for the person. Saved layouts flow into the grid through `apply`, once both the grid and
 * the query are ready. Changes in the grid come back through `follow`, and those of the chooser
 * through `change`; both end in `store`. `unsaved` counts saves that aren't confirmed, and while
 * it is above zero a differing answer from the server is not applied to the same grid and columns.
 */
import type { ColumnEvent, GridApi, GridReadyEvent } from 'ag-grid-community';
import { isEqual } from 'es-toolkit';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import {
  type ColumnLayout,
  type Columns,
  collapseLayoutColumns,
  defaultLayoutOf,
  layoutFromColumnState,
  mergeGroupedLayout,
  mergeSavedLayout,
  type PageColumnGroup,
  sortLayoutByPin,
} from './column-layout.ts';
import { usePersonTableLayouts } from './usePersonTableLayouts.ts';

/** Changes by the person's own hand, as the grid calls their sources. */
const byHand = ['uiColumnMoved', 'uiColumnDragged', 'columnMenu', 'contextMenu', 'toolPanelUi'];

/** Applies the person's columns to a grid, follows what is changed there, and saves it. */
export function useTableLayout<Row>(table: string, columns: Columns<Row>, group?: PageColumnGroup) {
  const { saved, isReady, save } = usePersonTableLayouts(table);
  const defaults = useMemo(() => defaultLayoutOf(columns), [columns]);
  // Lets a new `columns` array with the same ids in the same order pass without applying the
  // layout again.
  const signature = defaults.map(({ colId }) => colId).join();
  const [layout, setLayout] = useState<ColumnLayout>(() => sortLayoutByPin(defaults));
  const [grid, setGrid] = useState<GridApi>();
  // What was applied last, and to which grid and columns. A new grid or other columns need the
  // layout again even if the saved one is the same.
  const applied = useRef<{ grid: GridApi; signature: string; saved?: ColumnLayout }>(undefined);
  /** Changes made here that the server doesn't have. */
  const unsaved = useRef(0);

  const read = (api: GridApi) => {
    const known = new Set(defaults.map(({ colId }) => colId));
    // Columns that the grid reports but the definitions lack are left out, so they are neither
    // shown in the chooser nor saved.
    const now = layoutFromColumnState(api.getColumnState()).filter(({ colId }) => known.has(colId));
    setLayout(now);
    return now;
  };
  function show(api: GridApi, next: ColumnLayout) {
    // Without `applyOrder` the grid would take over visibility and pins but not the order.
    api.applyColumnState({ state: next.map((entry) => ({ ...entry })), applyOrder: true });
    // Read back, so `layout` holds what the grid made of it and not what was asked for.
    read(api);
  }
  function store(next: ColumnLayout) {
    // Counted before the save begins and taken back only when the server has it. After a failed
    // save the count stays up, and the person's change stays on screen.
    unsaved.current += 1;
    save(group ? collapseLayoutColumns(next, group.colIds, group.id) : next, () => {
      unsaved.current -= 1;
    });
  }

  const apply = useEffectEvent(() => {
    if (!grid || grid.isDestroyed() || !isReady) return;
    const last = applied.current;
    // What this machine had kept shows first, and then what the server has, unless the person was faster.
    const isLatest = unsaved.current > 0 || isEqual(last?.saved, saved);
    if (last?.grid === grid && last.signature === signature && isLatest) return;
    applied.current = { grid, signature, saved };
    show(grid, group ? mergeGroupedLayout(defaults, saved, group) : mergeSavedLayout(defaults, saved));
  });
  useEffect(() => apply(), [grid, isReady, signature, saved]);

  const follow = useEffectEvent((event: ColumnEvent & { finished?: boolean }) => {
    // During a drag the grid reports each step; just the last one counts.
    if (event.finished === false) return;
    const now = read(event.api);
    // `show` sets off the same events with the source "api". Saving those too would store a layout
    // that merely arrived as if the person had chosen it.
    if (byHand.includes(event.source)) store(now);
  });
  // Made once, so the grid gets the same props in every render, while `follow` still sees the
  // current table and group.
  const [gridProps] = useState(() => {
    const changed = (event: ColumnEvent) => follow(event);
    return {
      maintainColumnOrder: true,
      onColumnMoved: changed,
      onColumnPinned: changed,
      onColumnVisible: changed,
    };
  });

  return {
    grid,
    layout,
    defaults,
    gridProps,
    onGridReady: ({ api }: GridReadyEvent) => setGrid(api),
    /** For the column chooser. */
    change(next: ColumnLayout) {
      if (!grid || grid.isDestroyed()) return;
      show(grid, next);
      // Needs its own call, as the events from `show` don't count as made by hand.
      store(next);
    },
  };
}
