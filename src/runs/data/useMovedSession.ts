import { useRef } from 'react';
import { SessionTimesUpdatedDocument } from '../../api/generated/operations/SessionTimesUpdated.ts';
import { useSubscription } from '../../api/subscriptions.ts';

interface Shown {
  _id: string;
  /** Not every screen shows it. */
  tSessionStart?: string | null;
  tSessionEnd: string | null;
}

/** Calls `readAgain` when somebody has given the session other times than those that are shown. */
export function useMovedSession(shown: Shown | null | undefined, readAgain: () => void) {
  const sessionID = shown?._id ?? '';
  const heard = useRef<string>(null);
  useSubscription(
    { query: SessionTimesUpdatedDocument, variables: { sessionID }, pause: !sessionID },
    (_, { sessionUpdated: now }) => {
      const { tSessionStart = now?.tSessionStart, tSessionEnd } = shown ?? {};
      if (!now) return undefined;
      const times = `${now.tSessionStart} ${now.tSessionEnd}`;
      // Moved there and back: some of what is shown may still be on its way from the first move.
      const isMovedBack = heard.current !== null && heard.current !== times;
      heard.current = times;
      if (isMovedBack || now.tSessionStart !== tSessionStart || now.tSessionEnd !== tSessionEnd) readAgain();
      return undefined;
    },
  );
}
