import { clockText } from '../domain/clock-text.ts';
import { formatLocalDateTime } from '../domain/time.ts';
import { type Instant, millisecondsOf } from '../domain/zones.ts';
import { useClock } from '../ui/domain/useClock.ts';

/** A time of day on this machine's clock; the day shows on the pointer. */
export function JobTime({ at }: { at: Instant }) {
  const { locale } = useClock();
  const milliseconds = millisecondsOf(at);
  if (Number.isNaN(milliseconds)) return null;
  return (
    <time title={formatLocalDateTime(at)} className="whitespace-nowrap">
      {clockText(milliseconds, { locale, showSeconds: true })}
    </time>
  );
}
