/*
 * Turns a stored tyre value into the text that a person reads. The kind of the field decides the
 * format, and pressures and mileages are converted from SI into the units passed in.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { fixedText, plainText, roundDecimal } from '../../domain/numbers.ts';
import { lengthFromSI, pressureFromSI } from '../../domain/si.ts';
import type { TyreField } from './tyre-fields.ts';

export interface TyreUnits {
  mileageUnit: EnumLengthUnit;
  pressureUnit: EnumPressureUnit;
}

/**
 * Gives the bare number, rounded to two decimals, where no text with a unit is wanted.
 */
export const pressureInUnit = (pascals: number, unit: EnumPressureUnit) =>
  roundDecimal(pressureFromSI(pascals, unit), 2);

/** How a value of a tyre reads in a cell or a list of changes. */
export function formatEditValue(
  field: Pick<TyreField, 'kind' | 'options' | 'suffix'>,
  value: unknown,
  { mileageUnit, pressureUnit }: TyreUnits,
): string {
  // Zero is not among these, so a stored 0 is still shown as a number.
  if (value === null || value === undefined || value === '') return '–';
  switch (field.kind) {
    case 'select':
      // A value that no option carries is shown as it is: "Inter" as a type reads "Inter".
      return field.options?.find((option) => option.value === value)?.label ?? String(value);
    case 'pressure':
      return `${fixedText(pressureFromSI(Number(value), pressureUnit), 2)} ${pressureUnit.toLowerCase()}`;
    case 'mileage':
      // With kilometres, 750 m becomes 0.75 km.
      return `${plainText(roundDecimal(lengthFromSI(Number(value), mileageUnit), 3))} ${suffixForLength(mileageUnit)}`;
    case 'number':
      return field.suffix ? `${value} ${field.suffix}` : String(value);
    case 'date':
      // The text follows the locale and time zone of the machine.
      return new Date(value as string).toLocaleString();
    default:
      return String(value);
  }
}
