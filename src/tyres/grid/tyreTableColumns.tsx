import { suffixForLength } from '../../domain/display-units.ts';
import type { TyreUnits } from '../fields/formatEditValue.ts';
import type { TyreFieldKey } from '../fields/tyre-fields.ts';
import { formatMileageNumberInTable, getMileageCellStyle, mileageFilterValueGetter } from '../fields/tyre-mileage.ts';
import { getTyreName } from '../fields/tyre-names.ts';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { wholeNumberCell } from './cell-texts.ts';
import { withDefaultVisibility } from './column-layout.ts';
import { TyreCornerSelect, type TyreCornerSelectProps } from './TyreCornerSelect.tsx';
import { TyreNameCell } from './TyreNameCell.tsx';
import { TyreValueCell } from './TyreValueInput.tsx';
import {
  type Columns,
  type TyreSaving,
  tyreBarcodeColumnGroup,
  tyreCompoundColumn,
  tyreConditionColumn,
  tyreFieldColumn,
  tyreMileagePerTyreColumn,
  tyreMinPressureColumnGroup,
  tyreSetCommentColumn,
  tyreWeightColumn,
} from './tyre-columns.tsx';
import { placeInSet } from './tyre-edits.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';
import { compareRowNames, compareSetNumbers } from './tyre-rows.ts';
import { type TyreGridContext, tyreCornerColumn } from './tyreCornerColumn.tsx';
import { tyreStatusEditColumn } from './tyreStatusEditColumn.tsx';

/** Those behind the columns that people use most. */
const furtherFields: TyreFieldKey[] = [
  'axle',
  'batteryTPMS',
  'CTyre',
  'compoundComment',
  'constructionSpec',
  'constructionComment',
  'sRunInitial',
  'manufacturer',
  'manufacturingDate',
  'additionalSortProperty',
  'kTyre',
];

type Corners = Pick<TyreCornerSelectProps, 'getOptions' | 'onSave'>;

/** All columns of the tyre grid but those of the screen around it. Only `visible` show at first. */
export function tyreTableColumns(
  saving: Required<TyreSaving>,
  units: TyreUnits,
  visible: ReadonlySet<string>,
  corner: Corners,
): Columns {
  const { mileageUnit } = units;
  const columns: Columns = [
    {
      colId: 'setNumber',
      headerName: 'Set #',
      initialPinned: 'left',
      valueGetter: ({ data }) => (data?.isTyreSet ? data.number : null),
      comparator: compareSetNumbers,
      filter: 'agNumberColumnFilter',
      cellRenderer({ data, value, context }: { data?: TyreGridRow; value?: number | null; context: TyreGridContext }) {
        if (!data?.isTyreSet || !context.isEditable) return <>{value}</>;
        return (
          <TyreValueCell
            place={placeInSet(data._id, 'number')}
            value={value}
            text={wholeNumberCell}
            label={`Set # ${data.name ?? ''}`}
            onSave={(number) => saving.saveSet(data, { number: number as number | null })}
          />
        );
      },
    },
    {
      colId: 'name',
      headerName: 'Name',
      initialPinned: 'left',
      initialSort: 'asc',
      lockVisible: true,
      valueGetter: ({ data }) => data?.displayName.trim(),
      comparator: compareRowNames,
      filter: 'agTextColumnFilter',
      cellRenderer: TyreNameCell,
    },
    {
      colId: 'mileage',
      headerName: `Total [${suffixForLength(mileageUnit)}]`,
      headerTooltip: 'The mileage over the whole life: the initial mileage and all runs. A set shows its highest tyre.',
      initialPinned: 'left',
      valueGetter: ({ data }) => data?.mileage,
      valueFormatter: formatMileageNumberInTable(mileageUnit),
      cellStyle: getMileageCellStyle,
      cellClass: 'ag-right-aligned-cell tabular-nums',
      filter: 'agNumberColumnFilter',
      filterValueGetter: mileageFilterValueGetter(mileageUnit, (row: TyreGridRow) => row.mileage ?? 0),
    },
    tyreMileagePerTyreColumn(mileageUnit),
    tyreCornerColumn({
      colId: 'tyre',
      headerName: 'Tyre',
      read: (tyre: TyreRecord) => getTyreName(tyre).trim(),
      editCorner: (tyre, place, row) => <TyreCornerSelect tyre={tyre} corner={place} set={row} {...corner} />,
    }),
    tyreConditionColumn(saving),
    tyreCompoundColumn(saving),
    tyreFieldColumn('type', saving, units, { collapse: true }),
    tyreStatusEditColumn(saving),
    tyreSetCommentColumn(saving, (row) => (row.isTyreSet ? row : undefined)),
    tyreBarcodeColumnGroup(saving),
    tyreWeightColumn(saving),
    tyreMinPressureColumnGroup(saving, units),
    ...furtherFields.map((key) => tyreFieldColumn(key, saving, units)),
  ];
  return withDefaultVisibility(columns, visible);
}
