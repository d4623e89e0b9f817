/*
 * Loads the part named in the route and lays out its record: the details form, with the
 * measurements, the tracking history and the usage history as its children. Both history panels
 * are given the same mileage format, worked out once here.
 */
import { useParams } from 'react-router';
import { useGetPartByIdForPartEditPageQuery } from '../../api/generated/operations/GetPartByIdForPartEditPage.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { TrackingMeasurementsPanel } from '../measurements/TrackingMeasurementsPanel.tsx';
import { TrackingHistoryPanel } from '../tracking/TrackingHistoryPanel.tsx';
import { PartUsageHistoryPanel } from '../usage/PartUsageHistoryPanel.tsx';
import { PartDetailsForm } from './PartDetailsForm.tsx';
import { usePartMileageFormat } from './usePartMileageFormat.ts';

/** One physical part: what it is, and its life. */
export function PartPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetPartByIdForPartEditPageQuery({ id }, { enabled: !!id, ...whileInSight });
  const part = useOpenRecord(id, data?.part);
  // Runs before the early return, when the part may still be missing. The hook accepts that and
  // answers with its fallbacks.
  const format = usePartMileageFormat(part);
  if (!part) return <RecordState data={part} isError={isError} missing="Part not found." />;
  // The key mounts a fresh form when the route moves to another part, so that edits of one can't
  // carry over to the next.
  return (
    <PartDetailsForm key={id} part={part}>
      {/* Side by side where both have the room for their tables. */}
      <div className="@container">
        <div className="grid items-start gap-2 @min-[72rem]:grid-cols-2">
          <TrackingMeasurementsPanel part={part} />
          <TrackingHistoryPanel part={part} {...format} />
        </div>
      </div>
      <PartUsageHistoryPanel part={part} {...format} />
    </PartDetailsForm>
  );
}
