import type { GridApi } from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { type KeyboardEvent, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { corners } from '../../domain/corners.ts';
import { LabelledToggle } from '../../ui/form/LabelledToggle.tsx';
import { ToolbarSeparator } from '../../ui/form/ToolbarSeparator.tsx';
import { isKeyOfCellContent } from '../../ui/grid/cellKeys.ts';
import { Table, type TableProps } from '../../ui/grid/Table.tsx';
import type { TyreViewConfig } from '../colours/view-config.ts';
import type { TyreStatusEntry } from '../fields/tyre-status.ts';
import { ColumnChooser } from './ColumnChooser.tsx';
import { tabToNextField } from './tabToNextField.ts';
import { getTyreRowId, type TyreGridRow } from './tyre-grid-row.ts';
import type { StatusContext } from './tyreStatusEditColumn.tsx';
import type { useColumnChoice } from './useColumnChoice.ts';
import { useHeldRows } from './useHeldRows.ts';
import { fitColumnsSoon, TyreTableLockToggle, useTyreTableLock } from './useTyreTableLock.tsx';

/** Two lines of values. A tyre's row has one. */
const SET_ROW_HEIGHT = 44;

interface TyreGridProps extends Omit<TableProps<TyreGridRow>, 'ref' | 'rowData' | 'context' | 'element'> {
  rows: readonly TyreGridRow[];
  choice: ReturnType<typeof useColumnChoice>;
  viewConfig: TyreViewConfig;
  statuses: { statuses: readonly TyreStatusEntry[]; isError: boolean };
  contestantID: string | null | undefined;
  /** Stand before the switches that every tyre grid has. */
  controls?: ReactNode;
  /** Enter goes to the next field, as at the end of a scanned code. */
  entersNext?: boolean;
  /** Further values for the cells; the same object while nothing changed. */
  context?: object;
}

const isScrapped = (row: TyreGridRow) =>
  row.isTyreSet ? corners.every((corner) => row[`tyre${corner}`]?.BTyreScrapped) : !!row.BTyreScrapped;

/** What is typed into a field stays there, also the keys by which a grid moves from cell to cell. */
const defaultColDef: TableProps<TyreGridRow>['defaultColDef'] = {
  suppressKeyboardEvent: (params) =>
    (params.event.target as HTMLElement).matches('input:not([type=checkbox]), select') || isKeyOfCellContent(params),
};

const rowHeight: TableProps<TyreGridRow>['getRowHeight'] = ({ data }) => (data?.isTyreSet ? SET_ROW_HEIGHT : undefined);
// Two lines of fields fill such a row; a single value stands between them.
const rowClass: TableProps<TyreGridRow>['getRowClass'] = ({ data }) => (data?.isTyreSet ? 'tyre-set' : undefined);
const keepPinnedColumns = () => [];

/** A grid of tyres that are edited in place once it is unlocked, with each person's own columns. */
export function TyreGrid({
  rows,
  choice: { columnDefs, columns, defaultLayout, onChange, gridProps, onGridReady },
  viewConfig,
  statuses: { statuses, isError },
  contestantID,
  controls,
  entersNext = false,
  context: given,
  ...table
}: TyreGridProps) {
  const grid = useRef<AgGridReact<TyreGridRow>>(null);
  const area = useRef<HTMLDivElement>(null);
  const [getApi] = useState(() => (): GridApi<TyreGridRow> | undefined => grid.current?.api);
  const { locked, setLocked } = useTyreTableLock(getApi, area);
  // They may come after the columns have got their widths.
  useEffect(() => {
    if (statuses.length) fitColumnsSoon(getApi());
  }, [statuses, getApi]);
  const [showsScrapped, setShowsScrapped] = useState(true);
  const shown = useMemo(() => (showsScrapped ? rows : rows.filter((row) => !isScrapped(row))), [rows, showsScrapped]);
  const held = useHeldRows(shown, getApi, area);
  const context = useMemo(
    (): StatusContext => ({
      ...given,
      viewConfig,
      isEditable: !locked,
      statuses,
      statusProblem: isError ? 'The server does not offer tyre statuses yet.' : undefined,
    }),
    [given, viewConfig, locked, statuses, isError],
  );

  function move(event: KeyboardEvent<HTMLElement>) {
    const api = getApi();
    if (!api || event.nativeEvent.isComposing) return;
    tabToNextField(event.currentTarget, api, event, { enter: entersNext });
    const target = event.target as HTMLElement;
    if (event.key === 'Enter' && !event.defaultPrevented && target.matches('.ag-row input')) target.blur();
  }

  const toolbar = contestantID ? (
    <div className="flex flex-wrap items-center gap-y-1">
      {controls}
      <LabelledToggle enabled={showsScrapped} setEnabled={setShowsScrapped} label="Show scrapped" />
      <ToolbarSeparator />
      <TyreTableLockToggle locked={locked} setLocked={setLocked} />
    </div>
  ) : (
    <span className="text-muted">Please select a contestant above to show tyres.</span>
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears of the keys in its fields
    <div
      ref={area}
      className="h-full min-h-0 p-2 print:h-[95vh] [&_.ag-cell]:contain-content [&_.ag-cell-wrapper]:h-full [&_.tyre-set_.ag-cell]:leading-[42px]! [&_.tyre-set_.ag-selection-checkbox]:h-[42px]!"
      onKeyDown={move}
      {...held.events}
    >
      <Table<TyreGridRow>
        {...table}
        {...gridProps}
        {...held.options}
        ref={grid}
        columnDefs={columnDefs}
        element={toolbar}
        buttonGroupElement={<ColumnChooser columns={columns} defaultLayout={defaultLayout} onChange={onChange} />}
        rowData={held.rows as TyreGridRow[]}
        context={context}
        defaultColDef={defaultColDef}
        getRowId={getTyreRowId}
        getRowHeight={rowHeight}
        getRowClass={rowClass}
        // The keyboard goes through all fields, those out of sight too.
        suppressColumnVirtualisation
        // A row has more than a hundred fields, and the next one must be there before the focus is.
        rowBuffer={4}
        processUnpinnedColumns={keepPinnedColumns}
        onGridReady={(event) => {
          onGridReady(event);
          table.onGridReady?.(event);
        }}
        onFilterChanged={(event) => {
          fitColumnsSoon(event.api);
          table.onFilterChanged?.(event);
        }}
      />
    </div>
  );
}
