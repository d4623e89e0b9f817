import type { Query, QueryKey } from '@tanstack/react-query';
import { isPlainObject, mapValues } from 'es-toolkit';
import { queryClient } from '../queryClient.ts';
import type { Fields, Value } from './record-path.ts';

type Listed = { _id: string };

export interface LiveList<Item extends Listed> {
  /** The name of the query, for all its cached lists, or the key of one. */
  queryKey: QueryKey;
  /** Does the list that was read with these variables hold the record? Nothing where only the server can tell. */
  holds(record: Item, variables: Value): boolean | undefined;
}

/** Changes the items of an answer: `{ jobs: { items } }`, or `{ jobs: [] }`. */
function withItems(answer: Fields, change: (items: readonly (Listed | null)[]) => readonly (Listed | null)[]): Fields {
  const [[root, list]] = Object.entries(answer);
  return { ...answer, [root]: Array.isArray(list) ? change(list) : { ...list, items: change(list?.items ?? []) } };
}

function edit(query: Query, change: Parameters<typeof withItems>[1]) {
  const { data, fetchStatus, isInvalidated } = query.state;
  if (data) queryClient.setQueryData(query.queryKey, withItems(data as Fields, change));
  // What is being read may be older than the change, and a list that has to be read again stays so.
  if (fetchStatus === 'fetching' || isInvalidated) void queryClient.invalidateQueries({ queryKey: query.queryKey });
}

const cached = (queryKey: QueryKey) => queryClient.getQueryCache().findAll({ queryKey });

/** The record as it is now, with what the list shows beyond that: a query may ask for more than the server pushes. */
function withKnown(before: unknown, now: unknown): unknown {
  if (!isPlainObject(before) || !isPlainObject(now)) return now;
  if (before._id && now._id && before._id !== now._id) return now;
  return { ...before, ...mapValues(now, (value, name) => withKnown(before[name], value)) };
}

/**
 * Puts a record that the server has added or changed into the cached lists that hold it, and takes it out of the others.
 * Lists that nobody has read stay so.
 */
export function showListed<Item extends Listed>(record: Item, lists: readonly LiveList<Item>[]) {
  for (const { queryKey, holds } of lists)
    for (const query of cached(queryKey)) {
      const isHeld = holds(record, query.queryKey[1]);
      if (isHeld === undefined) void queryClient.invalidateQueries({ queryKey: query.queryKey });
      else
        edit(query, (items) => {
          const place = items.findIndex((one) => one?._id === record._id);
          if (!isHeld) return place < 0 ? items : items.toSpliced(place, 1);
          return place < 0 ? [...items, record] : items.with(place, withKnown(items[place], record) as Item);
        });
    }
}

/** Takes a record that the server has removed out of all these lists. */
export function showRemoved({ _id }: Listed, lists: readonly Pick<LiveList<never>, 'queryKey'>[]) {
  for (const { queryKey } of lists)
    for (const query of cached(queryKey)) edit(query, (items) => items.filter((one) => one?._id !== _id));
}
