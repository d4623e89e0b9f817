import { useEffect } from 'react';
import { create } from 'zustand';
import { useSelection } from './SelectionContext.tsx';

/** The session of a page that has one of its own; `undefined` on all others. */
const usePageSession = create<{ sessionID?: string | null }>(() => ({}));

/** For a page that shows another session than the one that is selected for all pages: the menu follows it. */
export function useOwnSession(sessionID: string | null | undefined) {
  useEffect(() => {
    usePageSession.setState({ sessionID: sessionID ?? null });
    return () => usePageSession.setState({ sessionID: undefined });
  }, [sessionID]);
}

/** The session that the person looks at. */
export function useShownSession() {
  const { selection } = useSelection();
  const own = usePageSession(({ sessionID }) => sessionID);
  return own === undefined ? selection.sessionID : own;
}
