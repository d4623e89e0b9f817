/*
 * Binds PlainInput to a field of a react-hook-form form. The field receives the text as typed, so
 * a figure is stored as a string too.
 */
import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

/** Every property of a plain control but those that its field in the form decides. */
export type Bound<P> = Omit<P, 'ref' | 'name' | 'value' | 'defaultValue' | 'status' | 'error' | 'onChange' | 'onBlur'>;

export function TextField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  ...input
}: FieldBinding<V, N> & Bound<PlainInputProps>) {
  // An unset field is shown as an empty text below, because React would treat an undefined value
  // as an uncontrolled input.
  const { field, frame } = usePlainField({ control, name, rules }, input.disabled);
  return (
    <PlainInput
      {...input}
      {...frame}
      ref={field.ref}
      name={name}
      value={field.value ?? ''}
      onChange={(text) => field.onChange(text)}
      onBlur={field.onBlur}
    />
  );
}
