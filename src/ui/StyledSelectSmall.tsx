import { type ComponentProps, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { cn } from './cn.ts';
import { FieldFrame, type FieldLook, fieldControl, shownWhole, widthOf } from './fieldLook.tsx';
import type { ControlLook } from './Input.tsx';
import { ChevronDown } from './icons.ts';
import { isToldByEnd } from './isToldByEnd.ts';
import { Labelled } from './Labelled.tsx';
import { useMeantChoice } from './useMeantChoice.ts';
import { useTypedOption } from './useTypedOption.ts';

type SelectProps = Omit<ComponentProps<'select'>, 'prefix' | 'size'> &
  ControlLook & {
    size?: FieldLook['size'];
    hideUnits?: boolean;
    /** Told of a choice that is meant, for values that are stored at once; `onChange` hears of those passed by key, too. */
    onChoose?: (value: string) => void;
  };

/** The list box of both sizes. A value that is none of the options shows as nothing, not as the first of them. */
export function NativeSelect({
  state = 'idle',
  size,
  prefix,
  suffix,
  hideUnits,
  textAlign = 'left',
  hasChanged,
  locked,
  disabled,
  quiet,
  backgroundColour,
  textColour,
  tooltip,
  className,
  children,
  ref,
  onChoose,
  ...given
}: SelectProps) {
  const rest = { ...given, ...useMeantChoice(given, onChoose) };
  const onKeyDown = useTypedOption(rest.onKeyDown);
  const isForm = size === 'form';
  const select = useRef<HTMLSelectElement>(null);
  const shown = useRef('');
  useImperativeHandle(ref, () => select.current as HTMLSelectElement);
  useLayoutEffect(() => {
    const element = select.current;
    if (!element) return;
    if (rest.value !== undefined && element.value !== String(rest.value ?? '')) element.selectedIndex = -1;
    const text = element.selectedOptions[0]?.text ?? '';
    if (text === shown.current) return;
    shown.current = text;
    element.parentElement?.style.setProperty('--chosen', `${widthOf(text)}ch`);
    // Of other texts this would change the order of the words.
    const canShowEnd = /^\p{L}.*[\p{L}\p{N}]$/u.test(text);
    element.toggleAttribute(
      'data-end',
      canShowEnd &&
        isToldByEnd(
          text,
          Array.from(element.options, (option) => option.text),
        ),
    );
  });
  return (
    <FieldFrame
      state={state}
      size={size}
      hasChanged={hasChanged}
      locked={locked}
      disabled={disabled}
      quiet={quiet}
      prefix={prefix}
      suffix={!hideUnits && suffix}
      backgroundColour={backgroundColour}
      textColour={textColour}
      tooltip={tooltip}
      className={cn(!isForm && shownWhole, className)}
    >
      <select
        ref={select}
        autoComplete="off"
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        aria-description={tooltip}
        className={cn(
          fieldControl,
          'appearance-none truncate not-focus:data-end:text-left not-focus:data-end:[direction:rtl] disabled:opacity-100 [&>option]:bg-raised [&>option]:text-text',
          isForm
            ? 'pr-7 pl-2'
            : // Under the arrow, as long as there is room for it beside the text.
              'shrink grow basis-[calc(var(--chosen)+26px)] pr-[clamp(2px,100%-var(--chosen)-9px,20px)]',
        )}
        style={{ textAlign }}
        {...rest}
        onKeyDown={onKeyDown}
      >
        {children}
      </select>
      {(isForm || !disabled) && (
        <ChevronDown
          size={isForm ? 14 : 12}
          className={cn(
            'pointer-events-none relative shrink-0',
            isForm
              ? cn('-ml-5.5 mr-2 text-muted', disabled && 'opacity-50')
              : // Where there isn't, it stands outside.
                'left-[clamp(0px,(var(--chosen)+26px-100%)*99,40px)] -ml-4 opacity-60 last:mr-1',
          )}
          aria-hidden
        />
      )}
    </FieldFrame>
  );
}

/** The compact select, for values that save themselves and for tables. */
export const StyledSelectSmall = ({ label, ...select }: SelectProps & { label?: string }) =>
  label ? (
    <Labelled label={label}>
      <NativeSelect {...select} />
    </Labelled>
  ) : (
    <NativeSelect {...select} />
  );
