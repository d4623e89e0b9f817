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
  /** Keeps the space for a message, where the form may have one. */
  canFail?: boolean;
};

export type StyledInputProps = Omit<InputProps, 'value'> & LabelledFieldProps & { value?: string | number | null };

/** The labelled input of the older forms. A condensed one stands among others, and has its message in a tip. */
export function StyledInput({
  label,
  labelClassName,
  containerClassName,
  errorMessage,
  canFail,
  state = 'idle',
  value,
  ...rest
}: StyledInputProps) {
  const ownId = useId();
  const id = rest.id ?? ownId;
  const under = rest.inputSize === 'condensed' ? undefined : errorMessage;
  return (
    <LabelledField
      {...rest}
      id={id}
      label={label}
      labelClassName={labelClassName}
      containerClassName={containerClassName}
      canFail={canFail}
      errorMessage={under}
    >
      <Input
        aria-describedby={under && `${id}-error`}
        {...rest}
        state={errorMessage ? 'error' : state}
        tooltip={under ? rest.tooltip : (errorMessage ?? rest.tooltip)}
        value={value === null ? '' : value}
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
  canFail,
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
    {(canFail || errorMessage) && (
      <FieldMessage id={`${id}-error`} testId={`${name}-error`}>
        {errorMessage}
      </FieldMessage>
    )}
  </div>
);
