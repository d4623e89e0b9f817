import { type ChangeEvent, type ComponentProps, useId, useState } from 'react';
import { convertLocalTimeToUtc, convertUtcToLocalTime, laptopZone } from '../../domain/zones.ts';
import { cn } from '../cn.ts';
import { FieldLabel, FieldMessage } from '../fieldLook.tsx';
import { Input } from '../Input.tsx';
import { useLegacyField } from './LegacyForm.tsx';

type DateTimeFormFieldProps = Omit<ComponentProps<typeof Input>, 'name' | 'value' | 'onChange' | 'onBlur' | 'type'> & {
  /** Dotted path of the instant in the form: UTC text, or empty. */
  name: string;
  label?: string;
  /** A second zone to read and write the time in, such as the track's. */
  timeZone?: string | null;
  /** The earliest instant, as UTC text. */
  minDate?: string | null;
  /** Shows only what is typed. */
  blankValue?: boolean;
};

/** To the minute, as the browser's input wants it. */
const wallClock = (instant: string | null | undefined, zone: string) =>
  instant ? convertUtcToLocalTime(instant, zone).slice(0, 16) : '';

/** An instant of the enclosing form, as wall-clock time of this computer and, on request, of a second zone. */
export function DateTimeFormField({
  name,
  label,
  timeZone,
  minDate,
  blankValue,
  disabled,
  ...rest
}: DateTimeFormFieldProps) {
  const { value, error, ref, onChange, onBlur } = useLegacyField(name);
  // What is being typed stays as it is: a year grows digit by digit, and a half-filled date reads as nothing.
  const [typing, setTyping] = useState<{ zone: string; text: string } | null>(null);
  const id = useId();
  const local = laptopZone();

  const draw = (zone: string, kind: 'local' | 'timezone') => (
    <Input
      {...rest}
      ref={kind === 'local' ? ref : undefined}
      id={`${id}${kind}`}
      type="datetime-local"
      disabled={disabled}
      state={error ? 'error' : 'idle'}
      data-testid={`datetime-input-${kind}-${name}`}
      min={wallClock(minDate, zone) || undefined}
      value={typing?.zone === zone ? typing.text : blankValue ? '' : wallClock(value, zone)}
      onChange={({ target }: ChangeEvent<HTMLInputElement>) => {
        setTyping({ zone, text: target.value });
        const instant = convertLocalTimeToUtc(target.value, zone);
        if (instant) onChange(instant);
        else if (!target.value && !target.validity.badInput) onChange(null);
      }}
      onBlur={() => {
        if (!blankValue) setTyping(null);
        onBlur();
      }}
    />
  );

  if (!timeZone) {
    return (
      <div className={cn('min-w-0', disabled && 'opacity-40')}>
        <label htmlFor={`${id}local`}>
          <FieldLabel required={rest.required}>
            {label} ({local})
          </FieldLabel>
        </label>
        {draw(local, 'local')}
        {error && <FieldMessage>{error}</FieldMessage>}
      </div>
    );
  }
  return (
    <fieldset className="min-w-0 rounded-sm border border-line px-3 pt-1 pb-3">
      <legend className="mx-auto px-1 text-xs font-semibold text-strong">{label}</legend>
      <label htmlFor={`${id}local`}>
        <FieldLabel required={rest.required}>Local Time ({local})</FieldLabel>
      </label>
      {draw(local, 'local')}
      {local !== timeZone && (
        <div className={cn('mt-2', disabled && 'opacity-40')}>
          <label htmlFor={`${id}timezone`}>
            <FieldLabel>Track Time ({timeZone})</FieldLabel>
          </label>
          {draw(timeZone, 'timezone')}
        </div>
      )}
      {error && <FieldMessage>{error}</FieldMessage>}
    </fieldset>
  );
}
