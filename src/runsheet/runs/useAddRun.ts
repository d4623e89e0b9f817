/*
 * Creates the next run for the selected session and contestant, adds the jobs of the previous
 * run's template if the person's settings ask for it, and refreshes the lists of runs. Two refs
 * outlast the renders in between: `isWaiting` tells whether the person still waits for the run,
 * and `shownPlace` which selection is shown when an error arrives. A refusal by the server goes
 * into `sessionError`, which blocks adding until the selection changes.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';
import { ServerRefusal } from '../../api/fetcher.ts';
import { useGetDataForAddRunButtonQuery } from '../../api/generated/operations/GetDataForAddRunButton.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useSessionListInContextMenu } from '../../runs/selection/useSelectionLists.ts';
import { sincePress } from '../../ui/sincePress.ts';
import { expectRun } from './added-run.ts';
import { addTemplateJobsToRunSheet, createNextRunSheet } from './createNextRunSheet.ts';

export interface AddRunProps {
  eventID?: string | null;
  sessionID?: string | null;
  contestantID?: string | null;
  /** Why the session has refused a run. Shared by all buttons of a view, until something else is selected. */
  sessionError: string;
  setSessionError: (reason: string) => void;
  setSelectedRun?: (runSheetID: string) => void;
}

/** Adds the next run of a contestant. `canAdd` is false while the selection is incomplete or doesn't belong together. */
export function useAddRun({
  eventID,
  sessionID,
  contestantID,
  sessionError,
  setSessionError,
  setSelectedRun,
}: AddRunProps) {
  const client = useQueryClient();
  const personID = getUserID() ?? '';
  const { data } = useGetDataForAddRunButtonQuery({ personID }, { enabled: !!personID });
  const { event } = useSessionListInContextMenu(eventID);
  // An event that lists no contestants excludes nobody.
  const takesPart = !event?.contestants?.length || event.contestants.some((one) => one?._id === contestantID);
  const isInEvent = !!contestantID && takesPart && !!event?.sessions?.some((session) => session?._id === sessionID);

  const place = `${eventID} ${sessionID} ${contestantID}`;
  const shownPlace = useRef(place);
  // As an effect event it needs no place among the dependencies, so a new `setSessionError`
  // function alone doesn't wipe out the error.
  const reset = useEffectEvent(() => setSessionError(''));
  useEffect(() => {
    shownPlace.current = place;
    reset();
  }, [place]);

  const isWaiting = useRef<() => boolean>(() => false);
  const addRun = useWrite({
    useMutation: inSteps(async () => {
      if (!sessionID || !contestantID) return;
      const { newRunSheetID, prevRunSheet } = await createNextRunSheet(contestantID, sessionID);
      const templateID = prevRunSheet?.selectedJobListTemplateID;
      if (newRunSheetID && templateID && data?.person?.behaviour?.carryOverJobList)
        await addTemplateJobsToRunSheet(newRunSheetID, templateID);
      // Comes before the refresh, since the new card may appear with it and ask whether it is the
      // added run.
      if (newRunSheetID) expectRun(newRunSheetID, isWaiting.current);
      // A key of just the name matches that query with whatever variables. Waiting here lets the
      // active lists load again before the run is selected.
      await Promise.all([
        client.invalidateQueries({ queryKey: ['GetSortedRunSheets'] }),
        client.invalidateQueries({ queryKey: ['GetRunsForSessionByDriver', { sessionID, contestantID }] }),
      ]);
      if (newRunSheetID && isWaiting.current()) setSelectedRun?.(newRunSheetID);
    }),
    failed: (reason) => reason || 'Error creating run sheet',
  });
  const isAdding = addRun.isPending;
  // `place` is fixed here as it was in the render of the pressed button, while `shownPlace` moves
  // on with the selection. Comparing them tells whether an error still concerns what is shown.
  const add = () => {
    isWaiting.current = sincePress();
    return addRun(undefined).catch((error) => {
      // A server out of reach says nothing about the session, nor does a refusal about one that was selected since.
      if (error instanceof ServerRefusal && shownPlace.current === place) setSessionError(error.message);
    });
  };
  return { add, isAdding, canAdd: isInEvent && !isAdding && !sessionError };
}
