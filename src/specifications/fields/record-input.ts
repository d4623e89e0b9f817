import { isPlainObject, pick } from 'es-toolkit';

/** Free JSON of other programs. */
const foreign = new Set(['data', 'simulationModels']);

/**
 * What a form holds as the server takes it: without `__typename` and `_id`, and an emptied value as null, also in records
 * within it, whose units and figures take no empty text.
 */
export function recordInput<T>(value: T): T {
  if (value === '') return null as T;
  if (Array.isArray(value)) return value.map(recordInput) as T;
  if (!isPlainObject(value)) return value;
  const fields = Object.entries(value).filter(([name]) => name !== '__typename' && name !== '_id');
  return Object.fromEntries(fields.map(([name, inner]) => [name, foreign.has(name) ? inner : recordInput(inner)])) as T;
}

/** The changed fields of a record as they stand in it. */
export const changedFields = <T extends object>(changes: object, record: T): Partial<T> =>
  pick(record, Object.keys(changes) as (keyof T)[]);
