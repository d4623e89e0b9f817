/*
 * Lists the locations page by page and hangs on the table the dialogs that add, edit and delete
 * one. The dialogs are built once, as constants of the module, and the table gets them as
 * components. One key ties them together: the table is keyed by it, and each of the three writes
 * names it to be refreshed. The list's own query also serves the edit dialog, which asks it again
 * for a single record.
 */
import { fetcher } from '../../api/fetcher.ts';
import { useAddLocationMutation } from '../../api/generated/operations/AddLocation.ts';
import { GetLocationsForLocationListPageDocument } from '../../api/generated/operations/GetLocationsForLocationListPage.ts';
import { useRemoveLocationMutation } from '../../api/generated/operations/RemoveLocation.ts';
import { useUpdateLocationMutation } from '../../api/generated/operations/UpdateLocation.ts';
import type { GetLocationsForLocationListPageQuery } from '../../api/generated/types.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { editModal } from '../../records/editModal.tsx';
import { formModal } from '../../records/formModal.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * The generated type allows null for the connection, for its items and for a single entry, so each
 * level is stripped in turn to reach the type of one row.
 */
type Location = NonNullable<
  NonNullable<NonNullable<GetLocationsForLocationListPageQuery['locations']>['items']>[number]
>;

/**
 * The table's `queryKey` and each `refresh` must use this same text, since the writes reach the
 * list's pages through it.
 */
const grid = 'GetLocationsForLocationListPageInfiniteQuery';

const CreateLocationModal = formModal({
  title: 'Create Location',
  initialValues: { name: '' },
  fields: <InputFormField name="name" label="Name" />,
  useMutation: useAddLocationMutation,
  // A form with the name "North" sends { record: { name: 'North' } }; the other fields are left to
  // the edit dialog.
  variables: ({ name }) => ({ record: { name } }),
  done: 'Location added',
  failed: 'Something went wrong, when adding the location.',
  refresh: [grid],
});

/**
 * Only the row's id is used: the list's query is filtered by it, with a page of one, and the first
 * item is the answer. No match gives undefined. `fetcher` returns a function, hence the second
 * pair of parentheses.
 */
async function readLocation({ _id }: Location) {
  const { locations } = await fetcher(GetLocationsForLocationListPageDocument, { filter: { _id }, perPage: 1 })();
  return locations?.items?.[0];
}

const EditLocationModal = editModal({
  title: 'Edit Location',
  read: readLocation,
  fields: (
    <div className="grid grid-cols-2 gap-2 [&>:nth-child(-n+2)]:col-span-2">
      <InputFormField name="name" label="Name" />
      <InputFormField name="description" label="Description" />
      <InputFormField name="addressLine1" label="Address Line 1" />
      <InputFormField name="addressLine2" label="Address Line 2" />
      <InputFormField name="postcode" label="Postcode" />
      <InputFormField name="country" label="Country" />
      <InputFormField name="contact" label="Contact" />
      <InputFormField name="email" label="E-Mail" />
      <InputFormField name="phone" label="Phone" />
    </div>
  ),
  useMutation: useUpdateLocationMutation,
  // The id comes from the second argument and stands beside the record, not within it.
  variables: (record, { _id }) => ({ id: _id, record }),
  done: 'Location updated',
  failed: 'Something went wrong, when updating the location.',
  refresh: [grid],
});

const DeleteLocationConfirmation = deleteConfirmation<Location>({
  title: 'Delete Location Confirmation',
  button: 'Delete location',
  useMutation: useRemoveLocationMutation,
  done: 'Location removed',
  failed: 'Something went wrong, when deleting the location.',
  refresh: [grid],
});

/**
 * The column is a child of the table here, not an entry of a `columns` array. `||` shows "-" for
 * an empty name as well as for a missing one.
 */
export const LocationListPage = () => (
  <RecordPage title="Locations">
    <PagedRecordTable<Location>
      queryDoc={GetLocationsForLocationListPageDocument}
      queryKey={grid}
      localStorageKey="locations"
      defaultSortString="NAME_ASC"
      addText="Add new location"
      AddModal={CreateLocationModal}
      EditModal={EditLocationModal}
      DeleteConfirmation={DeleteLocationConfirmation}
    >
      <CellWrapper field="name" title="Name">
        {({ name }: Location) => name || '-'}
      </CellWrapper>
    </PagedRecordTable>
  </RecordPage>
);
