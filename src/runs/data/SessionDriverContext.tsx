/*
 * Reads the runs of one contestant in a session, shares them through a context and keeps them
 * current. Three subscriptions report added, removed and changed runs, and all of them end in the
 * same follow function. With an ID it reads that run again; without one it has the whole list read
 * again. A change of the session itself also refreshes the run sheets that are cached singly.
 */
import { createContext, type ReactNode, use, useMemo } from 'react';
import { useGetRunsForSessionByDriverQuery } from '../../api/generated/operations/GetRunsForSessionByDriver.ts';
import { RunSheetRemovedDocument } from '../../api/generated/operations/RunSheetRemoved.ts';
import { SessionDriverRunAddedDocument } from '../../api/generated/operations/SessionDriverRunAdded.ts';
import { SessionDriverRunUpdatedDocument } from '../../api/generated/operations/SessionDriverRunUpdated.ts';
import type { GetRunsForSessionByDriverQuery } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { noteDeleted } from './deleted-runs.ts';
import { followRuns } from './followRuns.ts';
import { useMovedSession } from './useMovedSession.ts';

export type RunSummary = NonNullable<
  NonNullable<NonNullable<GetRunsForSessionByDriverQuery['runSheets']>['items']>[number]
>;

interface SessionRuns {
  runSheets: readonly RunSummary[];
  loading: boolean;
  error?: Error | null;
}

/**
 * One shared array, so that readers see the same object for as long as there are no runs.
 */
const noRuns: RunSummary[] = [];
const SessionDriverContext = createContext<SessionRuns>({ runSheets: noRuns, loading: true });

export const useSessionDriverContext = () => use(SessionDriverContext);

interface SessionDriverContextProviderProps {
  sessionID?: string | null;
  contestantID?: string | null;
  children: ReactNode;
}

/** The runs of one contestant in a session, in the order in which they were driven. */
export function SessionDriverContextProvider(props: SessionDriverContextProviderProps) {
  const { children } = props;
  const sessionID = props.sessionID ?? '';
  const contestantID = props.contestantID ?? '';
  // With either ID missing, the query is disabled and the subscriptions are paused. The query then
  // stays pending, so readers see loading and no runs.
  const hasBoth = !!sessionID && !!contestantID;
  const { data, isPending, error } = useGetRunsForSessionByDriverQuery(
    { sessionID, contestantID },
    { enabled: hasBoth },
  );

  // follow gathers the IDs of changes that come close together, so it has to outlive a render.
  // Another session or contestant gets its own.
  const follow = useMemo(() => followRuns({ sessionID, contestantID }), [sessionID, contestantID]);
  const one = { variables: { sessionID, contestantID }, pause: !hasBoth };
  // This subscription takes a list of sessions, unlike the other two.
  const several = { variables: { sessionIDs: [sessionID], contestantID }, pause: !hasBoth };
  useSubscription({ query: SessionDriverRunAddedDocument, ...one }, () => follow());
  // The note gives an open view of the run something to say. No ID is passed on, because a removed
  // run can't be read again.
  useSubscription({ query: RunSheetRemovedDocument, ...one }, (_, { runSheetRemoved }) => {
    if (runSheetRemoved) noteDeleted(runSheetRemoved);
    follow();
  });
  useSubscription({ query: SessionDriverRunUpdatedDocument, ...several }, (_, { runSheetInSessionsUpdated: run }) => {
    if (run) follow(run._id);
  });

  const items = data?.runSheets?.items;
  // Null entries are dropped, and the object stays the same until the data or the state of the
  // query changes.
  const runs = useMemo(
    () => ({ runSheets: items?.filter((run) => run !== null) ?? noRuns, loading: isPending, error }),
    [items, isPending, error],
  );
  // All runs here belong to one session, so the first one's session stands for them all. Each run
  // sheet is cached under its own key, which refreshing the list would not reach.
  useMovedSession(runs.runSheets[0]?.session, () => {
    follow();
    for (const { _id: id } of runs.runSheets)
      void queryClient.invalidateQueries({ queryKey: ['GetRunSheetByID', { id }] });
  });
  return <SessionDriverContext value={runs}>{children}</SessionDriverContext>;
}
