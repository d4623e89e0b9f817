/*
 * Renders a value that is already formatted as a read-only input, with the unit as its suffix and
 * the look of a locked setup where that applies.
 */
import type { CSSProperties } from 'react';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { Input } from '../../ui/Input.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

interface SetupDiffReadonlyFieldProps {
  formattedDisplayValue?: string;
  hasChanged?: boolean;
  /**
   * Wins over a given suffix too, not just over the one from the unit.
   */
  hideUnits?: boolean;
  /** The unit's own unless given. */
  suffix?: string;
  textAlign?: CSSProperties['textAlign'];
  typedUnit?: TypedUnit | null;
  'aria-label'?: string;
}

/** Stands in the place of a field where differences show. */
export function SetupDiffReadonlyField({
  formattedDisplayValue = '',
  hideUnits,
  suffix,
  typedUnit,
  ...look
}: SetupDiffReadonlyFieldProps) {
  // Locking changes just the look here, since the input is read-only anyway.
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  return (
    <Input
      {...look}
      readOnly
      inputSize="condensed"
      locked={isLocked}
      value={formattedDisplayValue}
      suffix={hideUnits ? undefined : (suffix ?? suffixForTypedUnit(typedUnit))}
    />
  );
}
