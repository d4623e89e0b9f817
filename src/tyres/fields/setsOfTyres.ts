/*
 * Turns a list of sets round into a lookup from tyre id to the sets holding that tyre, and joins
 * the names of sets into one text.
 */
import { corners } from '../../domain/corners.ts';
import type { CornerTyres } from './tyre-record.ts';

/** Which sets hold each tyre, by its id. One may be in several. */
export function setsOfTyres<TyreSet extends CornerTyres<{ _id: string }>>(
  sets: readonly TyreSet[],
): ReadonlyMap<string, readonly TyreSet[]> {
  const holders = new Map<string, Set<TyreSet>>();
  for (const set of sets)
    for (const corner of corners) {
      const id = set[`tyre${corner}`]?._id;
      // Collecting in a Set lists a tyre set once, even if it names the same tyre in two corners.
      if (id) holders.set(id, (holders.get(id) ?? new Set()).add(set));
    }
  return new Map([...holders].map(([id, ofTyre]) => [id, [...ofTyre]]));
}

export const namesOfSets = (sets: readonly { name?: string | null }[] = []) =>
  sets.map(({ name }) => name || 'a set without a name').join(', ');
