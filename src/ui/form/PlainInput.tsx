/*
 * Draws a one-line input inside the frame that plain controls share, or hands over to the file
 * chooser when the type is "file". usePlainControl splits the props into settings for the frame
 * and attributes for the element; value, limits and handlers are put on the input here. Loading
 * shows a spinner before the input and disables it, and a suffix stands after it.
 */
import {
  type ChangeEvent,
  type FocusEvent,
  type HTMLInputTypeAttribute,
  type KeyboardEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
} from 'react';
import { Spinner } from '../Button.tsx';
import { cn } from '../cn.ts';
import { controlType, holdsFigure } from '../controlType.ts';
import { useSelectOnFocus } from '../useSelectOnFocus.ts';
import { PlainBase } from './PlainBase.tsx';
import { PlainFileInput } from './PlainFileInput.tsx';
import { type PlainControlProps, usePlainControl } from './usePlainControl.ts';

export type PlainInputProps = PlainControlProps & {
  ref?: Ref<HTMLInputElement>;
  value?: string | number;
  defaultValue?: string | number;
  placeholder?: string;
  /** "file" gives a file chooser */
  type?: HTMLInputTypeAttribute;
  min?: number | string;
  max?: number | string;
  step?: number | string;
  maxLength?: number;
  autoComplete?: string;
  /** id of a `datalist` with texts to choose from */
  list?: string;
  /** file types, for type "file" */
  accept?: string;
  /**
   * The text comes first, so a state setter can be passed as it is; SelectList does so with its
   * search text.
   */
  onChange?: (text: string, event: ChangeEvent<HTMLInputElement>) => void;
  onBlur?: (event: FocusEvent<HTMLInputElement>) => void;
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => unknown;
  autoFocus?: boolean;
  /** Of itself a figure or a time does. */
  selectOnFocus?: boolean;
  /** shown after the input: a unit */
  suffix?: string;
  textAlign?: 'left' | 'right';
};

/**
 * The choice is made outside TypedInput, so its hooks never run for a file chooser. A change of
 * type to or from "file" mounts a new component, and text that no caller holds is lost.
 */
export const PlainInput = (props: PlainInputProps) =>
  props.type === 'file' ? <PlainFileInput {...props} /> : <TypedInput {...props} />;

function TypedInput({ ref, autoFocus, ...props }: PlainInputProps) {
  const { settings, element } = usePlainControl(props);
  // An explicit false wins over what the type suggests, because ?? falls through on null and
  // undefined alone. The result is spread after onBlur and onKeyDown, so a handler of the same
  // name in it replaces the caller's.
  const selecting = useSelectOnFocus(props.selectOnFocus ?? holdsFigure(props.type), props);
  const input = useRef<HTMLInputElement>(null);
  // The component needs a ref of its own for focusing, so the caller's ref is pointed at the same
  // element.
  useImperativeHandle(ref, () => input.current as HTMLInputElement);

  // One turn later: a dialog that is just opening moves the focus itself first.
  useEffect(() => {
    if (!autoFocus) return;
    const timer = setTimeout(() => input.current?.focus());
    // Without this, an input that is removed within the same turn would leave its timer running.
    return () => clearTimeout(timer);
  }, [autoFocus]);

  return (
    <PlainBase {...settings}>
      {settings.loading && (
        <span className="flex flex-none! items-center pr-0!">
          <Spinner />
        </span>
      )}
      <input
        {...element}
        aria-description={[element['aria-description'], props.suffix].filter(Boolean).join(', ') || undefined}
        ref={input}
        value={props.value}
        defaultValue={props.defaultValue}
        placeholder={props.placeholder}
        min={props.min}
        max={props.max}
        {...controlType(props.type)}
        maxLength={props.maxLength}
        autoComplete={props.autoComplete}
        list={props.list}
        step={props.step}
        readOnly={props.readOnly}
        disabled={settings.disabled || settings.loading}
        onChange={(event) => props.onChange?.(event.currentTarget.value, event)}
        onBlur={props.onBlur}
        onKeyDown={props.onKeyDown}
        {...selecting}
        className={cn(props.textAlign === 'right' && 'text-right')}
      />
      {props.suffix && (
        <span
          aria-hidden
          className="flex-none! pl-0! text-muted"
          // Where no label around it does that, a press on the unit would go nowhere.
          onMouseDown={(event) => {
            // The default action of the press would take the focus away from an input that already
            // has it, and so blur it.
            event.preventDefault();
            input.current?.focus();
          }}
        >
          {props.suffix}
        </span>
      )}
    </PlainBase>
  );
}
