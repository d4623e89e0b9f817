import { getHeapStatistics } from 'node:v8';
import type { Context } from './context.ts';

/** Of the memory that this program may take. The records share it with all that is worked out of them. */
const SHARE = 1 / 4;
/** Or one who may only read keeps everybody else from saving. */
const SHARE_OF_READERS = 1 / 8;

/**
 * How many characters all records may have together before this person can't add to them. Whoever isn't signed in writes
 * only what a sign-in needs.
 */
export function roomFor({ claims }: Context): number {
  if (!claims) return Number.POSITIVE_INFINITY;
  const isReader = (claims.role || 'READ_ONLY') === 'READ_ONLY';
  return getHeapStatistics().heap_size_limit * (isReader ? SHARE_OF_READERS : SHARE);
}
