import type { CreateOneTrackingMeasurementRecordInput } from '../../api/generated/types.ts';

interface Entry {
  submitRecord: boolean;
  coordinates: Record<string, number | null | ''>;
  rotation: Record<string, number | null | ''>;
}

/** What stands in the dialog, by the id of the measured point. */
type NewMeasurements = Record<string, Entry>;

export const emptyMeasurements = (ids: readonly string[]): NewMeasurements =>
  Object.fromEntries(ids.map((id) => [id, { submitRecord: true, coordinates: {}, rotation: {} }]));

const typed = (values: Entry['coordinates']) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => typeof value === 'number'));

/** A record for each ticked point, with the axes that were typed. */
export const measurementRecords = (
  partID: string,
  values: NewMeasurements,
  date: string,
): CreateOneTrackingMeasurementRecordInput[] =>
  Object.entries(values)
    .filter(([, { submitRecord }]) => submitRecord)
    .map(([trackingMeasurementID, { coordinates, rotation }]) => ({
      date,
      partID,
      trackingMeasurementID,
      rotation: typed(rotation),
      coordinates: typed(coordinates),
    }));
