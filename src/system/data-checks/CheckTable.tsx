import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { useMemo } from 'react';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import type { Repair } from './useRepairs.tsx';

interface CheckContext {
  repair: (repairs: readonly Repair[]) => unknown;
}

export interface CheckAction extends Repair {
  label: string;
  toolTip?: string;
  deletes?: boolean;
  /** There is nothing to mend: the label says what is right. */
  isRight?: boolean;
}

/** A column of buttons, each of which mends something about its row. */
export const actionColumn = <Row,>(
  headerName: string,
  actionsOf: (row: Row) => CheckAction[],
  width = 130,
): ColDef<Row> => ({
  headerName,
  width,
  sortable: false,
  cellRenderer: ({ data, context }: ICellRendererParams<Row, unknown, CheckContext>) =>
    data && (
      <span className="flex h-full items-center gap-1">
        {actionsOf(data).map(({ label, toolTip, deletes, isRight, ...repair }) =>
          isRight ? (
            <span key={label} className="text-success">
              {label}
            </span>
          ) : (
            <Button
              key={label}
              condensed
              ghost={deletes}
              destructive={deletes}
              toolTip={toolTip}
              onClick={() => context.repair([repair])}
            >
              {label}
            </Button>
          ),
        )}
      </span>
    ),
});

type CheckTableProps<Row> = CheckContext & {
  rows: readonly Row[] | undefined;
  isError: boolean;
  /** A constant, like each of its functions. */
  columns: ColDef<Row>[];
  /** What it means that there are none. */
  empty: string;
};

const ROW = 28;
const HEAD = 32;
const MOST_ROWS = 18;

/** Up to twenty thousand records, of which the grid draws those in sight. */
export function CheckTable<Row>({ rows, isError, columns, empty, repair }: CheckTableProps<Row>) {
  const context = useMemo(() => ({ repair }), [repair]);
  if (!rows?.length) return <DataState data={rows} isError={isError} empty={empty} />;
  return (
    <div style={{ height: HEAD + Math.min(rows.length, MOST_ROWS) * ROW }}>
      <Table<Row> preventResize hideMenuButton columnDefs={columns} rowData={rows as Row[]} context={context} />
    </div>
  );
}
