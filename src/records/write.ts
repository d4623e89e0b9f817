import { isEqual, pickBy } from 'es-toolkit';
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

export type Changes<T> = ReturnType<typeof emptyAsNull<Partial<T>>>;
