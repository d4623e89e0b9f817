import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainValueInput, type PlainValueInputProps } from './PlainValueInput.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

export type ValueFieldProps<V extends FieldValues, N extends FieldPath<V>> = FieldBinding<V, N> &
  Bound<PlainValueInputProps<never>>;

/** A number, or null while the field is empty: a value that is only left out would survive on the server. */
export function NumberField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  ...input
}: ValueFieldProps<V, N>) {
  const { field, frame } = usePlainField({ control, name, rules }, input.disabled);
  return <PlainValueInput {...input} {...frame} {...field} />;
}

/** A lap time or a duration in seconds, typed as "1:23.456" or "83.456". */
export const TimeField = <V extends FieldValues, N extends FieldPath<V>>(
  props: Omit<ValueFieldProps<V, N>, 'type'>,
) => <NumberField {...(props as ValueFieldProps<V, N>)} type="time" />;
