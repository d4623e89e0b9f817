/*
 * Puts together the columns for scanning: the names of set and tyre are defined here, the others
 * come from builders that get the caller's saving functions and units. `withDefaultVisibility`
 * then takes the list together with the ids in `visible`.
 */
import { type Columns, withDefaultVisibility } from '../../ui/grid/columns/column-layout.ts';
import type { TyreUnits } from '../fields/formatEditValue.ts';
import { namesOfSets } from '../fields/setsOfTyres.ts';
import {
  type TyreSaving,
  tyreBarcodeColumnGroup,
  tyreCompoundColumn,
  tyreConditionColumn,
  tyreFieldColumn,
  tyreMileagePerTyreColumn,
  tyreSetCommentColumn,
  tyreWeightColumn,
} from '../grid/tyre-columns.tsx';
import type { TyreGridRow } from '../grid/tyre-grid-row.ts';
import { tyreStatusEditColumn } from '../grid/tyreStatusEditColumn.tsx';

/**
 * `setName` and `name` are the colIds given below; whoever renames one there has to rename it here
 * too.
 */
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
export const scanningColumns = (saving: TyreSaving, units: TyreUnits): Columns<TyreGridRow> =>
  withDefaultVisibility(
    [
      {
        colId: 'setName',
        headerName: 'Set',
        initialPinned: 'left',
        // A row that is itself a set stays empty here; a tyre shows the names of the sets that its
        // row carries.
        valueGetter: ({ data }) => (data?.isTyreSet ? '' : namesOfSets(data?.tyreSets)),
        filter: 'agTextColumnFilter',
      },
      {
        colId: 'name',
        headerName: 'Name',
        initialPinned: 'left',
        lockVisible: true,
        // AG Grid may ask for the value of a row without data, hence the `?.` here.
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
      tyreSetCommentColumn(saving, (row) => (row.isTyreSet ? undefined : row.tyreSets?.[0])),
    ],
    visible,
  );
