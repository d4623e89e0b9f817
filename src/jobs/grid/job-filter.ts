import type { GetFilterInfosForAllJobsPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { branches, leaf } from '../../domain/option-trees.ts';
import { sortByEventStartTime, sortSeasonByEventStartTime } from '../../domain/sorting.ts';

/** What the selects of the bar hold, and whether closed jobs are hidden. */
export interface DropdownFilters {
  raceSeriesIDs?: string[];
  seasonIDs?: string[];
  eventIDs?: string[];
  sessionIDs?: string[];
  contestantIDs?: string[];
  hideClosed?: boolean;
}
export interface CombinedFilter {
  dropdownFilters?: DropdownFilters;
  /** Chosen since the selects narrow a person's own jobs, too. */
  narrowsOwnJobs?: boolean;
}

/** What was chosen above a person's own jobs while that had no effect would hide some of them now. */
export const effectiveChoice = (stored: CombinedFilter | undefined): CombinedFilter | undefined =>
  stored?.narrowsOwnJobs ? stored : stored && { dropdownFilters: { hideClosed: stored.dropdownFilters?.hideClosed } };

type RaceSeries = NonNullable<
  NonNullable<NonNullable<GetFilterInfosForAllJobsPageQuery['raceSeriesAll']>['items']>[number]
>;
type Season = NonNullable<NonNullable<RaceSeries['seasons']>[number]>;
type Event = NonNullable<NonNullable<Season['events']>[number]>;
type List<T> = readonly (T | null)[] | null;

const chosen = <T extends { _id: string }>(all: List<T>, ids: readonly string[] | undefined): T[] =>
  present(all).filter(({ _id }) => !ids?.length || ids.includes(_id));

/** By their first events; those without any are last. */
function inOrder(seasons: Season[]): Season[] {
  const [running, empty] = [true, false].map((has) => seasons.filter(({ events }) => !!events?.length === has));
  return [...running.sort(sortSeasonByEventStartTime), ...empty];
}

const seasonsOf = (series: RaceSeries, { seasonIDs }: DropdownFilters) => inOrder(chosen(series.seasons, seasonIDs));
const eventsOf = (season: Season, { eventIDs }: DropdownFilters) =>
  chosen(season.events, eventIDs).sort(sortByEventStartTime('asc'));

/** Is any place chosen? Cars alone are none. */
export const isPlaceChosen = ({ raceSeriesIDs, seasonIDs, eventIDs, sessionIDs }: DropdownFilters) =>
  [raceSeriesIDs, seasonIDs, eventIDs, sessionIDs].some((ids) => ids?.length);

/** The sessions that the choice means; none while nothing is chosen. A session that is new belongs to it at once. */
export function sessionsOf(all: List<RaceSeries>, filters: DropdownFilters): string[] {
  if (!isPlaceChosen(filters)) return [];
  const { raceSeriesIDs, seasonIDs, eventIDs, sessionIDs } = filters;
  return chosen(all, raceSeriesIDs)
    .flatMap((series) => chosen(series.seasons, seasonIDs))
    .flatMap((season) => chosen(season.events, eventIDs))
    .flatMap((event) => chosen(event.sessions, sessionIDs))
    .map(({ _id }) => _id);
}

/** What each select offers: always within what is chosen in those before it. */
export function filterOptions(all: List<RaceSeries>, filters: DropdownFilters) {
  const series = chosen(all, filters.raceSeriesIDs);
  const bySeason = (childrenOf: Parameters<typeof branches<Season>>[1]) =>
    branches(series, (one) => branches(seasonsOf(one, filters), childrenOf));
  const sessions = (event: Event) => chosen(event.sessions, []).map(leaf);
  return {
    raceSeries: chosen(all, []).map(leaf),
    seasons: branches(series, (one) => inOrder(chosen(one.seasons, [])).map(leaf)),
    events: bySeason((season) => eventsOf(season, {}).map(leaf)),
    sessions: bySeason((season) => branches(eventsOf(season, filters), sessions)),
    contestants: contestantsOf(all, filters),
  };
}

/** The cars of every season that the narrowest choice reaches. */
function contestantsOf(all: List<RaceSeries>, { raceSeriesIDs, seasonIDs, eventIDs, sessionIDs }: DropdownFilters) {
  const has = (records: List<{ _id: string }> | undefined, ids: readonly string[]) =>
    !!records?.some((record) => record && ids.includes(record._id));
  const isMeant = (series: RaceSeries, season: Season) => {
    if (sessionIDs?.length) return !!season.events?.some((event) => has(event?.sessions, sessionIDs));
    if (eventIDs?.length) return has(season.events, eventIDs);
    if (seasonIDs?.length) return seasonIDs.includes(season._id);
    return !!raceSeriesIDs?.includes(series._id);
  };
  return chosen(all, []).flatMap((series) =>
    chosen(series.seasons, [])
      .filter((season) => isMeant(series, season))
      .flatMap((season) =>
        chosen(season.contestants, []).map(({ _id, startNumber }) => ({
          value: _id,
          label: `${series.name ?? ''} - ${season.name ?? ''} - ${startNumber ?? ''}`,
        })),
      ),
  );
}
