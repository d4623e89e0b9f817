import type { Query } from '@tanstack/react-query';
import { kinds } from '../api/edits/kinds.ts';
import { showPushed } from '../api/edits/showPushed.ts';
import type { CachedName } from '../api/query-names.ts';
import { queryClient } from '../api/queryClient.ts';

/** The others read a single record, whose typed values the edit queue keeps. */
const listQueries = kinds.UpdateTyreMutation.lists;

/** What shows tyres and sets, by the first part of its key. For the `refresh` of a write. */
export const tyreQueries: readonly CachedName[] = [...listQueries, 'GetTyreInfo'];

let waiting: ReturnType<typeof setTimeout> | undefined;

/** After any change of tyres and tyre sets: what shows them reads them again. */
export function invalidateTyreQueries() {
  clearTimeout(waiting);
  return Promise.all(tyreQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })));
}

/** A person who scans one code after the other comes to the next one within this time. */
const PAUSE = 3000;

/**
 * After a value of a tyre or a set was saved: it shows at once, wherever the record is. The lists, which are long, are
 * read again once, after the last of several saves. Takes what has changed, as the lists hold it: `{ _id, tyreFL: tyre }`.
 */
export function showSavedTyre(record: { readonly _id: string; readonly [field: string]: unknown }) {
  // What is being read may be older than the change, and would take it back for a while.
  const isTyreList = ({ queryKey: [name], state }: Query) => tyreQueries.includes(name as CachedName) && !!state.data;
  void queryClient.cancelQueries({ predicate: isTyreList });
  showPushed(record, listQueries);
  clearTimeout(waiting);
  waiting = setTimeout(invalidateTyreQueries, PAUSE);
}
