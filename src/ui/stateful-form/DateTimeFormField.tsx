import { type ComponentProps, useId, useState } from 'react';
import { fieldText } from '../../domain/field-text.ts';
import { stillToCome } from '../../domain/still-to-come.ts';
import type { Instant } from '../../domain/zones.ts';
import { cn } from '../cn.ts';
import { useClock } from '../domain/useClock.ts';
import { useStatefulField } from './StatefulForm.tsx';
import { ValueInput } from './ValueInput.tsx';

type DateTimeFormFieldProps = Omit<
  ComponentProps<typeof ValueInput>,
  'name' | 'value' | 'onChange' | 'onBlur' | 'type' | 'timeZone'
> & {
  /** Dotted path of the instant in the form: UTC text, or empty. */
  name: string;
  /** A second zone to read and write the time in, such as the track's. */
  timeZone?: string | null;
  /** The earliest instant, as UTC text. */
  minDate?: string | null;
  /** When something was done: no day that is still to come. */
  isPast?: boolean;
  /** Shows only what is typed. */
  blankValue?: boolean;
};

/** An instant of the enclosing form, as wall-clock time of this computer and, on request, of a second zone. */
export function DateTimeFormField({
  name,
  label,
  timeZone,
  minDate,
  isPast,
  blankValue,
  disabled,
  ...rest
}: DateTimeFormFieldProps) {
  const { value, error, ref, onChange, onBlur } = useStatefulField(
    name,
    isPast ? (instant) => stillToCome(instant as Instant) : undefined,
  );
  const [typed, setTyped] = useState<string | null>(null);
  const id = useId();
  const local = useClock().laptopZone;

  const draw = (zone: string, kind: 'local' | 'timezone', text: string) => (
    <ValueInput<string | null>
      {...rest}
      ref={kind === 'local' ? ref : undefined}
      id={`${id}${kind}`}
      type="datetime-local"
      timeZone={zone}
      // The label names it.
      suffix={undefined}
      label={`${text} (${zone})`}
      disabled={disabled}
      state={error ? 'error' : 'idle'}
      errorMessage={kind === 'local' ? error : undefined}
      canFail
      data-testid={`datetime-input-${kind}-${name}`}
      min={fieldText(minDate, { type: 'datetime-local', timeZone: zone }) || undefined}
      value={blankValue ? typed : value}
      onChange={(instant) => {
        setTyped(instant);
        onChange(instant);
      }}
      onBlur={onBlur}
    />
  );

  if (!timeZone) return <div className="min-w-0">{draw(local, 'local', `${label}`)}</div>;
  return (
    <fieldset className="min-w-0 rounded-sm border border-line px-3 pt-1 pb-3">
      <legend className="mx-auto px-1 text-xs font-semibold text-strong">{label}</legend>
      {draw(local, 'local', 'Local Time')}
      {local !== timeZone && (
        <div className={cn('mt-2', disabled && 'opacity-40')}>{draw(timeZone, 'timezone', 'Track Time')}</div>
      )}
    </fieldset>
  );
}
