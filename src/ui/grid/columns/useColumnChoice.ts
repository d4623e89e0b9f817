import type { ColDef, ColGroupDef } from 'ag-grid-community';
import { useMemo } from 'react';
import type { ChooserColumn } from './ColumnChooser.tsx';
import {
  type ColumnLayout,
  type Columns,
  collapseLayoutColumns,
  expandLayoutColumns,
  headerNamesOf,
  leafColumns,
  sortLayoutByPin,
} from './column-layout.ts';
import { useTableLayout } from './useTableLayout.ts';

const PAGE_COLUMNS = 'pageColumns';

interface ColumnNames<Row> {
  /** For columns whose header says too little outside its group. The same object always. */
  labels?: Readonly<Record<string, string>>;
  /** Those that a screen adds to a grid of several screens stand under one name, if it gives one. */
  pageColumns?: Columns<Row>;
  pageColumnsLabel?: string;
}

/** The columns that a person has chosen for a grid, and what `ColumnChooser` needs. `table` is their name on the server. */
export function useColumnChoice<Row>(
  table: string,
  columns: Columns<Row>,
  { labels, pageColumns, pageColumnsLabel }: ColumnNames<Row> = {},
) {
  const group = useMemo(
    () =>
      pageColumnsLabel
        ? { id: PAGE_COLUMNS, colIds: new Set(leafColumns(pageColumns ?? []).map(({ colId }) => colId)) }
        : undefined,
    [pageColumns, pageColumnsLabel],
  );
  const { layout, defaults, change, ...grid } = useTableLayout(table, columns, group);
  const names = useMemo(
    (): Record<string, string> => ({
      ...headerNamesOf(columns),
      ...labels,
      [PAGE_COLUMNS]: pageColumnsLabel ?? '',
    }),
    [columns, labels, pageColumnsLabel],
  );
  const locked = useMemo(
    () => new Set(leafColumns(columns).flatMap(({ colId, lockVisible }) => (lockVisible ? [colId] : []))),
    [columns],
  );

  const fold = (full: ColumnLayout): ChooserColumn[] =>
    (group ? collapseLayoutColumns(full, group.colIds, group.id) : full).map((entry) => ({
      ...entry,
      label: names[entry.colId] ?? entry.colId,
      lockVisible: locked.has(entry.colId),
    }));
  return {
    ...grid,
    names,
    columnDefs: columns as (ColDef<Row> | ColGroupDef<Row>)[],
    columns: fold(layout),
    defaultLayout: fold(sortLayoutByPin(defaults)),
    onChange: (next: ChooserColumn[]) =>
      change(group ? expandLayoutColumns(next, layout, group.colIds, group.id) : next),
  };
}

export type ColumnChoice<Row> = ReturnType<typeof useColumnChoice<Row>>;
