type Instant = string | null | undefined;

/** What has no time is never newer. */
export const isLater = (now: Instant, held: Instant) => !!now && !!held && Date.parse(now) > Date.parse(held);
