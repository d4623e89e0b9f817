/*
 * Lets the user pick the columns and the kind of rows for a mileage report and then starts writing
 * it. The choices live in the dialog's own state, which begins with the grid's present columns. On
 * confirmation the chosen layout is matched with the grid's column definitions, the rows are
 * fetched from the caller in the chosen kind, and everything goes to the report writer. Without
 * sessions a message takes the place of the choices.
 */
import type { ColDef } from 'ag-grid-community';
import { useState } from 'react';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { type ChooserColumn, ColumnChooser } from '../../ui/grid/columns/ColumnChooser.tsx';
import type { TyreTableProps } from '../grid/tyre-table-props.ts';
import { type ReportRow, writeMileageReport } from './writeMileageReport.ts';

interface MileageReportDialogProps<Row> {
  open: boolean;
  setOpen: (open: boolean) => void;
  source: NonNullable<TyreTableProps['mileageReport']>;
  /**
   * Mileages are summed in metres and converted to this unit only for print.
   */
  mileageUnit: EnumLengthUnit;
  /** The grid's columns as they are now, without that of the check boxes. */
  columns: readonly ChooserColumn[];
  defaultLayout: readonly ChooserColumn[];
  /** Those of the grid that stand in no group, or in one of them. */
  columnDefs: readonly ColDef<Row>[];
  /** The rows as the grid shows them. */
  rows: (isPerTyre: boolean) => readonly ReportRow<Row>[];
}

const rowKinds = [
  { label: 'A row for each set', value: false },
  { label: 'A row for each tyre', value: true },
];

/** Asks what the mileage report is to show, and writes it. What is chosen here doesn't change the grid. */
export function MileageReportDialog<Row>({
  open,
  setOpen,
  source: { sessions, caption, fileName },
  mileageUnit,
  columns,
  defaultLayout,
  columnDefs,
  rows,
}: MileageReportDialogProps<Row>) {
  // `columns` counts only when the dialog mounts; later changes of the prop don't reach this
  // state.
  const [layout, setLayout] = useState(columns);
  const [isPerTyre, setPerTyre] = useState(false);

  function print() {
    const chosen = layout.flatMap(({ colId, hide, label }) => {
      // A definition without a `colId` is known by its `field`, so both have to be tried.
      const column = columnDefs.find((one) => (one.colId ?? one.field) === colId);
      // The report keeps the order and labels of the layout. Hidden columns drop out, and so do
      // those without a definition here.
      return column && !hide ? [{ label, column }] : [];
    });
    writeMileageReport({
      columns: chosen,
      rows: rows(isPerTyre),
      sessions,
      caption,
      unit: mileageUnit,
      fileName,
    }).catch((error) => {
      logger.error('Writing the mileage report failed', error);
      showErrorNotification('Could not create the mileage report');
    });
    // The dialog closes without waiting for the report, so a failure of the writing can only show
    // as a notification.
    setOpen(false);
  }

  return (
    <ModalConfirm
      title="Export Tyre Mileage"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Print"
      primaryButton
      onConfirm={print}
    >
      {sessions.length ? (
        <div className="flex flex-col gap-3 text-left">
          <div className="flex items-end gap-2">
            <PlainCustomSelect
              select="single"
              label="Rows"
              className="min-w-0 flex-1"
              options={rowKinds}
              value={isPerTyre}
              onChange={(isChosen) => setPerTyre(!!isChosen)}
            />
            <ColumnChooser columns={layout} onChange={setLayout} defaultLayout={defaultLayout} pinnable={false} />
          </div>
          <p className="text-muted">
            The report shows the rows of the table in its order and with its filter. After the columns, it shows the run
            mileage in the event and in each session.
          </p>
        </div>
      ) : (
        'Could not find any session data.'
      )}
    </ModalConfirm>
  );
}
