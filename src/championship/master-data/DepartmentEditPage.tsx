/*
 * Shows one form for adding a department and for editing one, told apart by the ID in the route.
 * An existing department is loaded and kept as it was opened, and saving passes that opened state
 * along with the new name, so that the update can be merged with what is stored by then. A new one
 * is added, after which the page moves to the route of the ID it was given. From there the same
 * component works as an edit page.
 */
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import { useAddDepartmentMutation } from '../../api/generated/operations/AddDepartment.ts';
import {
  GetDepartmentForDepartmentEditPageDocument,
  useGetDepartmentForDepartmentEditPageQuery,
} from '../../api/generated/operations/GetDepartmentForDepartmentEditPage.ts';
import { useUpdateDepartmentMutation } from '../../api/generated/operations/UpdateDepartment.ts';
import type { UpdateDepartmentMutationVariables } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { departmentsPaths } from '../../frame/base/paths.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { InputFormFieldSmall } from '../../ui/stateful-form/InputFormFieldSmall.tsx';
import { useLeavePage } from '../../ui/useLeavePage.ts';
import { CREATEDEPARTMENT, departmentsGrid } from './departments.ts';

type Department = { name?: string | null };
const newDepartment: Department = { name: '' };

/** Adds or edits a department. Saved, a new one is edited from then on: the next save must not add a second. */
export function DepartmentEditPage() {
  // A route without an ID counts as adding, just like the ID that stands for a new department.
  const { id = CREATEDEPARTMENT } = useParams();
  const isNew = id === CREATEDEPARTMENT;
  const leave = useLeavePage();
  // There is nothing to load for a new department, so the query stays off.
  const { data, isError } = useGetDepartmentForDepartmentEditPageQuery(
    { id },
    { enabled: !isNew, select: ({ department }) => department },
  );
  const department = useOpenRecord(id, data);
  const add = useWrite({
    useMutation: useAddDepartmentMutation,
    done: 'Department created',
    failed: 'Unable to create department',
    refresh: [departmentsGrid],
  });
  // Unlike adding, updating may meet changes by someone else; question is what the merge has to
  // ask the user and must be rendered below.
  const { save: update, question } = useMergedWrite<Department, UpdateDepartmentMutationVariables>({
    // Fetches the department directly instead of taking the query's data, which may be older than
    // what is stored now.
    read: async () => (await fetcher(GetDepartmentForDepartmentEditPageDocument, { id })()).department,
    useMutation: useUpdateDepartmentMutation,
    // The ID comes from the route and is sent beside the record, not inside it.
    variables: (record) => ({ id, record }),
    done: 'Department updated',
    failed: 'Unable to update department',
    refresh: [departmentsGrid, 'GetDepartmentForDepartmentEditPage'],
  });

  async function save({ name }: Department, opened: Department) {
    // opened is what the form started from, which lets the merge tell this user's change from a
    // change made elsewhere.
    if (!isNew) return update(opened, { name });
    const { addDepartment } = await add({ record: { name } });
    const newID = addDepartment?.recordId;
    // Replacing the history entry keeps the back button from returning to the form for adding.
    // Without an ID in the answer the page stays where it is.
    if (newID) leave(departmentsPaths.getIdPath({ id: newID }), { replace: true });
  }

  // An empty form in its place would be saved over what couldn't be read.
  if (!isNew && !department) return <RecordState data={department} isError={isError} missing="Department not found." />;
  return (
    <>
      <FullPageForm
        title={isNew ? 'Add Department' : 'Update Department'}
        denyNavigationWhenUnsavedChanges
        isNew={isNew}
        initialValues={department ?? newDepartment}
        onSubmit={(values, _form, opened) => save(values, opened)}
      >
        <InputFormFieldSmall name="name" label="Name" required textAlign="left" />
      </FullPageForm>
      {question}
    </>
  );
}
