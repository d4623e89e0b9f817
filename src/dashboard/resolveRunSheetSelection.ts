/*
 * Fetches one run through the shared query client and flattens its nested session, event and
 * season into a selection; a failed request rejects instead of giving null.
 */
import { fetcher } from '../api/fetcher.ts';
import { GetRunSheetSelectionChainDocument } from '../api/generated/operations/GetRunSheetSelectionChain.ts';
import { queryClient } from '../api/queryClient.ts';
import type { Selection } from '../frame/SelectionContext.tsx';

/** A run with everything above it, or null where there is no such run (any more). */
export async function resolveRunSheetSelection(runSheetID: string): Promise<Selection | null> {
  const { runSheet } = await queryClient.fetchQuery({
    queryKey: ['GetRunSheetSelectionChain', { runSheetID }],
    queryFn: fetcher(GetRunSheetSelectionChainDocument, { runSheetID }),
  });
  if (!runSheet) return null;
  const { session, sessionID, contestantID, NRun } = runSheet;
  // The chain may break off at any step: a session whose event is missing still gives its
  // `eventID`, while season and series become null.
  return {
    raceSeriesID: session?.event?.season?.raceSeriesID ?? null,
    seasonID: session?.event?.seasonID ?? null,
    eventID: session?.eventID ?? null,
    sessionID,
    contestantID,
    NRun,
    runSheetID: runSheet._id,
  };
}
