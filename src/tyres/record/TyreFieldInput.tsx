/*
 * Picks the input that fits a tyre field's kind and binds it to a form under the given path. The
 * type of the form's values is generic, so the same switch serves a form for one tyre and a form
 * that nests tyres by corner. Control, name and label travel together to whichever input is
 * chosen, while the length and pressure units go only to the inputs that need them. Required text
 * has its own wrapper, which adds the rules and shows the message.
 */
import { type Control, type FieldPath, type FieldValues, useFormState } from 'react-hook-form';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { FieldMessage } from '../../ui/fieldLook.tsx';
import { DateTimeField } from '../../ui/form/DateTimeField.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { TyrePressureField, UnitNumberField } from '../../ui/form/UnitNumberField.tsx';
import type { TyreField } from '../fields/tyre-fields.ts';

interface TyreFieldInputProps<Values extends FieldValues> {
  field: TyreField;
  control: Control<Values>;
  /** path in the form's values */
  name: FieldPath<Values>;
  /**
   * Chosen by the caller, since a form may want a corner here instead of the field's name. The
   * message for a missing required text still uses `field.label`.
   */
  label: string;
  mileageUnit: EnumLengthUnit;
  pressureUnit: EnumPressureUnit;
}

/** The editor of one field of a tyre, in any form. */
export function TyreFieldInput<Values extends FieldValues>({
  field,
  mileageUnit,
  pressureUnit,
  ...bound
}: TyreFieldInputProps<Values>) {
  switch (field.kind) {
    case 'text':
      return field.required ? (
        <RequiredText {...bound} message={`${field.label} is required`} />
      ) : (
        <TextField {...bound} />
      );
    case 'number':
      return <NumberField {...bound} step={field.step} min={field.min} suffix={field.suffix} unit={field.unit} />;
    case 'mileage':
      return <UnitNumberField {...bound} typedUnit={{ type: 'LENGTH', unit: mileageUnit }} maxDecimals={3} min={0} />;
    case 'pressure':
      return <TyrePressureField {...bound} pressureUnit={pressureUnit} limitDecimals={2} />;
    case 'date':
      return <DateTimeField {...bound} />;
    case 'select':
      // A stored value that isn't among the options is shown as it is. A field without options
      // gets an empty list.
      return (
        <SelectFieldSingle
          {...bound}
          options={field.options ?? []}
          nullable={field.nullable}
          valuesNotInOptions="show-value-as-label"
        />
      );
  }
}

type RequiredTextProps<Values extends FieldValues> = Pick<TyreFieldInputProps<Values>, 'control' | 'name' | 'label'> & {
  message: string;
};

/** Blanks alone are nothing. */
function RequiredText<Values extends FieldValues>({ message, ...bound }: RequiredTextProps<Values>) {
  const { control, name } = bound;
  // `useFormState` subscribes to this one name, so the wrapper renders again when its error
  // changes. `getFieldState` only reads from the state it is given.
  const { error } = control.getFieldState(name, useFormState({ control, name }));
  // The `required` rule stops an empty string but lets "  " pass. Trimmed, that becomes '' and the
  // message is returned; null and undefined end the same way.
  const validate = (text: unknown) => String(text ?? '').trim() !== '' || message;
  return (
    <>
      <TextField {...bound} rules={{ required: message, validate }} />
      <FieldMessage>{error?.message}</FieldMessage>
    </>
  );
}
