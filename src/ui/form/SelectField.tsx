import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainCustomSelect, type PlainCustomSelectProps } from './PlainCustomSelect.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

type BoundSelect<V, Kind> = Omit<
  Extract<PlainCustomSelectProps<V>, { select: Kind }>,
  'select' | 'ref' | 'name' | 'value' | 'defaultValue' | 'status' | 'error' | 'onChange' | 'onBlur'
>;

export function SelectFieldSingle<V, F extends FieldValues, N extends FieldPath<F>>({
  control,
  name,
  rules,
  ...select
}: FieldBinding<F, N> & BoundSelect<V, 'single'>) {
  const { field, frame } = usePlainField({ control, name, rules }, select.disabled);
  return (
    <PlainCustomSelect<V>
      {...select}
      {...frame}
      error={frame.error?.replaceAll('|', ' ')}
      select="single"
      ref={field.ref}
      name={name}
      value={field.value}
      onChange={field.onChange}
      onBlur={field.onBlur}
    />
  );
}

const none: never[] = [];

export function SelectFieldMultiple<V, F extends FieldValues, N extends FieldPath<F>>({
  control,
  name,
  rules,
  ...select
}: FieldBinding<F, N> & Omit<BoundSelect<V, 'multiple'>, 'nullable'>) {
  const { field, frame } = usePlainField({ control, name, rules }, select.disabled);
  return (
    <PlainCustomSelect<V>
      {...select}
      {...frame}
      select="multiple"
      ref={field.ref}
      name={name}
      value={field.value ?? none}
      onChange={field.onChange}
      onBlur={field.onBlur}
    />
  );
}
