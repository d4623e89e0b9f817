/*
 * Draws the inputs of the template form: two texts and a table with a row for each entry of
 * requiredParts. The field array adds and removes rows, while the selects of a row bind themselves
 * to the form by a path such as requiredParts.0.location. No form is passed down by props, so
 * these fields must be rendered inside the one that provides it.
 */
import type { ReactNode } from 'react';
import { useFieldArray } from 'react-hook-form';
import { EnumAssemblyTemplateRequiredPartsLocation } from '../../api/generated/enumerations/EnumAssemblyTemplateRequiredPartsLocation.ts';
import { useGetPartTypeUserEnumsForAssemblyTemplateEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForAssemblyTemplateEditPage.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { known } from '../fields/known.ts';
import type { TemplateForm } from './assembly-template.ts';

/**
 * Built once, as the enum does not change. The options have no value attribute, so the browser
 * takes their text as the value, and that text must stay the enum value itself.
 */
const locations = Object.values(EnumAssemblyTemplateRequiredPartsLocation).map((location) => (
  <option key={location}>{location}</option>
));

export const AssemblyTemplateFields = () => (
  <>
    <InputFormField name="name" label="Name" required />
    <InputFormField name="description" label="Description" />
    <RequiredPartsFields />
  </>
);

/** Which part types must be built in, and where. */
function RequiredPartsFields() {
  const { fields, append, remove } = useFieldArray<TemplateForm>({ name: 'requiredParts' });
  const { data: types } = useGetPartTypeUserEnumsForAssemblyTemplateEditPageQuery(undefined, {
    select: ({ userEnums }) => known(userEnums?.items),
  });
  // Undefined until the types have loaded; until then the select offers just its empty choice.
  const typeOptions = types?.map(({ _id, name }) => (
    <option key={_id} value={_id}>
      {name}
    </option>
  ));
  // Rows are keyed by the ids that useFieldArray generates, not by their index. If the first of
  // three is removed, the other two keep their elements and only their paths move up, from
  // requiredParts.1 to requiredParts.0. An added row starts with two empty texts, which
  // templateToRecord leaves out if nothing is chosen.
  return (
    <div className="mt-2 flex flex-col items-start gap-2">
      <div className="w-full">
        <GridStyledTable
          headerItems={[
            { label: 'Part Type', columnWidth: 'w-1/2' },
            { label: 'Location', columnWidth: 'w-1/2' },
            { label: <span className="sr-only">Actions</span>, columnWidth: 'w-10' },
          ]}
          emptyText="No required parts yet"
          rowKeys={fields.map(({ id }) => id)}
          rowItems={fields.map((_, index) => [
            {
              cellStyle: 'py-1',
              value: (
                <Choice name={`requiredParts.${index}.userEnumPartTypeID`} label="Part Type" options={typeOptions} />
              ),
            },
            { value: <Choice name={`requiredParts.${index}.location`} label="Location" options={locations} /> },
            {
              value: (
                <IconButton
                  icon={Trash2}
                  label={`Remove required part ${index + 1}`}
                  isBesideField
                  onClick={() => remove(index)}
                />
              ),
            },
          ])}
        />
      </div>
      <Button icon={Plus} toolTip="Add Required Part" onClick={() => append({ location: '', userEnumPartTypeID: '' })}>
        Add
      </Button>
    </div>
  );
}

/**
 * One select of a row. Its empty option lets a choice be taken back, and a missing value is shown
 * as that option, which also keeps the select controlled.
 */
function Choice({ name, label, options }: { name: string; label: string; options: ReactNode }) {
  const { value, onChange, onBlur, ref } = useStatefulField(name);
  return (
    <StyledSelectSmall ref={ref} aria-label={label} value={value ?? ''} onChange={onChange} onBlur={onBlur}>
      <option value="" />
      {options}
    </StyledSelectSmall>
  );
}
