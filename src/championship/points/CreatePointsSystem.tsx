/*
 * Builds the dialog that adds a points system: `formModal` shows the shared fields, and
 * `pointsRecord` turns their values into what the mutation takes.
 */
import { useAddPointsSystemMutation } from '../../api/generated/operations/AddPointsSystem.ts';
import { formModal } from '../../records/formModal.tsx';
import { PointsFormFields } from './PointsFormFields.tsx';
import { type PointsValues, pointsQueries, pointsRecord } from './points-record.ts';

/**
 * Set from the start, so the session type is in the values even if nobody touches its buttons.
 */
const newSystem: PointsValues = { sessionType: 'Race' };

export const CreatePointsSystem = formModal({
  title: 'Create Points System',
  fields: <PointsFormFields />,
  initialValues: newSystem,
  useMutation: useAddPointsSystemMutation,
  // Lists typed as text, such as "25, 18", become arrays of numbers here.
  variables: (values) => ({ record: pointsRecord(values) }),
  done: 'Points System created',
  failed: 'Unable to create points system',
  refresh: pointsQueries,
});
