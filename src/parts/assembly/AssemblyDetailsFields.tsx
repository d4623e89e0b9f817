/*
 * Lays out the fields of the assembly form and gathers the options for its selects. Name,
 * reference, template and user type are bound to the form through `control`, whereas assembly type
 * and chassis spec are read straight from the record and shown disabled, so they never become part
 * of an edit. The template check receives both the form control and the record, and supplies the
 * template options as well as the summary of required parts.
 */
import type { Control } from 'react-hook-form';
import { useGetUserEnumsForEditAssemblyPageQuery } from '../../api/generated/operations/GetUserEnumsForEditAssemblyPage.ts';
import { sortByName } from '../../domain/sorting.ts';
import { versionText } from '../../domain/version-text.ts';
import { PlainBase } from '../../ui/form/PlainBase.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { TextField } from '../../ui/form/TextField.tsx';
import { known } from '../fields/known.ts';
import { useChassisSpecs } from '../fields/useChassisSpecs.ts';
import type { AssemblyDetails } from './AssemblyDetailsForm.tsx';
import { type Assembly, isChassis } from './assembly.ts';
import { RequiredPartsSummary } from './RequiredPartsSummary.tsx';
import { useAssemblyTemplateCheck } from './useAssemblyTemplateCheck.ts';

interface AssemblyDetailsFieldsProps {
  assembly: Assembly;
  control: Control<AssemblyDetails>;
}

/**
 * The values must match the two strings that the disabled select derives from `isChassis`, or it
 * would show no label.
 */
const types: SelectOption[] = [
  { label: 'CHASSIS', value: 'CHASSIS' },
  { label: 'SUB ASSEMBLY', value: 'SUB_ASSEMBLY' },
];
/**
 * The value '' is also what the form uses for an assembly without a user type, so such a record
 * shows "None" rather than an unknown choice.
 */
const none: SelectOption[] = [{ label: 'None', value: '' }];

export function AssemblyDetailsFields({ assembly, control }: AssemblyDetailsFieldsProps) {
  // The hook may have no specs yet; the list is then empty, and the disabled select has no label
  // for the ID until they arrive.
  const chassisSpecs = (useChassisSpecs() ?? []).map((spec) => ({
    label: `${spec.name} - ${versionText(spec)}`,
    value: spec._id,
  }));
  // Until the query answers, "None" is the only option.
  const { data: userTypes = none } = useGetUserEnumsForEditAssemblyPageQuery(undefined, {
    // "None" is put in front after sorting, so it stays on top: types named B and A come out as
    // None, A, B.
    select: ({ assemblyTypeEnums }) => [
      ...none,
      ...known(assemblyTypeEnums?.items)
        .toSorted(sortByName)
        .map(({ _id, name }) => ({ label: name ?? '', value: _id })),
    ],
  });
  // The summary can be absent, in which case the whole "Required Parts" block is left out below.
  const { options: templates, summary } = useAssemblyTemplateCheck(control, assembly);
  return (
    <div className="grid grid-cols-1 items-start gap-x-4 gap-y-2 sm:grid-cols-2 lg:grid-cols-4">
      <TextField control={control} name="name" label="Assembly Name" rules={{ required: 'Required field' }} />
      <TextField control={control} name="reference" label="Assembly Reference" rules={{ required: 'Required field' }} />
      <PlainCustomSelect
        select="single"
        label="Assembly Type"
        toolTipText="Chassis or sub-assembly. Set at creation."
        options={types}
        value={isChassis(assembly) ? 'CHASSIS' : 'SUB_ASSEMBLY'}
        disabled
      />
      <PlainCustomSelect
        select="single"
        label="Chassis Spec"
        toolTipText="Chassis spec this assembly belongs to; scopes which parts can be added. Set at creation."
        options={chassisSpecs}
        value={assembly.chassisSpecID}
        disabled
      />
      <SelectFieldSingle
        control={control}
        name="assemblyTemplateID"
        label="Assembly Template"
        toolTipText="Blueprint of parts this assembly should contain; the required-parts field shows which are present or missing."
        enableSearch
        options={templates}
      />
      <SelectFieldSingle
        control={control}
        name="userEnumAssemblyTypeID"
        label="User Enum Assembly Type"
        toolTipText="Custom category for filtering and sorting assemblies. Managed on the User Enums admin page."
        enableSearch
        options={userTypes}
      />
      {summary && (
        <PlainBase labelOnly label="Required Parts">
          <RequiredPartsSummary summary={summary} />
        </PlainBase>
      )}
    </div>
  );
}
