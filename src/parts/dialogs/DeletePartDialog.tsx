/*
 * Configures the shared delete confirmation for a part: it names the part by its reference, runs
 * the remove mutation and refreshes the part queries afterwards.
 */
import { useRemovePartMutation } from '../../api/generated/operations/RemovePart.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { partQueries } from '../fields/part-record.ts';

export const DeletePartDialog = deleteConfirmation<{ _id: string; reference?: string | null }>({
  title: 'Delete Part',
  button: 'Delete',
  question: ({ reference }) => (
    <>
      Are you sure you want to delete the part
      <br />"{reference}"?
    </>
  ),
  useMutation: useRemovePartMutation,
  failed: (reason) => reason || 'Unable to delete the part',
  refresh: partQueries,
});
