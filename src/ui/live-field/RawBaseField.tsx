import {
  type ChangeEvent,
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
  useId,
  useLayoutEffect,
  useRef,
} from 'react';
import { fieldSuffix, fieldText, writtenText } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import { holdsFigure } from '../controlType.ts';
import { type ControlLook, Input } from '../Input.tsx';
import { StyledCheckBox } from '../StyledCheckBox.tsx';
import { StyledSelectSmall } from '../StyledSelectSmall.tsx';
import { StyledTextAreaSmall } from '../StyledTextAreaSmall.tsx';
import { mergeMarker } from './fieldEdit.ts';
import { optionsOf, withStanding } from './standing.ts';
import { type FieldValueProps, useFieldEdit } from './useFieldEdit.ts';

export type RawBaseFieldProps = Omit<FieldValueProps, 'leavesSavingToOwner' | 'optionsNow'> &
  Omit<ControlLook, 'state' | 'suffix'> & {
    /** Formatted like the value. */
    placeholder?: ServerValue;
    /** Text above the control, and its name. */
    label?: string;
    /** Its name where no label shows. */
    'aria-label'?: string;
    /** The unit's own unless given. */
    suffix?: string;
    hideUnits?: boolean;
    /** Options of a select. */
    children?: ReactNode;
    /** Of a select: a choice is saved at once, not only when the field is left. */
    savesChoice?: boolean;
    readOnly?: boolean;
    bgEnabledNormal?: string;
    className?: string;
    testid?: string;
    /** Told of every edit: the typed text, for a check box "1" or "0". */
    onChange?: (text: string) => void;
    /** Called on leaving the field, in place of its own save. */
    onBlur?: (event: FocusEvent) => void;
  };

type TextControl = HTMLInputElement | HTMLTextAreaElement;

/** One value of a record that saves itself when it is left, while other people's changes of it keep arriving. */
export function RawBaseField({ children, onChange, onBlur, ...props }: RawBaseFieldProps) {
  const { type = 'text', currentServerValue, fallbackValue, placeholder, rows, label, testid } = props;
  const select = useRef<HTMLSelectElement>(null);
  const optionsNow = type === 'select' ? () => optionsOf(select.current) : undefined;
  const edit = useFieldEdit({ ...props, leavesSavingToOwner: !!onBlur, optionsNow }, props.disabled || props.locked);
  const keepCaret = useCaret(edit.value);
  const id = useId();
  const control = useRef<HTMLInputElement>(null);
  // A form around it isn't sent while it shows a text that was refused.
  useLayoutEffect(() => control.current?.setCustomValidity((edit.state === 'error' && edit.refusal) || ''));

  const tooltip = edit.refusal ? withStanding(edit.refusal, standingText(props, optionsNow?.())) : props.tooltip;
  const common = { id, 'aria-label': props['aria-label'], disabled: props.disabled, 'data-testid': testid };
  const withLabel = (element: ReactNode) =>
    label ? (
      <div className="min-w-0">
        <label htmlFor={id} className="block text-xs text-muted">
          {label}
        </label>
        {element}
      </div>
    ) : (
      element
    );

  if (type === 'checkbox') {
    const toggle = () => {
      const text = edit.value === '1' ? '0' : '1';
      onChange?.(text);
      edit.send(text);
    };
    return withLabel(
      <StyledCheckBox
        {...common}
        className={props.className}
        state={edit.state}
        tooltip={edit.state === 'error' ? tooltip : undefined}
        checked={edit.value === '1'}
        onChange={toggle}
      />,
    );
  }

  const look = {
    state: edit.state,
    hasChanged: props.hasChanged,
    locked: props.locked,
    quiet: props.quiet,
    backgroundColour: props.backgroundColour,
    textColour: props.textColour,
    textAlign: props.textAlign,
    tooltip,
    className: props.className,
  };
  const editing = {
    value: edit.value,
    onChange({ target }: ChangeEvent<TextControl | HTMLSelectElement>) {
      if (target.validity.badInput) return edit.typeIncomplete();
      edit.type(target.value);
      onChange?.(target.value);
    },
    onFocus: edit.focus,
    onBlur(event: FocusEvent) {
      edit.leave();
      onBlur?.(event);
    },
  };
  const suffix = props.hideUnits ? undefined : (props.suffix ?? fieldSuffix(props));

  if (type === 'select') {
    return withLabel(
      <StyledSelectSmall
        {...common}
        {...look}
        {...editing}
        ref={select}
        onChoose={props.savesChoice ? edit.commit : undefined}
        suffix={suffix}
      >
        {children}
      </StyledSelectSmall>,
    );
  }
  if (type === 'textarea') {
    return withLabel(
      <StyledTextAreaSmall {...common} {...look} {...editing} {...keepCaret} rows={rows} readOnly={props.readOnly} />,
    );
  }
  const isEmpty = !currentServerValue && placeholder !== undefined && placeholder !== null;
  const isFallback =
    currentServerValue !== null && currentServerValue !== undefined && currentServerValue === fallbackValue;
  const standIn = fieldText(placeholder, props);
  const isFigure = holdsFigure(type) || !texts.includes(props.typedUnit?.type);
  return withLabel(
    <Input
      ref={control}
      {...common}
      {...look}
      {...editing}
      {...keepCaret}
      // A form around it submits on this key, and must find the value; elsewhere it is how one ends an entry.
      onKeyDown={({ key, nativeEvent }: KeyboardEvent) => {
        if (key === 'Enter' && !nativeEvent.isComposing && !onBlur) edit.commit();
      }}
      selectOnFocus={isFigure}
      inputSize="condensed"
      type={type}
      suffix={suffix}
      isFallbackValue={isEmpty || isFallback}
      placeholder={standIn || undefined}
      // Not what is being typed, or every key would lay out the page.
      figure={!props.quiet && (isFigure || props.typedUnit) ? edit.seenText || standIn : undefined}
      bgEnabledNormal={props.bgEnabledNormal}
      readOnly={props.readOnly}
    />,
  );
}

const texts: readonly unknown[] = ['STRING', 'LOCATION', 'ORIENTATION', 'BOOLEAN', undefined];

/** What the server holds in place of a refused value, where that can be read. */
function standingText(props: RawBaseFieldProps, options?: Readonly<Record<string, string>>): string | undefined {
  const { waiting, currentServerValue: stored } = props;
  if (!waiting?.refusal || fieldText(stored, props) === fieldText(waiting.value, props)) return undefined;
  return fieldText(stored, props) && (writtenText(stored, { ...props, options }) || undefined);
}

/** Where a colleague's text is put before the user's own, the caret stays at the letter it was at. */
function useCaret(text: string) {
  const caret = useRef<{ control: TextControl; text: string; start: number; end: number }>(null);
  useLayoutEffect(() => {
    const last = caret.current;
    if (!last || last.text === text || document.activeElement !== last.control) return;
    const moved = text.length - last.text.length;
    if (!text.endsWith(last.text) || !text.slice(0, moved).trimEnd().endsWith(mergeMarker)) return;
    last.control.setSelectionRange(last.start + moved, last.end + moved);
  }, [text]);
  return {
    onSelect({ currentTarget: control }: { currentTarget: TextControl }) {
      const { value, selectionStart, selectionEnd } = control;
      if (selectionStart === null || selectionEnd === null) return;
      caret.current = { control, text: value, start: selectionStart, end: selectionEnd };
    },
  };
}
