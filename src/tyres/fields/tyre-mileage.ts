/*
 * Decides how a tyre's mileage in metres looks in a table: its colour, its text and the number a
 * filter compares. Cell text and filter number both come from mileageText, so they agree on
 * rounding.
 */
import { suffixForLength } from '../../domain/display-units.ts';
import { fixedText } from '../../domain/numbers.ts';
import { lengthFromSI } from '../../domain/si.ts';
import type { UnitOf } from '../../domain/units.ts';
import type { TyreViewConfig } from '../colours/view-config.ts';

type LengthUnit = UnitOf<'LENGTH'>;
type MileageColours = Pick<TyreViewConfig, 'highlightTyreMileages' | 'tyreMileageColors'>;

/** The colour of the highest step that the mileage is above; the base colour for every smaller one. */
export function mileageColor(value: unknown, viewConfig?: MileageColours | null): string | undefined {
  if (!viewConfig?.highlightTyreMileages || typeof value !== 'number') return undefined;
  // Sorting a copy leaves the shared configuration untouched. The lowest entry becomes the base,
  // whatever its own mileage, and a missing mileage counts as 0.
  const [base, ...steps] = viewConfig.tyreMileageColors.toSorted((a, b) => (a.mileage ?? 0) - (b.mileage ?? 0));
  // The steps ascend, so the last one exceeded is the highest. With steps at 15,000 and 25,000, a
  // value of 25,000 still gets the colour of the first.
  return (steps.findLast(({ mileage }) => value > (mileage ?? 0)) ?? base)?.color || undefined;
}

interface MileageCell {
  value?: unknown;
  context?: { viewConfig?: MileageColours | null } | null;
}

export const getMileageCellStyle = ({ value, context }: MileageCell) => ({
  color: mileageColor(value, context?.viewConfig) ?? '',
});

/**
 * Cuts to whole metres before converting, and reads a missing mileage as 0.
 */
const mileageText = (metres: number | null | undefined, unit: LengthUnit) =>
  fixedText(lengthFromSI(Math.trunc(metres ?? 0), unit), 1);

type Cell = { value?: number | null };

export const formatMileageNumberInTable =
  (unit: LengthUnit) =>
  ({ value }: Cell) =>
    mileageText(value, unit);

export const formatMeterToKilometerInTable =
  (unit: LengthUnit) =>
  ({ value }: Cell) =>
    `${mileageText(value, unit)} ${suffixForLength(unit)}`;

/** What a filter compares is what the cell shows. */
export const mileageFilterNumber = (metres: number, unit: LengthUnit) => Number(mileageText(metres, unit));

export const mileageFilterValueGetter =
  <Row>(unit: LengthUnit, read: (row: Row) => unknown) =>
  ({ data }: { data?: Row }) => {
    // A missing row or mileage yields null, although the cell's text would read 0.0.
    const metres = data === undefined ? null : read(data);
    return typeof metres === 'number' ? mileageFilterNumber(metres, unit) : null;
  };
