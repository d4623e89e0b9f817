import { isEqual, isPlainObject } from 'es-toolkit';

/**
 * What a value says: nothing for an empty text, and for a record in which all is left open. Ids count only where a record
 * has nothing else, since each save gives the parts of a record new ones.
 */
export function contentOf(value: unknown): unknown {
  if (value === null || value === '') return undefined;
  if (Array.isArray(value)) return value.map(contentOf);
  if (!isPlainObject(value)) return value;
  const { _id, __typename, ...fields } = value;
  const said = Object.keys(fields)
    .sort()
    .map((name) => [name, contentOf(fields[name])])
    .filter(([, inner]) => inner !== undefined);
  return said.length ? Object.fromEntries(said) : contentOf(_id);
}

/** Do two versions of a record, or of a part of it, say the same? */
export const isSameContent = (one: unknown, other: unknown) =>
  one === other || isEqual(contentOf(one), contentOf(other));
