/*
 * Draws rows that are loaded as a whole in a grid and appends a column with the actions of each
 * row. `useRowDialogs` turns the given dialogs and edit path into handlers; these go into the
 * action column and the add button, while the dialogs themselves are drawn beside the table. A
 * helper makes columns whose cells are links.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { Link } from 'react-router';
import { WarningMessage } from '../../ui/form/WarningMessage.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table, type TableProps } from '../../ui/grid/Table.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { type RowDialogs, useRowDialogs } from './useRowDialogs.tsx';

/** What a list reads of its query. */
export interface Rows<Row> {
  data: readonly Row[] | undefined;
  isLoading: boolean;
  error: unknown;
}

export interface RecordList<Row> extends RowDialogs<Row> {
  tableTitle?: string;
  /** "Add new Team" */
  addText?: string;
  columns: ColDef<Row>[];
  /** An action that copies the record's id. */
  copiesID?: boolean;
  /** Further actions of a row. */
  actions?: (row: Row) => RowActions;
}

type RecordTableProps<Row> = RecordList<Row> & {
  /**
   * Kept apart from the list's description because it changes with the query, while the
   * description stays the same from render to render.
   */
  rows: Rows<Row>;
} & Pick<TableProps<Row>, 'element' | 'buttonGroupElement'>;

/** A list that is here whole, with its actions and their dialogs. All but `rows` are constants of the module. */
export function RecordTable<Row extends { _id: string }>({
  rows: { data, isLoading, error },
  columns,
  addText,
  copiesID,
  actions,
  AddModal,
  editPath,
  EditModal,
  DeleteConfirmation,
  ...table
}: RecordTableProps<Row>) {
  const { onAdd, onEdit, onDelete, dialogs } = useRowDialogs({ AddModal, editPath, EditModal, DeleteConfirmation });
  // Memoised so that the grid gets the same column definitions at each render. This holds only
  // while `columns` and `actions` keep their identity; arrays or functions written inline by a
  // caller would rebuild the columns each time.
  const columnDefs = useMemo<ColDef<Row>[]>(() => {
    // A handler that is missing stays undefined. The caller's actions are spread last, so one of
    // the same name replaces the one given here.
    const actionsOf = (row: Row): RowActions => ({
      onClipboardClick: copiesID ? () => navigator.clipboard.writeText(row._id) : undefined,
      clipboardToolTip: `Copy ID: ${row._id} to clipboard`,
      onEditClick: onEdit && (() => onEdit(row)),
      onDeleteClick: onDelete && (() => onDelete(row)),
      ...actions?.(row),
    });
    // The grid may ask for the value of a row that has no data; the check then passes undefined on
    // instead of reading an id from it.
    return [
      ...columns,
      { ...actionsColumn, valueGetter: ({ data }: { data?: Row }) => data && actionsOf(data) } as ColDef<Row>,
    ];
  }, [columns, copiesID, actions, onEdit, onDelete]);

  // A failed refresh doesn't take away rows that are already here: the warning replaces the table
  // only when there is an error and no row. It stands below the hooks, which must run in each
  // render.
  if (error && !data?.length) return <WarningMessage text="Unable to connect to the database." classNames="m-4" />;
  return (
    <>
      <Table<Row>
        {...table}
        preventResize
        getRowId={({ data }) => data._id}
        columnDefs={columnDefs}
        rowData={data as Row[] | undefined}
        loading={isLoading}
        addButton={addText && onAdd ? { text: addText, onClick: onAdd } : undefined}
      />
      {dialogs}
    </>
  );
}

/** A column whose cells lead to the page of their row. */
export const linkColumn = <Row,>(pathOf: (row: Row) => string, column: ColDef<Row>): ColDef<Row> => ({
  ...column,
  // Null, undefined and an empty text show as "-", whereas the number 0 becomes the text "0" and
  // is kept.
  cellRenderer: ({ data, value }: { data: Row; value: unknown }) => (
    <Link to={pathOf(data)} className="block truncate hover:text-accent hover:underline">
      {String(value ?? '') || '-'}
    </Link>
  ),
});
