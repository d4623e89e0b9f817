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
  useSubscription(
    { query: SessionTimesUpdatedDocument, variables: { sessionID }, pause: !sessionID },
    (_, { sessionUpdated: now }) => {
      const { tSessionStart = now?.tSessionStart, tSessionEnd } = shown ?? {};
      if (now && (now.tSessionStart !== tSessionStart || now.tSessionEnd !== tSessionEnd)) readAgain();
      return undefined;
    },
  );
}
