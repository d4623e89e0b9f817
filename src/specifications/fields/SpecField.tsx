import type { ComponentProps } from 'react';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { type UnitChoice, useSpecUnit } from '../version/units.ts';

type SpecFieldProps = ComponentProps<typeof InputFormField> & {
  /** What it measures: shown in the unit that the version has chosen for it, held in SI. */
  unit?: UnitChoice;
  /** The unit while none is chosen, where that isn't the usual one. */
  fallbackUnit?: string;
  /** Stays open on a released version. */
  isAlwaysOpen?: boolean;
};

/** A field of a specification, closed while its version is released. */
export function SpecField({ unit, fallbackUnit, isAlwaysOpen, disabled, ...field }: SpecFieldProps) {
  const { isReadOnly } = useChassisSpecContext();
  const typedUnit = useSpecUnit(unit ?? 'lengths', fallbackUnit);
  const kind = unit ? { as: 'number', typedUnit } : undefined;
  return <InputFormField step="any" {...field} {...kind} disabled={disabled || (isReadOnly && !isAlwaysOpen)} />;
}
