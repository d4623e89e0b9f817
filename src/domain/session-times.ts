interface Times {
  tSessionStart?: string | null;
  tSessionEnd?: string | null;
}

/** In milliseconds; not-a-number for a missing time, which makes every comparison false. */
export const startOfSession = ({ tSessionStart }: Times) => Date.parse(tSessionStart ?? '');
export const endOfSession = ({ tSessionEnd }: Times) => Date.parse(tSessionEnd ?? '');

export const hasBegun = (session: Times, now: number) => startOfSession(session) < now;
export const isLive = (session: Times, now: number) => hasBegun(session, now) && endOfSession(session) > now;
export const isOver = (session: Times, now: number) => endOfSession(session) < now;
export const isAhead = (session: Times, now: number) => startOfSession(session) > now;
