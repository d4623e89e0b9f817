import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { cn } from './cn.ts';
import { controlType, holdsFigure } from './controlType.ts';
import { FieldFrame, type FieldLook, fieldControl, shownWhole, widthOf } from './fieldLook.tsx';
import { useSelectOnFocus } from './useSelectOnFocus.ts';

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
    /** Of itself a figure or a time does. */
    selectOnFocus?: boolean;
    /** Ground while it can be written and has no change mark, as a class. */
    bgEnabledNormal?: string;
  };

/** What a field has room for beside its unit while nobody knows its text. */
const ANY_TEXT = '0000';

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
  selectOnFocus = holdsFigure(type),
  ...rest
}: InputProps) {
  const selecting = useSelectOnFocus(selectOnFocus, rest);
  // The rest is the padding.
  const need = `calc(${widthOf(figure ?? ANY_TEXT)}ch + 2 * var(--field-padding, 6px))`;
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
      className={cn(
        suffix && shownWhole,
        figure && 'min-w-min',
        !hasChanged && !disabled && bgEnabledNormal,
        className,
      )}
    >
      <input
        {...controlType(type)}
        autoComplete="off"
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        aria-description={tooltip}
        className={cn(fieldControl, inputSize === 'normal' && 'px-2', isFallbackValue && 'italic')}
        style={{ textAlign, minWidth: figure && need, flex: `1 1 ${need}` }}
        {...rest}
        {...selecting}
      />
    </FieldFrame>
  );
}
