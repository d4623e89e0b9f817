import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { cn } from './cn.ts';
import { controlType } from './controlType.ts';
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
    /** A figure that shows whole, however narrow the field is. */
    figure?: string;
    /** Ground while it can be written and has no change mark, as a class. */
    bgEnabledNormal?: string;
  };

/** In widths of a digit: a mark has half of it. */
const widthOf = (figure: string) => (figure.length + figure.replace(/\D/g, '').length) / 2;

/** The single-line input with a state. */
export function Input({
  state = 'idle',
  inputSize = 'normal',
  prefix,
  suffix,
  textAlign = suffix ? 'right' : 'left',
  hasChanged,
  isFallbackValue,
  figure,
  locked = false,
  disabled = false,
  quiet,
  backgroundColour,
  bgEnabledNormal,
  textColour,
  tooltip,
  className,
  type = 'text',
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
      className={cn(figure && 'min-w-min', !hasChanged && !disabled && bgEnabledNormal, className)}
    >
      <input
        {...controlType(type)}
        autoComplete="off"
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        aria-description={tooltip}
        className={cn(fieldControl, inputSize === 'normal' && 'px-2', isFallbackValue && 'italic')}
        // The rest is the padding.
        style={{ textAlign, minWidth: figure && `calc(${widthOf(figure)}ch + 2 * var(--field-padding, 6px))` }}
        {...rest}
      />
    </FieldFrame>
  );
}
