import type { ICellRendererParams, SuppressKeyboardEventParams } from 'ag-grid-community';
import { type KeyboardEvent, useState } from 'react';
import { convertStringToNumber } from '../../domain/numbers.ts';
import { pathReader } from '../../domain/paths.ts';
import { keysOfFields } from '../../ui/grid/cellKeys.ts';
import { tabToNextField } from '../../ui/grid/editing/tabToNextField.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledInputSmall } from '../../ui/StyledInputSmall.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';

type Value = string | number | boolean | null | undefined;

interface EditableCell {
  /** Stores one changed value of a row. */
  updateFunction: (change: { id: string; record: object }) => unknown;
  isEditable: boolean;
  type?: 'input' | 'number' | 'checkbox' | 'select';
  valuesForSelect?: readonly string[];
}

/** As high as its row leaves room for, also in a form, whose own fields are higher. */
const inRow = '-mx-1 my-px flex h-6 text-[13px]';

/** `{ a: { b: value } }` for "a.b". */
const recordWith = (path: string, value: Value): object =>
  path.split('.').reduceRight<unknown>((inner, name) => ({ [name]: inner }), value) as object;

const { suppressKeyboardEvent: isKeyOfField } = keysOfFields('input, select');

/**
 * For the columns of such cells: Tab goes on to the next field, also in the next row, and not to the bin between them. All
 * columns have to be drawn.
 */
export const fieldKeys = {
  suppressKeyboardEvent(params: SuppressKeyboardEventParams) {
    const table = (params.event.target as Element).closest('.ag-root');
    if (table) tabToNextField(table, params.api, params.event);
    return isKeyOfField(params);
  },
};

/**
 * Makes the renderer of a grid's column whose cells are edited in place. Each saves for itself, and only what was changed.
 * Keep it the same function as long as nothing else changes.
 */
export function EditableTableCell({ updateFunction, isEditable, type = 'input', valuesForSelect }: EditableCell) {
  return function EditableCell({ data, colDef }: ICellRendererParams<{ _id: string }>) {
    const path = colDef?.field ?? '';
    const value = pathReader(path)(data) as Value;
    const label = colDef?.headerName ?? path;
    const save = (next: Value) => {
      if (data && next !== value) updateFunction({ id: data._id, record: recordWith(path, next) });
    };
    if (!isEditable) return type === 'checkbox' ? (value ? 'Yes' : 'No') : value;
    if (type === 'checkbox') {
      return (
        <StyledCheckBox
          data-field=""
          aria-label={label}
          checked={!!value}
          onChange={({ currentTarget }) => save(currentTarget.checked)}
          // The form around the grid isn't sent by this.
          onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        />
      );
    }
    if (type === 'select') {
      if (!valuesForSelect) return 'No values to select';
      return (
        <StyledSelectSmall
          quiet
          className={inRow}
          aria-label={label}
          value={String(value ?? '')}
          onChoose={(next) => save(next || null)}
        >
          <option value="">{'\u00a0'}</option>
          {valuesForSelect.map((option) => (
            <option key={option}>{option}</option>
          ))}
        </StyledSelectSmall>
      );
    }
    const leave = (text: string) => {
      const number = type === 'number' && text.trim() ? (convertStringToNumber(text) ?? Number.NaN) : null;
      if (Number.isNaN(number)) return 'Not a number';
      save(type === 'input' ? text : number);
    };
    return (
      <TextCell
        key={data?._id}
        label={label}
        textAlign={type === 'number' ? 'right' : 'left'}
        value={String(value ?? '')}
        onLeave={leave}
      />
    );
  };
}

interface TextCellProps {
  label: string;
  textAlign: 'left' | 'right';
  value: string;
  /** Says why the text isn't taken. */
  onLeave: (text: string) => string | undefined;
}

/** What was typed stays until the row has another value, also where that was refused. */
function TextCell({ value, onLeave, label, textAlign }: TextCellProps) {
  const [typed, setTyped] = useState<{ text: string; over: string; refusal?: string }>({ text: value, over: value });
  if (typed.over !== value) setTyped({ text: value, over: value });
  /** The form around the grid isn't sent by this. */
  function end(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    event.preventDefault();
    event.currentTarget.closest<HTMLElement>('.ag-cell')?.focus();
  }
  return (
    <StyledInputSmall
      quiet
      className={inRow}
      aria-label={label}
      textAlign={textAlign}
      state={typed.refusal ? 'error' : 'idle'}
      tooltip={typed.refusal}
      value={typed.text}
      onChange={({ currentTarget }) => setTyped({ text: currentTarget.value, over: value })}
      onKeyDown={end}
      onBlur={() => typed.text !== value && setTyped({ ...typed, refusal: onLeave(typed.text) })}
    />
  );
}
