/*
 * A field for minutes whose number belongs to the caller, while the field itself remembers only
 * whether it was emptied.
 */
import { useState } from 'react';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { defaultGapTimeMinutes } from '../plot/weather-traces.ts';

type GapTimeFieldProps = { gapTimeMinutes: number; setGapTimeMinutes: (minutes: number | null) => void };

/** Emptied, it stands for the usual time, which must not come back while one types another. */
export function GapTimeField({ gapTimeMinutes, setGapTimeMinutes }: GapTimeFieldProps) {
  const [isEmpty, setIsEmpty] = useState(false);
  return (
    <PlainValueInput<number | null>
      label="Gap Time"
      labelPosition="before"
      min={0}
      suffix="min"
      placeholder={`${defaultGapTimeMinutes}`}
      toolTipText="Gap after which the constant line of weather data should be interrupted (minutes)"
      value={isEmpty ? null : gapTimeMinutes}
      onChange={(minutes) => {
        // Null goes to the caller, who may answer with a number again. The flag keeps the field
        // blank despite that, and typing 5 clears it, so that the caller's number shows again.
        setIsEmpty(minutes === null);
        setGapTimeMinutes(minutes);
      }}
    />
  );
}
