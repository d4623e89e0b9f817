import type { TyreUnits } from '../fields/formatEditValue.ts';
import { withDefaultVisibility } from '../grid/column-layout.ts';
import {
  type Columns,
  type TyreSaving,
  tyreBarcodeColumnGroup,
  tyreCompoundColumn,
  tyreConditionColumn,
  tyreFieldColumn,
  tyreMileagePerTyreColumn,
  tyreSetCommentColumn,
  tyreWeightColumn,
} from '../grid/tyre-columns.tsx';
import { tyreStatusEditColumn } from '../grid/tyreStatusEditColumn.tsx';

const visible = new Set([
  'setName',
  'name',
  'compound',
  'status',
  'barcodeRegulation',
  'rim',
  'tpms',
  'weight',
  'comment',
]);

/** Rows come in the order of the tyre list that goes to the scrutineers, and stay so. */
export const scanningColumns = (saving: TyreSaving, units: TyreUnits): Columns =>
  withDefaultVisibility(
    [
      {
        colId: 'setName',
        headerName: 'Set',
        initialPinned: 'left',
        valueGetter: ({ data }) => (data?.isTyreSet ? '' : (data?.tyreSet?.name ?? '')),
        filter: 'agTextColumnFilter',
      },
      {
        colId: 'name',
        headerName: 'Name',
        initialPinned: 'left',
        lockVisible: true,
        valueGetter: ({ data }) => data?.displayName.trim(),
        filter: 'agTextColumnFilter',
      },
      tyreMileagePerTyreColumn(units.mileageUnit),
      tyreConditionColumn(saving),
      tyreFieldColumn('type', saving, units),
      tyreCompoundColumn(saving),
      tyreStatusEditColumn(saving),
      tyreBarcodeColumnGroup(saving),
      tyreWeightColumn(saving),
      tyreSetCommentColumn(saving, (row) => (row.isTyreSet ? undefined : row.tyreSet)),
    ],
    visible,
  );
