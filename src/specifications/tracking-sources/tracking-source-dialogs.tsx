/*
 * Defines the three dialogs that write tracking sources, built from the shared form, edit and
 * delete helpers. Each of them refreshes the same queries after a write, so the list and the alias
 * table follow. The create dialog is opened with a chassis specification id, the other two with a
 * source that carries the id of the open version.
 */
import { pick } from 'es-toolkit';
import { useAddTrackingSourceMutation } from '../../api/generated/operations/AddTrackingSource.ts';
import { useRemoveTrackingSourceFromChassisSpecMutation } from '../../api/generated/operations/RemoveTrackingSourceFromChassisSpec.ts';
import { useUpdateTrackingSourceMutation } from '../../api/generated/operations/UpdateTrackingSource.ts';
import type { CreateOneTrackingSourceInput } from '../../api/generated/types.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { editModal } from '../../records/editModal.tsx';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { AliasTable } from './AliasTable.tsx';
import { TrackingSourceFields } from './TrackingSourceFields.tsx';
import { readTrackingSources, trackingSourceQueries as refresh, type TrackingSource } from './tracking-sources.ts';

/** A source with the version on whose page it is opened. */
type OpenedSource = TrackingSource & { chassisSpecID: string };

/** Its row is the first version of the specification. */
export const CreateTrackingSourceModal = formModal({
  title: 'Create Tracking Source',
  fields: <TrackingSourceFields isNew />,
  initialValues: {},
  useMutation: useAddTrackingSourceMutation,
  // The second argument is what the dialog was opened with, here the root id. It is spread last,
  // so no form value can replace it.
  variables: (values: CreateOneTrackingSourceInput, chassisSpecID: string) => ({
    record: { ...withoutEmpty(values), chassisSpecID },
  }),
  failed: (reason) => `Unable to create tracking record: ${reason}`,
  refresh,
});

export const UpdateTrackingSourceModal = editModal({
  title: 'Update Tracking Source',
  fields: (
    <>
      <TrackingSourceFields />
      <AliasTable />
    </>
  ),
  // Reads the source afresh instead of relying on the row that was clicked. The result is
  // undefined when the source is gone by then. `chassisSpecID` is put back because the server's
  // record does not bring it in this shape.
  read: async ({ _id, chassisSpecID }: OpenedSource) => {
    const source = (await readTrackingSources(chassisSpecID)).find((one) => one._id === _id);
    return source && { ...source, chassisSpecID };
  },
  // The aliases and `sourceIDs` are left out of the form's values, because `AliasTable` stores
  // them on its own. `_id` is kept for that table's lookup.
  values: (source) => pick(source, ['_id', 'name', 'displayUnit', 'NDecimals', 'description']),
  useMutation: useUpdateTrackingSourceMutation,
  variables: (record, { _id }) => ({ id: _id, record }),
  done: 'Tracking source updated',
  failed: (reason) => `Unable to update tracking source: ${reason}`,
  refresh,
});

export const DeleteTrackingSourceModal = deleteConfirmation({
  title: 'Delete Tracking Source',
  button: 'Delete',
  question: ({ name }: OpenedSource) => `Do you want to delete: "${name ?? ''}"?`,
  useMutation: useRemoveTrackingSourceFromChassisSpecMutation,
  failed: 'Unable to delete tracking record',
  refresh,
});
