import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { cn } from './cn.ts';
import { FieldFrame, type FieldLook, fieldControl } from './fieldLook.tsx';

/** What the compact and the form controls share. */
export type ControlLook = Omit<FieldLook, 'size'> & {
  prefix?: ReactNode;
  suffix?: ReactNode;
  textAlign?: CSSProperties['textAlign'];
  backgroundColour?: string | null;
  textColour?: string | null;
  tooltip?: string;
};

export type InputProps = Omit<ComponentProps<'input'>, 'prefix'> &
  ControlLook & {
    inputSize?: 'normal' | 'condensed';
    /** Shows a value that stands in for a missing one. */
    isFallbackValue?: boolean;
    /** Ground while it can be written and has no change mark, as a class. */
    bgEnabledNormal?: string;
  };

/** The single-line input with a state. */
export function Input({
  state = 'idle',
  inputSize = 'normal',
  prefix,
  suffix,
  textAlign = suffix ? 'right' : 'left',
  hasChanged,
  isFallbackValue,
  locked = false,
  disabled = false,
  quiet,
  backgroundColour,
  bgEnabledNormal,
  textColour,
  tooltip,
  className,
  ...rest
}: InputProps) {
  return (
    <FieldFrame
      state={state}
      size={inputSize === 'normal' ? 'form' : 'compact'}
      hasChanged={hasChanged}
      locked={locked}
      disabled={disabled}
      readOnly={rest.readOnly}
      quiet={quiet}
      prefix={prefix}
      suffix={suffix}
      backgroundColour={backgroundColour}
      textColour={textColour}
      tooltip={tooltip}
      className={cn(!hasChanged && !disabled && bgEnabledNormal, className)}
    >
      <input
        type="text"
        autoComplete="off"
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        className={cn(fieldControl, inputSize === 'normal' && 'px-2', isFallbackValue && 'italic')}
        style={{ textAlign }}
        {...rest}
      />
    </FieldFrame>
  );
}
