const isPlainRecord = (value: unknown): value is Record<string, unknown> => {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
};

type Prepared<T> = 0 extends 1 & T
  ? T
  : T extends readonly (infer Item)[]
    ? Prepared<Item>[]
    : T extends Date | Blob | ((...args: never[]) => unknown)
      ? T
      : T extends object
        ? { [K in keyof T as K extends '__typename' | '_id' ? never : K]: Prepared<T[K]> }
        : T;

/**
 * The record as an update sends it: without `__typename` and `_id` at any depth. The given record stays as it is, since
 * it is often the cached one.
 */
export function prepareUpdate<T>(record: T): Prepared<T> {
  if (Array.isArray(record)) return record.map(prepareUpdate) as Prepared<T>;
  if (!isPlainRecord(record)) return record as Prepared<T>;
  const result: Record<string, unknown> = {};
  for (const key of Object.keys(record))
    if (key !== '__typename' && key !== '_id') result[key] = prepareUpdate(record[key]);
  return result as Prepared<T>;
}

/** A union value without a member chosen comes as an empty record: null for the server. */
export const cleanUnionType = <T>(value: T): T | null => {
  if (value === undefined) return value;
  return value !== null && Object.keys(value as object).length > 0 ? value : null;
};

export const setDefaultValuesForObject = <T extends object, D>(record: T, defaultValue: D) =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, value ?? defaultValue])) as {
    [K in keyof T]: NonNullable<T[K]> | D;
  };

export const removeEmptyStringFromObject = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== '')) as Partial<T>;

/** Ties a list of names to a type: `arrayOfAll<keyof Input>()([...])` compiles only when every name is in it. */
export const arrayOfAll =
  <T>() =>
  <const L extends readonly T[]>(list: L & ([T] extends [L[number]] ? unknown : 'a name is missing')): L =>
    list;
