import { fieldText, typedValue } from '../../../domain/field-text.ts';
import { convertStringToNumber, plainText } from '../../../domain/numbers.ts';

type Stored = string | number | null | undefined;

/** How a cell writes a value, and reads what was typed there. */
export interface CellText {
  write: (stored: Stored) => string;
  /** How it reads while nobody types, where that is another text; also within a field that has none. */
  show?: (stored: Stored) => string;
  /** Gets a trimmed text with something in it, and what stood there; gives nothing for what can't be such a value. */
  read: (text: string, stored?: Stored) => string | number | undefined;
  /** Said beside a text that can't be read. */
  mistake?: string;
  isNumber?: true;
  isDate?: true;
}

export const plainCell: CellText = { write: (value) => String(value ?? ''), read: (text) => text };

interface NumberRules {
  mistake?: string;
  /** May be typed behind the number. */
  units?: readonly string[];
}

/** A number that is shown and typed in another form than it is stored in. */
export const numbers = (
  write: (value: number) => string,
  read: (typed: number) => number | undefined,
  { mistake = 'Not a number', units }: NumberRules = {},
): CellText => ({
  write: (value) => (typeof value === 'number' ? write(value) : ''),
  read(text) {
    const number = convertStringToNumber(text, units);
    return number === null || Number.isNaN(number) ? undefined : read(number);
  },
  mistake,
  isNumber: true,
});

export const numberCell = numbers(plainText, (value) => value);
export const wholeNumberCell = numbers(plainText, (value) => (Number.isInteger(value) ? value : undefined), {
  mistake: 'Not a whole number',
});

const minute = { type: 'datetime-local' } as const;

export const dateCell: CellText = {
  write: (value) => fieldText(value, minute).slice(0, 16),
  show: (value) => (value ? new Date(value).toLocaleString(undefined, { dateStyle: 'short', timeStyle: 'short' }) : ''),
  read(text, stored) {
    const instant = typedValue(text, minute, stored);
    return typeof instant === 'string' ? instant : undefined;
  },
  mistake: 'Not a date',
  isDate: true,
};
