import { useGetFilterInfosForAllJobsPageQuery } from '../../api/generated/operations/GetFilterInfosForAllJobsPage.ts';
import type { GetFilterInfosForAllJobsPageQuery } from '../../api/generated/types.ts';

const seriesOf = ({ raceSeriesAll }: GetFilterInfosForAllJobsPageQuery) => raceSeriesAll?.items ?? [];

/** All race series with their seasons, events and sessions. */
export const useJobFilterInfos = () => useGetFilterInfosForAllJobsPageQuery(undefined, { select: seriesOf });
