/*
 * Asks before a contestant is deleted. The row type wants no more than an id and an optional start
 * number, so rows of differently shaped queries fit.
 */
import { useRemoveContestantMutation } from '../../api/generated/operations/RemoveContestant.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';

/** For every list of contestants. */
export const DeleteContestantConfirmation = deleteConfirmation<{ _id: string; startNumber?: string | null }>({
  title: 'Delete Contestant Confirmation',
  button: 'Delete Contestant',
  // Without a start number the quotes stay empty.
  question: ({ startNumber }) => `Are you sure you wish to delete contestant '${startNumber ?? ''}'?`,
  useMutation: useRemoveContestantMutation,
  done: 'Contestant deleted',
  failed: 'Unable to delete contestant',
  refresh: ['GetContestantListForAdminPage', 'GetSeasonInfo'],
});
