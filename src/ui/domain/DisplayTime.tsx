/*
 * Shows an instant as date, clock or both, in the zone of this machine, of UTC or of the track.
 * The properties and what `useClock` has stored are first settled into one preference and one
 * language, from which both texts are made. On request a badge names the choice, and a tooltip
 * shows the same instant on all three clocks.
 */
import type { ReactNode } from 'react';
import { clockText, dateText } from '../../domain/clock-text.ts';
import { millisecondsOf, zoneOffset } from '../../domain/zones.ts';
import { CustomTooltipWrapper } from '../CustomTooltipWrapper.tsx';
import { cn } from '../cn.ts';
import type { ToolTipPlace } from '../useToolTip.tsx';
import { type TimeZoneSelect, useClock } from './useClock.ts';

type DisplayTimeProps = {
  dateTime?: string | Date | null;
  timeFormat?: 'DATE' | 'TIME' | 'DATE_TIME';
  /** Without it the time is that of this machine, whatever the person has chosen. */
  useUserPreference?: boolean;
  /** These two take the place of what is stored. */
  userTimeZoneSelect?: TimeZoneSelect | (string & {}) | null;
  userTimeLocale?: string | null;
  /** The track's zone by name, such as "Europe/Paris" */
  trackTimeZone?: string | null;
  showSeconds?: boolean;
  showIcon?: boolean;
  showToolTip?: boolean;
  place?: ToolTipPlace;
  classNames?: string;
  testID?: string;
};

const badges: Record<string, string> = { UTC: 'UTC', TRACK: 'TRK' };

/** An instant by the person's choice of clock and language. */
export function DisplayTime({
  dateTime,
  timeFormat = 'DATE_TIME',
  useUserPreference,
  userTimeZoneSelect,
  userTimeLocale,
  trackTimeZone,
  showSeconds,
  showIcon,
  showToolTip,
  place,
  classNames,
  testID = 'display-time',
}: DisplayTimeProps) {
  // Has to come before the early return below, as React needs the same hooks at each render.
  const person = useClock();
  const time = millisecondsOf(dateTime);
  // An empty `dateTime` ends here, and gets neither badge nor tooltip even if they are asked for.
  if (Number.isNaN(time)) {
    return (
      <span className={cn('text-muted', classNames)} data-testid={testID}>
        00:00:00
      </span>
    );
  }
  // Without `useUserPreference` this is 'LAPTOP', even when `userTimeZoneSelect` says 'UTC'. The
  // language below does not depend on that switch.
  const preference = (useUserPreference && (userTimeZoneSelect || person.preference)) || 'LAPTOP';
  const locale = userTimeLocale || person.locale;
  // An undefined zone means this machine's, so a track without a zone would show a wrong time as
  // the track's. Date and clock stay empty instead, and of 'DATE_TIME' only the bar is left.
  const isZoneMissing = preference === 'TRACK' && !trackTimeZone;
  const zone = preference === 'UTC' ? 'UTC' : preference === 'TRACK' ? trackTimeZone : undefined;
  const options = { locale, zone, showSeconds };
  const date = isZoneMissing ? '' : dateText(time, options);
  const clock = isZoneMissing ? '' : clockText(time, options);

  const shown = (
    <span className={cn('tabular-nums', classNames)} data-testid={testID}>
      {timeFormat !== 'TIME' && date}
      {timeFormat === 'DATE_TIME' && <span className="mx-1 text-muted">|</span>}
      {timeFormat !== 'DATE' && <span className="whitespace-nowrap">{clock}</span>}
      {showIcon && <ZoneBadge>{badges[preference] ?? 'LAPTOP'}</ZoneBadge>}
    </span>
  );
  if (!showToolTip) return shown;
  return (
    <CustomTooltipWrapper
      contentElement={<ThreeClocks time={time} locale={locale} trackTimeZone={trackTimeZone} />}
      place={place}
    >
      {shown}
    </CustomTooltipWrapper>
  );
}

const ZoneBadge = ({ children }: { children: ReactNode }) => (
  <>
    {' '}
    <span className="inline-block rounded-sm border border-current px-1 align-middle text-2xs text-muted">
      {children}
    </span>
  </>
);

/** +02:00; the offset that is in force at the time shown, not today's. */
function offsetText(time: number, zone?: string) {
  const minutes = Math.round(zoneOffset(time, zone) / 60_000);
  // The sign is taken off before rounding down: -210 minutes give 3 and 30, while -3.5 rounded
  // down would give -4.
  const [hours, rest] = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60];
  return `${minutes > 0 ? '+' : '-'}${String(hours).padStart(2, '0')}:${String(rest).padStart(2, '0')}`;
}

type ThreeClocksProps = { time: number; locale: string; trackTimeZone?: string | null };

function ThreeClocks({ time, locale, trackTimeZone }: ThreeClocksProps) {
  // Some languages put a narrow no-break space before AM or PM; it becomes a plain one.
  const on = (zone?: string) => clockText(time, { locale, zone, showSeconds: true }).replace('\u202f', ' ');
  // The empty text leads to 'No Track timezone' below. A track whose offset is zero gets its time
  // without an offset.
  const track = trackTimeZone ? on(trackTimeZone) : '';
  return (
    <div className="tabular-nums">
      <div>
        {on()} {offsetText(time)}
      </div>
      <div>{on('UTC')} (UTC)</div>
      <div>
        {track || 'No Track timezone'}
        {track && trackTimeZone && zoneOffset(time, trackTimeZone) !== 0 && ` ${offsetText(time, trackTimeZone)}`}
      </div>
    </div>
  );
}
