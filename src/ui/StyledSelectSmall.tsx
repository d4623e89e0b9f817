import { type ComponentProps, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { cn } from './cn.ts';
import { FieldFrame, type FieldLook, fieldControl } from './fieldLook.tsx';
import type { ControlLook } from './Input.tsx';
import { ChevronDown } from './icons.ts';
import { Labelled } from './Labelled.tsx';
import { useMeantChoice } from './useMeantChoice.ts';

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
  const select = useRef<HTMLSelectElement>(null);
  useImperativeHandle(ref, () => select.current as HTMLSelectElement);
  useLayoutEffect(() => {
    const element = select.current;
    if (element && rest.value !== undefined && element.value !== String(rest.value ?? '')) element.selectedIndex = -1;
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
      className={cn('relative', className)}
    >
      <select
        ref={select}
        autoComplete="off"
        disabled={disabled || locked}
        aria-invalid={state === 'error' || undefined}
        aria-description={tooltip}
        className={cn(
          fieldControl,
          'appearance-none truncate pr-5 disabled:opacity-100 [&>option]:bg-raised [&>option]:text-text',
          size === 'form' && 'px-2 pr-6',
        )}
        style={{ textAlign }}
        {...rest}
      >
        {children}
      </select>
      {!disabled && (
        <ChevronDown size={12} className="pointer-events-none -ml-4 shrink-0 opacity-60 last:mr-1" aria-hidden />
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
