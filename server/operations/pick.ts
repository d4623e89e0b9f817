import type { Fields } from '../store.ts';

/** Without a list of names all values, with an empty one none. */
export function pick(values: Fields | undefined, names: string[] | null | undefined): Fields | undefined {
  return names ? Object.fromEntries(names.map((name) => [name, values?.[name]])) : values;
}
