import { type Instant, millisecondsOf } from './zones.ts';

const DAY = 86_400_000;

/**
 * Why nothing can have been done on this day, if it lies ahead. Less than a day may be a wrong clock. The month is a word,
 * since it may have been typed as the day.
 */
export function stillToCome(instant: Instant, now = Date.now()): string | undefined {
  const time = millisecondsOf(instant);
  if (!(time > now + DAY)) return undefined;
  return `${new Date(time).toLocaleDateString('en-GB', { dateStyle: 'long' })} is still to come`;
}
