import type {
  FilterChangedEvent,
  FirstDataRenderedEvent,
  GridState,
  PaginationChangedEvent,
  SortChangedEvent,
  SortModelItem,
} from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { isEqual } from 'es-toolkit';
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { AnyOperation } from '../../api/operation.ts';
import type { CachedName } from '../../api/query-names.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { DataState } from '../DataState.tsx';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { declaredColumns, sortValues } from './CellWrapper.tsx';
import type { GridFilterModel } from './grid-filters.ts';
import { type ServerColumns, ServerColumnsContext, toColumnDefs } from './server-columns.tsx';
import { Table, type TableProps } from './Table.tsx';
import { useServerRows } from './useServerRows.ts';

/** What the list sets itself. */
type OwnGridOptions =
  'ref' | 'rowData' | 'columnDefs' | 'datasource' | 'onFilterChanged' | 'onSortChanged' | 'onPaginationChanged';

export interface TableWrapper2Props<Row>
  extends Omit<ServerColumns<Row>, 'columns'>,
    Omit<TableProps<Row>, keyof ServerColumns<Row> | OwnGridOptions> {
  /** A paged list query that takes `filter`, `sort`, `page` and `perPage`. */
  queryDoc: AnyOperation;
  /** First part of the cache key of every page; invalidating it reloads the grid. */
  queryKey: CachedName;
  otherQueryVars?: object;
  /** the server's filter, often made by `combineFilters` */
  filter?: object;
  /** The column filters to start with. A later empty object clears the grid's. */
  gridFilter?: GridFilterModel;
  /** ms for which a fetched page counts as fresh */
  staleTime?: number;
  /** ms after which the rows in sight are read again, for what changes by itself */
  refetchInterval?: number;
  /** `CellWrapper` elements */
  children: ReactNode;
  defaultSortString?: string;
  defaultRowsPerPage?: number;
  paginationPageSizeSelector?: number[];
  rememberPage?: boolean;
  /** a CSS height */
  tableHeight?: string | number;
  /** Prefix of the settings that the browser keeps: sort, page and rows per page. */
  localStorageKey: string;
  /** told when the user changes the column filters */
  onFilterChanged?: (model: GridFilterModel) => void;
  /** told when the server refused the filter: the screen then empties its own, which loads the list again */
  onFilterReset?: () => void;
}

const noFilter = {};
const pageSizes = [10, 20, 50, 100];

/** Whether any of these values chooses among the records. */
const isFiltered = (value: unknown): boolean =>
  typeof value === 'object' && value ? Object.values(value).some(isFiltered) : value != null && value !== '';

/** The same object until its content changes, so that a screen may write it in place. */
const useContent = <Value,>(value: Value): Value => useMemo(() => value, [JSON.stringify(value)]);
/** The same object while it holds the same values. */
const useSame = <Values extends object>(values: Values): Values => useMemo(() => values, Object.values(values));

