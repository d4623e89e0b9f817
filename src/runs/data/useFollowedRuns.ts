import type { QueryKey } from '@tanstack/react-query';
import { debounce } from 'es-toolkit';
import { useMemo } from 'react';
import { RunSheetRemovedDocument } from '../../api/generated/operations/RunSheetRemoved.ts';
import { SessionDriverRunAddedDocument } from '../../api/generated/operations/SessionDriverRunAdded.ts';
import { SessionDriverRunUpdatedDocument } from '../../api/generated/operations/SessionDriverRunUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';

/** Milliseconds: while a session runs, changes come in bursts. */
const BURST = 200;

/**
 * Reads a list of a contestant's runs in a session again when one of them has changed, come or gone, and when what it
 * gives is called.
 */
export function useFollowedRuns(sessionID: string, contestantID: string, queryKey: QueryKey) {
  const read = useMemo(
    () => debounce((key: QueryKey) => void queryClient.invalidateQueries({ queryKey: key }), BURST),
    [],
  );
  const readAgain = () => read(queryKey);
  const pause = !sessionID || !contestantID;
  const one = { variables: { sessionID, contestantID }, pause };
  useSubscription({ query: SessionDriverRunAddedDocument, ...one }, readAgain);
  useSubscription({ query: RunSheetRemovedDocument, ...one }, readAgain);
  const several = { variables: { sessionIDs: [sessionID], contestantID }, pause };
  useSubscription({ query: SessionDriverRunUpdatedDocument, ...several }, readAgain);
  return readAgain;
}
