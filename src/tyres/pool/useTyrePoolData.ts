/*
 * Gathers what the tyre pool shows from five queries and turns the answers into lists and lookups.
 * One query depends on another: the run sheets are asked for by the sessions of the events that
 * the contestant is in. Each result is kept until its own answer changes, which the memos of the
 * page rely on.
 */
import { useMemo } from 'react';
import { useGetContestantTyresAtEventsQuery } from '../../api/generated/operations/GetContestantTyresAtEvents.ts';
import { useGetDataForTyrePoolTableQuery } from '../../api/generated/operations/GetDataForTyrePoolTable.ts';
import { useGetRunSheetInfosBySessionIDsQuery } from '../../api/generated/operations/GetRunSheetInfosBySessionIDs.ts';
import { useGetSeasonInfoQuery } from '../../api/generated/operations/GetSeasonInfo.ts';
import { notNullish } from '../../domain/guards.ts';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { useTyreSheetContext } from '../colours/TyreSheetContext.tsx';
import { buildTyreRunMileages } from '../report/buildTyreRunMileages.ts';
import { useTyresForEventContestantQuery } from '../useTyresForEventContestantQuery.ts';
import { assignmentsOf, calendarOf, poolOf } from './tyre-pool.ts';

/** The season's tyres of the selected contestant, where they are to be, and how far they have run there. */
export function useTyrePoolData({ seasonID, eventID, contestantID }: Selection) {
  const enabled = !!contestantID;
  const { viewConfig, isLoading: isLoadingColours } = useTyreSheetContext();
  const pool = useGetDataForTyrePoolTableQuery({ contestantID: contestantID ?? '' }, { enabled });
  const atEvent = useTyresForEventContestantQuery({ eventID, contestantID });
  const events = useGetContestantTyresAtEventsQuery({ filter: { contestants: [{ _id: contestantID }] } }, { enabled });
  // A new array on every render, which does no harm: query keys are compared by content. Events
  // without sessions add nothing.
  const ids = events.data?.events?.items?.flatMap((event) => event?.sessionIDs?.filter(notNullish) ?? []) ?? [];
  // Waits for the events, since before them the list of sessions would be empty. Runs kept from
  // the previous key count as success, so `isLoading` stays false and the table isn't taken away
  // meanwhile.
  const runs = useGetRunSheetInfosBySessionIDsQuery(
    { ids },
    // An event more asks for other sessions, too. The runs that are known stay meanwhile.
    { enabled: enabled && events.isSuccess, placeholderData: (before) => before },
  );
  // Needs only the season, so the calendar loads even before a contestant is chosen.
  const season = useGetSeasonInfoQuery({ id: seasonID ?? '' }, { enabled: !!seasonID });

  // A query that fails while it still has data is no error here, so a failed refresh leaves the
  // table standing. Failure of `atEvent` isn't counted at all: it only decides which loose tyres
  // come first.
  return {
    ...useMemo(() => poolOf(pool.data, atEvent.data), [pool.data, atEvent.data]),
    assignedEventIDs: useMemo(() => assignmentsOf(events.data, contestantID), [events.data, contestantID]),
    mileages: useMemo(() => buildTyreRunMileages(runs.data?.runSheets?.items ?? []), [runs.data]),
    calendar: useMemo(() => calendarOf(season.data), [season.data]),
    viewConfig,
    isLoading:
      [pool, events, runs, season].some((query) => query.isLoading) || atEvent.isInitialLoading || isLoadingColours,
    isError: [pool, events, runs, season].some((query) => query.isError && !query.data),
  };
}
