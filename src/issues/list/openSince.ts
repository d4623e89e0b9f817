const DAY = 24 * 3_600_000;

/** Midnight of a local day, as if it were one in UTC, where every day has 24 hours. */
const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());

/** How many times it has become midnight here since then. */
export function openSince(createdAt: string | null, isClosed: boolean, now = new Date()): string {
  if (isClosed || !createdAt) return '-';
  return `${(dayOf(now) - dayOf(new Date(createdAt))) / DAY} days`;
}
