import type { ColDef } from 'ag-grid-community';
import type { ElementSpec } from './element-kind.ts';

/** The columns that all lists of elements share. Times stand there as they are stored. */
export const nameColumn: ColDef = { field: 'name', headerName: 'Name', flex: 2, minWidth: 150 };
export const updatedColumn: ColDef = { field: 'updatedAt', headerName: 'Updated', width: 186 };
export const decommissionedColumn: ColDef = {
  field: 'decommissioned',
  headerName: 'Decommissioned',
  width: 118,
  sortable: false,
  cellDataType: 'boolean',
  valueGetter: ({ data }: { data?: ElementSpec }) => !!data?.decommissioned,
};

/** Where it may stand, as "FRONT_LEFT, FRONT_RIGHT". That needs the room more than the time of the last change. */
export const locationColumns: ColDef[] = [
  {
    field: 'readingsAllowable',
    headerName: 'Location',
    flex: 3,
    minWidth: 170,
    valueGetter: ({ data }: { data?: { readingsAllowable?: readonly (string | null)[] | null } }) =>
      data?.readingsAllowable?.join(', '),
  },
  { ...updatedColumn, flex: 1, minWidth: 106, maxWidth: 186 },
];
