/*
 * Configures the shared delete confirmation for car setups: its texts, the mutation that removes
 * one and the list that is fetched again afterwards.
 */
import { useRemoveCarSetupMutation } from '../../api/generated/operations/RemoveCarSetup.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';

/** The question before a setup goes, for everybody. */
export const CarSetupDeleteModal = deleteConfirmation<{ _id: string; name?: string | null }>({
  title: 'Delete Car Setup',
  button: 'Delete',
  // Without a name the last line holds just the question mark.
  question: ({ name }) => (
    <>
      Are you sure you want to delete the car setup:
      <br />
      <strong>{name}</strong>?
    </>
  ),
  useMutation: useRemoveCarSetupMutation,
  done: 'Setup deleted',
  failed: 'Unable to delete the setup!',
  refresh: ['GetDataOverviewCarSetupsInfiniteQuery'],
});
