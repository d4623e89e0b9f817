import type { GetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { branches, leaf } from '../../domain/option-trees.ts';

type RaceSeries = NonNullable<
  NonNullable<NonNullable<GetRaceSeriesListWithSeasonsAndEventsQuery['raceSeriesAll']>['items']>[number]
>;

const firstStart = ({ seasons }: RaceSeries) => {
  const events = (seasons ?? []).flatMap((season) => season?.events ?? []);
  return Math.min(...events.flatMap((event) => (event?.tEventStart ? [Date.parse(event.tEventStart)] : [])));
};

/** The seasons below their race series. The series that began last comes first, after those that haven't begun. */
export function seasonTree({ raceSeriesAll }: GetRaceSeriesListWithSeasonsAndEventsQuery) {
  const withStart = present(raceSeriesAll?.items).map((series) => ({ series, start: firstStart(series) }));
  // The difference of two that haven't begun is not a number.
  withStart.sort((a, b) => b.start - a.start || 0);
  const series = withStart.map(({ series }) => series);
  return branches(series, ({ seasons }) => present(seasons).map(leaf));
}
