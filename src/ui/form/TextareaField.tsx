/*
 * Binds PlainTextarea to a field of a react-hook-form form. With `isJSON` set, a JSON check joins
 * the field's rules, so invalid text is an error of the form and not just a mark beside it.
 */
import type { FieldPath, FieldValues } from 'react-hook-form';
import { isValidJsonObject } from '../isValidJsonObject.ts';
import { PlainTextarea, type PlainTextareaProps } from './PlainTextarea.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, type FieldRules, usePlainField } from './usePlainField.ts';

/**
 * Gives true for what passes and the message for what doesn't, as the form library expects. Empty
 * text passes: whether a value is required is left to the other rules.
 */
const json = (value: unknown) => typeof value !== 'string' || !value || isValidJsonObject(value) || 'Invalid JSON';

/** The rules with the JSON check beside their own named checks. */
function withJsonCheck<V extends FieldValues, N extends FieldPath<V>>(rules?: FieldRules<V, N>) {
  // A single function gets the name `own`, a record of checks is spread, and undefined adds
  // nothing. As `json` comes last, it replaces a check of that name.
  const own = rules?.validate;
  return { ...rules, validate: { ...(typeof own === 'function' ? { own } : own), json } } as FieldRules<V, N>;
}

export function TextareaField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  ...area
}: FieldBinding<V, N> & Bound<PlainTextareaProps>) {
  const { field, frame } = usePlainField(
    { control, name, rules: area.isJSON ? withJsonCheck(rules) : rules },
    area.disabled,
  );
  return (
    <PlainTextarea
      {...area}
      {...frame}
      ref={field.ref}
      name={name}
      value={field.value ?? ''}
      onChange={field.onChange}
      onBlur={field.onBlur}
    />
  );
}
