import { useMemo } from 'react';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { eventTree, flatEvents } from '../../domain/event-tree.ts';

/** All events: as a tree under their race series and seasons, and in one list. */
export function useFetchAndPrepareEventData() {
  const { data, error, isLoading } = useGetRaceSeriesListWithSeasonsAndEventsQuery();
  const prepared = useMemo(() => {
    const allSeries = data?.raceSeriesAll?.items;
    return allSeries ? { data: eventTree(allSeries), flatEventData: flatEvents(allSeries) } : {};
  }, [data]);
  return { data: prepared.data, flatEventData: prepared.flatEventData, isLoading, error };
}
