/*
 * Loads the measurement history of one part, sorts it inside the query, and returns a lookup that
 * cuts the records of a single point out of that shared list.
 */
import { useGetTrackingMeasurementRecordListQuery } from '../../api/generated/operations/GetTrackingMeasurementRecordList.ts';
import { present } from '../../domain/guards.ts';
import type { MeasurementRecord } from './measurement-axes.ts';

/** What was measured on a part, the newest first. All points share one answer. */
export function useMeasurementRecords(partID: string) {
  const { data, isError } = useGetTrackingMeasurementRecordListQuery(
    { id: partID },
    {
      enabled: !!partID,
      // Dates compare as text in reverse, and a record without one counts as empty, so it lands at
      // the end.
      select: ({ part }) =>
        present(part?.trackingMeasurementHistory).toSorted((a, b) => (b.date ?? '').localeCompare(a.date ?? '')),
    },
  );
  return {
    data,
    isError,
    recordsOf: (measurementID: string): MeasurementRecord[] =>
      (data ?? []).filter(({ trackingMeasurementID }) => trackingMeasurementID === measurementID),
  };
}
