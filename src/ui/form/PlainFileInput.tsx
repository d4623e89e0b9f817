/*
 * Lets a visible button stand in for a hidden file input: a click on the button is passed on to
 * the input, which opens the browser's chooser. When files are chosen, their names are kept in
 * state for the button's text and the change is passed to the caller.
 */
import { useImperativeHandle, useRef, useState } from 'react';
import { Spinner } from '../Button.tsx';
import { cn } from '../cn.ts';
import { Upload } from '../icons.ts';
import { PlainBase } from './PlainBase.tsx';
import type { PlainInputProps } from './PlainInput.tsx';
import { usePlainControl } from './usePlainControl.ts';

/** The file chooser of `PlainInput`: a button that shows the names of the chosen files. */
export function PlainFileInput({ ref, ...props }: PlainInputProps) {
  const { settings, element } = usePlainControl(props);
  const [names, setNames] = useState('');
  const input = useRef<HTMLInputElement>(null);
  // The caller's ref gets the hidden input, not the button, and so can reach its `files`.
  useImperativeHandle(ref, () => input.current as HTMLInputElement);
  const disabled = settings.disabled || settings.loading || props.readOnly;
  // Name and test id belong to the input; what remains goes to the button, without
  // `aria-required`.
  const { name, 'data-testid': testId, 'aria-required': _, ...button } = element;
  const text = names || props.placeholder || 'Choose a file';

  return (
    <PlainBase {...settings} inputWrapperClassName={cn('w-fit max-w-full', props.inputWrapperClassName)}>
      <input
        ref={input}
        type="file"
        name={name}
        accept={props.accept}
        disabled={disabled}
        onBlur={props.onBlur}
        onChange={(event) => {
          // Two files give "a.png, b.png"; an empty selection gives '' and brings the placeholder
          // back.
          setNames(Array.from(event.currentTarget.files ?? [], (file) => file.name).join(', '));
          // For a file input the browser's `value` is only a made-up path to the first file, so a
          // caller reads the files from the event.
          props.onChange?.(event.currentTarget.value, event);
        }}
        data-testid={testId}
        className="hidden"
      />
      <button
        {...button}
        aria-label={props['aria-label'] && `${props['aria-label']}: ${text}`}
        type="button"
        disabled={disabled}
        onClick={() => input.current?.click()}
        aria-description={element['aria-description'] || names || undefined}
        className="flex items-center gap-2 enabled:hover:bg-hover"
      >
        {settings.loading ? <Spinner /> : <Upload aria-hidden className="size-3.5 shrink-0 text-muted" />}
        <span className={cn('truncate', !names && 'text-muted')}>{text}</span>
      </button>
    </PlainBase>
  );
}
