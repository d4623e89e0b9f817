/*
 * Draws the dialog that open names, and independently of it the question and the editing of a set,
 * which have values of their own. The dialogs are imported dynamically and mounted only while
 * their condition holds, so their state is gone once they are closed. None is closed here: they
 * report through onClose, ask or editSet, and the owner of the value then takes them away.
 */
import type { ComponentProps } from 'react';
import { type Columns, leafColumns } from '../../ui/grid/columns/column-layout.ts';
import type { ColumnChoice } from '../../ui/grid/columns/useColumnChoice.ts';
import { lazily } from '../../ui/lazily.tsx';
import type { TyreConfirmation } from '../dialogs/tyre-confirmation.ts';
import type { TyreSetRecord } from '../fields/tyre-record.ts';
import type { MileageReportDialog as ReportDialog } from '../report/MileageReportDialog.tsx';
import type { TyreGridRow } from './tyre-grid-row.ts';
import type { TyreTableProps } from './tyre-table-props.ts';

const CompoundColoursDialog = lazily(
  () => import('../colours/CompoundColoursDialog.tsx'),
  'CompoundColoursDialog',
  null,
);
const MileageColoursDialog = lazily(() => import('../colours/MileageColoursDialog.tsx'), 'MileageColoursDialog', null);
const TyreSetCreate = lazily(() => import('../dialogs/TyreSetCreate.tsx'), 'TyreSetCreate', null);
const TyreConfirmDialogs = lazily(() => import('../dialogs/TyreConfirmDialogs.tsx'), 'TyreConfirmDialogs', null);
const CalculateAllMileagesDialog = lazily(
  () => import('../dialogs/CalculateAllMileagesDialog.tsx'),
  'CalculateAllMileagesDialog',
  null,
);
const TyreSetEditDialog = lazily(() => import('../record/TyreSetEditDialog.tsx'), 'TyreSetEditDialog', null);
const TyreTemplateImportDialog = lazily(
  () => import('../report/TyreTemplateImportDialog.tsx'),
  'TyreTemplateImportDialog',
  null,
);
/**
 * The type arguments are written out because the dialog is generic and has to be fixed to the rows
 * of this grid. ReportDialog above is a type-only import, which is erased and doesn't load the
 * module.
 */
const MileageReportDialog = lazily<'MileageReportDialog', ComponentProps<typeof ReportDialog<TyreGridRow>>>(
  () => import('../report/MileageReportDialog.tsx'),
  'MileageReportDialog',
  null,
);

/**
 * One value instead of a flag for each dialog, so no two of these can be open together. 'report'
 * also needs a mileageReport; without one nothing is drawn.
 */
export type OpenDialog = 'group' | 'template' | 'mileages' | 'report' | 'mileageColours' | 'compoundColours';

interface TyreTableDialogsProps extends TyreTableProps {
  open: OpenDialog | undefined;
  onClose: () => void;
  question: TyreConfirmation | undefined;
  /**
   * Narrowed to undefined: from here a question can be taken back but not asked. The same holds
   * for editSet below.
   */
  ask: (question: undefined) => void;
  editedSet: TyreSetRecord | undefined;
  editSet: (set: undefined) => void;
  columns: Columns<TyreGridRow>;
  choice: ColumnChoice<TyreGridRow>;
  /**
   * TyreTable passes a function that reads the grid when it is called, so the report gets the
   * filter and order of that moment.
   */
  reportRows: ComponentProps<typeof ReportDialog<TyreGridRow>>['rows'];
}

/** Whatever the tyre grid opens. Each begins anew when it is opened. */
export function TyreTableDialogs({ open, onClose, question, ask, editedSet, editSet, ...grid }: TyreTableDialogsProps) {
  const { eventID, mileageUnit, mileageReport, choice } = grid;
  // The empty text satisfies the dialogs' props. TyreTable offers 'group' and 'template' only with
  // a contestant, so those two are opened from there with an actual id.
  const contestantID = grid.contestantID ?? '';
  // onClose ignores its arguments, so any call of setOpen closes the dialog, even one with true.
  const opening = { open: true, setOpen: onClose };
  return (
    <>
      {open === 'group' && <TyreSetCreate {...opening} contestantID={contestantID} eventID={eventID} />}
      {open === 'template' && <TyreTemplateImportDialog {...opening} contestantID={contestantID} eventID={eventID} />}
      {open === 'mileages' && <CalculateAllMileagesDialog {...opening} />}
      {open === 'report' && mileageReport && (
        <MileageReportDialog
          {...opening}
          source={mileageReport}
          mileageUnit={mileageUnit}
          columns={choice.columns}
          defaultLayout={choice.defaultLayout}
          columnDefs={leafColumns(grid.columns)}
          rows={grid.reportRows}
        />
      )}
      {open === 'mileageColours' && <MileageColoursDialog onClose={onClose} />}
      {open === 'compoundColours' && <CompoundColoursDialog onClose={onClose} />}
      {question && <TyreConfirmDialogs {...question} open setOpen={() => ask(undefined)} />}
      {editedSet && (
        <TyreSetEditDialog tyreSet={editedSet} mileageUnit={mileageUnit} onClose={() => editSet(undefined)} />
      )}
    </>
  );
}
