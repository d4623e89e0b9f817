import { useState } from 'react';
import type { FieldPath, FieldValues } from 'react-hook-form';
import { convertLocalTimeToUtc, convertUtcToLocalTime, laptopZone } from '../../domain/zones.ts';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

/** "Europe/Berlin" is Berlin time to everybody who reads a clock. */
const placeOf = (zone: string) => zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ');

/** An instant, shown and typed as the wall clock of one zone. Two fields of one instant may show it in two zones. */
export function DateTimeField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  displayTimezone = laptopZone(),
  ...input
}: FieldBinding<V, N> & Bound<Omit<PlainInputProps, 'type' | 'step'>> & { displayTimezone?: string }) {
  const { field, frame } = usePlainField({ control, name, rules }, input.disabled);
  // A half-erased date reads as empty text; the stored instant stays until the whole entry is gone.
  const [isUnfinished, setIsUnfinished] = useState(false);

  return (
    <PlainInput
      suffix={placeOf(displayTimezone)}
      {...input}
      {...frame}
      type="datetime-local"
      step={60}
      ref={field.ref}
      name={name}
      value={isUnfinished ? '' : convertUtcToLocalTime(field.value, displayTimezone).slice(0, 16)}
      onChange={(text, { currentTarget }) => {
        setIsUnfinished(!text && currentTarget.validity.badInput);
        if (text) {
          const instant = convertLocalTimeToUtc(text, displayTimezone);
          if (instant) field.onChange(instant);
        } else if (!currentTarget.validity.badInput) field.onChange(null);
      }}
      onBlur={({ currentTarget }) => {
        if (isUnfinished && !currentTarget.validity.badInput) field.onChange(null);
        setIsUnfinished(false);
        field.onBlur();
      }}
    />
  );
}
