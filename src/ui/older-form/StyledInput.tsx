/*
 * Puts a label over a form control and an error message under it. StyledInput settles the id and
 * hands it to both LabelledField and the Input, so that a click on the label reaches the control
 * and the control can name its message.
 */
import { type ReactNode, useId } from 'react';
import { cn } from '../cn.ts';
import { FieldLabel, FieldMessage } from '../fieldLook.tsx';
import { Input, type InputProps } from '../Input.tsx';

/** What the labelled form fields share. */
export type LabelledFieldProps = {
  label?: ReactNode;
  labelClassName?: string;
  containerClassName?: string;
  errorMessage?: string;
};

type StyledInputProps = Omit<InputProps, 'inputSize' | 'value'> &
  LabelledFieldProps & { value?: string | number | null };

/** The labelled input of the older forms. */
export function StyledInput({
  label,
  labelClassName,
  containerClassName,
  errorMessage,
  state = 'idle',
  value,
  ...rest
}: StyledInputProps) {
  const ownId = useId();
  // The message gets this id with "-error" behind it, the same text that aria-describedby names
  // below. The id stands after the spread of `rest`, where an undefined one would otherwise win. A
  // null value becomes empty text, while undefined is passed on as it is.
  const id = rest.id ?? ownId;
  return (
    <LabelledField {...rest} {...{ id, label, labelClassName, containerClassName, errorMessage }}>
      <Input
        state={errorMessage ? 'error' : state}
        value={value === null ? '' : value}
        aria-describedby={errorMessage && `${id}-error`}
        {...rest}
        id={id}
      />
    </LabelledField>
  );
}

/** A label over a form control and its message under it. */
export const LabelledField = ({
  id,
  name,
  required,
  label,
  labelClassName,
  containerClassName,
  errorMessage,
  children,
}: LabelledFieldProps & { id: string; name?: string; required?: boolean; children: ReactNode }) => (
  <div className={cn('w-full min-w-0', containerClassName)}>
    {label && (
      <label htmlFor={id}>
        <FieldLabel required={required} className={labelClassName}>
          {label}
        </FieldLabel>
      </label>
    )}
    {children}
    {errorMessage && (
      <FieldMessage id={`${id}-error`} testId={`${name}-error`}>
        {errorMessage}
      </FieldMessage>
    )}
  </div>
);
