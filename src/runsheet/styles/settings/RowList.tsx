/*
 * Edits a list inside a block's settings as a table whose rows can be added, removed and dragged
 * into another order. The form holds the rows; `useFieldArray` changes them and gives each an ID
 * that stays with it when it moves. A row draws one field per column, under a path made of the
 * list's name and the row's index.
 */
import { useFieldArray, useFormState, useWatch } from 'react-hook-form';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import { SortableList } from '../../../ui/SortableList.tsx';
import { SettingField } from './SettingField.tsx';
import { isRequired, type Setting, type SettingProps } from './setting.ts';

/** A list in a block's settings, such as the columns of the lap table. */
export interface Rows<Row = unknown> {
  /** "column" */
  item: string;
  /**
   * Their order is that of the table, from left to right. One without a `width` takes an equal
   * share of the space left.
   */
  columns: readonly Setting[];
  /**
   * Cloned each time a row is added, so that new rows share no nested lists or maps.
   */
  newRow: Partial<Row>;
  /** What is odd about a row. */
  warning?: (row: Row) => string | undefined | false;
}

type RowListProps = SettingProps & { rows: Rows };

export function RowList({ rows, ...list }: RowListProps) {
  const { form, name, label } = list;
  const { item, columns, newRow } = rows;
  const { fields, append, move, remove } = useFieldArray({ control: form.control, name });
  // The heading and the rows use the same template, which keeps them in line. Widths of `4rem` and
  // none give `4rem minmax(0, 1fr)`.
  const grid = { gridTemplateColumns: columns.map(({ width = 'minmax(0, 1fr)' }) => width).join(' ') };
  return (
    // Any narrower, and texts have no room: the dialog then scrolls.
    <section aria-label={label} className="flex flex-col gap-1" style={{ minWidth: `${columns.length * 6.4}rem` }}>
      {fields.length > 0 && (
        <div aria-hidden className="grid gap-2 pr-7 pl-7 text-xs text-muted" style={grid}>
          {columns.map((column) => (
            <span key={column.name} className="self-end">
              {column.label}
              {isRequired(column) && ' *'}
            </span>
          ))}
        </div>
      )}
      <SortableList
        items={fields}
        getId={({ id }) => id}
        getName={(_, index) => `${item} ${index + 1}`}
        hasFields
        onReorder={(_, from, to) => move(from, to)}
        className="gap-1"
        itemClassName="items-start bg-raised"
        renderItem={(_, index) => (
          <div className="flex items-start gap-1">
            <div className="grid min-w-0 flex-1 items-start gap-x-2" style={grid}>
              <Row {...list} rows={rows} name={`${name}.${index}`} />
            </div>
            <IconButton
              icon={Trash2}
              label={`Remove ${item}`}
              isBesideField
              toolTip="Remove"
              onClick={() => remove(index)}
            />
          </div>
        )}
      />
      <Button icon={Plus} className="self-start" onClick={() => append(structuredClone(newRow))}>
        Add {item}
      </Button>
    </section>
  );
}

/**
 * Draws the cells of one row straight into the grid around it. A column whose `isFor` says false
 * for this row leaves an empty cell, without which the later fields would slip under the wrong
 * heading.
 */
function Row({ form, name, lapFlags, rows: { columns, warning } }: RowListProps) {
  // Watches the live values, so that `isFor` and `warning` follow while someone types.
  const row = useWatch({ control: form.control, name }) ?? {};
  // This subscribes the row to its own errors; `getFieldState` below reads them from the state it
  // is given.
  const state = useFormState({ control: form.control, name });
  // One message is shown at a time: the first error in the order of the columns, and the warning
  // when there is none.
  const errors = columns.map((column) => form.getFieldState(`${name}.${column.name}`, state).error?.message);
  // Above the row: its fields stand too close for a text under each.
  const message = errors.find(Boolean) ?? warning?.(row);
  return (
    <>
      {message && <p className="col-span-full text-xs text-error">{message}</p>}
      {columns.map((column) =>
        column.isFor?.(row) === false ? (
          <span key={column.name} />
        ) : (
          <SettingField key={column.name} setting={column} form={form} lapFlags={lapFlags} row={name} />
        ),
      )}
    </>
  );
}
