/*
 * Joins the stored run sheet, the laps as this person has typed them and the best values of the
 * surrounding context into one object for the screens, which stays the same object until one of
 * its parts changes.
 */
import { useMemo } from 'react';
import { useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useBestValuesContext } from './BestValuesContext.tsx';
import { findBestLapTime, findBestSectorsForLaps } from './best-laps.ts';
import type { Lap } from './run-sheet.ts';
import { useFollowedRunSheet } from './useFollowedRunSheet.ts';
import { useTypedLaps, withTypedLaps } from './useTypedLaps.ts';

const noLaps: Lap[] = [];

/** A run sheet with what follows from its laps, kept as it is on the server. */
export function useRunSheet(runSheetID?: string | null) {
  const id = runSheetID ?? '';
  // An empty id switches the query off. It then stays pending but idle, so `loading` below is
  // false.
  const { data, fetchStatus, isPending, error } = useGetRunSheetByIdQuery({ id }, { enabled: !!id });
  useFollowedRunSheet(id);

  const runSheet = data?.runSheet ?? undefined;
  const best = useBestValuesContext();
  const typed = useTypedLaps(id);
  // `typed` is a string and compares by content, so edits to other runs don't set off the search
  // for the best laps again.
  const fromLaps = useMemo(() => {
    const laps = withTypedLaps(runSheet?.laps?.filter((lap) => lap !== null) ?? noLaps, typed);
    const { bestLapTime, pushLapTimes } = findBestLapTime(laps);
    return { laps, laptimes: pushLapTimes, bestLapTime, bestSecRun: findBestSectorsForLaps(laps) };
  }, [runSheet?.laps, typed]);

  // `best` is spread last: where it shares a name with a value from the laps, it wins.
  return useMemo(
    () => ({
      runSheet,
      session: runSheet?.session ?? undefined,
      driver: runSheet?.driver ?? undefined,
      fetchStatus,
      // It may be waiting for the network.
      loading: isPending && fetchStatus !== 'idle',
      error,
      ...fromLaps,
      ...best,
    }),
    [runSheet, fetchStatus, isPending, error, fromLaps, best],
  );
}
