/*
 * Confirms and carries out the deletion of a track layout, then refreshes the track queries; the
 * list of linked layouts opens it with one of its rows.
 */
import { useRemoveTrackLayoutMutation } from '../../api/generated/operations/RemoveTrackLayout.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { trackQueries } from './track-queries.ts';

export const DeleteTrackLayoutModal = deleteConfirmation<{ _id: string; name?: string | null }>({
  title: 'Delete Track Layout Confirmation',
  button: 'Delete Track Layout',
  useMutation: useRemoveTrackLayoutMutation,
  done: 'Track layout deleted',
  failed: 'Unable to delete track layout',
  refresh: trackQueries,
});
