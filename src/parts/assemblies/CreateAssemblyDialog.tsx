import { useNavigate } from 'react-router';
import { EnumAssemblyType } from '../../api/generated/enumerations/EnumAssemblyType.ts';
import { useAddAssemblyMutation } from '../../api/generated/operations/AddAssembly.ts';
import { useGetAllChassisSpecsBasicInfoQuery } from '../../api/generated/operations/GetAllChassisSpecsBasicInfo.ts';
import { useWrite } from '../../api/useWrite.ts';
import { sortByName } from '../../domain/sorting.ts';
import { assembliesPaths } from '../../frame/base/paths.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InputFormField } from '../../ui/older-form/InputFormField.tsx';
import { ModalForm } from '../../ui/older-form/ModalForm.tsx';
import { assemblyQueries } from '../assembly/assembly-queries.ts';
import { chassisSpecsIn } from './chassis-specs.ts';

interface NewAssembly {
  name: string;
  reference: string;
  chassisSpecID: string;
  type: EnumAssemblyType | '';
}

const nothing: NewAssembly = { name: '', reference: '', chassisSpecID: '', type: '' };

export function CreateAssemblyDialog({ open, setOpen }: RowDialogProps) {
  const navigate = useNavigate();
  const { data: specs = [] } = useGetAllChassisSpecsBasicInfoQuery(undefined, { select: chassisSpecsIn });
  const add = useWrite({
    useMutation: useAddAssemblyMutation,
    done: 'Assembly Created',
    failed: (reason) => reason || 'Unable to create the assembly',
    refresh: assemblyQueries,
  });
  return (
    <ModalForm
      title="Create Assembly"
      open={open}
      setOpen={setOpen}
      initialValues={nothing}
      modalClassNames="w-120"
      onSubmit={async ({ type, ...values }) => {
        const { addAssembly } = await add({ record: { ...values, type: type || null } });
        setOpen(false);
        if (addAssembly?.recordId) void navigate(assembliesPaths.getIdPath({ id: addAssembly.recordId }));
      }}
    >
      <InputFormField name="name" label="Assembly Name" autoFocus />
      <InputFormField name="reference" label="Assembly Reference" required />
      <InputFormField as="select" name="chassisSpecID" label="Chassis" required>
        <option value="">Please select a chassis spec</option>
        {specs.toSorted(sortByName).map(({ _id, name, version }) => (
          <option key={_id} value={_id}>
            {name} - {version}
          </option>
        ))}
      </InputFormField>
      <InputFormField as="select" name="type" label="Assembly Type" required>
        <option value="" aria-label="None" />
        {Object.values(EnumAssemblyType).map((type) => (
          <option key={type} value={type}>
            {type.replace('_', ' ')}
          </option>
        ))}
      </InputFormField>
    </ModalForm>
  );
}
