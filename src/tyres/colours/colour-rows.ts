import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { roundDecimal } from '../../domain/numbers.ts';
import { lengthFromSI, lengthToSI } from '../../domain/si.ts';
import type { CompoundColour, MileageColour } from './view-config.ts';

type Color = string | null;

const mileageColours = ['#22c55e', '#f59e0b', '#f97316', '#ef4444', '#b91c1c', '#7e22ce'];
const compoundColours = ['#ef4444', '#fbbf24', '#f5f5f5', '#22c55e', '#3b82f6', '#a855f7', '#f97316'];

const isSame = (a: Color, b: Color) => a?.toLowerCase() === b?.toLowerCase();

/** A little worse than the last step. */
export const nextMileageColour = (last: Color) =>
  mileageColours[Math.min(mileageColours.findIndex((color) => isSame(color, last)) + 1, mileageColours.length - 1)];

/** One that no row has yet, as long as there is one. */
export const nextCompoundColour = (rows: readonly { color: Color }[]) =>
  compoundColours.find((color) => !rows.some((row) => isSame(row.color, color))) ??
  compoundColours[rows.length % compoundColours.length];

/** A step as the dialog shows it. The first one is the base, without a mileage of its own. */
export interface MileageRow {
  /** in the person's unit, with one decimal */
  above: number | null;
  color: Color;
  /** m; what `above` was rounded from */
  stored: number | null;
}

const shown = (metres: number, unit: EnumLengthUnit) => roundDecimal(lengthFromSI(metres, unit), 1);

export const mileageRows = (steps: readonly MileageColour[], unit: EnumLengthUnit): MileageRow[] =>
  steps
    .toSorted((a, b) => a.mileage - b.mileage)
    .map(({ mileage, color }, index) =>
      index ? { above: shown(mileage, unit), color, stored: mileage } : { above: null, color, stored: null },
    );

export const mileageSteps = (rows: readonly MileageRow[], unit: EnumLengthUnit): MileageColour[] =>
  rows.map(({ above, stored, ...row }, index) => {
    const color = row.color ?? '';
    if (!index || above === null) return { mileage: 0, color };
    const isUntouched = stored !== null && shown(stored, unit) === above;
    return { mileage: isUntouched ? stored : Math.round(lengthToSI(above, unit)), color };
  });

/** An emptied colour is null. */
export interface CompoundRow {
  text: string;
  color: Color;
}

export const compoundEntries = (rows: readonly CompoundRow[]): CompoundColour[] =>
  rows.flatMap(({ text, color }) => (text.trim() && color ? { text: text.trim(), color } : []));
