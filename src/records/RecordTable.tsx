import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { PageLink } from '../frame/PageLink.tsx';
import { DataState } from '../ui/DataState.tsx';
import { actionsColumn, widthOfActions } from '../ui/grid/actionsColumn.ts';
import { Table, type TableProps } from '../ui/grid/Table.tsx';
import type { RowActions } from '../ui/grid/TableActions.tsx';
import { Plus } from '../ui/icons.ts';
import { PageHeading } from './PageHeading.tsx';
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
  /** Shown in place of rows while there are none: "No teams yet" */
  emptyText?: string;
  /** What to do then, where it is more than `addText` says. */
  emptyHint?: string;
  /** Further actions of a row. */
  actions?: (row: Row) => RowActions;
  /** How many icons a row has at most, with these. */
  iconCount?: number;
}

type RecordTableProps<Row> = RecordList<Row> & {
  rows: Rows<Row>;
} & Pick<TableProps<Row>, 'element' | 'buttonGroupElement' | 'addButtons' | 'hideMenuButton'> &
  // Of a list whose rows fold, and whose filters stay.
  Pick<
    TableProps<Row>,
    | 'context'
    | 'isExternalFilterPresent'
    | 'doesExternalFilterPass'
    | 'onCellKeyDown'
    | 'onGridReady'
    | 'onFilterChanged'
    | 'onRowDataUpdated'
    | 'suppressColumnVirtualisation'
  >;

/** A list that is here whole, with its actions and their dialogs. All but `rows` are constants of the module. */
export function RecordTable<Row extends { _id: string }>({
  rows: { data, isLoading, error },
  columns,
  addText,
  copiesID,
  emptyText,
  actions,
  iconCount,
  AddModal,
  addPath,
  copyPath,
  editPath,
  EditModal,
  DeleteConfirmation,
  element,
  ...table
}: RecordTableProps<Row>) {
  const ways = { AddModal, addPath, copyPath, editPath, EditModal, DeleteConfirmation };
  const { onAdd, onCopy, onEdit, onDelete, dialogs } = useRowDialogs(ways);
  const columnDefs = useMemo<ColDef<Row>[]>(() => {
    const actionsOf = (row: Row): RowActions => ({
      onClipboardClick: copiesID ? () => navigator.clipboard.writeText(row._id) : undefined,
      clipboardToolTip: `Copy ID: ${row._id} to clipboard`,
      onCopyClick: onCopy && (() => onCopy(row)),
      onEditClick: onEdit && (() => onEdit(row)),
      onDeleteClick: onDelete && (() => onDelete(row)),
      ...actions?.(row),
    });
    // Further ones hang on the row.
    const icons = iconCount ?? (actions ? undefined : [copiesID, onCopy, onEdit, onDelete].filter(Boolean).length);
    return [
      ...columns,
      {
        ...actionsColumn,
        ...(icons && { width: widthOfActions(icons) }),
        valueGetter: ({ data }: { data?: Row }) => data && actionsOf(data),
      } as ColDef<Row>,
    ];
  }, [columns, copiesID, actions, iconCount, onCopy, onEdit, onDelete]);

  if (error && !data?.length)
    return (
      <>
        <PageHeading />
        <DataState data={undefined} isError />
      </>
    );
  return (
    <>
      <Table<Row>
        {...table}
        keptAs={addText ?? 'records'}
        tableTitleStyle="text-base font-normal text-muted"
        element={
          <>
            <PageHeading />
            {element}
          </>
        }
        preventResize
        getRowId={({ data }) => data._id}
        columnDefs={columnDefs}
        rowData={data as Row[] | undefined}
        loading={isLoading}
        overlayNoRowsTemplate={emptyText}
        addButton={addText && onAdd ? { text: addText, icon: Plus, onClick: onAdd } : undefined}
      />
      {dialogs}
    </>
  );
}

/** A column whose cells lead to the page of their row. */
export const linkColumn = <Row,>(pathOf: (row: Row) => string, column: ColDef<Row>): ColDef<Row> => ({
  ...column,
  cellRenderer: ({ data, value, valueFormatted }: { data: Row; value: unknown; valueFormatted: string | null }) => (
    <PageLink to={pathOf(data)} className="block truncate">
      {valueFormatted || String(value ?? '') || '-'}
    </PageLink>
  ),
});
