/*
 * Looks up a calculation of the chassis specification by the ID in the field key, evaluates it
 * against the setup and shows the result read-only.
 */
import { useMemo } from 'react';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { calculateForSetup, unitOfResult } from './setup-calculation.ts';

/** The result of a calculation of the chassis specification, which follows every change of the setup. */
export function SetupCalculationField({ fieldKey, hideUnits, decimals, ...look }: LayoutFieldProps) {
  const id = fieldKey.split('.')[1];
  const setup = useSetupFlexContext(({ carSetup }) => carSetup);
  const calculation = setup?.chassisSpec?.calculations?.find((one) => one?._id === id);
  // Evaluated again only when the setup or the calculation is another object. An ID that isn't
  // found passes an empty calculation, which yields the error text instead of a blank field.
  const result = useMemo(() => setup && calculateForSetup(calculation ?? {}, setup), [setup, calculation]);
  return (
    <NonEditableValueField
      value={result}
      typedUnit={unitOfResult(result, calculation?.displayUnit)}
      limitDecimals={decimals}
      hideUnits={hideUnits}
      backgroundColour={look.backgroundColour}
      textAlign={look.textAlign}
    />
  );
}
