import { useNavigate, useParams } from 'react-router';
import { useAddDepartmentMutation } from '../../api/generated/operations/AddDepartment.ts';
import { useGetDepartmentForDepartmentEditPageQuery } from '../../api/generated/operations/GetDepartmentForDepartmentEditPage.ts';
import { useUpdateDepartmentMutation } from '../../api/generated/operations/UpdateDepartment.ts';
import { useWrite } from '../../api/useWrite.ts';
import { departmentsPaths } from '../../frame/base/paths.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { emptyAsNull } from '../../records/write.ts';
import { FullPageForm } from '../../ui/older-form/FullPageForm.tsx';
import { InputFormFieldSmall } from '../../ui/older-form/InputFormFieldSmall.tsx';
import { CREATEDEPARTMENT, departmentsGrid } from './departments.ts';

const newDepartment = { name: '' };

/** Adds or edits a department. Saved, a new one is edited from then on: the next save must not add a second. */
export function DepartmentEditPage() {
  const { id = CREATEDEPARTMENT } = useParams();
  const isNew = id === CREATEDEPARTMENT;
  const navigate = useNavigate();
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
  const update = useWrite({
    useMutation: useUpdateDepartmentMutation,
    done: 'Department updated',
    failed: 'Unable to update department',
    refresh: [departmentsGrid, 'GetDepartmentForDepartmentEditPage'],
  });

  async function save({ name }: { name?: string | null }) {
    if (!isNew) return update({ id, record: emptyAsNull({ name }) });
    const { addDepartment } = await add({ record: { name } });
    const newID = addDepartment?.recordId;
    if (newID) void navigate(departmentsPaths.getIdPath({ id: newID }), { replace: true });
  }

  // An empty form in its place would be saved over what couldn't be read.
  if (!isNew && !department) return <RecordState data={department} isError={isError} missing="Department not found." />;
  return (
    <FullPageForm
      title={isNew ? 'Add Department' : 'Update Department'}
      denyNavigationWhenUnsavedChanges
      initialValues={department ?? newDepartment}
      onSubmit={save}
    >
      <InputFormFieldSmall name="name" label="Name" required textAlign="left" />
    </FullPageForm>
  );
}
