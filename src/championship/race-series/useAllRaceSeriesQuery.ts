/*
 * Supplies the rows of the race series table, with null items dropped and the query's other
 * results passed on.
 */
import { useGetBasicRaceSeriesListQuery } from '../../api/generated/operations/GetBasicRaceSeriesList.ts';
import type { GetBasicRaceSeriesListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const itemsOf = ({ raceSeriesAll }: GetBasicRaceSeriesListQuery) => (raceSeriesAll?.items ?? []).filter(notNullish);
export type RaceSeriesRow = ReturnType<typeof itemsOf>[number];

/**
 * One shared array, so data keeps its identity between renders while there is no answer.
 */
const none: RaceSeriesRow[] = [];

/** All race series; an empty list while there is none. */
export function useAllRaceSeriesQuery() {
  const query = useGetBasicRaceSeriesListQuery(undefined, { select: itemsOf });
  return { ...query, data: query.data ?? none };
}
