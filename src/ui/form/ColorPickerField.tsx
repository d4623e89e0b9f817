/*
 * Ties a colour picker to one value of a react-hook-form form: usePlainField supplies value and
 * handlers, PlainColorPicker draws them.
 */
import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainColorPicker, type PlainColorPickerProps } from './PlainColorPicker.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

export function ColorPickerField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  ...picker
}: Omit<FieldBinding<V, N>, 'rules'> & Bound<PlainColorPickerProps>) {
  const { field, frame } = usePlainField({ control, name }, picker.disabled);
  // An undefined value reaches the picker as null, but an empty string passes unchanged, since ??
  // replaces only null and undefined.
  return (
    <PlainColorPicker
      {...picker}
      {...frame}
      name={name}
      value={field.value ?? null}
      onChange={field.onChange}
      onBlur={field.onBlur}
    />
  );
}
