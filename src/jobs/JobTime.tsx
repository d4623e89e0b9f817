import { clockText } from '../domain/clock-text.ts';
import { formatLocalDateTime } from '../domain/time.ts';
import { type Instant, millisecondsOf } from '../domain/zones.ts';
import { timeLocale } from '../frame/base/timeLocale.ts';

/** A time of day on this machine's clock; the day shows on the pointer. */
export function JobTime({ at }: { at: Instant }) {
  const milliseconds = millisecondsOf(at);
  if (Number.isNaN(milliseconds)) return null;
  return (
    <time title={formatLocalDateTime(at)} className="whitespace-nowrap">
      {clockText(milliseconds, { locale: timeLocale(), showSeconds: true })}
    </time>
  );
}
