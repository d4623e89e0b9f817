interface Item {
  value: string;
}

/**
 * Holds back a choice that would load too much at once. Several choices may add up to more than the limit, except where
 * the page itself has room for no more.
 */
export function limitSelection<T extends Item>(
  next: readonly T[],
  current: readonly Item[],
  limit: number,
  isForAll: boolean,
): { runs: readonly T[]; isCut: boolean } {
  const held = new Set(current.map(({ value }) => value));
  const counted = isForAll ? next : next.filter(({ value }) => !held.has(value));
  const isCut = counted.length > limit;
  return { runs: isCut ? next.slice(0, limit) : next, isCut };
}
