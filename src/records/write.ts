import { prepareUpdate, removeEmptyStringFromObject } from '../domain/records.ts';

type Emptied<T> = {
  [K in keyof T]: T[K] extends string | number | null | undefined ? Exclude<T[K], ''> | null : T[K];
};

/** An update as the server takes it: what the user has emptied goes as null, or the old value would stay. */
export const emptyAsNull = <T extends object>(values: T) =>
  Object.fromEntries(
    Object.entries(prepareUpdate(values)).map(([name, value]) => [name, value === '' ? null : value]),
  ) as Emptied<Omit<T, '_id' | '__typename'>>;

/** A new record as the server takes it: without what was left empty. */
export const withoutEmpty = <T extends object>(values: T) => removeEmptyStringFromObject(values) as T;

/** Of a record, what was changed. */
export type Changes<T> = ReturnType<typeof emptyAsNull<Partial<T>>>;
