import { isEqual, isPlainObject } from 'es-toolkit';

/** Fields of what a record lacks leave an empty one in its place. */
const isEmpty = (value: unknown): boolean =>
  value === null || value === undefined || (isPlainObject(value) && Object.values(value).every(isEmpty));

/**
 * What a form shows when its record changes under it: the fields that were edited keep their text, the others take the
 * new values. `before` and `after` are the old and the new record. A list that was edited stays whole.
 */
export function keepEdits<T>(before: T, after: T, edited: T): T {
  if (isEqual(edited, before) || (isEmpty(edited) && isEmpty(before))) return after;
  if (!isPlainObject(before) || !isPlainObject(after) || !isPlainObject(edited)) return edited;
  const keys = new Set([...Object.keys(after), ...Object.keys(edited)]);
  const merged: Record<string, unknown> = {};
  for (const key of keys) merged[key] = keepEdits(before[key], after[key], edited[key]);
  return merged as T;
}
