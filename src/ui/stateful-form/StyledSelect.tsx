/*
 * Frames a native select with the label and message of LabelledField, once the form's value is
 * reduced to a single string or number. One id goes to both, so that label, control and message
 * element refer to each other.
 */
import { type ComponentProps, useId } from 'react';
import { NativeSelect } from '../StyledSelectSmall.tsx';
import { LabelledField, type LabelledFieldProps } from './StyledInput.tsx';

type StyledSelectProps = Omit<ComponentProps<typeof NativeSelect>, 'size' | 'value' | 'hideUnits'> &
  LabelledFieldProps & { value?: unknown };

/** Of a list its first element; what is no text or number chooses nothing. */
function chosen(value: unknown): string | number {
  // ['a', 'b'] gives 'a'; an empty list gives undefined, which ends up as ''.
  const first = Array.isArray(value) ? value[0] : value;
  return typeof first === 'string' || typeof first === 'number' ? first : '';
}

/** The labelled select of the older forms. */
export function StyledSelect({
  label,
  labelClassName,
  containerClassName,
  errorMessage,
  canFail,
  value,
  ...rest
}: StyledSelectProps) {
  const ownId = useId();
  const id = rest.id ?? ownId;
  // A null value reaches the select as '', while undefined passes no value prop at all.
  return (
    <LabelledField
      {...rest}
      id={id}
      label={label}
      labelClassName={labelClassName}
      containerClassName={containerClassName}
      errorMessage={errorMessage}
      canFail={canFail}
    >
      <NativeSelect
        {...rest}
        id={id}
        size="form"
        aria-describedby={errorMessage && `${id}-error`}
        state={errorMessage ? 'error' : 'idle'}
        {...('value' in rest || value !== undefined ? { value: chosen(value) } : undefined)}
      />
    </LabelledField>
  );
}