/** A list that the server sorts, filters and hands out page by page. */
// biome-ignore lint/suspicious/noExplicitAny: a screen names the type of its rows where it reads them
export function TableWrapper2<Row = any>({
  queryDoc,
  queryKey,
  otherQueryVars,
  filter = noFilter,
  gridFilter = noFilter,
  staleTime,
  refetchInterval,
  children,
  defaultSortString = '_ID_ASC',
  defaultRowsPerPage = 24,
  paginationPageSizeSelector = pageSizes,
  rememberPage = true,
  preventResize = true,
  tableHeight = 'calc(100vh - 144px)',
  localStorageKey,
  onEdit,
  onDelete,
  onCopy,
  onRecalculate,
  disabledActions,
  actions,
  onFilterChanged,
  onFilterReset,
  onFirstDataRendered,
  element,
  ...table
}: TableWrapper2Props<Row>) {
  const [sort, setSort] = useLocalStorage(`${localStorageKey}-sort`, defaultSortString);
  const [page, setPage] = useLocalStorage(`${localStorageKey}-page`, 0);
  const [rowsPerPage, setRowsPerPage] = useLocalStorage(`${localStorageKey}-rowsPerPage`, defaultRowsPerPage);

  const columns = useMemo(() => declaredColumns<Row>(children), [children]);
  const screen = useSame({ columns, onEdit, onDelete, onCopy, onRecalculate, disabledActions, actions });
  // The grid keeps its columns for the life of the list; the cells follow the screen.
  const [columnDefs] = useState(() => toColumnDefs(screen, sort));
  const [initialState] = useState<GridState>({
    filter: { filterModel: gridFilter },
    pagination: { page: rememberPage ? page : 0, pageSize: rowsPerPage },
  });
  // Until the server has told the count, the grid has as many rows as it takes to open at that page.
  const [initialRowCount] = useState(rememberPage ? (page + 1) * rowsPerPage : rowsPerPage);
  // The size in use is always among the choices.
  const [sizes] = useState(() => [...new Set([...paginationPageSizeSelector, rowsPerPage])].sort((a, b) => a - b));

  const grid = useRef<AgGridReact<Row>>(null);
  const sortOf = (sorted?: SortModelItem) => {
    const column = screen.columns.find(({ field }) => field === sorted?.colId);
    return (column && sorted && sortValues(column)[sorted.sort]) || sort;
  };
  const gqlVars = useContent({ filter, ...otherQueryVars });
  const query = { queryKey, queryDoc, gqlVars, staleTime };
  const rows = useServerRows<Row>(query, sortOf, grid, localStorageKey, onFilterReset, refetchInterval);

  // Another filter begins at its first page. Before the grid gets its new rows, or it would ask for the old page.
  const shownVars = useRef(gqlVars);
  useLayoutEffect(() => {
    if (shownVars.current !== gqlVars) grid.current?.api?.paginationGoToFirstPage();
    shownVars.current = gqlVars;
  }, [gqlVars]);

  const filterModel = useRef<GridFilterModel>(gridFilter);
  const hasGridFilter = Object.keys(gridFilter).length > 0;
  useEffect(() => {
    if (hasGridFilter) return;
    filterModel.current = {};
    const api = grid.current?.api;
    if (api && Object.keys(api.getFilterModel()).length) api.setFilterModel(null);
  }, [hasGridFilter]);

  const filterChanged = ({ api }: FilterChangedEvent) => {
    const model: GridFilterModel = api.getFilterModel();
    if (isEqual(model, filterModel.current)) return;
    filterModel.current = model;
    if (!rows.isRecovering()) onFilterChanged?.(model);
  };

  // The grid has asked for the rows in their new order by itself.
  const sortChanged = ({ api }: SortChangedEvent) => {
    api.paginationGoToFirstPage();
    const { colId, sort } = api.getColumnState().find((column) => column.sort) ?? {};
    setSort(colId && sort ? sortOf({ colId, sort }) : '_ID_ASC');
  };

  const isShown = useRef(false);
  const firstDataRendered = (event: FirstDataRenderedEvent<Row>) => {
    isShown.current = true;
    onFirstDataRendered?.(event);
  };
  const paginationChanged = ({ api, newPageSize }: PaginationChangedEvent) => {
    if (newPageSize) setRowsPerPage(api.paginationGetPageSize());
    if (rememberPage && isShown.current) setPage(api.paginationGetCurrentPage());
  };

  return (
    <ServerColumnsContext value={screen}>
      {rows.hasFailed && <DataState data={undefined} isError />}
      {/* After a failure the grid only hides, since it holds the columns, filters and page of its user. */}
      <div style={{ height: tableHeight }} hidden={rows.hasFailed}>
        <Table<Row>
          overlayNoRowsTemplate="No items to display"
          // Others may be there that the filter of the screen holds back.
          {...(isFiltered(gqlVars) && { emptyHint: '' })}
          keptAs={localStorageKey}
          {...table}
          ref={grid}
          element={
            <>
              {element}
              {rows.isLoading && <LoadingIndicator inline text="Fetching next pages" />}
            </>
          }
          preventResize={preventResize}
          columnDefs={columnDefs}
          rowModelType="infinite"
          datasource={rows.datasource}
          cacheBlockSize={rowsPerPage}
          maxBlocksInCache={10}
          infiniteInitialRowCount={initialRowCount}
          pagination
          paginationPageSize={rowsPerPage}
          paginationPageSizeSelector={sizes}
          initialState={initialState}
          suppressMultiSort
          onFilterChanged={filterChanged}
          onSortChanged={sortChanged}
          onPaginationChanged={paginationChanged}
          onFirstDataRendered={firstDataRendered}
        />
      </div>
    </ServerColumnsContext>
  );
}
