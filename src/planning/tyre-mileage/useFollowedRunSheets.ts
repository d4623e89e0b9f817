/*
 * Reads a contestant's run sheets and keeps the cached list up to date with three subscriptions.
 * Pushed runs are shown in the list directly. Added and removed runs also have the list and the
 * tyre mileages read again, while an updated run does so for the mileages only if something they
 * follow from has changed. The reading of mileages is gathered into one for a whole burst.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { debounce, sortBy } from 'es-toolkit';
import { useMemo } from 'react';
import { showListed, showRemoved } from '../../api/edits/showListed.ts';
import { useGetRunSheetsForEventTyreMileageContextQuery } from '../../api/generated/operations/GetRunSheetsForEventTyreMileageContext.ts';
import { RunSheetInSessionsAddedForRunPlannerDocument } from '../../api/generated/operations/RunSheetInSessionsAddedForRunPlanner.ts';
import { RunSheetInSessionsRemovedForRunPlannerDocument } from '../../api/generated/operations/RunSheetInSessionsRemovedForRunPlanner.ts';
import { RunSheetInSessionsUpdatedForRunPlannerDocument } from '../../api/generated/operations/RunSheetInSessionsUpdatedForRunPlanner.ts';
import type { GetRunSheetsForEventTyreMileageContextQuery, RunPlanRunRunSheetVars } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';

/** Milliseconds: laps of several runs arrive in bursts, and each would have all mileages read again. */
const BURST = 500;

/**
 * There is one timer for all users of the hook, and each call starts the wait anew: calls at 0,
 * 300 and 600 ms lead to a single reading at 1100 ms.
 */
const readMileages = debounce(
  () => void queryClient.invalidateQueries({ queryKey: ['GetTyreMileagesAtSessionStartForEventTyreMileageContext'] }),
  BURST,
);

/** What the mileage of tyre sets follows from: single tyres are swapped, too, and may have run elsewhere. */
const mileageOf = (run?: RunPlanRunRunSheetVars | null) => {
  // The values are joined into one string, so two runs compare by content. Null and undefined both
  // become empty text and count as the same.
  const tyres = corners.map((corner) => run?.[`tyre${corner}`]);
  const ofTyres = tyres.flatMap((tyre) => [tyre?.tyreID, tyre?.mileagePreRun]);
  return [run?.mileage, run?.tyreSet?._id, run?.sessionID, run?.NRunTiming, ...ofTyres].join();
};

/** A contestant's run sheets in these sessions in the order in which they were driven, kept as they are on the server. */
export function useFollowedRunSheets(contestantID: string, sessionIDs: readonly string[], enabled: boolean) {
  const of = { contestantID, sessionIDs: [...sessionIDs] };
  const { data, isPending } = useGetRunSheetsForEventTyreMileageContextQuery(of, {
    enabled,
    placeholderData: keepPreviousData,
  });
  // Has to match the key under which the query keeps its answer, or the pushed runs would miss the
  // list. It is compared by content, so a new object on each render does no harm.
  const queryKey = ['GetRunSheetsForEventTyreMileageContext', of];
  // Takes in every pushed run, as the subscriptions are already given the same contestant and
  // sessions.
  const lists = [{ queryKey, holds: () => true }];
  const one = { variables: of, pause: !enabled };
  const readAgain = () => {
    readMileages();
    void queryClient.invalidateQueries({ queryKey });
  };
  useSubscription({ query: RunSheetInSessionsUpdatedForRunPlannerDocument, ...one }, (_, pushed) => {
    const run = pushed.runSheetInSessionsUpdated;
    if (!run) return;
    const known = queryClient.getQueryData<GetRunSheetsForEventTyreMileageContextQuery>(queryKey)?.runSheets?.items;
    // Compared before the pushed run goes into the cached list, since afterwards old and new would
    // be the same. A run that is not in the list yet differs as well and has the mileages read.
    if (mileageOf(known?.find((one) => one?._id === run._id)) !== mileageOf(run)) readMileages();
    showListed(run, lists);
  });
  useSubscription({ query: RunSheetInSessionsAddedForRunPlannerDocument, ...one }, (_, pushed) => {
    if (pushed.runSheetInSessionsAdded) showListed(pushed.runSheetInSessionsAdded, lists);
    // Outside the condition, so even a push without a run has everything read again.
    readAgain();
  });
  useSubscription({ query: RunSheetInSessionsRemovedForRunPlannerDocument, ...one }, (_, pushed) => {
    if (pushed.runSheetInSessionsRemoved) showRemoved(pushed.runSheetInSessionsRemoved, lists);
    readAgain();
  });

  const items = data?.runSheets?.items;
  // Runs without a timing number go to the end. `sortBy` gives a new array and leaves the cached
  // one as it was.
  const runSheets = useMemo(
    () => sortBy((items ?? []).filter(notNullish), [({ NRunTiming }) => NRunTiming ?? Number.POSITIVE_INFINITY]),
    [items],
  );
  return { runSheets, isPending };
}
