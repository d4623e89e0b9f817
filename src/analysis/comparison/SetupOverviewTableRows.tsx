/*
 * Edits the rows of the table's configuration as a field array of the surrounding form. One grid
 * sets the columns, and the headings, the rows and their elements line up in it through subgrids.
 * Adding, moving and removing go through the field array, while the fields in a row write to the
 * form by a path with the row's index. A row's fields are drawn once it comes near the visible
 * part; before that, an empty list item of about the same height stands in its place.
 */
import type { ReactNode } from 'react';
import { type Control, type UseFormSetValue, useFieldArray } from 'react-hook-form';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { PlainButton } from '../../ui/form/PlainButton.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Plus } from '../../ui/icons.ts';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { RowActions } from './RowActions.tsx';
import { SetupOverviewTableFieldElements } from './SetupOverviewTableFieldElements.tsx';
import type { SetupOverviewTableConfig, SetupOverviewTableRow } from './setup-overview-config.ts';

export type ConfigForm = {
  control: Control<SetupOverviewTableConfig>;
  setValue: UseFormSetValue<SetupOverviewTableConfig>;
  /**
   * The rows don't read the channels themselves but hand them on to the editor of the elements.
   */
  channels: TreeEntry[];
};

/**
 * The first four belong to the row, the other seven to an element. Their order has to match
 * `columns` and the cells drawn by `Row`. "Actions" occurs twice, so a heading's text can't serve
 * as its key.
 */
const heads = [
  ...['Actions', 'Row Name', 'BG Color', 'Align Text'],
  ...['Element', 'Measurement', 'Unit', 'Gain', 'Offset', 'Decimals', 'Actions'],
];
/**
 * One track for each heading, eleven in all. The row name and the element share the spare width at
 * one to two.
 */
const columns = [
  ...['auto', 'minmax(8rem, 1fr)', '4rem', '5.5rem'],
  ...['minmax(12rem, 2fr)', '8.5rem', '8.5rem', '4rem', '4rem', '4rem', 'auto'],
].join(' ');
/**
 * The values are class names: they are stored in the configuration, and the table puts them on its
 * cells as they are.
 */
const alignments = [
  { label: 'Left', value: 'text-left' },
  { label: 'Center', value: 'text-center' },
  { label: 'Right', value: 'text-right' },
];

/**
 * A function, so that each new row gets an `elements` list of its own. The label starts empty,
 * which the `required` rule of its field turns down until a name is entered.
 */
const newRow = (): SetupOverviewTableRow => ({
  label: '',
  elements: [],
  textAlign: 'text-left',
  background: undefined,
});

/** The rows of the table, each with the values that stand in it side by side. */
export function SetupOverviewTableRows(form: ConfigForm) {
  const { control } = form;
  // The generated key goes under `key` instead of the default `id`. As it moves with its row,
  // React keeps the row's state and fields when the order changes, which an index as key wouldn't
  // do.
  const { fields, append, move, prepend, remove } = useFieldArray({ control, name: 'fields', keyName: 'key' });
  return (
    <>
      <PlainButton faIcon={Plus} skipBase className="w-fit" onClick={() => prepend(newRow())}>
        Prepend Row
      </PlainButton>
      {/* The rows scroll by themselves, with room for the ring of what has the focus. */}
      <div className="relative -mx-0.5 overflow-x-auto px-0.5">
        <div className="grid gap-x-2" style={{ gridTemplateColumns: columns }}>
          <div aria-hidden className="col-span-full grid grid-cols-subgrid text-xs text-muted">
            {heads.map((head, index) => (
              <span key={index}>{head}</span>
            ))}
          </div>
          <ol className="col-span-full grid grid-cols-subgrid">
            {fields.map(({ key, elements }, index) => (
              <Row key={key} {...form} row={index} elements={elements.length}>
                <RowActions what="row" index={index} count={fields.length} move={move} remove={remove} />
              </Row>
            ))}
          </ol>
        </div>
      </div>
      <PlainButton faIcon={Plus} skipBase className="w-fit" onClick={() => append(newRow())}>
        Append Row
      </PlainButton>
    </>
  );
}

/** px around the visible part of the dialog where rows are drawn: a thousand fields at once take seconds. */
const NEAR = 400;
/** px of one element */
const HEIGHT = 28;

/**
 * `elements` is just their number, from which the height is estimated. `children` are the action
 * buttons, which need the field array of the parent.
 */
type RowProps = ConfigForm & { row: number; elements: number; children: ReactNode };

function Row({ row, elements, children, ...form }: RowProps) {
  const { control } = form;
  // The list item is there from the start, as the hook needs something to watch. Its minimum
  // height keeps the scroll length steady: three elements give 28 * 3 + 9 = 93 px, and none or one
  // gives 37 px.
  const [isNear, ref] = useVisibleOnce(NEAR, NEAR);
  return (
    <li
      ref={ref}
      aria-label={`Row ${row + 1}`}
      style={{ minHeight: HEIGHT * Math.max(1, elements) + 9 }}
      className="col-span-full grid grid-cols-subgrid items-start border-t border-line-soft py-1"
    >
      {isNear && (
        <>
          {children}
          <TextField
            control={control}
            name={`fields.${row}.label`}
            aria-label="Row Name"
            rules={{ required: 'Required' }}
          />
          <ColorPickerField control={control} name={`fields.${row}.background`} aria-label="BG Color" />
          <SelectFieldSingle
            control={control}
            name={`fields.${row}.textAlign`}
            aria-label="Align Text"
            options={alignments}
          />
          <SetupOverviewTableFieldElements {...form} row={row} />
        </>
      )}
    </li>
  );
}
