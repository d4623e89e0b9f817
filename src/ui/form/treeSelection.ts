import type { Branch } from './treeSearch.ts';

export type SelectionState = 'none' | 'partial' | 'full';

type Valued<T> = Branch<T> & { value: unknown };

/** The leaves at or under an item, in the order of the tree. */
export const leavesOf = <T extends Branch<T>>(item: T): T[] =>
  item.children ? item.children.flatMap(leavesOf) : [item];

/**
 * How much of each item is selected, by its value, in one walk over the tree. A branch without any leaf has nothing to
 * select, so it keeps no branch above it from being full.
 */
export function selectionStates<T extends Valued<T>>(
  tree: readonly T[],
  isSelected: (item: T) => boolean,
): ReadonlyMap<T['value'], SelectionState> {
  const states = new Map<T['value'], SelectionState>();
  const visit = (item: T): SelectionState | undefined => {
    const below = item.children?.map(visit).filter((state) => state !== undefined);
    const isFull = isSelected(item) || (below?.length && below.every((state) => state === 'full'));
    const state = isFull ? 'full' : below?.some((part) => part !== 'none') ? 'partial' : 'none';
    states.set(item.value, state);
    return below?.length === 0 && !isFull ? undefined : state;
  };
  tree.forEach(visit);
  return states;
}
