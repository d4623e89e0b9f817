/*
 * Provides the table that the checks share and the builder for its columns of buttons. Such
 * columns are constants and know nothing of a component's state, so the grid's context brings
 * repair and ask to the cells. A plain action goes straight to repair. One that deletes goes to
 * ask, which opens RemovalQuestion with the removal as its row, and repair runs only once that is
 * confirmed.
 */
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { useMemo } from 'react';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import type { Repair } from './useRepairs.tsx';

interface Repairing {
  repair: (repairs: readonly Repair[]) => unknown;
}
interface CheckContext extends Repairing {
  /**
   * Where this is missing, a deleting button does nothing rather than going ahead unasked.
   */
  ask?: (removal: Removal) => void;
}
/**
 * Carries repair along with what is to be removed, since the dialog is drawn outside the grid and
 * gets nothing from its context.
 */
type Removal = Repairing & { title: string; removed: Repair };

interface CheckAction extends Repair {
  label: string;
  toolTip?: string;
  /** It asks first. */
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
  // What is left of an action without its label, tooltip and flags is the plain repair to be
  // passed on. Labels serve as keys, so they have to differ within one cell.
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
              onClick={() =>
                deletes
                  ? context.ask?.({ title: label, removed: repair, repair: context.repair })
                  : context.repair([repair])
              }
            >
              {label}
            </Button>
          ),
        )}
      </span>
    ),
});

type CheckTableProps<Row> = Repairing & {
  /**
   * Undefined means that nothing has been read yet, an empty array that there is nothing;
   * DataState is drawn for both in place of the grid.
   */
  rows: readonly Row[] | undefined;
  isError: boolean;
  /** A constant, like each of its functions. */
  columns: ColDef<Row>[];
  /** What it means that there are none. */
  empty: string;
};

function RemovalQuestion({ open, setOpen, row: { removed, repair, title } }: RowDialogProps<Removal>) {
  return (
    <ModalConfirm
      title={title}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={async () => {
        // The question stays open until the repair is through. Were it to reject, the line that
        // closes the dialog would not be reached.
        await repair([removed]);
        setOpen(false);
      }}
    >
      This deletes {removed.name ? `'${removed.name}'` : 'it'}. Nobody can bring it back.
    </ModalConfirm>
  );
}
const removal = { DeleteConfirmation: RemovalQuestion };

/**
 * Heights in pixels, from which the table's own is worked out: 3 records give 32 + 3 * 28 = 116,
 * while 18 or more stay at 32 + 18 * 28 = 536 and scroll.
 */
const ROW = 28;
const HEAD = 32;
const MOST_ROWS = 18;

/** Up to twenty thousand records, of which the grid draws those in sight. */
export function CheckTable<Row>({ rows, isError, columns, empty, repair }: CheckTableProps<Row>) {
  const { onDelete: ask, dialogs } = useRowDialogs<Removal>(removal);
  // Kept the same between drawings, so that the grid gets a new context only when repair or ask
  // has changed.
  const context = useMemo((): CheckContext => ({ repair, ask }), [repair, ask]);
  return (
    <>
      {rows?.length ? (
        <div style={{ height: HEAD + Math.min(rows.length, MOST_ROWS) * ROW }}>
          <Table<Row> preventResize hideMenuButton columnDefs={columns} rowData={rows as Row[]} context={context} />
        </div>
      ) : (
        <DataState data={rows} isError={isError} empty={empty} />
      )}
      {dialogs}
    </>
  );
}
