/*
 * Defines the edit page of a season by handing its query, fields and mutation to editPage. The
 * form covers the name and the points systems, whereas adding contestants and recalculating
 * mileages are separate writes that don't wait for a submit.
 */
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import { GetSeasonInfoDocument, useGetSeasonInfoQuery } from '../../api/generated/operations/GetSeasonInfo.ts';
import { useUpdateSeasonMutation } from '../../api/generated/operations/UpdateSeason.ts';
import { editPage } from '../../records/editPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { RecalculateSeasonMileagesButton } from './RecalculateSeasonMileagesButton.tsx';
import { AddContestantToSeasonBox, SeasonContestantsTable } from './SeasonContestants.tsx';
import { SeasonPointsSystemsSection } from './SeasonPointsSystemsSection.tsx';

function SeasonFields() {
  // The fields are passed as a ready element without props, so the season's ID is taken from the
  // path again.
  const { seasonId = '' } = useParams();
  return (
    <div className="grid gap-6 xl:grid-cols-[minmax(0,2fr)_minmax(0,3fr)]">
      <div className="flex min-w-0 flex-col gap-2">
        <InputFormField name="name" label="Name" required />
        <RecalculateSeasonMileagesButton seasonID={seasonId} />
        <SeasonPointsSystemsSection />
      </div>
      <div className="flex min-w-0 flex-col gap-4">
        <AddContestantToSeasonBox />
        <div className="h-120">
          <SeasonContestantsTable />
        </div>
      </div>
    </div>
  );
}

/**
 * On saving, the related records and the contestant IDs are split off and the remaining fields go
 * as the record. A new field in GetSeasonInfo would thus be sent as well, unless it is added to
 * that list.
 */
export const SeasonEditPage = editPage({
  title: 'Edit Season',
  parameter: 'seasonId',
  // Without an ID the query stays off.
  useRecord: (id) => useGetSeasonInfoQuery({ id }, { enabled: !!id, select: ({ season }) => season }),
  read: async (id) => (await fetcher(GetSeasonInfoDocument, { id })()).season,
  missing: 'Season not found.',
  className: 'max-w-none',
  fields: <SeasonFields />,
  useMutation: useUpdateSeasonMutation,
  // The contestants are stored by their own buttons.
  variables: ({ contestants, contestantIDs, events, raceSeries, ...record }, id) => ({ id, record }),
  done: 'Season updated',
  failed: 'Unable to update season',
  refresh: ['GetSeasonInfo', 'GetRaceSeriesInfo'],
});
