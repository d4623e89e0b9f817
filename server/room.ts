import { getHeapStatistics } from 'node:v8';
import type { Context } from './context.ts';
import type { Bounds } from './store.ts';

/** Characters of a record that somebody writes. Results of a simulation may have several million. */
const LARGEST_RECORD = 10e6;
/** A second's work. */
const MOST_ADDED = 50_000;

/** Of the memory that this program may take. The records share it with all that is worked out of them. */
const SHARE = 2 / 5;
/** A little less, or one who may only read keeps everybody else from saving. But readers have hours and settings to save. */
const SHARE_OF_READERS = 7 / 20;

/**
 * How many bytes all records may take together before this person can't add to them. Whoever isn't signed in writes
 * only what a sign-in needs.
 */
export function roomFor({ claims }: Context): number {
  if (!claims) return Number.POSITIVE_INFINITY;
  const isReader = (claims.role || 'READ_ONLY') === 'READ_ONLY';
  return getHeapStatistics().heap_size_limit * (isReader ? SHARE_OF_READERS : SHARE);
}

export const boundsOf = (context: Context): Bounds => ({
  largest: LARGEST_RECORD,
  added: MOST_ADDED,
  most: roomFor(context),
});
