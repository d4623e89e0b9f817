/*
 * Builds the column definitions of a grid whose rows are either tyre sets or single tyres. The set
 * number, the name, the total mileage and the corners are described here, while builders from
 * `tyre-columns.tsx` and its neighbours make the others. Units reach the columns through these
 * builders and through header, formatter and filter, and the row's own mileage stays the cell
 * value. Typed edits leave through `saving`, choices of a tyre for a corner through `corner`. The
 * finished list goes through `withDefaultVisibility` as the last step.
 */
import { suffixForLength } from '../../domain/display-units.ts';
import { type Columns, withDefaultVisibility } from '../../ui/grid/columns/column-layout.ts';
import { CellField } from '../../ui/grid/editing/CellInput.tsx';
import { wholeNumberCell } from '../../ui/grid/editing/cell-text.ts';
import type { TyreUnits } from '../fields/formatEditValue.ts';
import type { TyreFieldKey } from '../fields/tyre-fields.ts';
import { formatMileageNumberInTable, getMileageCellStyle, mileageFilterValueGetter } from '../fields/tyre-mileage.ts';
import { getTyreName } from '../fields/tyre-names.ts';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { TyreCornerSelect, type TyreCornerSelectProps } from './TyreCornerSelect.tsx';
import { TyreNameCell } from './TyreNameCell.tsx';
import {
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

/** For columns whose header says too little outside its group. */
export const tyreColumnLabels: Readonly<Record<string, string>> = {
  barcodeRegulation: 'Barcode Regulation',
  barcodeManufacturer: 'Barcode Manufacturer',
  rim: 'Barcode Rim',
  tpms: 'Barcode TPMS',
  minPressureRegulation: 'Min Pressure Regulation',
  minPressureTeam: 'Min Pressure Team',
};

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

/**
 * The props that are the same for all corner selects of the grid. The tyre, its corner and its set
 * differ from cell to cell and are added where the select is drawn.
 */
type Corners = Pick<TyreCornerSelectProps, 'getOptions' | 'getSets' | 'onSave'>;

/** All columns of the tyre grid but those of the screen around it. Only `visible` show at first. */
export function tyreTableColumns(
  saving: Required<TyreSaving>,
  units: TyreUnits,
  visible: ReadonlySet<string>,
  corner: Corners,
): Columns<TyreGridRow> {
  const { mileageUnit } = units;
  const columns: Columns<TyreGridRow> = [
    {
      colId: 'setNumber',
      headerName: 'Set #',
      initialPinned: 'left',
      // Null for a single tyre and for a row without data, so only sets bring a number to
      // `compareSetNumbers`.
      valueGetter: ({ data }) => (data?.isTyreSet ? data.number : null),
      comparator: compareSetNumbers,
      type: 'figures',
      // Whether the cell can be edited comes from the grid's context while it is drawn, not from
      // an argument of `tyreTableColumns`, so the definitions stay the same in both modes.
      cellRenderer({ data, value, context }: { data?: TyreGridRow; value?: number | null; context: TyreGridContext }) {
        // Besides choosing plain text for tyres and for a grid that can't be edited, this check
        // narrows `data` to a set, which `placeInSet` and `saveSet` below rely on.
        if (!data?.isTyreSet || !context.isEditable) return <>{value}</>;
        return (
          <CellField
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
      // The comparator and the text filter work on this trimmed name, so spaces at the ends of
      // `displayName` affect neither the order nor a match.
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
      // The mileage is passed on as the row has it, so the order doesn't depend on the chosen
      // unit. The filter takes a missing mileage as 0, although the cell value itself stays empty.
      valueGetter: ({ data }) => data?.mileage,
      valueFormatter: formatMileageNumberInTable(mileageUnit),
      cellStyle: getMileageCellStyle,
      type: 'figures',
      filterValueGetter: mileageFilterValueGetter(mileageUnit, (row: TyreGridRow) => row.mileage ?? 0),
    },
    tyreMileagePerTyreColumn(mileageUnit),
    tyreCornerColumn({
      colId: 'tyre',
      headerName: 'Tyre',
      // A tyre is read as its trimmed name here, while `editCorner` gets the tyre itself for the
      // select.
      read: (tyre: TyreRecord) => getTyreName(tyre).trim(),
      // Two things are called corner: the prop takes `place`, the position in the set, and the
      // spread adds the shared callbacks of the argument `corner`.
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
  // This has to see the complete list, so that `visible` decides about the shared and the further
  // columns too.
  return withDefaultVisibility(columns, visible);
}
