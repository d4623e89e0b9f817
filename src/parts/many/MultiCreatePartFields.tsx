/*
 * Renders the inputs of the older form for many parts: naming, manufacturer, type, status, owners
 * and specification. The inputs find their values by name in the surrounding stateful form, so the
 * names here must match the keys of `MultiCreateValues`. Two small components read that form as
 * well: one warns about serial numbers, the other lets a specification be chosen.
 */
import { useMemo, useState } from 'react';
import { useGetAllManufacturersQuery } from '../../api/generated/operations/GetAllManufacturers.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import { useGetSpecificationByIdQuery } from '../../api/generated/operations/GetSpecificationById.ts';
import { IconButton } from '../../ui/Button.tsx';
import { useFormStateValues } from '../../ui/form/useFormStateValues.ts';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { OwnersField } from '../fields/OwnersField.tsx';
import { PartStatusOptions } from '../fields/PartStatusOptions.tsx';
import { partTypeOptions } from '../fields/part-enums.ts';
import { namedOptions } from '../fields/part-selects.tsx';
import { checkManufacturerSerials, type MultiCreateValues, numberedParts } from './multi-create-parts.ts';
import { SelectSpecificationModal } from './SelectSpecificationModal.tsx';

type Option = { label: string; value: string };

/**
 * Gives nothing while the entries are loading, so a select then holds only its blank option. The
 * value is also the key and must be unique in its list.
 */
const optionsOf = (entries: readonly Option[] | undefined) =>
  entries?.map(({ label, value }) => (
    <option key={value} value={value}>
      {label}
    </option>
  ));

export function MultiCreatePartFields() {
  const { data: manufacturers } = useGetAllManufacturersQuery(undefined, {
    select: (answer) => namedOptions(answer.manufacturers?.items),
  });
  // Sorted by label here, on a copy, because `partTypeOptions` is also used without this sorting.
  const { data: types } = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, {
    select: (answer) => partTypeOptions(answer).toSorted((a, b) => a.label.localeCompare(b.label)),
  });
  return (
    <>
      <h2 className="font-semibold text-strong">Part Reference:</h2>
      <InputFormField name="nameX" label="Name (x)" />
      <InputFormField name="nameY" label="Name2 (y)" />
      <InputFormField name="partNumberRange" label="Part number range (1,3,7 or 20:100)" />
      <InputFormField as="number" name="leadingZeros" label="Leading zeroes" />
      <InputFormField name="format" label="Part Reference Format (x=name, y=name2, n=number)" />
      <SerialWarning />
      <InputFormField name="manufacturerSerialNumber" label="Manufacturer serial number(s)" />
      <InputFormField name="manufacturerPartID" label="Manufacturer Part ID" />
      <InputFormField as="select" name="manufacturerID" label="Manufacturer">
        <option value="" />
        {optionsOf(manufacturers)}
      </InputFormField>
      <InputFormField as="select" name="userEnumPartTypeID" label="Part Type">
        <option value="">Select</option>
        {optionsOf(types)}
      </InputFormField>
      <InputFormField as="select" name="partStatus.userEnumPartStatusID" label="Part Status">
        <PartStatusOptions />
      </InputFormField>
      <OwnersField />
      <SpecificationField />
    </>
  );
}

/**
 * Compares the serial numbers with the number of parts as both are typed. It only shows a message
 * and does not itself hold back the submit.
 */
function SerialWarning() {
  const { values } = useFormStateValues<MultiCreateValues>();
  const { partNumberRange, manufacturerSerialNumber } = values;
  // The count comes from the same function that the page asks before it creates the parts, so
  // warning and question speak of the same number.
  const { count } = useMemo(() => numberedParts(values), [values]);
  const { show, lines } = checkManufacturerSerials(partNumberRange, manufacturerSerialNumber, count);
  if (!show) return null;
  return (
    <WarningMessage isFixed condensed isFullWidth classNames="mb-2">
      <div className="text-left">
        {lines.map((line) => (
          <p key={line}>{line}</p>
        ))}
      </div>
    </WarningMessage>
  );
}

/**
 * Holds only an id in the form and looks up the name for display. An empty id means that nothing
 * is chosen: no query runs and a warning takes the place of the name.
 */
function SpecificationField() {
  const { value: chosenID, onChange } = useStatefulField('specificationID');
  const [isOpen, setOpen] = useState(false);
  const { data: name } = useGetSpecificationByIdQuery(
    { id: chosenID },
    {
      enabled: !!chosenID,
      // Not every kind of specification in the answer need have a name, hence the `in` check.
      // Without one, or while loading, the disabled input stays empty.
      select: ({ specification }) => (specification && 'name' in specification ? specification.name : undefined),
    },
  );
  // The modal is mounted only while open, so it starts afresh each time. It gets the field's own
  // `onChange`, which puts the choice straight into the form.
  return (
    <div className="mt-2 flex items-center gap-2">
      <span className="shrink-0">Select a specification</span>
      <IconButton
        icon={isOpen ? ChevronDown : ChevronRight}
        label="Select a specification"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {chosenID ? (
        <StyledInput aria-label="Selected specification" disabled value={name ?? ''} />
      ) : (
        <WarningMessage condensed isFixed text="No specification selected" />
      )}
      {isOpen && <SelectSpecificationModal setOpen={setOpen} chosenID={chosenID} choose={onChange} />}
    </div>
  );
}
