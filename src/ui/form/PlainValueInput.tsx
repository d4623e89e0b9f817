/*
 * Wraps PlainInput for callers that hold a typed value. useTypedValue turns the value into the
 * text shown and reports typed input back as a value. While it refuses a text, that refusal takes
 * precedence over the caller's status and error.
 */
import { fieldSuffix } from '../../domain/field-text.ts';
import { type TypedValue, type TypedValueProps, useTypedValue } from '../useTypedValue.ts';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';

export type PlainValueInputProps<Value extends TypedValue> = Omit<
  PlainInputProps,
  'type' | 'value' | 'defaultValue' | 'onChange'
> &
  TypedValueProps<Value>;

/** The plain input of a number, a lap time or an instant: it holds the value, not its text. */
export function PlainValueInput<Value extends TypedValue>({
  type = 'number',
  value,
  onChange,
  ...input
}: PlainValueInputProps<Value>) {
  // The default type was taken out of `input`, so it is put back for the unit and the conversion
  // to know it.
  const kind = { ...input, type };
  const typed = useTypedValue(value, (next) => onChange(next as Value), kind, input);
  return (
    <PlainInput
      suffix={fieldSuffix(kind)}
      {...input}
      type={type}
      step={type === 'datetime-local' ? 60 : undefined}
      status={typed.refusal ? 'error' : input.status}
      error={typed.refusal ?? input.error}
      value={typed.text}
      onChange={(_, { currentTarget }) => typed.type(currentTarget)}
      {...typed.leaving}
    />
  );
}
