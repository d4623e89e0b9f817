/*
 * Shows the parts read from a file in a grid, those with trouble on top. The caller supplies rows
 * and extra columns; the reference column is put before them. Whether rows can be picked depends
 * on `toggle` alone, which reaches the cells through the grid's context.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { Table } from '../../ui/grid/Table.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';

export interface ImportedRow {
  /**
   * The grid's row id: unique within the rows, and the same for a part when it is ticked or
   * refused.
   */
  _id: string;
  reference: string;
  isRefused: boolean;
  /** It would be created, but something about it looks like a mistake. */
  isDoubtful?: boolean;
  /** Of a file from which one chooses. */
  isChosen?: boolean;
}

interface Context {
  toggle?: (row: ImportedRow) => void;
}

const ReferenceCell = ({ data, context }: { data: ImportedRow; context: Context }) => {
  const text = (
    <>
      {data.reference || <span className="text-muted">no reference: left out</span>}
      {data.isRefused && <span className="ml-2 text-error">not created</span>}
    </>
  );
  // Without `toggle` there is nothing to choose, so the cell is plain text.
  if (!context.toggle) return text;
  return (
    <StyledCheckBox
      label={text}
      aria-label={data.reference}
      checked={!!data.isChosen}
      onChange={() => context.toggle?.(data)}
    />
  );
};

const referenceColumn: ColDef = { field: 'reference', headerName: 'reference', flex: 1, cellRenderer: ReferenceCell };

interface ImportedPartsTableProps<Row extends ImportedRow> {
  rows: Row[];
  /** Beside the reference; a constant. */
  columns: ColDef<Row>[];
  toggle?: (row: ImportedRow) => void;
  /**
   * Shown while there are no rows; leaving it undefined gives the default text.
   */
  emptyText?: string;
}

/** Among hundreds nobody would find them. */
const withTroubleFirst = <Row extends ImportedRow>(rows: readonly Row[]) =>
  rows.toSorted((a, b) => Number(b.isRefused) - Number(a.isRefused) || Number(!!b.isDoubtful) - Number(!!a.isDoubtful));

/** What a file holds, one part a line. */
export function ImportedPartsTable<Row extends ImportedRow>({
  rows,
  columns,
  toggle,
  emptyText = 'No file has been read yet',
}: ImportedPartsTableProps<Row>) {
  const columnDefs = useMemo(() => [referenceColumn as ColDef<Row>, ...columns], [columns]);
  // Refused rows come first, then doubtful ones. The sort is stable: of A, B (doubtful), C
  // (refused) and D it makes C, B, A, D.
  const inOrder = useMemo(() => withTroubleFirst(rows), [rows]);
  const context = useMemo((): Context => ({ toggle }), [toggle]);
  return (
    <div className="h-80">
      <Table<Row>
        hideMenuButton
        preventResize
        columnDefs={columnDefs}
        rowData={inOrder}
        context={context}
        getRowId={({ data }) => data._id}
        overlayNoRowsTemplate={emptyText}
      />
    </div>
  );
}
