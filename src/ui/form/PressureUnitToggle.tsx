import { useState } from 'react';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { Button } from '../Button.tsx';

/** The unit of the pressure fields of one form, for as long as it is open. */
export const usePressureUnit = () => useState<EnumPressureUnit>('BAR');

const units = ['BAR', 'PSI'] as const;

type PressureUnitToggleProps = { unit: EnumPressureUnit; onChange: (unit: EnumPressureUnit) => void };

export const PressureUnitToggle = ({ unit, onChange }: PressureUnitToggleProps) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset brings a frame and a legend
  <div role="group" aria-label="Pressure unit" className="flex justify-end gap-1">
    {units.map((name) => (
      <Button
        key={name}
        condensed
        isBesideField
        primary={name === unit}
        aria-pressed={name === unit}
        onClick={() => onChange(name)}
      >
        {name.toLowerCase()}
      </Button>
    ))}
  </div>
);
