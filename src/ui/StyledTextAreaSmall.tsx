/*
 * Puts a textarea into the frame that the other fields have, which shows state, colours and
 * tooltip, while the textarea takes the remaining props.
 */
import type { ComponentProps } from 'react';
import { cn } from './cn.ts';
import { FieldFrame, fieldControl } from './fieldLook.tsx';
import type { ControlLook } from './Input.tsx';

/**
 * `value` may be null, as for a figure not yet stored: it is shown as an empty text, since React
 * wants a string for a controlled field. Undefined is passed on as it is and leaves the field
 * uncontrolled.
 */
type StyledTextAreaSmallProps = Omit<ComponentProps<'textarea'>, 'prefix' | 'value'> &
  Omit<ControlLook, 'prefix' | 'suffix'> & { value?: string | null };

/** The compact text area. With `rows` it fills the height of its container. */
export function StyledTextAreaSmall({
  state = 'idle',
  textAlign = 'left',
  hasChanged,
  locked,
  disabled,
  quiet,
  backgroundColour,
  textColour,
  tooltip,
  className,
  value,
  ...rest
}: StyledTextAreaSmallProps) {
  // Both `disabled` and `locked` disable the textarea, but only `disabled` dims it here, and not
  // on paper.
  return (
    <FieldFrame
      state={state}
      hasChanged={hasChanged}
      quiet={quiet}
      readOnly={rest.readOnly}
      backgroundColour={backgroundColour}
      textColour={textColour}
      tooltip={tooltip}
      className={cn(
        'h-auto min-h-6 w-full items-stretch',
        rest.rows && 'h-full',
        disabled && 'opacity-50 print:opacity-100',
        className,
      )}
    >
      <textarea
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        aria-description={tooltip}
        className={cn(fieldControl, 'block resize-none py-0.5 print:[field-sizing:content]')}
        style={{ textAlign }}
        value={value === null ? '' : value}
        {...rest}
      />
    </FieldFrame>
  );
}
