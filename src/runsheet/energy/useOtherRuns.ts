import { useEffect, useMemo, useRef } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useGetSessionFuelQuery } from '../../api/generated/operations/GetSessionFuel.ts';
import { hasBegun, isFollowed } from '../../domain/driven-laps.ts';
import { fuelLeft } from '../../domain/fuel-left.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { useFollowedRunSheet } from '../../runs/data/useFollowedRunSheet.ts';
import { useRunsBeside } from '../../runs/data/useRunsBeside.ts';
import { useIsOutLater } from '../laps/useIsOutLater.ts';
import type { FuelRun } from './session-fuel.ts';

/** A part of another run. Redraws only when that part changes; `select` has to stay the same function. */
function useOtherRun<Part>(id: string, select: (runSheet: RunSheet | null) => Part) {
  useFollowedRunSheet(id);
  return useGetRunSheetByIdQuery(
    { id },
    { enabled: !!id, staleTime: freshWhileShown, select: ({ runSheet }) => select(runSheet) },
  );
}

/** A part of the run before this one. */
export const usePreviousRun = <Part>(select: (runSheet: RunSheet | null) => Part) =>
  useOtherRun(useRunSheetContext(({ runSheet }) => runSheet?.prevRunSheetID) ?? '', select);

/**
 * The fuel of the car's runs in this session, in the order in which they were driven: up to this one, or all. What is
 * typed on one card counts on the others at once. `left` is what the car had in the tank before them, where that matters.
 */
export function useSessionFuel(isAll = false): { runs: FuelRun[]; left?: number } | undefined {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID) ?? '';
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID) ?? '';
  const { data } = useGetSessionFuelQuery(
    { sessionID, contestantID },
    { enabled: !!sessionID && !!contestantID, staleTime: freshWhileShown },
  );
  useShownFuel(id);
  const items = useMemo(() => {
    const runs = data?.runSheets?.items?.filter(notNullish) ?? [];
    return isAll ? runs : runs.slice(0, runs.findIndex(({ _id }) => _id === id) + 1);
  }, [data, isAll, id]);

  const beside = useRunsBeside();
  const ids = new Set(items.map(({ _id }) => _id));
  const toCome = beside.filter((run) => ids.has(run._id) && !hasBegun(run));
  const isOutLater = useIsOutLater(toCome.some((run) => !isFollowed(run, beside)));
  const skipped = toCome.filter((run) => isOutLater || isFollowed(run, beside)).map(({ _id }) => _id);
  const [first] = items;
  // Of the session before
  const previousID = (first && skipped.includes(first._id) && first.prevRunSheetID) || '';
  const { data: left, isPending } = useOtherRun(previousID, fuelLeft);
  if (!data || (previousID && isPending)) return undefined;
  return { runs: items.map((run) => ({ ...run, isSkipped: skipped.includes(run._id) })), left };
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
