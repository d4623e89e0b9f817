interface Item {
  value: string;
}

/**
 * Holds back a choice that would load too much at once: what was chosen before stays, and the first of the new ones join
 * it. Several choices may add up to more than the limit, except where the page itself has room for no more.
 */
export function limitSelection<T extends Item>(
  next: readonly T[],
  current: readonly Item[],
  limit: number,
  isForAll: boolean,
): { runs: readonly T[]; isCut: boolean } {
  const held = new Set(current.map(({ value }) => value));
  const added = next.filter(({ value }) => !held.has(value));
  const room = Math.max(0, isForAll ? limit - (next.length - added.length) : limit);
  const tooMany = new Set(added.slice(room));
  return { runs: tooMany.size > 0 ? next.filter((item) => !tooMany.has(item)) : next, isCut: tooMany.size > 0 };
}
