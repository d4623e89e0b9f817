/*
 * Reads the lists behind the selection boxes and brings them into the form in which they are
 * offered. Race series, seasons, events and sessions come from queries, those below the race
 * series being switched off until they get an ID. Contestants are put together from the season and
 * event already read. The lists are memoised, so that effects depending on them run when the data
 * changes and not at each drawing.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useGetEventForContextMenuQuery } from '../../api/generated/operations/GetEventForContextMenu.ts';
import { useGetRaceSeriesListForContextMenuQuery } from '../../api/generated/operations/GetRaceSeriesListForContextMenu.ts';
import { useGetSeasonForContextMenuQuery } from '../../api/generated/operations/GetSeasonForContextMenu.ts';
import { useGetSeasonsFromRaceSeriesQuery } from '../../api/generated/operations/GetSeasonsFromRaceSeries.ts';
import { useGetVisibleContestantsForContestantHookQuery } from '../../api/generated/operations/GetVisibleContestantsForContestantHook.ts';
import { notNullish } from '../../domain/guards.ts';
import { shouldShowOnProtocolDropdown } from '../../domain/session-types.ts';
import { sortByEventStartTime, sortBySessionStartTime } from '../../domain/sorting.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { contestantOptions } from './contestant-options.ts';

type ContestantChoice = Parameters<typeof contestantOptions>[0];
type Contestants = readonly ({ _id: string } | null)[] | null | undefined;

/** Are contestants offered that somebody has marked as hidden? One choice for all windows of this machine. */
export const useShowAllContestants = () => useLocalStorage('showAllContestants', false);

/**
 * Gives undefined without a user ID or before the answer has come, which the filters here take as
 * no limit.
 */
function useVisibleContestantIDs() {
  const id = getUserID() ?? '';
  return useGetVisibleContestantsForContestantHookQuery({ id }, { enabled: !!id }).data?.person?.visibleContestantIDs;
}

/**
 * Without visible IDs everything passes. With ['c'], a list of `a` and `b` fails, and so does a
 * missing one.
 */
const hasVisible = (contestants: Contestants, visibleIDs: ContestantChoice['visibleIDs']) =>
  !visibleIDs?.length || !!contestants?.some((contestant) => contestant && visibleIDs.includes(contestant._id));

export function useRaceSeriesList() {
  const visibleIDs = useVisibleContestantIDs();
  const { data, isLoading, isError } = useGetRaceSeriesListForContextMenuQuery({});
  const raceSeries = useMemo(() => {
    // Entries without an index go last. Two of them differ by 0, whereas Infinity minus Infinity
    // would be NaN and no valid result for a comparison.
    const place = ({ sortingIndex }: { sortingIndex: number | null }) => sortingIndex ?? Number.MAX_VALUE;
    return (data?.raceSeriesAll?.items ?? [])
      .filter(notNullish)
      .filter(({ seasons }) =>
        hasVisible(
          seasons?.flatMap((season) => season?.contestants ?? []),
          visibleIDs,
        ),
      )
      .sort((a, b) => place(a) - place(b));
  }, [data, visibleIDs]);
  return { raceSeries, isLoading, isError };
}

export function useSeasonList(raceSeriesID?: string | null) {
  const visibleIDs = useVisibleContestantIDs();
  const { data, isLoading, isError } = useGetSeasonsFromRaceSeriesQuery(
    { raceSeriesID: raceSeriesID ?? '' },
    { enabled: !!raceSeriesID },
  );
  // The seasons keep the order of the answer, which matters because the context menu takes the
  // last one as its default.
  const seasons = useMemo(
    () =>
      (data?.seasons?.items ?? []).filter(notNullish).filter(({ contestants }) => hasVisible(contestants, visibleIDs)),
    [data, visibleIDs],
  );
  return { seasons, isLoading, isError };
}

type Entries = readonly ({ _id: string } | null)[] | null | undefined;

/**
 * Whoever opens a link to something that was added a minute ago knows more than the list here. It is read again before
 * the choice counts as gone.
 */
function useIsAwaited(id: string | null | undefined, list: Entries, refetch: () => Promise<unknown>) {
  // The ID that was last read again, whatever came of it. It keeps an ID that stays absent from
  // being awaited for ever.
  const [missingID, setMissingID] = useState<string>();
  // Say 'e9' is chosen and the loaded list lacks it: this is true until the second read brings the
  // entry or `missingID` becomes 'e9'. An empty list counts as lacking it, while one that isn't
  // loaded yet doesn't, as that is the query's own loading.
  const isAwaited = !!id && !!list && id !== missingID && list.every((entry) => entry?._id !== id);
  // `finally` ends the wait after a failed read too. As an effect event it may use the newest
  // `refetch` without a new function starting another read.
  const read = useEffectEvent((id: string) => refetch().finally(() => setMissingID(id)));
  useEffect(() => {
    if (isAwaited && id) void read(id);
  }, [isAwaited, id]);
  return isAwaited;
}

/** A season and its events, in the order in which they begin. */
export function useEventListInContextMenu(seasonID?: string | null, eventID?: string | null) {
  const { data, isLoading, isError, refetch } = useGetSeasonForContextMenuQuery(
    { seasonID: seasonID ?? '' },
    { enabled: !!seasonID },
  );
  const season = data?.season ?? undefined;
  // `filter` makes a new array, so sorting it leaves the cached answer as it is.
  const events = useMemo(() => (season?.events ?? []).filter(notNullish).sort(sortByEventStartTime('asc')), [season]);
  const isAwaited = useIsAwaited(eventID, season?.events, refetch);
  // An awaited entry counts as loading, so the box isn't treated as settled while its choice may
  // still turn up.
  return { season, events, isLoadingEvents: isLoading || isAwaited, isErrorEvents: isError };
}

/** An event and those of its sessions in which a car can run, in the order in which they begin. */
export function useSessionListInContextMenu(eventID?: string | null, sessionID?: string | null) {
  const { data, isLoading, isError, refetch } = useGetEventForContextMenuQuery(
    { eventID: eventID ?? '' },
    { enabled: !!eventID },
  );
  const event = data?.event ?? undefined;
  const sessions = useMemo(
    () =>
      (event?.sessions ?? [])
        .filter(notNullish)
        .filter(shouldShowOnProtocolDropdown)
        .sort(sortBySessionStartTime('asc')),
    [event],
  );
  // Looks in the unfiltered sessions: one that exists but isn't offered in the box is no reason to
  // read the event again.
  const isAwaited = useIsAwaited(sessionID, event?.sessions, refetch);
  return { event, sessions, isLoadingSessions: isLoading || isAwaited, isErrorSessions: isError };
}

/**
 * Both lists should come straight from the query data, since an array built anew at each drawing
 * would defeat the memo below.
 */
export function useContestantListInContextMenu(
  ofSeason: ContestantChoice['ofSeason'],
  ofEvent: ContestantChoice['ofEvent'],
  showsHidden: boolean,
) {
  const visibleIDs = useVisibleContestantIDs();
  const contestants = useMemo(
    () => contestantOptions({ ofSeason, ofEvent, visibleIDs, showsHidden }),
    [ofSeason, ofEvent, visibleIDs, showsHidden],
  );
  return { contestants };
}
