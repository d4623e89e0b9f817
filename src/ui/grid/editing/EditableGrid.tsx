import type { GridApi } from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { type KeyboardEvent, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { cn } from '../../cn.ts';
import { keysOfFields } from '../cellKeys.ts';
import { ColumnChooser } from '../columns/ColumnChooser.tsx';
import { HiddenFilters } from '../columns/HiddenFilters.tsx';
import type { ColumnChoice } from '../columns/useColumnChoice.ts';
import { Table, type TableProps } from '../Table.tsx';
import { tabToNextField } from './tabToNextField.ts';
import { fitColumnsSoon, GridLockToggle, useGridLock } from './useGridLock.tsx';
import { type GridRow, rowID, useHeldRows } from './useHeldRows.ts';

/** What the cells of an editable grid know beside their row. */
export interface EditableContext {
  isEditable: boolean;
}

interface EditableGridProps<Row>
  extends Omit<TableProps<Row>, 'ref' | 'rowData' | 'columnDefs' | 'context' | 'element' | 'buttonGroupElement'> {
  rows: readonly Row[];
  choice: ColumnChoice<Row>;
  /** Stand before the switch that unlocks the fields. */
  controls?: ReactNode;
  /** Stands in place of all of them, where there is nothing to edit. */
  notice?: ReactNode;
  /** Enter goes to the next field, as at the end of a scanned code. */
  entersNext?: boolean;
  /** Further values for the cells; the same object while nothing changed. */
  context?: object;
  /** What comes later than the rows and needs room in their cells, such as the choices of a list. */
  fitsFor?: unknown;
  className?: string;
}

const defaultColDef = keysOfFields('input:not([type=checkbox]), select');

const keepPinnedColumns = () => [];
const getRowId = ({ data }: { data: GridRow }) => rowID(data);

/**
 * A grid whose records are edited in place once it is unlocked, with each person's own columns. Its cells draw fields
 * (`CellField`, `CellSelect`) while their context `isEditable`.
 */
export function EditableGrid<Row extends { _id: string }>({
  rows,
  choice: { grid: api, names, columnDefs, columns, defaultLayout, onChange, gridProps, onGridReady },
  controls,
  notice,
  entersNext = false,
  context: given,
  fitsFor,
  className,
  ...table
}: EditableGridProps<Row>) {
  const grid = useRef<AgGridReact<Row>>(null);
  const area = useRef<HTMLDivElement>(null);
  const [getApi] = useState(() => (): GridApi<Row> | undefined => grid.current?.api);
  const { locked, setLocked } = useGridLock(getApi, area);
  useEffect(() => {
    if (fitsFor) fitColumnsSoon(getApi());
  }, [fitsFor, getApi]);
  const held = useHeldRows(rows, getApi, area);
  const context = useMemo((): EditableContext => ({ ...given, isEditable: !locked }), [given, locked]);

  function move(event: KeyboardEvent<HTMLElement>) {
    const api = getApi();
    if (!api || event.nativeEvent.isComposing) return;
    tabToNextField(event.currentTarget, api, event, { enter: entersNext });
    const target = event.target as HTMLElement;
    if (event.key === 'Enter' && !event.defaultPrevented && target.matches('.ag-row input')) target.blur();
  }

  const toolbar = notice ? (
    <span className="text-muted">{notice}</span>
  ) : (
    <div className="flex flex-wrap items-center gap-y-1 print:hidden">
      {controls}
      <GridLockToggle locked={locked} setLocked={setLocked} />
    </div>
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears of the keys in its fields
    <div
      ref={area}
      className={cn('h-full min-h-0 p-2 [&_.ag-cell-wrapper]:h-full [&_.ag-cell]:contain-content', className)}
      onKeyDown={move}
      {...held.events}
    >
      <Table<Row>
        {...table}
        {...gridProps}
        {...held.options}
        ref={grid}
        columnDefs={columnDefs}
        element={toolbar}
        buttonGroupElement={
          <>
            <HiddenFilters grid={api} names={names} />
            <ColumnChooser columns={columns} defaultLayout={defaultLayout} onChange={onChange} />
          </>
        }
        rowData={held.rows as Row[]}
        context={context}
        defaultColDef={defaultColDef}
        getRowId={getRowId}
        // The keyboard goes through all fields, those out of sight too.
        suppressColumnVirtualisation
        // A row has more than a hundred fields, and the next one must be there before the focus is.
        rowBuffer={4}
        processUnpinnedColumns={keepPinnedColumns}
        onGridReady={(event) => {
          onGridReady(event);
          table.onGridReady?.(event);
        }}
        onColumnVisible={(event) => {
          gridProps.onColumnVisible(event);
          // They come as wide as the grid makes any column.
          if (event.visible) fitColumnsSoon(event.api);
        }}
        onFilterChanged={(event) => {
          fitColumnsSoon(event.api);
          table.onFilterChanged?.(event);
        }}
      />
    </div>
  );
}
