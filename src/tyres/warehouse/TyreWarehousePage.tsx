/*
 * Shows the tyre sets in a paged table with their mileage, their seasons and their events, and
 * lets the user assign them or take them away. The table gets the query and the filter, and each
 * `CellWrapper` draws its cell from the row. A pick in the seasons or events puts a target into
 * the state of this page, which brings up the removal dialog. Assigning is left to the picker in
 * the last column, which needs only the id of the set.
 */
import { GetBasicTyreSetListDocument } from '../../api/generated/operations/GetBasicTyreSetList.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useColumnFilter } from '../../records/useColumnFilter.ts';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { formatMeterToKilometerInTable } from '../fields/tyre-mileage.ts';
import { TyreSetAssignmentList } from './TyreSetAssignmentList.tsx';
import { TyreSetAssignPicker } from './TyreSetAssignPicker.tsx';
import { TyreSetTyresPopup } from './TyreSetTyresPopup.tsx';
import { TyreSetUnassignDialog, type UnassignTarget } from './TyreSetUnassignDialog.tsx';
import type { Assignment, WarehouseRow } from './warehouse-rows.ts';

/**
 * Stands outside the component, so the hook gets the same object at each render.
 */
const noChoice = { showScrapped: false };

/** The stock: every tyre set on the server, and who has it. */
export function TyreWarehousePage() {
  const { kept, keep, columns } = useColumnFilter('tyres.warehouse.filter', noChoice);
  // The filter of the query says the opposite: with the box unticked, `hideScrapped` is true. It
  // is written after the spread of `columns.filter`, so it wins over a field of that name in
  // there.
  const showScrapped = !!kept.showScrapped;
  // The removal dialog is drawn while there is a target, and closing it sets the target back to
  // undefined.
  const [target, setTarget] = useOpeningOf<UnassignTarget>();
  // Kilometres are used as long as the hook gives no unit.
  const mileageUnit = useMileageUnit() ?? 'KILOMETRES';
  const mileageText = formatMeterToKilometerInTable(mileageUnit);

  // Called in two steps: the row is known when the cell is drawn, the assignment only at the
  // click. An assignment doesn't say which set it belongs to, so the id and name of the set are
  // added here for the dialog. A set without a name gives an empty one.
  const pickOf = (row: WarehouseRow) => (assignment: Assignment) =>
    setTarget({ ...assignment, tyreSetID: row._id, tyreSetName: row.name ?? '' });
  return (
    <RecordPage title="Tyre warehouse">
      <PagedRecordTable<WarehouseRow>
        {...columns}
        queryDoc={GetBasicTyreSetListDocument}
        queryKey="GetBasicTyreSetList"
        localStorageKey="data-warehouse-tyres"
        emptyHint="Sets are made in the Tyre Manager."
        filter={{ ...columns.filter, hideScrapped: !showScrapped }}
        buttonGroupElement={
          <PlainCheckbox
            label="Show Scrapped Tyres"
            labelPosition="after"
            className="w-fit"
            spacing="tight"
            value={showScrapped}
            onChange={(isShown) => keep({ showScrapped: isShown })}
          />
        }
      >
        <CellWrapper field="name" title="Tyre Sets" sort="NAME" filter maxWidth={400}>
          {(row: WarehouseRow) => <TyreSetTyresPopup row={row} mileageUnit={mileageUnit} />}
        </CellWrapper>
        <CellWrapper field="totalMileage" title="Total Mileage" maxWidth={200}>
          {({ totalMileage }: WarehouseRow) => mileageText({ value: totalMileage })}
        </CellWrapper>
        <CellWrapper field="seasons" title="Seasons">
          {(row: WarehouseRow) => <TyreSetAssignmentList row={row} kind="season" onPick={pickOf(row)} />}
        </CellWrapper>
        <CellWrapper field="events" title="Events" flex={2} minWidth={218}>
          {(row: WarehouseRow) => <TyreSetAssignmentList row={row} kind="event" onPick={pickOf(row)} />}
        </CellWrapper>
        <CellWrapper field="actions" title="Actions" width={176} pinned="right">
          {({ _id }: WarehouseRow) => <TyreSetAssignPicker tyreSetID={_id} />}
        </CellWrapper>
      </PagedRecordTable>
      {target && <TyreSetUnassignDialog target={target} onClose={() => setTarget(undefined)} />}
    </RecordPage>
  );
}
