import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { fieldText, typedValue } from '../../domain/field-text.ts';
import { convertStringToNumber, fixedText, plainText, roundDecimal } from '../../domain/numbers.ts';
import { lengthFromSI, lengthToSI, pressureFromSI, pressureToSI } from '../../domain/si.ts';
import { pressureInUnit } from '../fields/formatEditValue.ts';
import { roundToMillimetres } from '../fields/tyre-form-values.ts';

type Stored = string | number | null | undefined;

/** How a cell writes a value, and reads what was typed there. */
export interface CellText {
  write: (stored: Stored) => string;
  /** How it reads while nobody types, where that is another text. */
  show?: (stored: Stored) => string;
  /** Gets a trimmed text with something in it; gives nothing for what can't be such a value. */
  read: (text: string) => string | number | undefined;
  /** Said beside a text that can't be read. */
  mistake?: string;
  isNumber?: true;
  isDate?: true;
}

export const plainCell: CellText = { write: (value) => String(value ?? ''), read: (text) => text };

/** Letters may only be a unit behind the number: a scanned code is no number, though it has digits. */
function readNumber(text: string): number | undefined {
  if (!/^[-+\u2212]?\s*\d?[\d.,'\u2019\u00a0\u202f]*\s*(kg|km|m|mi|mls|bar|psi)?$/i.test(text)) return undefined;
  const number = convertStringToNumber(text);
  return number === null || Number.isNaN(number) ? undefined : number;
}

const numbers = (
  write: (value: number) => string,
  read: (typed: number) => number | undefined,
  mistake = 'Not a number',
): CellText => ({
  write: (value) => (typeof value === 'number' ? write(value) : ''),
  read(text) {
    const number = readNumber(text);
    return number === undefined ? undefined : read(number);
  },
  mistake,
  isNumber: true,
});

const same = (value: number) => value;

export const numberCell = numbers(plainText, same);
export const wholeNumberCell = numbers(
  plainText,
  (value) => (Number.isInteger(value) ? value : undefined),
  'Not a whole number',
);
export const weightCell = numbers(
  plainText,
  (value) => (value > 0 && value <= 100 ? value : undefined),
  'Not a weight: more than 0 and at most 100 kg',
);

export const mileageCell = (unit: EnumLengthUnit): CellText =>
  numbers(
    (metres) => plainText(roundDecimal(lengthFromSI(metres, unit), 3)),
    (typed) => roundToMillimetres(lengthToSI(typed, unit)),
  );

export const pressureCell = (unit: EnumPressureUnit): CellText =>
  numbers(
    (pascals) => fixedText(pressureInUnit(pascals, unit), 2),
    (typed) => pressureToSI(typed, unit),
  );

export const convertPressure = (value: number, from: EnumPressureUnit, to: EnumPressureUnit) =>
  roundDecimal(pressureFromSI(pressureToSI(value, from), to), 2);

const minute = { type: 'datetime-local' } as const;

export const dateCell: CellText = {
  write: (value) => fieldText(value, minute).slice(0, 16),
  show: (value) => (value ? new Date(value).toLocaleString(undefined, { dateStyle: 'short', timeStyle: 'short' }) : ''),
  read(text) {
    const instant = typedValue(text, minute);
    return typeof instant === 'string' ? instant : undefined;
  },
  mistake: 'Not a date',
  isDate: true,
};
