/*
 * Lays out the editable fields of a part in one column, all bound to the form through the control
 * that is passed in. The plain text fields are drawn from two lists of rows, and the selects and
 * the notes are components of their own. The override of the reading location appears only when a
 * part is given, since its options follow from that part's specification. No state is kept here,
 * so values and validation live in the form.
 */
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { PlainBase } from '../../ui/form/PlainBase.tsx';
import { SelectFieldMultiple } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { PartNotesField } from './PartNotesField.tsx';
import { besideLabel, type PartControl } from './part-control.ts';
import type { PartFormValues } from './part-record.ts';
import {
  PartDetailEligibleEventSelect,
  PartDetailLocationSelect,
  PartDetailManufacturerSelect,
  PartDetailStatusSelect,
  PartDetailTeamsSelect,
  PartDetailUserPartTypeSelect,
} from './part-selects.tsx';
import { returnReadingLocationForReadingsRequired } from './reading-locations.ts';

interface PartDetailFieldsRHCProps {
  control: PartControl;
  /** A new part has none yet: it has no places of its own either. */
  part?: Pick<PartForPartEditPageVars, 'specification'>;
}

/**
 * The name must be a key of the form's values, so a row can't point to a field that the form
 * doesn't hold.
 */
type TextRow = readonly [name: keyof PartFormValues, label: string, rules?: { required: string }];

/**
 * Drawn in this order. The reference is the one text that must be filled in before the form can be
 * submitted.
 */
const texts: TextRow[] = [
  ['reference', 'Part Reference:', { required: 'Required field' }],
  ['partNumber', 'Part Number:'],
  ['displayName', 'Part Display Name:'],
];

/**
 * A list of its own because the manufacturer select is drawn between the two.
 */
const makersTexts: TextRow[] = [
  ['manufacturerPartID', 'Manufacturer Part ID:'],
  ['manufacturerSerialNumber', 'Manufacturer Serial:'],
  ['description', 'Description:'],
];

/** The fields of a part, those of its specification apart. */
export function PartDetailFieldsRHC({ control, part }: PartDetailFieldsRHCProps) {
  // The field name is also the React key, so a name may stand only once within a list.
  const draw = ([name, label, rules]: TextRow) => (
    <TextField {...besideLabel} key={name} control={control} name={name} label={label} rules={rules} />
  );
  return (
    <div className="flex flex-col gap-2">
      <h2 className="font-semibold text-strong">Part Details</h2>
      {texts.map(draw)}
      <PartDetailManufacturerSelect control={control} />
      {makersTexts.map(draw)}
      <PartDetailUserPartTypeSelect control={control} />
      <PartDetailTeamsSelect control={control} />
      <PartDetailLocationSelect control={control} />
      {part && <ReadingOverride control={control} part={part} />}
      <PartDetailEligibleEventSelect control={control} />
      <PartDetailStatusSelect control={control} />
      <PlainBase labelOnly label="Notes:">
        <PartNotesField control={control} />
      </PlainBase>
    </div>
  );
}

/**
 * Required makes the part mandatory here, which the caller ensures by drawing this only when there
 * is one. The specification inside it can still be null.
 */
function ReadingOverride({ control, part: { specification } }: Required<PartDetailFieldsRHCProps>) {
  const kind = specification?.readingsRequired;
  // Without a specification, or with one that requires no readings, the select is still drawn but
  // offers nothing. Otherwise each location serves as both label and value.
  const locations = kind ? returnReadingLocationForReadingsRequired(kind) : [];
  return (
    <SelectFieldMultiple
      {...besideLabel}
      enableSearch
      control={control}
      name="readingLocationOverride"
      label="Reading Override:"
      options={locations.map((value) => ({ label: value, value }))}
    />
  );
}
