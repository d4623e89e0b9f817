/**
 * Places a session before, around or after a moment given in epoch milliseconds, by strict
 * comparisons with its parsed start and end.
 */
export interface SessionTimes {
  tSessionStart?: string | null;
  tSessionEnd?: string | null;
}

/** In milliseconds; not-a-number for a missing time, which makes every comparison false. */
export const startOfSession = ({ tSessionStart }: SessionTimes) => Date.parse(tSessionStart ?? '');
export const endOfSession = ({ tSessionEnd }: SessionTimes) => Date.parse(tSessionEnd ?? '');

export const hasBegun = (session: SessionTimes, now: number) => startOfSession(session) < now;
export const isLive = (session: SessionTimes, now: number) => hasBegun(session, now) && endOfSession(session) > now;
/**
 * Without an end time this stays false, and so does `isLive`, however long ago the session began.
 */
export const isOver = (session: SessionTimes, now: number) => endOfSession(session) < now;
export const isAhead = (session: SessionTimes, now: number) => startOfSession(session) > now;
