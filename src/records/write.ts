import { isEqual, isPlainObject, mapValues, pickBy } from 'es-toolkit';
import { prepareUpdate, removeEmptyStringFromObject } from '../domain/records.ts';

type Emptied<T> = { [K in keyof T]: T[K] extends string | number | null | undefined ? T[K] | null : T[K] };

/** An update as the server takes it: what the user has emptied goes as null, or the old value would stay. */
export const emptyAsNull = <T extends object>(values: T) =>
  Object.fromEntries(
    Object.entries(prepareUpdate(values)).map(([name, value]) => [name, value === '' ? null : value]),
  ) as Emptied<Omit<T, '_id' | '__typename'>>;

/** A new record as the server takes it: without what was left empty. */
export const withoutEmpty = <T extends object>(values: T) => removeEmptyStringFromObject(values) as T;

/** What an update of a record sends: only what was changed here, so that others may change the rest meanwhile. */
export const changesOf = <T extends object>(before: T, after: T) =>
  pickBy(after, (value, name) => !isEqual(value, before[name as keyof T])) as Partial<T>;

/**
 * What was changed here, on top of what is stored by now: of a record within the record, and of a list that has kept its
 * length, others may have changed other values.
 */
export function onTopOf<T>(stored: T, before: unknown, after: T): T {
  if (isEqual(before, after)) return stored;
  const parts = [stored, before, after];
  const isList = parts.every(Array.isArray) && new Set(parts.map((part) => (part as unknown[]).length)).size === 1;
  const at = (part: unknown, key: string | number) => (part as Record<string | number, unknown>)[key];
  if (isList)
    return (after as unknown[]).map((value, index) => onTopOf(at(stored, index), at(before, index), value)) as T;
  if (!parts.every(isPlainObject)) return after;
  return mapValues(after as object, (value, key) => onTopOf(at(stored, key), at(before, key), value)) as T;
}

export type Changes<T> = ReturnType<typeof emptyAsNull<Partial<T>>>;
