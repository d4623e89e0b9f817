/*
 * Describes the list of manufacturers with a dialog that adds one and a question before one is
 * deleted; editing leads to a page of its own. Both writes refresh the query that the list reads,
 * so its rows follow them.
 */
import { useAddManufacturerMutation } from '../../api/generated/operations/AddManufacturer.ts';
import { useGetAllManufacturersQuery } from '../../api/generated/operations/GetAllManufacturers.ts';
import { useRemoveManufacturerMutation } from '../../api/generated/operations/RemoveManufacturer.ts';
import type { GetAllManufacturersQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { manufacturersPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * Gives an empty list where the connection or its items are missing, and drops null entries: items
 * of [a, null] become [a].
 */
const itemsOf = ({ manufacturers }: GetAllManufacturersQuery) => (manufacturers?.items ?? []).filter(notNullish);
/**
 * Derived from the function, so the row type follows the fields that the query asks for.
 */
type Manufacturer = ReturnType<typeof itemsOf>[number];

const AddManufacturerModal = formModal({
  title: 'Add Manufacturer',
  initialValues: { name: '' },
  fields: <InputFormField name="name" label="Name" required />,
  useMutation: useAddManufacturerMutation,
  variables: ({ name }) => ({ record: { name } }),
  done: 'Manufacturer created',
  failed: 'Unable to create manufacturer',
  refresh: ['GetAllManufacturers'],
});

/**
 * The row type is written out because nothing in this description mentions a row from which it
 * could be inferred.
 */
const DeleteManufacturerConfirmation = deleteConfirmation<Manufacturer>({
  title: 'Delete Manufacturer Confirmation',
  button: 'Delete Manufacturer',
  useMutation: useRemoveManufacturerMutation,
  done: 'Manufacturer deleted',
  failed: 'Unable to delete manufacturer',
  refresh: ['GetAllManufacturers'],
});

export const ManufacturerListPage = listPage<Manufacturer>({
  title: 'Manufacturers',
  // The query takes no variables, so `undefined` holds their place before the options.
  useRows: () => useGetAllManufacturersQuery(undefined, { select: itemsOf }),
  columns: [{ field: 'name', flex: 1 }],
  addText: 'Add new Manufacturer',
  emptyText: 'No manufacturers yet',
  AddModal: AddManufacturerModal,
  editPath: ({ _id }) => manufacturersPaths.getIdPath({ id: _id }),
  DeleteConfirmation: DeleteManufacturerConfirmation,
});
