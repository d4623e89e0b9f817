/*
 * Builds two dialogs around one shared name field: one adds a specification group, the other
 * renames an existing one. Adding sends the typed name with the id of the row the dialog was
 * opened on. Editing reads the group by its id, takes the form values from that answer and sends
 * the update back to the same id. Both name the same queries to refresh.
 */
import { fetcher } from '../../api/fetcher.ts';
import { useAddSpecificationGroupMutation } from '../../api/generated/operations/AddSpecificationGroup.ts';
import { GetSpecificationGroupByIdDocument } from '../../api/generated/operations/GetSpecificationGroupById.ts';
import { useUpdateSpecificationGroupMutation } from '../../api/generated/operations/UpdateSpecificationGroup.ts';
import { editModal } from '../../records/editModal.tsx';
import { formModal } from '../../records/formModal.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { customSpecQueries as refresh } from './custom-spec.ts';

interface Group {
  _id: string;
  name: string | null;
}

const fields = <InputFormField name="name" label="Name" required />;

/** Its row is the chassis specification that gets the group. */
export const AddSpecGroupModal = formModal({
  title: 'Add Spec Group',
  button: 'Add Spec Group',
  fields,
  initialValues: { name: '' },
  useMutation: useAddSpecificationGroupMutation,
  // The row is the bare id string here, not an object, so it goes into the request as it is.
  variables: ({ name }, chassisSpecID: string) => ({ chassisSpecID, record: { name } }),
  done: 'Specification group created',
  failed: 'Unable to create specification',
  refresh,
});

/** A group is the same in all versions that have it. */
export const EditSpecGroupModal = editModal({
  title: 'Edit Spec Group',
  button: 'Edit Spec Group',
  fields,
  // `fetcher` returns a function that does the request, hence the second pair of parentheses.
  read: async ({ _id }: Group): Promise<Group | null> =>
    (await fetcher(GetSpecificationGroupByIdDocument, { id: _id })()).specificationGroup,
  // The id stays out of the form values, and so out of the record; `variables` below takes it from
  // the row instead.
  values: ({ name }) => ({ name }),
  useMutation: useUpdateSpecificationGroupMutation,
  variables: (record, { _id }) => ({ specificationGroupId: _id, record }),
  done: 'Specification group updated',
  failed: 'Unable to update specification group',
  refresh,
});
