/*
 * Ties a checkbox to one boolean of a react-hook-form form: usePlainField supplies value and
 * handlers, PlainCheckbox draws them.
 */
import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainCheckbox, type PlainCheckboxProps } from './PlainCheckbox.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

export function CheckboxField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  ...box
}: Omit<FieldBinding<V, N>, 'rules'> & Bound<PlainCheckboxProps>) {
  const { field, frame } = usePlainField({ control, name }, box.disabled);
  // The frame is spread after the caller's own properties, so it wins where both set one. A
  // missing value counts as unticked.
  return (
    <PlainCheckbox
      {...box}
      {...frame}
      ref={field.ref}
      name={name}
      value={Boolean(field.value)}
      onChange={field.onChange}
      onBlur={field.onBlur}
    />
  );
}
