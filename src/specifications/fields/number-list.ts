import { type FieldKind, fieldText, typedValue } from '../../domain/field-text.ts';

export type NumberList = readonly (number | null)[];

/** The figures as a person reads them: "0,12.5,25". */
export const listText = (list: NumberList, kind: FieldKind) =>
  list.map((value) => fieldText(value, { type: 'number', ...kind })).join(',');

const oneFigure = /^[^\d.,]*(?:\d+(?:[.,]\d+)?)?[^\d.,]*$/;

/** In a column of a table, whose figures stand apart already, a comma is the decimal mark. */
function partsOf(text: string): string[] {
  const cells = text.split(/\s*;\s*|\s+/);
  return cells.length > 1 && cells.every((cell) => oneFigure.test(cell)) ? cells : text.split(/\s*[,;]\s*|\s+/);
}

/** A figure that can't be read is no gap: it would vanish without a word. */
export const listMistake = (text: string, kind: FieldKind) =>
  partsOf(text.trim()).some((part) => /\d/.test(part) && Number.isNaN(typedValue(part, { type: 'number', ...kind })))
    ? 'Not a list of numbers'
    : undefined;

/**
 * The figures that a person has typed, or pasted from a table. What is no number leaves its place empty. One that wasn't
 * touched stays as it was stored, since its text is rounded.
 */
export function typedList(text: string, kind: FieldKind, before: NumberList = []): (number | null)[] {
  if (!text.trim()) return [];
  return partsOf(text.trim()).map((part, place) => {
    const stored = before[place];
    if (stored != null && part === listText([stored], kind)) return stored;
    const value = typedValue(part, { type: 'number', ...kind });
    return typeof value === 'number' && !Number.isNaN(value) ? value : null;
  });
}
