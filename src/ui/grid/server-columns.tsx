/*
 * Turns a screen's description of its columns and row actions into column definitions for the
 * grid, and draws the cells. The definitions hold only layout, sorting and filtering, and name
 * fixed renderers. Those take the contents and handlers from `ServerColumnsContext`, so the grid
 * has to be drawn within its provider, and a new handler reaches the cells without new
 * definitions.
 */
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { createContext, useContext } from 'react';
import { ActionListCell, type RowActionItem } from './ActionListCell.tsx';
import { actionsColumn, widthOfActions } from './actionsColumn.ts';
import { type CellWrapperProps, sortValues } from './CellWrapper.tsx';
import { type RowActions, TableActions } from './TableActions.tsx';

/** What a server-paged grid draws its rows with. Cells read it when they draw, so that they always show the screen's state. */
export interface ServerColumns<Row> {
  columns: CellWrapperProps<Row>[];
  onCopy?: (row: Row) => unknown;
  onEdit?: (row: Row) => unknown;
  onDelete?: (row: Row) => unknown;
  onRecalculate?: (row: Row) => unknown;
  disabledActions?: (row: Row) => RowActions['disabledActions'];
  actions?: RowActionItem<Row>[];
}

// biome-ignore lint/suspicious/noExplicitAny: a context has no type parameter; the rows are its owner's
export const ServerColumnsContext = createContext<ServerColumns<any>>({ columns: [] });

type CellProps = ICellRendererParams<object>;

function DeclaredCell({ data, colDef }: CellProps) {
  // Found by field, so two columns with the same field would both draw the first one's content.
  const column = useContext(ServerColumnsContext).columns.find(({ field }) => field === colDef?.field);
  // A row that has no data yet gets a pulsing bar in place of its text.
  if (!data) return <span className="inline-block h-2 w-2/3 animate-pulse rounded-sm bg-strip" />;
  return column?.children(data);
}

function RowActionsCell({ data }: CellProps) {
  const { onCopy, onEdit, onDelete, onRecalculate, disabledActions } = useContext(ServerColumnsContext);
  if (!data) return null;
  // A handler that the screen leaves out stays undefined here, rather than becoming a function
  // that does nothing.
  const actions = {
    onCopyClick: onCopy && (() => onCopy(data)),
    onEditClick: onEdit && (() => onEdit(data)),
    onDeleteClick: onDelete && (() => onDelete(data)),
    onRecalculateClick: onRecalculate && (() => onRecalculate(data)),
    disabledActions: disabledActions?.(data),
  };
  return <TableActions value={actions} data={data} />;
}

const FurtherActionsCell = ({ data }: CellProps) => (
  <ActionListCell row={data} actions={useContext(ServerColumnsContext).actions} />
);

/** The grid's columns. `sort` is the server's sort value that the grid opens with. */
export function toColumnDefs<Row>(screen: ServerColumns<Row>, sort: string): ColDef[] {
  const columnDefs = screen.columns.map((column): ColDef => {
    // A column takes a share of the free width by default, but a pinned one only if it states a
    // `flex` itself.
    const { field, title, filter, pinned, flex = pinned ? undefined : 1, minWidth, maxWidth, width } = column;
    // Sorting needs both values. If `sort` is the `desc` value of a column, the grid opens with
    // that column descending.
    const { asc, desc } = sortValues(column);
    return {
      field,
      headerName: title ?? field.charAt(0).toUpperCase() + field.slice(1),
      flex,
      minWidth,
      maxWidth,
      width,
      pinned,
      cellRenderer: DeclaredCell,
      filter: filter ? 'agTextColumnFilter' : false,
      filterParams: { buttons: ['apply', 'reset'], closeOnApply: true },
      sortable: !!asc && !!desc,
      unSortIcon: true,
      sortingOrder: ['asc', 'desc'],
      initialSort: sort === asc ? 'asc' : sort === desc ? 'desc' : undefined,
    };
  });
  // Counted when the definitions are made: with `onEdit` and `onDelete` the column is as wide as
  // two icons need. A handler that is added later needs new definitions to get its room.
  const icons = [screen.onEdit, screen.onDelete, screen.onCopy, screen.onRecalculate].filter(Boolean).length;
  if (icons) columnDefs.push({ ...actionsColumn, width: widthOfActions(icons), cellRenderer: RowActionsCell });
  if (screen.actions?.length) {
    const width = widthOfActions(screen.actions.length);
    // Both action columns start from `actionsColumn`, so this one states a field of its own.
    columnDefs.push({ ...actionsColumn, field: 'actionsArray', width, cellRenderer: FurtherActionsCell });
  }
  return columnDefs;
}
