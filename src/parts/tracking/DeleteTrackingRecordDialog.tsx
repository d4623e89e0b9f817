/*
 * Builds the confirmation dialog that removes one tracking record by the _id of its row and
 * refreshes the same queries as adding a record does.
 */
import { useRemoveTrackingRecordMutation } from '../../api/generated/operations/RemoveTrackingRecord.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { trackingQueries } from './tracking-records.ts';

export const DeleteTrackingRecordDialog = deleteConfirmation<{ _id: string }>({
  title: 'Delete tracking record',
  button: 'Remove',
  // The same question for each record, so the row isn't used.
  question: () => 'Are you sure you wish to delete this tracking record?',
  useMutation: useRemoveTrackingRecordMutation,
  done: 'Tracking record deleted',
  failed: 'Unable to delete the tracking record',
  refresh: trackingQueries,
});
