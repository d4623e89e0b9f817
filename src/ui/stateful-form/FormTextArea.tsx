/*
 * Draws a labelled textarea whose text the caller holds, and can fit its height to the text or
 * mark beside it whether the text is a JSON object. The label, the textarea and the error
 * reference share one id, and the error message alone decides the error state.
 */
import { type ComponentProps, useId, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { cn } from '../cn.ts';
import { FieldFrame, fieldControl } from '../fieldLook.tsx';
import { Icon } from '../Icon.tsx';
import { CircleCheck, TriangleAlert } from '../icons.ts';
import { isValidJsonObject } from '../isValidJsonObject.ts';
import { LabelledField, type LabelledFieldProps } from './StyledInput.tsx';

type FormTextAreaProps = Omit<ComponentProps<'textarea'>, 'value'> &
  LabelledFieldProps & {
    /**
     * Null is drawn as empty text, because React wants a string for a controlled textarea;
     * undefined is passed on and leaves it uncontrolled.
     */
    value?: string | null;
    /** Says beside the area whether its text is valid JSON. */
    isJSON?: boolean;
    /** As high as its text. */
    autoScaleHeight?: boolean;
  };

/** The labelled text area of the older forms. */
export function FormTextArea({
  label,
  labelClassName,
  containerClassName,
  errorMessage,
  canFail,
  isJSON,
  autoScaleHeight,
  className,
  value,
  ref,
  ...rest
}: FormTextAreaProps) {
  const ownId = useId();
  const id = rest.id ?? ownId;
  const area = useRef<HTMLTextAreaElement>(null);
  // The height effect needs the element as well, so the textarea carries the local ref and the
  // caller's ref is handed the same element.
  useImperativeHandle(ref, () => area.current as HTMLTextAreaElement);

  // A layout effect measures before the browser paints, so the old height is not seen with the new
  // text.
  useLayoutEffect(() => {
    if (!autoScaleHeight || !area.current) return;
    // scrollHeight is never less than the current height, so without this reset the area would
    // grow but not shrink when text is deleted.
    area.current.style.height = 'auto';
    area.current.style.height = `${area.current.scrollHeight + 2}px`;
  }, [autoScaleHeight, value]);

  // Empty text counts as not valid here, but it gets no warning either: the icon is drawn for
  // non-empty text only.
  const isValid = isJSON && typeof value === 'string' && value !== '' && isValidJsonObject(value);
  return (
    <LabelledField
      {...rest}
      id={id}
      label={label}
      labelClassName={labelClassName}
      errorMessage={errorMessage}
      canFail={canFail}
      containerClassName={cn(rest.disabled && 'opacity-50', containerClassName)}
    >
      <div className="flex items-start gap-2">
        <FieldFrame
          size="form"
          state={errorMessage ? 'error' : 'idle'}
          className={cn('h-auto min-h-7 flex-1', className)}
        >
          <textarea
            rows={3}
            aria-invalid={!!errorMessage || undefined}
            aria-describedby={errorMessage && `${id}-error`}
            {...rest}
            id={id}
            ref={area}
            value={value === null ? '' : value}
            className={cn(fieldControl, 'block resize-y px-2 py-1', autoScaleHeight && 'resize-none overflow-y-hidden')}
          />
        </FieldFrame>
        {isJSON && value && (
          <Icon
            icon={isValid ? CircleCheck : TriangleAlert}
            content={isValid ? 'JSON string is valid' : 'Invalid JSON string'}
            size={16}
            className={cn('mt-1.5', isValid ? 'text-success' : 'text-error')}
          />
        )}
      </div>
    </LabelledField>
  );
}
