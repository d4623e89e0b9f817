import type { GetEventForContextMenuQuery } from '../../api/generated/types.ts';
import { hasBegun, isAhead, isLive, isOver, type SessionTimes } from '../../domain/session-times.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { Bell, FlagTriangleRight, Hourglass, type LucideIcon } from '../../ui/icons.ts';

type Event = NonNullable<GetEventForContextMenuQuery['event']>;
export type Session = NonNullable<NonNullable<Event['sessions']>[number]>;

interface SessionOption extends Session {
  isLive: boolean;
  icon: LucideIcon;
}

const iconOf = (session: Session, now: number) =>
  isOver(session, now) ? FlagTriangleRight : hasBegun(session, now) ? Hourglass : Bell;

export const sessionOptions = (sessions: readonly Session[], now: number): SessionOption[] =>
  sessions.map((session) => ({
    ...session,
    shortName: session.shortName || session.name || readableDayCommaTime(session.tSessionStart),
    isLive: isLive(session, now),
    icon: iconOf(session, now),
  }));

/** Changes whenever a session begins or ends. */
export const sessionPhases = (sessions: readonly SessionTimes[], now: number) =>
  sessions.map((session) => Number(hasBegun(session, now)) + Number(isOver(session, now))).join();

/** The session that is running, else the next one, else the last. */
export const defaultSession = (sessions: readonly Session[], now: number): Session | undefined =>
  sessions.find((session) => isLive(session, now)) ??
  sessions.find((session) => isAhead(session, now)) ??
  sessions.at(-1);

/** Of sessions with the newest first: those that are running, the one that begins soonest, and the last two. */
export const pickedSessions = <S extends SessionTimes>(sessions: readonly S[], now: number) => ({
  live: sessions.filter((session) => isLive(session, now)),
  next: sessions.filter((session) => isAhead(session, now)).slice(-1),
  past: sessions.filter((session) => isOver(session, now)).slice(0, 2),
});
