/*
 * Pairs the text shown in a number cell of the tyre grid with the value that is stored for it, in
 * both directions. Mileages are held in metres and pressures in pascals; the chosen unit matters
 * only for what is shown and typed.
 */
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { spellingsOfUnit } from '../../domain/display-units.ts';
import { fixedText, plainText, roundDecimal } from '../../domain/numbers.ts';
import { lengthFromSI, lengthToSI, pressureFromSI, pressureToSI } from '../../domain/si.ts';
import { type CellText, numbers } from '../../ui/grid/editing/cell-text.ts';
import { pressureInUnit } from '../fields/formatEditValue.ts';
import { roundToMillimetres } from '../fields/tyre-form-values.ts';

export const circumferenceCell = numbers(plainText, (value) => value, { units: ['m'] });
/**
 * Returning undefined refuses the input: 0 and 100.1 are refused, 100 is taken.
 */
export const weightCell = numbers(plainText, (value) => (value > 0 && value <= 100 ? value : undefined), {
  mistake: 'Not a weight: more than 0 and at most 100 kg',
  units: ['kg'],
});

/**
 * In kilometres 750 m is written as 0.75, and a typed 12.3456789 is kept as 12345.679 m.
 */
export const mileageCell = (unit: EnumLengthUnit): CellText =>
  numbers(
    (metres) => plainText(roundDecimal(lengthFromSI(metres, unit), 3)),
    (typed) => roundToMillimetres(lengthToSI(typed, unit)),
    { units: spellingsOfUnit({ type: 'LENGTH', unit }) },
  );

export const pressureCell = (unit: EnumPressureUnit): CellText =>
  numbers(
    (pascals) => fixedText(pressureInUnit(pascals, unit), 2),
    (typed) => pressureToSI(typed, unit),
    { units: spellingsOfUnit({ type: 'PRESSURE', unit }) },
  );

/**
 * Goes through pascals: 1.5 bar are 150000 Pa and give 21.76 psi. Because of the rounding,
 * converting there and back needn't return exactly the first value.
 */
export const convertPressure = (value: number, from: EnumPressureUnit, to: EnumPressureUnit) =>
  roundDecimal(pressureFromSI(pressureToSI(value, from), to), 2);
