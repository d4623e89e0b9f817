/*
 * Builds the three dialogs that add, change and remove the tracking items of a custom
 * specification, each from a shared modal builder and one generated mutation. The values of the
 * create and the edit form both pass through itemInput, which clears an item's own unit and
 * decimals once it has a source. After that, creation runs them through withoutEmpty and editing
 * through emptyAsNull. All three refresh the same list of queries.
 */
import { useAddTrackingItemMutation } from '../../../api/generated/operations/AddTrackingItem.ts';
import { useRemoveTrackingItemMutation } from '../../../api/generated/operations/RemoveTrackingItem.ts';
import { useUpdateTrackingItemMutation } from '../../../api/generated/operations/UpdateTrackingItem.ts';
import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { deleteConfirmation } from '../../../records/deleteConfirmation.tsx';
import { editModal } from '../../../records/editModal.tsx';
import { formModal } from '../../../records/formModal.tsx';
import { emptyAsNull, withoutEmpty } from '../../../records/write.ts';
import { customSpecQueries } from '../custom-spec.ts';
import { readTracked } from './readTracked.ts';
import { TrackingItemFields } from './TrackingItemFields.tsx';
import { itemInput, itemValuesOf, type TrackingItem, type TrackingItemValues } from './tracking-item.ts';

/**
 * Adds the item form's own query to those of the custom specification. The measurement dialogs get
 * by with customSpecQueries alone.
 */
const refresh = [...customSpecQueries, 'GetTrackingItemByIDForTrackingItemFields'] as const;

export const CreateTrackingItemModal = formModal({
  title: 'Create a tracking item',
  button: 'Submit',
  fields: <TrackingItemFields />,
  initialValues: {},
  useMutation: useAddTrackingItemMutation,
  // A new item belongs to the root: with _id 'b' and rootSpecificationID 'a' the record gets 'a',
  // and without a root it gets 'b'. The form values' own _id is taken off, since the item has none
  // before it is stored.
  variables: (values: Partial<TrackingItemValues>, { _id, rootSpecificationID }: CustomSpecificationItem) => {
    const { _id: _none, ...record } = withoutEmpty(itemInput(values as TrackingItemValues));
    return { record: { ...record, specificationID: rootSpecificationID ?? _id } };
  },
  done: 'Tracking Item Added',
  // An empty reason gives way to the fixed text too, which ?? would not do.
  failed: (reason) => reason || 'Unable to create tracking item',
  refresh,
});

export const EditTrackingItemModal = editModal({
  title: 'Edit tracking item',
  button: 'Submit',
  fields: <TrackingItemFields />,
  read: (item: TrackingItem) => readTracked('trackingItems', item),
  values: itemValuesOf,
  // A number means something with its unit alone.
  together: [['trackingSourceID', 'displayUnit', 'NDecimals']],
  // itemInput comes first: an item with a source, displayUnit 'mm' and NDecimals 2 goes on with
  // null for both of these.
  toRecord: (values) => emptyAsNull(itemInput(values)),
  useMutation: useUpdateTrackingItemMutation,
  variables: (record, { _id }) => ({ id: _id, record }),
  done: 'Tracking Item Updated',
  failed: 'Unable to update tracking item',
  refresh,
});

export const RemoveTrackingItemModal = deleteConfirmation({
  title: 'Remove tracking item',
  button: 'Remove',
  // Without a name the question ends in ": ?" instead of showing "null".
  question: ({ name }: TrackingItem) => `Are you sure you want to remove the tracking item: ${name ?? ''}?`,
  useMutation: useRemoveTrackingItemMutation,
  done: 'Tracking Item Removed',
  failed: 'Unable to remove tracking item',
  refresh,
});
