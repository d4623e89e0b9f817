/*
 * Builds the dialogs that add, change and remove a tracking measurement of a custom specification,
 * on the same modal builders as the tracking items. The edit form starts from a fixed list of
 * picked fields. Both writing dialogs shape their values with recordInput; creation runs
 * withoutEmpty before it and adds the specification's id. All three refresh the custom
 * specification queries.
 */
import { pick } from 'es-toolkit';
import { useAddTrackingMeasurementMutation } from '../../../api/generated/operations/AddTrackingMeasurement.ts';
import { useRemoveTrackingMeasurementMutation } from '../../../api/generated/operations/RemoveTrackingMeasurement.ts';
import { useUpdateTrackingMeasurementMutation } from '../../../api/generated/operations/UpdateTrackingMeasurement.ts';
import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { deleteConfirmation } from '../../../records/deleteConfirmation.tsx';
import { editModal } from '../../../records/editModal.tsx';
import { formModal } from '../../../records/formModal.tsx';
import { withoutEmpty } from '../../../records/write.ts';
import { recordInput } from '../../fields/record-input.ts';
import { customSpecQueries as refresh } from '../custom-spec.ts';
import { readTracked } from './readTracked.ts';
import { TrackingMeasurementFields } from './TrackingMeasurementFields.tsx';
import type { TrackingMeasurement } from './tracking-item.ts';

/**
 * Feeds both the Values type and the edit form's starting values. A field that is added to the
 * form must be named here as well, or the dialog opens without its stored value.
 */
const fields = [
  'name',
  'displayName',
  'description',
  'useInSimulation',
  'defaultCoordinates',
  'defaultRotation',
] as const;
/**
 * Needs the `as const` above: without it the names widen to string, which Pick doesn't accept as
 * keys.
 */
type Values = Pick<TrackingMeasurement, (typeof fields)[number]>;

export const CreateTrackingMeasurementModal = formModal({
  title: 'Create a tracking measurement',
  button: 'Submit',
  fields: <TrackingMeasurementFields />,
  initialValues: {},
  useMutation: useAddTrackingMeasurementMutation,
  // specificationID is spread in last, so it holds whatever the typed values contain.
  variables: (values: Partial<Values>, { _id }: CustomSpecificationItem) => ({
    record: { ...recordInput(withoutEmpty(values)), specificationID: _id },
  }),
  done: 'Tracking measurement added',
  failed: (reason) => reason || 'Unable to create tracking measurement',
  refresh,
});

export const EditTrackingMeasurementModal = editModal({
  title: 'Edit tracking measurement',
  button: 'Submit',
  fields: <TrackingMeasurementFields />,
  read: (measurement: TrackingMeasurement) => readTracked('trackingMeasurements', measurement),
  // The _id isn't among the picked fields, so it can't come from the form values; variables takes
  // it from its second argument.
  values: (measurement): Values => pick(measurement, fields),
  toRecord: recordInput,
  useMutation: useUpdateTrackingMeasurementMutation,
  variables: (record, { _id }) => ({ id: _id, record }),
  done: 'Tracking measurement updated',
  failed: 'Unable to update tracking measurement',
  refresh,
});

export const RemoveTrackingMeasurementModal = deleteConfirmation({
  title: 'Remove tracking measurement',
  button: 'Remove',
  // A null name becomes '', so that the question doesn't show the word "null".
  question: ({ name }: TrackingMeasurement) =>
    `Are you sure you want to remove the tracking measurement: ${name ?? ''}?`,
  useMutation: useRemoveTrackingMeasurementMutation,
  done: 'Tracking measurement Removed',
  failed: 'Unable to remove tracking measurement',
  refresh,
});
