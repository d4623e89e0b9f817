import type { GetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

type RaceSeries = NonNullable<
  NonNullable<NonNullable<GetRaceSeriesListWithSeasonsAndEventsQuery['raceSeriesAll']>['items']>[number]
>;

const firstStart = ({ seasons }: RaceSeries) => {
  const events = (seasons ?? []).flatMap((season) => season?.events ?? []);
  return Math.min(...events.flatMap((event) => (event?.tEventStart ? [Date.parse(event.tEventStart)] : [])));
};

/** The seasons below their race series. The series that began last comes first, after those that haven't begun. */
export function seasonTree({ raceSeriesAll }: GetRaceSeriesListWithSeasonsAndEventsQuery) {
  const withStart = (raceSeriesAll?.items ?? [])
    .filter(notNullish)
    .map((series) => ({ series, start: firstStart(series) }));
  // The difference of two that haven't begun is not a number.
  withStart.sort((a, b) => b.start - a.start || 0);
  return withStart.flatMap(({ series: { _id, name, seasons } }) => {
    const children = (seasons ?? []).map((season) => ({ label: season?.name ?? '', value: season?._id ?? '' }));
    return children.length ? [{ label: name ?? '', value: _id, children }] : [];
  });
}
