export const notNullish = <T>(value: T): value is NonNullable<T> => value !== null && value !== undefined;

export const notNull = <T>(value: T): value is Exclude<T, null> => value !== null;

export const isNullish = (value: unknown): value is null | undefined => value === null || value === undefined;

export const isNotNullOrUndefined = notNullish;

/** The entries of a list that may be missing or have gaps, as the server's may. */
export const present = <T>(list: readonly (T | null | undefined)[] | null | undefined): T[] =>
  (list ?? []).filter(notNullish) as T[];

/** Numbers, null and records pass. */
export const numberOrNull = <T>(value: T): value is Exclude<T, string | boolean | undefined> =>
  typeof value !== 'string' && typeof value !== 'boolean' && value !== undefined;

export const isPromise = (value: unknown): value is PromiseLike<unknown> =>
  typeof value === 'object' && value !== null && 'then' in value;

/** Known by its members, so that asking doesn't load the validator. */
export const isValidationSchema = (
  value: unknown,
): value is { parse: (input: unknown) => unknown; safeParse: (input: unknown) => { success: boolean } } =>
  typeof value === 'object' &&
  value !== null &&
  'parse' in value &&
  typeof value.parse === 'function' &&
  '_def' in value &&
  typeof value._def === 'object';

type With<T, K extends keyof T> = T & { [P in K]-?: NonNullable<T[P]> };

export const fieldNotNullish =
  <K extends string>(field: K) =>
  <T extends { [P in K]?: unknown }>(record: T): record is With<T, K> =>
    notNullish(record[field]);

/** Ends a list of cases that names them all: reaching it is a program error. */
export function assertUnreachable(value: never): never {
  throw new Error(`Didn't expect to get here, got: ${String(value)}`);
}

/** Marks a list of cases as complete where an unknown one does no harm. */
export function assertNever(_value: never): void {}
