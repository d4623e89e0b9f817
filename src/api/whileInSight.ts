/** ms */
const PACE = 60_000;

/**
 * For what changes elsewhere, and the server doesn't push, such as how far parts have run: it is read again while its
 * window is in sight, and at once when that comes back after longer.
 */
export const whileInSight = {
  refetchInterval: PACE,
  refetchOnWindowFocus: ({ state }: { state: { dataUpdatedAt: number } }) => Date.now() - state.dataUpdatedAt > PACE,
};
