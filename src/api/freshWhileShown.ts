interface Observed {
  getObserversCount: () => number;
}

/** `staleTime` of what is kept current while it shows: who shows it as well, needn't ask the server again. */
export const freshWhileShown = (query: Observed) => (query.getObserversCount() > 1 ? Number.POSITIVE_INFINITY : 0);
