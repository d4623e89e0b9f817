import { isEqual } from 'es-toolkit';
import { type FieldKind, fieldText } from '../../domain/field-text.ts';
import { toSI } from '../../domain/si.ts';
import { isWithoutUnit, type TypedUnit } from '../../domain/units.ts';
import type { SetupChange } from '../runtime/compareSetups.ts';

interface ShownDifference {
  formattedDisplayValue: string;
  hasChanged: boolean;
}

type Decimals = Pick<FieldKind, 'limitDecimals' | 'leastDecimals'>;

export interface ValueFormat extends Decimals {
  typedUnit?: TypedUnit | null;
}

const isNumber = (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value);

/** What a unit calls nothing. Of temperatures that isn't 0 K, and five degrees more aren't 278. */
const nothingIn = ({ type, unit }: TypedUnit) => (isWithoutUnit(type) || !unit ? 0 : toSI(type, 0, unit as never));

/** "+2.0": what has been added, in the field's unit. What rounds to nothing hasn't changed. */
export function formatSelectionDeltaDisplay(
  delta: number | null | undefined,
  typedUnit: TypedUnit,
  decimals: Decimals,
): ShownDifference {
  const value = isNumber(delta) ? delta + nothingIn(typedUnit) : undefined;
  const text = fieldText(value, { ...decimals, typedUnit, tyrePressureShorthand: true }) || '-';
  const shown = Number(text) || 0;
  // "-0.0" would be a difference to nothing.
  const isNothing = shown === 0 && text.startsWith('-') && text !== '-';
  return {
    formattedDisplayValue: isNothing ? text.slice(1) : shown > 0 ? `+${text}` : text,
    hasChanged: shown !== 0,
  };
}

const textOf = (value: unknown) =>
  value === undefined || value === null || value === ''
    ? '-'
    : typeof value === 'object'
      ? JSON.stringify(value)
      : String(value);

/** What a field shows in place of its value: the difference of a number, else `own`, the value as it is. */
export function differenceOf(
  change: SetupChange | undefined,
  own: string | undefined,
  { typedUnit, ...decimals }: ValueFormat,
): ShownDifference & { delta?: number } {
  if (!change) return { formattedDisplayValue: own || '-', hasChanged: false };
  const { prev, current } = change;
  if (typedUnit && isNumber(prev) && isNumber(current)) {
    const delta = current - prev;
    return { ...formatSelectionDeltaDisplay(delta, typedUnit, decimals), delta };
  }
  return { formattedDisplayValue: own || textOf(current), hasChanged: !isEqual(current, prev) };
}

export type AxisDifferences = Readonly<Record<string, ShownDifference>>;

/** The same for each axis of a location or an orientation. */
export function axisDifferencesOf(
  { prev, current }: SetupChange,
  axes: readonly string[],
  format: ValueFormat,
): AxisDifferences {
  const valueAt = (value: unknown, axis: string) => (value as Record<string, unknown> | undefined)?.[axis] ?? undefined;
  const ofAxis = (axis: string) => {
    const change = { key: axis, prev: valueAt(prev, axis), current: valueAt(current, axis) };
    return [axis, differenceOf(change, undefined, format)] as const;
  };
  return Object.fromEntries(axes.map(ofAxis));
}
