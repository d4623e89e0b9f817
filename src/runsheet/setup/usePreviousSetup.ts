/*
 * Finds the setup that a run can take over from an earlier one. The hook reads the IDs of the run
 * before, the session before and the car from the run sheet context and hands them to a lookup.
 * That asks for the run before first, and turns to the session before when no setup comes of it.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetInfoForCopySetupFromPreviousButtonDocument } from '../../api/generated/operations/GetRunSheetInfoForCopySetupFromPreviousButton.ts';
import { GetRunSheetsFromPreviousSessionForCopySetupFromPreviousButtonDocument } from '../../api/generated/operations/GetRunSheetsFromPreviousSessionForCopySetupFromPreviousButton.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { usePreviousRun } from '../energy/useOtherRuns.ts';

interface Before {
  prevRunSheetID?: string | null;
  prevSessionID?: string | null;
  contestantID?: string | null;
}

export interface PreviousSetup {
  _id: string;
  title: string | null;
}

/** The setup of the run before, else the last that the car had in the session before. */
async function findPreviousSetup({
  prevRunSheetID,
  prevSessionID,
  contestantID,
}: Before): Promise<PreviousSetup | null> {
  if (prevRunSheetID) {
    const variables = { id: prevRunSheetID };
    const { runSheet } = await fetcher(GetRunSheetInfoForCopySetupFromPreviousButtonDocument, variables)();
    // A run before that has no setup does not end the search: it falls through to the session
    // before.
    if (runSheet?.setup) return runSheet.setup;
  }
  // Both IDs narrow the list, so if either is missing the answer is null and no second request
  // goes out.
  if (!prevSessionID || !contestantID) return null;
  const { runSheets } = await fetcher(GetRunSheetsFromPreviousSessionForCopySetupFromPreviousButtonDocument, {
    sessionIDs: [prevSessionID],
    contestantIDs: [contestantID],
  })();
  const runs = runSheets?.items?.filter((run) => run?.setup) ?? [];
  // The filter made a new array, so sorting in place leaves the response as it was. A missing
  // NRunTiming counts as 0: runs with 3, none and 7 sort to none, 3, 7, and the one with 7 gives
  // its setup.
  return runs.sort((a, b) => (a?.NRunTiming ?? 0) - (b?.NRunTiming ?? 0)).at(-1)?.setup ?? null;
}

const setupIDOf = (runSheet: RunSheet | null) => runSheet?.setupID ?? null;

/** The card of the run before tells when that one is given another setup. */
export const useSetupIDOfPreviousRun = () => usePreviousRun(setupIDOf).data;

/** What the run around it may take over. `refetch` gives it as it is at that moment. */
export function usePreviousSetup() {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const prevRunSheetID = useRunSheetContext(({ runSheet }) => runSheet?.prevRunSheetID);
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID);
  const prevSessionID = useRunSheetContext(({ session }) => session?.prevSessionID);
  const setupID = useSetupIDOfPreviousRun();
  const before = { prevRunSheetID, prevSessionID, contestantID };
  // The lookup makes no use of `setupID`. It stands in the key so that another setup on the run
  // before makes another query.
  return useApiQuery<PreviousSetup | null, PreviousSetup | null>(
    ['GetRunSheetInfoForCopySetupFromPreviousButton', { ...before, setupID }],
    () => findPreviousSetup(before),
    { enabled: isEditable },
  );
}
