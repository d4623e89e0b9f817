import { dateClockText } from '../domain/clock-text.ts';
import { type Instant, millisecondsOf } from '../domain/zones.ts';
import { timeLocale } from '../frame/base/timeLocale.ts';

/** Date and time on a zone's clock, as the language in the settings writes them; empty for no instant or zone. */
export function instantText(instant: Instant, zone?: string | null): string {
  const milliseconds = millisecondsOf(instant);
  if (Number.isNaN(milliseconds)) return '';
  return dateClockText(milliseconds, { locale: timeLocale(), zone, showSeconds: true });
}

/** The current time without its seconds, which no picker shows. */
export const thisMinute = () => new Date(Math.floor(Date.now() / 60_000) * 60_000).toISOString();
