import type { GetAllSessionsForCalendarViewQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { endOfSession, startOfSession } from '../../domain/session-times.ts';
import { convertUtcToLocalTime } from '../../domain/zones.ts';

export type CalendarSession = NonNullable<
  NonNullable<NonNullable<GetAllSessionsForCalendarViewQuery['sessions']>['items']>[number]
>;

/** The sessions that have a start, each with its times in milliseconds */
export const timedSessions = ({ sessions }: GetAllSessionsForCalendarViewQuery) =>
  present(sessions?.items)
    .map((session) => ({ session, start: startOfSession(session), end: endOfSession(session) }))
    .filter(({ start }) => !Number.isNaN(start));
export type TimedSession = ReturnType<typeof timedSessions>[number];

/** A session without an end is at its start. */
export const sessionsBetween = (sessions: readonly TimedSession[], from: number, to: number) =>
  sessions.filter(({ end, start }) => start < to && (Number.isNaN(end) ? start : end) >= from);

/** Minutes that a week's narrow column needs to show a name */
const READABLE = 30;

/** Its start and its name, of which a short one shows only its start in the week. */
export function entryWords(
  { shortName, tSessionEnd, tSessionStart }: CalendarSession,
  view: string,
): [start: string, name: string] {
  const start = convertUtcToLocalTime(tSessionStart).slice(11, 16);
  const minutes = (Date.parse(tSessionEnd ?? '') - Date.parse(tSessionStart ?? '')) / 60_000 || 0;
  return view === 'timeGridWeek' && minutes < READABLE ? [start, ''] : [`${start} - `, shortName ?? ''];
}
