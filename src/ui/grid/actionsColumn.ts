import type { ColDef } from 'ag-grid-community';
import { TableActions } from './TableActions.tsx';

/** px for so many icons */
export const widthOfActions = (count: number) => 18 + 24 * count;

/**
 * The last column of a list, with the icons of each row. The row's field `actions` holds their handlers; a list that
 * makes them elsewhere gives a `valueGetter`.
 */
export const actionsColumn: ColDef = {
  field: 'actions',
  // Only for assistive technology: the icons say it all.
  headerName: 'Actions',
  headerClass: '[&_.ag-header-cell-text]:sr-only',
  pinned: 'right',
  width: 105,
  sortable: false,
  filter: false,
  resizable: false,
  cellRenderer: TableActions,
};
