/*
 * Asks for the basics of a new assembly, stores it and then goes to its page. The form holds plain
 * strings, with an empty one for a choice not yet made, and the submit handler turns them into the
 * record. Closing and leaving happen only after the write has succeeded.
 */
import { EnumAssemblyType } from '../../api/generated/enumerations/EnumAssemblyType.ts';
import { useAddAssemblyMutation } from '../../api/generated/operations/AddAssembly.ts';
import { useWrite } from '../../api/useWrite.ts';
import { assembliesPaths } from '../../frame/base/paths.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { useLeavePage } from '../../ui/useLeavePage.ts';
import { assemblyQueries } from '../assembly/assembly-queries.ts';
import { ChassisSpecOptions } from '../fields/ChassisSpecOptions.tsx';

interface NewAssembly {
  name: string;
  reference: string;
  chassisSpecID: string;
  /**
   * The empty string is the select's blank option and no member of the enum.
   */
  type: EnumAssemblyType | '';
}

const nothing: NewAssembly = { name: '', reference: '', chassisSpecID: '', type: '' };

export function CreateAssemblyDialog({ open, setOpen }: RowDialogProps) {
  const leave = useLeavePage();
  const add = useWrite({
    useMutation: useAddAssemblyMutation,
    done: 'Assembly Created',
    // A reason given with the failure takes precedence over the general text.
    failed: (reason) => reason || 'Unable to create the assembly',
    refresh: assemblyQueries,
  });
  // Type labels are made from the enum values, so `SUB_ASSEMBLY` reads "SUB ASSEMBLY".
  return (
    <ModalForm
      title="Create Assembly"
      open={open}
      setOpen={setOpen}
      initialValues={nothing}
      modalClassNames="w-120"
      onSubmit={async ({ type, ...values }) => {
        // A blank type is sent as null. If the write rejects, the lines below don't run, and the
        // dialog stays open with what was typed.
        const { addAssembly } = await add({ record: { ...values, type: type || null } });
        setOpen(false);
        // Without an ID in the answer there is no page to go to, so the dialog just closes.
        if (addAssembly?.recordId) leave(assembliesPaths.getIdPath({ id: addAssembly.recordId }));
      }}
    >
      <InputFormField name="name" label="Assembly Name" autoFocus />
      <InputFormField name="reference" label="Assembly Reference" required />
      <InputFormField as="select" name="chassisSpecID" label="Chassis" required>
        <option value="">Please select a chassis spec</option>
        <ChassisSpecOptions />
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
