/*
 * Builds the column definitions of the tyre grid, mostly by giving `tyreCornerColumn` the
 * callbacks that read, show, filter and edit one tyre's value; it spreads them over the corners of
 * a set. An edit goes from a field or select to the matching function of `TyreSaving`, with just
 * the changed value. Mileage and pressure columns hold their unit in header and callbacks, so a
 * change of unit needs new definitions. The set's comment is no value of a tyre and has a plain
 * definition of its own.
 */
import type { ColDef, ColGroupDef } from 'ag-grid-community';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { EnumTyreInitialCondition } from '../../api/generated/enumerations/EnumTyreInitialCondition.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { ColorPill } from '../../ui/ColorPill.tsx';
import { CellField } from '../../ui/grid/editing/CellInput.tsx';
import { CellSelect } from '../../ui/grid/editing/CellSelect.tsx';
import { type CellText, dateCell, numberCell, plainCell } from '../../ui/grid/editing/cell-text.ts';
import { formatEditValue, pressureInUnit, type TyreUnits } from '../fields/formatEditValue.ts';
import { TYRE_CONDITION_LABELS, type TyreFieldKey, tyreField } from '../fields/tyre-fields.ts';
import { formatMileageNumberInTable, mileageColor, mileageFilterNumber } from '../fields/tyre-mileage.ts';
import type { TyreChange, TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { AllTyresFrame } from './AllTyresFrame.tsx';
import { circumferenceCell, mileageCell, pressureCell, weightCell } from './cell-texts.ts';
import { placeInSet, placeInTyre } from './tyre-edits.ts';
import type { TyreGridRow } from './tyre-grid-row.ts';
import { type TyreGridContext, tyreCornerColumn } from './tyreCornerColumn.tsx';

/** Each tells the person how it went. The functions stay the same. */
export interface TyreSaving {
  saveTyre: (tyre: TyreRecord, change: TyreChange) => void;
  /** Left out where each tyre has a row of its own. `what` names the value: "condition". */
  saveTyres?: (tyres: readonly TyreRecord[], change: TyreChange, what: string) => void;
  saveSet: (set: TyreSetRecord, change: Pick<TyreSetRecord, 'name' | 'number' | 'comment'>) => void;
}

const inBrackets = (name: string, unit: string) => `${name} [${unit}]`;

/** Field of one value of a tyre. */
const valueField = (
  { saveTyre }: TyreSaving,
  tyre: TyreRecord,
  key: TyreFieldKey,
  label: string,
  text: CellText = plainCell,
) => (
  <CellField
    place={placeInTyre(tyre, key)}
    value={tyre[key]}
    text={text}
    label={`${label} ${tyre.name ?? ''}`}
    onSave={(value) => saveTyre(tyre, { [key]: value })}
  />
);

/** Choices of a field: one for each tyre, and where it is wanted one for all tyres of a set. */
function choices(key: 'type' | 'axle' | 'initialCondition', header: string, label: string, saving: TyreSaving) {
  // A field without options gets an empty list, and its values then show as they are stored.
  const { options = [], nullable } = tyreField[key];
  const list = () => options;
  // A value that is not among the options still shows, as stored; the dash stands for null and
  // undefined.
  const nameOf = (value?: string | null) => options.find((one) => one.value === value)?.label ?? value ?? '–';
  // As a constant it stays narrowed inside the closure of `editAll`, which a property of `saving`
  // would not. Without it `editAll` is undefined and a set has only the selects of its corners.
  const { saveTyres } = saving;
  return {
    edit: (tyre: TyreRecord) => (
      <CellSelect
        place={placeInTyre(tyre, key)}
        value={tyre[key]}
        shown={nameOf(tyre[key])}
        options={list}
        nullable={nullable}
        label={`${label} ${tyre.name ?? ''}`}
        onSave={(value) => saving.saveTyre(tyre, { [key]: value })}
      />
    ),
    editAll:
      saveTyres &&
      ((tyres: readonly TyreRecord[], row: TyreGridRow, value: unknown, mixed: boolean) => (
        <AllTyresFrame>
          <CellSelect
            value={value as string | null}
            shown={mixed ? 'Mixed' : nameOf(value as string | null)}
            options={list}
            nullable={nullable}
            mixed={mixed}
            label={`${label} of all tyres ${row.name ?? ''}`}
            onSave={(next) => saveTyres(tyres, { [key]: next }, header.toLowerCase())}
          />
        </AllTyresFrame>
      )),
  };
}

/**
 * These win over the cell text that `tyreFieldColumn` would choose by kind.
 */
const ownTexts: Partial<Record<TyreFieldKey, CellText>> = { CTyre: circumferenceCell, kTyre: numberCell };
/**
 * An entry replaces the whole header, so a mileage field listed here would lose the unit in
 * brackets.
 */
const shortHeaders: Partial<Record<TyreFieldKey, string>> = { type: 'Type', CTyre: 'Circumference' };

/** The column of one field, in the form of its kind. The two pressures have columns of their own. */
export function tyreFieldColumn(
  key: TyreFieldKey,
  saving: TyreSaving,
  units: TyreUnits,
  { collapse = false } = {},
): ColDef<TyreGridRow> {
  const field = tyreField[key];
  const { kind, label } = field;
  const { mileageUnit } = units;
  const header = shortHeaders[key] ?? (kind === 'mileage' ? inBrackets(label, suffixForLength(mileageUnit)) : label);
  // What the three forms below share. `collapse` lets a set whose tyres agree show one value.
  const column = { colId: key, headerName: header, collapse, read: (tyre: TyreRecord) => tyre[key] };
  if (kind === 'select') {
    const { edit, editAll } = choices(key as 'type' | 'axle', header, label, saving);
    const text = (value: unknown) => formatEditValue(field, value, units);
    // The select for all tyres goes together with `collapse`. Without it a set's value is an array
    // even where its tyres agree, and an array is what `tyreCornerColumn` takes for mixed, so the
    // select would say "Mixed" all the time.
    return tyreCornerColumn({ ...column, text, edit, editAll: collapse ? editAll : undefined });
  }
  if (kind === 'mileage')
    return tyreCornerColumn({
      ...column,
      text: (value) => formatMileageNumberInTable(mileageUnit)({ value: Number(value) }),
      // Bounds are compared in the unit of the header, so the person types them as the cells read.
      filterNumber: (value) => mileageFilterNumber(Number(value), mileageUnit),
      edit: (tyre) => valueField(saving, tyre, key, label, mileageCell(mileageUnit)),
    });
  // Of the kinds left, only 'number' gets a `filterNumber`; without one `tyreCornerColumn` falls
  // back to a text filter.
  return tyreCornerColumn({
    ...column,
    text: (value) => formatEditValue(field, value, units),
    filterNumber: kind === 'number' ? Number : undefined,
    // The field's own text comes first, then the one for dates, then the plain one.
    edit: (tyre) => valueField(saving, tyre, key, label, ownTexts[key] ?? (kind === 'date' ? dateCell : plainCell)),
  });
}

/**
 * Each entry is a column id, a short header and the field it reads. The ids differ from the fields
 * for `rim` and `tpms`, and a filter model is keyed by id, so a renamed id no longer meets its
 * stored filter.
 */
export const tyreBarcodeColumnGroup = (saving: TyreSaving): ColGroupDef<TyreGridRow> => ({
  groupId: 'barcodes',
  headerName: 'Barcodes',
  children: (
    [
      ['barcodeRegulation', 'Tyre Regulation', 'barcodeRegulation'],
      ['barcodeManufacturer', 'Tyre Manufacturer', 'barcodeManufacturer'],
      ['rim', 'Rim', 'barcodeRim'],
      ['tpms', 'TPMS', 'barcodeTPMS'],
    ] as const
  ).map(([colId, headerName, key]) =>
    tyreCornerColumn({
      colId,
      headerName,
      headerTooltip: tyreField[key].label,
      read: (tyre) => tyre[key],
      edit: (tyre) => valueField(saving, tyre, key, tyreField[key].label),
    }),
  ),
});

/**
 * There is no `text`, so a cell that can't be edited shows the number through `String`;
 * `weightCell` goes to the field alone.
 */
export const tyreWeightColumn = (saving: TyreSaving) =>
  tyreCornerColumn({
    colId: 'weight',
    headerName: 'Weight',
    read: (tyre) => tyre.mTyre,
    filterNumber: Number,
    edit: (tyre) => valueField(saving, tyre, 'mTyre', 'Weight', weightCell),
  });

export const tyreConditionColumn = (saving: TyreSaving) =>
  tyreCornerColumn({
    colId: 'condition',
    headerName: 'Condition',
    collapse: true,
    read: (tyre) => tyre.initialCondition,
    // A condition without a label shows as stored. The spread below brings `edit` and `editAll`;
    // the latter relies on `collapse` to tell agreeing tyres from mixed ones.
    text: (value) => TYRE_CONDITION_LABELS[value as EnumTyreInitialCondition] ?? value,
    ...choices('initialCondition', 'Condition', 'Condition', saving),
  });

/**
 * Compares compounds without regard to case or outer spaces, so " Soft " equals "soft".
 */
const plain = (text?: string | null) => text?.trim().toLowerCase();

export const tyreCompoundColumn = (saving: TyreSaving) =>
  tyreCornerColumn({
    colId: 'compound',
    headerName: 'Compound',
    collapse: true,
    read: (tyre) => tyre.compound,
    format(compound, { viewConfig }: TyreGridContext) {
      // False while highlighting is off and undefined where no colour has this name; both lead to
      // the bare text. Of several entries with the same name the first one counts.
      const entry =
        viewConfig.highlightTyreCompounds &&
        viewConfig.tyreCompoundColors.find(({ text }) => plain(text) === plain(compound));
      return entry ? <ColorPill text={compound} color={entry.color} /> : compound;
    },
    edit: (tyre) => valueField(saving, tyre, 'compound', 'Compound'),
  });

/**
 * There is no `edit`, so the cells stay text even while the grid can be edited.
 */
export const tyreMileagePerTyreColumn = (mileageUnit: EnumLengthUnit) =>
  tyreCornerColumn({
    colId: 'tyreMileage',
    headerName: inBrackets('Total per Tyre', suffixForLength(mileageUnit)),
    headerTooltip: 'The mileage of each tyre over its whole life: its initial mileage and all runs.',
    read: (tyre) => tyre.mileage,
    // This text serves the value formatter and `format` the cell; both go through the same
    // formatter so that they agree.
    text: (value) => formatMileageNumberInTable(mileageUnit)({ value }),
    format: (value, { viewConfig }) => (
      <span style={{ color: mileageColor(value, viewConfig) }}>
        {formatMileageNumberInTable(mileageUnit)({ value })}
      </span>
    ),
    filterNumber: (value) => mileageFilterNumber(value, mileageUnit),
  });

/**
 * `stored-filter.ts` lists these two column ids to convert their kept bounds when the unit
 * changes. An id renamed here must be renamed there too, or its bounds keep their old numbers
 * under the new unit.
 */
export const tyreMinPressureColumnGroup = (
  saving: TyreSaving,
  { pressureUnit }: Pick<TyreUnits, 'pressureUnit'>,
): ColGroupDef<TyreGridRow> => {
  const unit = pressureUnit.toLowerCase();
  return {
    groupId: 'minPressures',
    headerName: inBrackets('Min Pressure', unit),
    children: (
      [
        ['minPressureRegulation', 'Regulation', 'pTyreMinRegulation'],
        ['minPressureTeam', 'Team', 'pTyreMinTeam'],
      ] as const
    ).map(([colId, headerName, key]) =>
      tyreCornerColumn({
        colId,
        headerName,
        headerTooltip: inBrackets(tyreField[key].label, unit),
        read: (tyre) => tyre[key],
        text: (value) => pressureInUnit(value, pressureUnit).toFixed(2),
        // The filter gets the figure before `toFixed`: 1.804 reads 1.80 in the cell and still
        // passes "Greater than 1.8".
        filterNumber: (value) => pressureInUnit(value, pressureUnit),
        edit: (tyre) => valueField(saving, tyre, key, tyreField[key].label, pressureCell(pressureUnit)),
      }),
    ),
  };
};

/** The comment of the set that `setOf` finds for a row. */
export const tyreSetCommentColumn = (
  { saveSet }: TyreSaving,
  setOf: (row: TyreGridRow) => TyreSetRecord | undefined,
): ColDef<TyreGridRow> => ({
  colId: 'comment',
  headerName: 'Comment',
  // A row without data, set or comment gives an empty string, so the renderer and the text filter
  // get a string in each case.
  valueGetter: ({ data }) => (data && setOf(data)?.comment) ?? '',
  filter: 'agTextColumnFilter',
  cellRenderer({ data, value, context }: { data?: TyreGridRow; value: string; context: TyreGridContext }) {
    // The cell's value is only the text; the field needs the set itself for its place and for
    // saving.
    const set = data && setOf(data);
    // Without a set there is nothing to save the comment to, so the row has no field.
    if (!set || !context.isEditable) return value;
    return (
      <CellField
        place={placeInSet(set._id, 'comment')}
        value={set.comment}
        label={`Comment ${data.name ?? ''}`}
        minChars={20}
        onSave={(comment) => saveSet(set, { comment: comment as string | null })}
      />
    );
  },
});
