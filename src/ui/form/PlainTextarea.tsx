/*
 * Draws a text area of several lines in the shared frame, with three rows unless the caller says
 * otherwise. As with the one-line input, usePlainControl supplies the frame's settings and the
 * element's attributes, and loading disables the element. The spinner and the JSON mark stand
 * after the text.
 */
import type { FocusEvent, KeyboardEvent, Ref } from 'react';
import { Spinner } from '../Button.tsx';
import { CircleCheck, TriangleAlert } from '../icons.ts';
import { isValidJsonObject } from '../isValidJsonObject.ts';
import { PlainBase } from './PlainBase.tsx';
import { type PlainControlProps, usePlainControl } from './usePlainControl.ts';

export type PlainTextareaProps = PlainControlProps & {
  ref?: Ref<HTMLTextAreaElement>;
  value?: string;
  defaultValue?: string;
  placeholder?: string;
  rows?: number;
  /** marks the text as valid or invalid JSON */
  isJSON?: boolean;
  /**
   * Gives the text alone, without the event that PlainInput adds.
   */
  onChange?: (text: string) => void;
  onBlur?: (event: FocusEvent<HTMLTextAreaElement>) => void;
  onKeyDown?: (event: KeyboardEvent<HTMLTextAreaElement>) => unknown;
};

/**
 * The JSON mark goes by `value`: an empty text has none, nor has a text that is given by
 * `defaultValue` only.
 */
export function PlainTextarea(props: PlainTextareaProps) {
  const { settings, element } = usePlainControl(props);
  return (
    <PlainBase {...settings}>
      <textarea
        {...element}
        ref={props.ref}
        rows={props.rows ?? 3}
        value={props.value}
        defaultValue={props.defaultValue}
        placeholder={props.placeholder}
        readOnly={props.readOnly}
        disabled={settings.disabled || settings.loading}
        onChange={(event) => props.onChange?.(event.currentTarget.value)}
        onBlur={props.onBlur}
        onKeyDown={props.onKeyDown}
        className="resize-y"
      />
      {settings.loading && (
        <span className="flex-none! pl-0!">
          <Spinner />
        </span>
      )}
      {props.isJSON && props.value && <JsonMark text={props.value} />}
    </PlainBase>
  );
}

/**
 * The glyph alone would say nothing to assistive technology, so the verdict is also the name and
 * the tooltip.
 */
function JsonMark({ text }: { text: string }) {
  const valid = isValidJsonObject(text);
  const Glyph = valid ? CircleCheck : TriangleAlert;
  const name = valid ? 'JSON string is valid' : 'Invalid JSON string';
  return (
    <span role="img" aria-label={name} title={name} className="flex-none! pl-0!">
      <Glyph className={valid ? 'size-3.5 text-success' : 'size-3.5 text-error'} />
    </span>
  );
}
