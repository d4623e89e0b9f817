/*
 * Edits the title of an overview and its rows in a table that grows sideways with the elements.
 * The outer field array adds, removes and swaps rows, and each row has a nested array for its
 * elements. Inputs are named by position, such as rows.2.elements.0, while React keys come from
 * the ids of the field arrays. The two must not be mixed up: after a swap the names change and the
 * keys move along with their rows.
 */
import { useFieldArray, useWatch } from 'react-hook-form';
import { Button, IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { ArrowDown, ArrowUp, Plus, Trash2 } from '../../ui/icons.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { type FormRow, newElement, newRow } from './overview-form.ts';
import { SetupOverviewConfigElementEditor } from './SetupOverviewConfigElementEditor.tsx';

/**
 * One head for each cell of SetupOverviewConfigElementEditor, in the same order.
 */
const elementHeads = ['Element', 'Measurement', 'Gain', 'Unit', 'Decimals', 'Actions'];

/** Each row names values of a setup that are shown side by side. */
export function SetupOverviewConfigForm() {
  const { fields, append, remove, swap } = useFieldArray<{ rows: FormRow[] }>({ name: 'rows' });
  // The head has to count elements that the nested arrays add or remove, so the values themselves
  // are watched. They can be undefined, hence the fallback below.
  const rows = useWatch<{ rows: FormRow[] }>({ name: 'rows' }) as FormRow[] | undefined;
  // The longest row sets the width: rows with one and three elements give 3, and so 2 + 3 × 6 = 20
  // heads. The 0 keeps an empty table from yielding -Infinity.
  const columns = Math.max(0, ...(rows ?? []).map(({ elements }) => elements.length));
  // Appends at the end, also when the button of a row further up is pressed.
  const add = () => append(newRow());
  return (
    <>
      <InputFormField
        name="title"
        label="Config Title"
        placeholder="Please Set Title..."
        containerClassName="max-w-96"
      />
      <div className="relative overflow-x-auto pb-2">
        <table>
          <thead className="text-left text-xs text-muted">
            <tr>
              {['Actions', 'Row Name', ...Array.from({ length: columns }, () => elementHeads).flat()].map(
                (head, index) => (
                  <th key={index} className={cn('p-1 font-normal', index === 1 && 'sticky left-0 z-1 bg-page')}>
                    {head}
                  </th>
                ),
              )}
            </tr>
          </thead>
          <tbody>
            {fields.map(({ id }, index) => (
              <tr key={id} className="align-top">
                <td className="px-1 whitespace-nowrap">
                  <IconButton icon={Plus} label="Add a row" isBesideField onClick={add} />
                  <IconButton
                    icon={ArrowUp}
                    label="Move the row up"
                    isBesideField
                    disabled={index === 0}
                    onClick={() => swap(index, index - 1)}
                  />
                  <IconButton
                    icon={ArrowDown}
                    label="Move the row down"
                    isBesideField
                    disabled={index === fields.length - 1}
                    onClick={() => swap(index, index + 1)}
                  />
                  <IconButton icon={Trash2} label="Delete the row" isBesideField onClick={() => remove(index)} />
                </td>
                <td className="sticky left-0 z-1 min-w-40 bg-page px-1">
                  <InputFormField
                    name={`rows.${index}.title`}
                    label="Row Name"
                    labelClassName="sr-only"
                    placeholder="Please Enter Label..."
                    required
                  />
                </td>
                <RowElements rowIndex={index} />
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <Button icon={Plus} className="self-start" onClick={add}>
        Add Row
      </Button>
    </>
  );
}

/**
 * A component of its own because each row needs its own field array, and hooks can't be called in
 * the loop over the rows.
 */
function RowElements({ rowIndex }: { rowIndex: number }) {
  const { fields, append, remove } = useFieldArray({ name: `rows.${rowIndex}.elements` });
  const add = () => append(newElement());
  // The button for adding sits in the cells of an element. Without this cell, a row whose last
  // element was deleted could never get another.
  if (!fields.length)
    return (
      <td className="px-1">
        <IconButton icon={Plus} label="Add an element" onClick={add} />
      </td>
    );
  // Keyed by id, so that deleting an element in the middle doesn't hand its inputs to the one that
  // follows.
  return fields.map(({ id }, index) => (
    <SetupOverviewConfigElementEditor
      key={id}
      name={`rows.${rowIndex}.elements.${index}`}
      add={add}
      remove={() => remove(index)}
    />
  ));
}
