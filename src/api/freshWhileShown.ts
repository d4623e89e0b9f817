interface Observed {
  observers: readonly { options: { staleTime?: unknown; enabled?: unknown } }[];
}

/** Some only look at what others have read, and needn't have asked the server. */
const asks = ({ options }: Observed['observers'][number]) =>
  options.staleTime !== Number.POSITIVE_INFINITY && options.enabled !== false;

/** `staleTime` of what is kept current while it shows: who shows it as well, needn't ask the server again. */
export const freshWhileShown = ({ observers }: Observed) =>
  observers.filter(asks).length > 1 ? Number.POSITIVE_INFINITY : 0;
