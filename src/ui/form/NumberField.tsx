import { useState } from 'react';
import type { FieldPath, FieldValues } from 'react-hook-form';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

function numberOf(text: string): number | null {
  const number = text.trim() ? Number(text) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}

/** A number, or null while the field is empty: a value that is only left out would survive on the server. */
export function NumberField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  ...input
}: FieldBinding<V, N> & Bound<Omit<PlainInputProps, 'type'>>) {
  const { field, frame } = usePlainField({ control, name, rules }, input.disabled);
  const stored: number | null = field.value ?? null;
  // What is typed stands as long as it says what is stored: "12." is not rewritten to "12" before the next digit.
  const [typed, setTyped] = useState('');
  const text = numberOf(typed) === stored ? typed : String(stored ?? '');

  return (
    <PlainInput
      {...input}
      {...frame}
      type="number"
      ref={field.ref}
      name={name}
      value={text}
      onChange={(next) => {
        setTyped(next);
        if (numberOf(next) !== stored) field.onChange(numberOf(next));
      }}
      onBlur={field.onBlur}
    />
  );
}
