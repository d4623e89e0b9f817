/** ms */
const PACE = 60_000;

/**
 * For what colleagues change, and the server doesn't push: it is read again while its window is in sight, and at once when
 * that comes back after longer.
 */
export const whileInSight = {
  refetchInterval: PACE,
  refetchOnWindowFocus: ({ state }: { state: { dataUpdatedAt: number } }) => Date.now() - state.dataUpdatedAt > PACE,
};
