/*
 * Binds the custom select to a field of a react-hook-form form, for one value or for several.
 * usePlainField supplies the field's value and handlers and the frame with its error; the frame is
 * spread after the caller's props and so wins over them.
 */
import { partition } from 'es-toolkit';
import { useMemo } from 'react';
import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainCustomSelect, type PlainCustomSelectProps } from './PlainCustomSelect.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

/**
 * Picks the variant of the select's props by its `select`, then drops what the form decides.
 */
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

/**
 * Stands for a field that has no value yet; as never[] it fits every V.
 */
const none: never[] = [];

/** What `keeps` names stays chosen, unseen: the select drops all else that it has no option for. */
export function SelectFieldMultiple<V, F extends FieldValues, N extends FieldPath<F>>({
  control,
  name,
  rules,
  keeps,
  ...select
}: FieldBinding<F, N> & Omit<BoundSelect<V, 'multiple'>, 'nullable'> & { keeps?: (value: V) => boolean }) {
  const { field, frame } = usePlainField({ control, name, rules }, select.disabled);
  // With ['a', 'x', 'b'] in the field and `keeps` true for 'x', the select gets ['a', 'b'].
  // Choosing 'c' as well stores ['a', 'b', 'c', 'x']: kept values move to the end.
  const [kept, shown] = useMemo(
    () => partition<V>(field.value ?? none, (value) => !!keeps?.(value)),
    [field.value, keeps],
  );
  return (
    <PlainCustomSelect<V>
      {...select}
      {...frame}
      select="multiple"
      ref={field.ref}
      name={name}
      value={shown}
      onChange={(chosen) => field.onChange([...chosen, ...kept])}
      onBlur={field.onBlur}
    />
  );
}
