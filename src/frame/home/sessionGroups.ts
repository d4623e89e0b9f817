import { memoize } from 'es-toolkit';
import type { SessionInRangeVars } from '../../api/generated/types.ts';
import { endOfSession, hasBegun, isAhead, isLive, isOver, startOfSession } from '../../domain/session-times.ts';
import { laptopZone } from '../../domain/zones.ts';

export type Session = { _id: string } & SessionInRangeVars;

/** From the day before yesterday to tomorrow, by this machine's days. It changes at midnight, and with the time zone. */
export function sessionWindow(now: number) {
  const day = new Date(now);
  const [year, month, date] = [day.getFullYear(), day.getMonth(), day.getDate()];
  return {
    startDate: new Date(year, month, date - 2).toISOString(),
    endDate: new Date(year, month, date + 1, 23, 59, 59).toISOString(),
  };
}

/** A session whose end nobody knows yet goes on until the next one of its event begins. */
function isActive(session: Session, sessions: Session[], now: number) {
  if (session.tSessionEnd) return isLive(session, now);
  const follows = (other: Session) =>
    other.event?._id === session.event?._id && startOfSession(other) > startOfSession(session) && hasBegun(other, now);
  return hasBegun(session, now) && !sessions.some(follows);
}

export function groupSessions(sessions: Session[], now: number) {
  const active = sessions.filter((session) => isActive(session, sessions, now));
  return {
    active,
    past: sessions.filter(
      (session) => (session.tSessionEnd ? isOver(session, now) : hasBegun(session, now)) && !active.includes(session),
    ),
    upcoming: sessions.filter((session) => isAhead(session, now)).sort((a, b) => startOfSession(a) - startOfSession(b)),
  };
}

const units = [
  { name: 'second', seconds: 1 },
  { name: 'minute', seconds: 60 },
  { name: 'hour', seconds: 3600 },
  { name: 'day', seconds: 86_400 },
  { name: 'month', seconds: 30 * 86_400 },
  { name: 'year', seconds: 365 * 86_400 },
];

/** The time between two moments in one whole unit: "45 minutes". */
export function distanceInWords(from: number, to: number) {
  const seconds = Math.abs(to - from) / 1000;
  const unit = units.findLast((one) => seconds >= one.seconds) ?? units[0];
  const count = Math.round(seconds / unit.seconds);
  return `${count} ${unit.name}${count === 1 ? '' : 's'}`;
}

/** A formatter keeps the zone that this machine had when it was built, and laptops travel. */
const formatsIn = memoize((timeZone: string) => ({
  dateTime: new Intl.DateTimeFormat(undefined, { dateStyle: 'short', timeStyle: 'short', timeZone }),
  time: new Intl.DateTimeFormat(undefined, { timeStyle: 'short', timeZone }),
}));

/** How far ahead the sessions are known, in words. */
export function aheadText(until: number, now: number) {
  if (until >= Date.parse(sessionWindow(now).endDate)) return 'today and tomorrow';
  const isToday = until === new Date(now).setHours(23, 59, 59, 0);
  return isToday ? 'today' : `until ${formatsIn(laptopZone()).dateTime.format(until)}`;
}

/** "12/09/2026, 16:15 - 17:00", the way this machine writes it. */
export function sessionTimes(session: Session) {
  const { dateTime, time } = formatsIn(laptopZone());
  const text = (format: Intl.DateTimeFormat, instant: number) => (Number.isNaN(instant) ? '' : format.format(instant));
  return [text(dateTime, startOfSession(session)), text(time, endOfSession(session))].filter(Boolean).join(' - ');
}

/** The two lines that say which session it is. */
export function sessionNames({ name, event }: Session) {
  const season = event?.season;
  return {
    title: `${event?.name ?? ''} - ${name ?? ''}`,
    series: `${season?.raceSeries?.name ?? ''} - ${season?.name ?? ''}`,
  };
}

/** "2 hours ago", from its end or, where that isn't known, from its start. */
export const sinceEnd = (session: Session, now: number) =>
  `${distanceInWords(now, endOfSession(session) || startOfSession(session))} ago`;

export const untilStart = (session: Session, now: number) => `in ${distanceInWords(now, startOfSession(session))}`;

export const timeLeft = (session: Session, now: number) =>
  session.tSessionEnd
    ? `${distanceInWords(now, endOfSession(session))} remaining`
    : `started ${distanceInWords(now, startOfSession(session))} ago`;
