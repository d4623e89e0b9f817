import { useGetAllInfoForIssueCreateAndEditPageQuery } from '../../api/generated/operations/GetAllInfoForIssueCreateAndEditPage.ts';
import type { GetAllInfoForIssueCreateAndEditPageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const choicesOf = ({ raceSeriesAll, teams }: GetAllInfoForIssueCreateAndEditPageQuery) => ({
  raceSeries: (raceSeriesAll?.items ?? []).filter(notNullish),
  teams: (teams?.items ?? []).filter(notNullish).map(({ _id, name }) => ({ value: _id, label: name ?? '' })),
});

/** The championships and teams that an issue can be about. */
export const useIssueChoices = () =>
  useGetAllInfoForIssueCreateAndEditPageQuery(undefined, {
    select: choicesOf,
    // The answer names every car setup as well, tens of thousands in some years: too much to write to the disk each time.
    meta: { isNotStored: true },
  });

export type RaceSeries = ReturnType<typeof choicesOf>['raceSeries'][number];
