import { parseNumericValue } from '../../domain/numbers.ts';

/** An id may look like a number. */
const isID = (key: string) => /^_id$|IDs?$/.test(key);

/** What a plot can draw of a record: its numbers, and what has no value yet. Lists keep the places of their entries. */
export function drawablePart(record: object | null | undefined): object {
  const entries = Object.entries(record ?? {}).flatMap(([key, value]) => {
    if (isID(key)) return [];
    if (typeof value !== 'object' || value === null)
      return value === null || !Number.isNaN(parseNumericValue(value)) ? [[key, value]] : [];
    const part = drawablePart(value);
    return Object.keys(part).length > 0 ? [[key, part]] : [];
  });
  return Object.fromEntries(entries);
}
