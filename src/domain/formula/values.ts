/** An error of one evaluation: the caller shows it in its own words. */
export class FormulaError extends Error {
  override name = 'FormulaError';
}

/** What one evaluation works with: its variables, the inputs first, and the characters of text it has handled. */
export type Frame = { variables: unknown[]; characters: number; result: unknown };

/** Some milliseconds of work. Joining a text to itself doubles it, and thirty times would fill the memory. */
const characterLimit = 2_000_000;

const charge = (frame: Frame, length: number) => {
  frame.characters += length;
  if (frame.characters > characterLimit) throw new FormulaError('The formula builds too much text');
};

export function toNumber(frame: Frame, value: unknown): number {
  if (typeof value === 'number') return value;
  if (value === null || value === false) return 0;
  if (value === true) return 1;
  if (typeof value !== 'string') return Number.NaN;
  charge(frame, value.length);
  return Number(value);
}

export function toText(frame: Frame, value: unknown): string {
  if (typeof value === 'string') {
    charge(frame, value.length);
    return value;
  }
  charge(frame, 1);
  if (Array.isArray(value)) return value.map((item) => (item == null ? '' : toText(frame, item))).join(',');
  return typeof value === 'object' && value !== null ? '[record]' : String(value);
}

export const add = (frame: Frame, a: unknown, b: unknown) =>
  typeof a === 'string' || typeof b === 'string'
    ? toText(frame, a) + toText(frame, b)
    : toNumber(frame, a) + toNumber(frame, b);

const isMissing = (value: unknown) => value === null || value === undefined;

export function isSame(frame: Frame, a: unknown, b: unknown): boolean {
  if (typeof a === 'string' && typeof b === 'string') charge(frame, Math.min(a.length, b.length));
  return a === b;
}

/** Null equals a missing value, and texts and flags are compared with numbers as numbers. */
export function isEqual(frame: Frame, a: unknown, b: unknown): boolean {
  if (isMissing(a) || isMissing(b)) return isMissing(a) && isMissing(b);
  if (typeof a === typeof b || typeof a === 'object' || typeof b === 'object') return isSame(frame, a, b);
  return toNumber(frame, a) === toNumber(frame, b);
}

export const isOrdered = (frame: Frame, a: unknown, b: unknown, test: (a: number, b: number) => boolean) => {
  if (typeof a !== 'string' || typeof b !== 'string') return test(toNumber(frame, a), toNumber(frame, b));
  charge(frame, Math.min(a.length, b.length));
  return test(a < b ? -1 : a > b ? 1 : 0, 0);
};

/** Only what a record holds itself: nothing that every object inherits, and nothing that can be called. */
export function readMember(record: unknown, key: unknown): unknown {
  if (isMissing(record)) throw new FormulaError(`Can't read ${String(key)} of ${record}`);
  if (typeof record !== 'object' || (typeof key !== 'string' && typeof key !== 'number')) return undefined;
  if (!Object.hasOwn(record as object, key)) return undefined;
  const value = (record as Record<string | number, unknown>)[key];
  return typeof value === 'function' ? undefined : value;
}
