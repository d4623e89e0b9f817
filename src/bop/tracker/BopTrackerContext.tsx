/*
 * Holds the sessions to compare and hands them down through React context. They come from the page
 * around if it gives them, otherwise from the provider's own state, which is filled from storage
 * and written back at each choice while persistSelection is on.
 */
import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import { logger } from '../../frame/base/log.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { loadBopTrackerSessions, saveBopTrackerSessions } from './selected-sessions.ts';

interface BopTracker {
  selectedSessions: readonly SelectedEntry[];
  setSelectedSessions: (sessions: SelectedEntry[]) => void;
  sessionIds: readonly string[];
}

/**
 * Outside a provider nothing is selected, and setting a selection has no effect.
 */
const BopTrackerContext = createContext<BopTracker>({
  selectedSessions: [],
  setSelectedSessions() {},
  sessionIds: [],
});

/** The sessions whose limits are compared */
export const useBopTrackerContext = () => use(BopTrackerContext);

type BopTrackerContextProviderProps = {
  /** Keeps the choice on this machine for the next visit. */
  persistSelection?: boolean;
  /** Sessions that the page around decides */
  selectedSessions?: readonly SelectedEntry[];
  children: ReactNode;
};

/**
 * Also the sign that nobody has chosen yet. It is compared by identity, so a selection that a
 * person has emptied is another array and isn't overwritten by the stored one.
 */
const none: readonly SelectedEntry[] = [];

export function BopTrackerContextProvider({
  persistSelection = true,
  selectedSessions: given,
  children,
}: BopTrackerContextProviderProps) {
  const [chosen, setChosen] = useState(none);
  const isStored = persistSelection && !given;
  useEffect(() => {
    if (!isStored) return;
    // Whoever has chosen meanwhile, means that.
    loadBopTrackerSessions().then(
      (stored) => setChosen((now) => (now === none && stored.length ? stored : now)),
      (error) => logger.error('The chosen sessions could not be read', error),
    );
  }, [isStored]);

  // A given list wins even when it is empty, as ?? passes over just null and undefined.
  const selectedSessions = given ?? chosen;
  const context = useMemo(
    () => ({
      selectedSessions,
      sessionIds: selectedSessions.map(({ value }) => value).filter(Boolean),
      setSelectedSessions(sessions: SelectedEntry[]) {
        setChosen(sessions);
        if (persistSelection) void saveBopTrackerSessions(sessions);
      },
    }),
    [selectedSessions, persistSelection],
  );
  return <BopTrackerContext value={context}>{children}</BopTrackerContext>;
}
