import { type UseQueryResult, useQueries } from '@tanstack/react-query';
import { fetcher } from '../../api/fetcher.ts';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { GetWeatherForPlotPageDocument } from '../../api/generated/operations/GetWeatherForPlotPage.ts';
import type { GetWeatherForPlotPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { useUnlessEqual } from '../../ui/useUnlessEqual.ts';
import type { WeatherDocument } from '../plot/weather-documents.ts';

/** Each is read by itself: a further one takes its own time only, and the others stay in sight. */
const queryOf = (id: string) => ({
  queryKey: ['GetWeatherForPlotPage', { ids: [id] }],
  queryFn: fetcher(GetWeatherForPlotPageDocument, { ids: [id] }),
  staleTime: freshWhileShown,
  // A week of readings has megabytes. Read anew, it is here sooner than this machine could store it.
  meta: { isNotStored: true },
  gcTime: 60_000,
  // Whoever shows them compares them at less cost.
  structuralSharing: false,
});

const documentsOf = (results: readonly UseQueryResult<GetWeatherForPlotPageQuery>[]): WeatherDocument[] =>
  results.flatMap(({ data }) => present(data?.weatherAll?.items));

/** These weather documents with all their readings, as far as they are here, in the order of their ids */
export function useWeatherDocuments(ids: readonly string[]) {
  const results = useQueries({ queries: ids.map(queryOf) });
  return {
    weatherItems: useUnlessEqual(documentsOf(results)),
    isLoading: results.some(({ isLoading }) => isLoading),
    isError: results.some(({ data, isError }) => isError && !data),
  };
}
