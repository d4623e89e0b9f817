import { fieldSuffix } from '../../domain/field-text.ts';
import { type TypedValue, type TypedValueProps, useTypedValue } from '../useTypedValue.ts';
import { StyledInput, type StyledInputProps } from './StyledInput.tsx';

type ValueInputProps<Value extends TypedValue> = Omit<StyledInputProps, 'type' | 'step' | 'value' | 'onChange'> &
  Omit<TypedValueProps<Value>, 'suffix'>;

/** The labelled input of a number, a lap time or an instant: it holds the value, not its text. */
export function ValueInput<Value extends TypedValue>({
  type = 'number',
  step,
  typedUnit,
  limitDecimals,
  maxDecimals,
  fixedDecimals,
  tyrePressureShorthand,
  timeZone,
  unit,
  isSigned,
  value,
  onChange,
  ...input
}: ValueInputProps<Value>) {
  const decimals = { limitDecimals, maxDecimals, fixedDecimals };
  const suffix = typeof input.suffix === 'string' ? input.suffix : undefined;
  const typing = { typedUnit, unit, suffix, isSigned, tyrePressureShorthand, timeZone };
  const kind = { type, step, min: input.min, max: input.max, ...typing, ...decimals };
  const typed = useTypedValue(value, (next) => onChange(next as Value), kind, input);
  return (
    <StyledInput
      suffix={fieldSuffix(kind)}
      // One below the other, fields with and without a unit begin alike.
      textAlign={input.inputSize === 'condensed' ? 'right' : 'left'}
      {...input}
      type={type}
      errorMessage={typed.refusal ?? input.errorMessage}
      value={typed.text}
      onChange={({ currentTarget }) => typed.type(currentTarget)}
      {...typed.leaving}
    />
  );
}
