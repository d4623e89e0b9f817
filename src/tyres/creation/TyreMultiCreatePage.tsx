/*
 * Reads contestant and event from the address, loads the contestant, and shows the batch form once
 * that and the mileage unit are there. Until then it shows the loading, failed or missing state.
 */
import { useSearchParams } from 'react-router';
import { useGetContestantInfoQuery } from '../../api/generated/operations/GetContestantInfo.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { TyreBatchForm } from './TyreBatchForm.tsx';

/** Many tyres of one contestant, named by a pattern and created at once. */
export function TyreMultiCreatePage() {
  const [search] = useSearchParams();
  const contestantID = search.get('contestantID');
  const eventID = search.get('eventID');
  const mileageUnit = useMileageUnit();
  const { data, isError } = useGetContestantInfoQuery({ id: contestantID ?? '' }, { enabled: !!contestantID });
  // Null without an ID, so that this counts as missing rather than as loading for ever.
  const contestant = contestantID ? data?.contestant : null;
  // A contestant that is there while the unit is not becomes undefined below, which keeps the page
  // loading; null stays null and means missing.
  if (!contestant || !mileageUnit)
    return (
      <RecordState
        data={contestant && undefined}
        isError={isError}
        loading="Loading Tyre Creation ..."
        failed="An error happend."
        missing="Contestant not found."
      />
    );
  return <TyreBatchForm contestantID={contestant._id} eventID={eventID} mileageUnit={mileageUnit} />;
}
