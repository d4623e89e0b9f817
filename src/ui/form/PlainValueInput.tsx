import { fieldSuffix } from '../../domain/field-text.ts';
import { type TypedValue, type TypedValueKind, useTypedValue } from '../useTypedValue.ts';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';

export type PlainValueInputProps<Value extends TypedValue> = Omit<
  PlainInputProps,
  'type' | 'value' | 'defaultValue' | 'onChange'
> &
  Omit<TypedValueKind, 'type'> & {
    type?: 'number' | 'percent' | 'time' | 'datetime-local';
    value: Value | undefined;
    onChange: (value: Value) => void;
  };

/** The plain input of a number, a lap time or an instant: it holds the value, not its text. */
export function PlainValueInput<Value extends TypedValue>({
  type = 'number',
  value,
  onChange,
  ...input
}: PlainValueInputProps<Value>) {
  const kind = { ...input, type };
  const typed = useTypedValue(value, (next) => onChange(next as Value), kind);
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
      onBlur={(event) => {
        typed.leave();
        input.onBlur?.(event);
      }}
      onKeyDown={(event) => {
        if (event.key === 'Enter') typed.leave();
        return input.onKeyDown?.(event);
      }}
    />
  );
}
