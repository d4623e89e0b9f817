import { useEffect, useMemo, useRef } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useGetSessionFuelQuery } from '../../api/generated/operations/GetSessionFuel.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { useFollowedRunSheet } from '../../runs/data/useFollowedRunSheet.ts';
import type { FuelRun } from './session-fuel.ts';

/** A part of the run before this one. Redraws only when that part changes; `select` has to stay the same function. */
export function usePreviousRun<Part>(select: (runSheet: RunSheet | null) => Part) {
  const id = useRunSheetContext(({ runSheet }) => runSheet?.prevRunSheetID) ?? '';
  useFollowedRunSheet(id);
  return useGetRunSheetByIdQuery(
    { id },
    { enabled: !!id, staleTime: freshWhileShown, select: ({ runSheet }) => select(runSheet) },
  );
}

/**
 * The fuel of the car's runs in this session, in the order in which they were driven: up to this one, or all. What is
 * typed on one card counts on the others at once.
 */
export function useSessionFuel(isAll = false): FuelRun[] | undefined {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID) ?? '';
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID) ?? '';
  const { data } = useGetSessionFuelQuery(
    { sessionID, contestantID },
    { enabled: !!sessionID && !!contestantID, staleTime: freshWhileShown },
  );
  useShownFuel(id);
  return useMemo(() => {
    const runs = data?.runSheets?.items?.filter(notNullish);
    return isAll ? runs : runs?.slice(0, runs.findIndex(({ _id }) => _id === id) + 1);
  }, [data, isAll, id]);
}

/** Puts the fuel of the run around it into that list when it changes, before the server has it. */
function useShownFuel(_id: string) {
  const mFuelAdded = useRunSheetContext(({ runSheet }) => runSheet?.mFuelAdded);
  const mFuelDrainedCatchTank = useRunSheetContext(({ runSheet }) => runSheet?.mFuelDrainedCatchTank);
  const mFuelDrainedMainTank = useRunSheetContext(({ runSheet }) => runSheet?.mFuelDrainedMainTank);
  const fuelDrainedBeforeRun = useRunSheetContext(({ runSheet }) => runSheet?.fuelDrainedBeforeRun);
  const shown = useRef('');
  useEffect(() => {
    const run = { _id, mFuelAdded, mFuelDrainedCatchTank, mFuelDrainedMainTank, fuelDrainedBeforeRun };
    // What a card begins with may be older than the list.
    if (shown.current === _id) showPushed(run, ['GetSessionFuel']);
    shown.current = _id;
  }, [_id, mFuelAdded, mFuelDrainedCatchTank, mFuelDrainedMainTank, fuelDrainedBeforeRun]);
}
