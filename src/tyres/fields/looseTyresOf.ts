/*
 * Filters out each tyre that any set holds in any corner, and keeps the order of the rest.
 */
import { corners } from '../../domain/corners.ts';
import type { CornerTyres } from './tyre-record.ts';

interface Identified {
  _id: string;
}

/** Those that are in none of the sets. */
export function looseTyresOf<Tyre extends Identified>(
  tyres: readonly Tyre[],
  sets: readonly CornerTyres<Identified>[],
): Tyre[] {
  // An empty corner adds undefined, which equals no tyre's id.
  const inSets = new Set(sets.flatMap((set) => corners.map((corner) => set[`tyre${corner}`]?._id)));
  return tyres.filter(({ _id }) => !inSets.has(_id));
}
