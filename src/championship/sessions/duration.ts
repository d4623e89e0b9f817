import { type Instant, millisecondsOf } from '../../domain/zones.ts';

/** How long a session lasts, to the minute; empty where it has no length. */
export function durationText(start: Instant, end: Instant): string {
  const minutes = Math.round((millisecondsOf(end) - millisecondsOf(start)) / 60_000);
  if (!(minutes > 0)) return '';
  if (minutes < 60) return `${minutes} ${minutes === 1 ? 'min' : 'mins'}`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)} hrs${rest ? ` ${rest} min` : ''}`;
}
