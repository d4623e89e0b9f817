/*
 * Joins a grid's column definitions with the layout from `useTableLayout` and turns both into
 * entries for the column chooser. On the way to the chooser the page's columns are folded into one
 * entry, and `onChange` unfolds them again before the layout is changed. Without a
 * `pageColumnsLabel` there is no group, and layouts pass in both directions without folding.
 */
import type { ColDef, ColGroupDef } from 'ag-grid-community';
import { useMemo } from 'react';
import type { ChooserColumn } from './ColumnChooser.tsx';
import {
  type ColumnLayout,
  collapseLayoutColumns,
  expandLayoutColumns,
  headerNamesOf,
  leafColumns,
  sortLayoutByPin,
  TYRE_COLUMN_LABELS,
} from './column-layout.ts';
import type { Columns } from './tyre-columns.tsx';
import type { TyreGridRow } from './tyre-grid-row.ts';
import { useTableLayout } from './useTableLayout.ts';

/**
 * Serves both as the id of the folded entry and as its key in `labels`, so no real column may have
 * this `colId`.
 */
const PAGE_COLUMNS = 'pageColumns';

/** The person's columns of a grid, and what `ColumnChooser` needs. `pageColumns` stand there under the one name, if any. */
export function useColumnChoice(table: string, columns: Columns, pageColumns?: Columns, pageColumnsLabel?: string) {
  // The label decides: without it the result is undefined even if `pageColumns` are given.
  const group = useMemo(
    () =>
      pageColumnsLabel
        ? { id: PAGE_COLUMNS, colIds: new Set(leafColumns(pageColumns ?? []).map(({ colId }) => colId)) }
        : undefined,
    [pageColumns, pageColumnsLabel],
  );
  const { layout, defaults, change, ...grid } = useTableLayout(table, columns, group);
  // Later entries win, so `TYRE_COLUMN_LABELS` replaces a header name of the same column.
  const labels = useMemo(
    (): Record<string, string> => ({
      ...headerNamesOf(columns),
      ...TYRE_COLUMN_LABELS,
      [PAGE_COLUMNS]: pageColumnsLabel ?? '',
    }),
    [columns, pageColumnsLabel],
  );

  // A column without a label is shown by its `colId`. The name column is locked here for the
  // chooser.
  const fold = (full: ColumnLayout): ChooserColumn[] =>
    (group ? collapseLayoutColumns(full, group.colIds, group.id) : full).map((entry) => ({
      ...entry,
      label: labels[entry.colId] ?? entry.colId,
      lockVisible: entry.colId === 'name',
    }));
  return {
    ...grid,
    columnDefs: columns as (ColDef<TyreGridRow> | ColGroupDef<TyreGridRow>)[],
    columns: fold(layout),
    defaultLayout: fold(sortLayoutByPin(defaults)),
    // The folded entry in `next` doesn't hold the entries of the page's columns, so the current
    // layout and the group's ids go along to restore them.
    onChange: (next: ChooserColumn[]) =>
      change(group ? expandLayoutColumns(next, layout, group.colIds, group.id) : next),
  };
}
