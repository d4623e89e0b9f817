import type { GetEventForContextMenuQuery } from '../../api/generated/types.ts';
import { Bell, FlagTriangleRight, Hourglass, type LucideIcon } from '../../ui/icons.ts';

type Event = NonNullable<GetEventForContextMenuQuery['event']>;
export type Session = NonNullable<NonNullable<Event['sessions']>[number]>;

export interface SessionOption extends Session {
  isLive: boolean;
  icon: LucideIcon;
}

interface Times {
  tSessionStart?: string | null;
  tSessionEnd?: string | null;
}

const start = ({ tSessionStart }: Times) => Date.parse(tSessionStart ?? '');
const end = ({ tSessionEnd }: Times) => Date.parse(tSessionEnd ?? '');

/** A missing time makes every comparison false. */
export const isLive = (session: Times, now: number) => start(session) < now && end(session) > now;
export const isOver = (session: Times, now: number) => end(session) < now;
export const isAhead = (session: Times, now: number) => start(session) > now;

const iconOf = (session: Session, now: number) =>
  isOver(session, now) ? FlagTriangleRight : start(session) < now ? Hourglass : Bell;

export const sessionOptions = (sessions: readonly Session[], now: number): SessionOption[] =>
  sessions.map((session) => ({
    ...session,
    shortName: session.shortName || session.name,
    isLive: isLive(session, now),
    icon: iconOf(session, now),
  }));

/** Changes whenever a session begins or ends. */
export const sessionPhases = (sessions: readonly Times[], now: number) =>
  sessions.map((session) => Number(start(session) < now) + Number(isOver(session, now))).join();

/** The session that is running, else the next one, else the last. */
export const defaultSession = (sessions: readonly Session[], now: number): Session | undefined =>
  sessions.find((session) => isLive(session, now)) ??
  sessions.find((session) => isAhead(session, now)) ??
  sessions.at(-1);

/** Of sessions with the newest first: those that are running, the one that begins soonest, and the last two. */
export const pickedSessions = <S extends Times>(sessions: readonly S[], now: number) => ({
  live: sessions.filter((session) => isLive(session, now)),
  next: sessions.filter((session) => isAhead(session, now)).slice(-1),
  past: sessions.filter((session) => isOver(session, now)).slice(0, 2),
});
