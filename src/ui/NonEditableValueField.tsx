/*
 * Turns a stored value into text for display and sets it between an optional prefix and its unit.
 * Which of two formatters writes the text depends on `leastDecimals`; both end in a dash for an
 * empty value.
 */
import type { CSSProperties, ReactNode } from 'react';
import { suffixForTypedUnit } from '../domain/display-units.ts';
import { fieldText } from '../domain/field-text.ts';
import type { TypedUnit } from '../domain/units.ts';
import { convertServerValueToDisplayString, type InputType, type ServerValue } from '../domain/values.ts';
import { cn } from './cn.ts';
import { fieldColours, shownWhole } from './fieldLook.tsx';

type NonEditableValueFieldProps = {
  /** As stored, in SI. */
  value?: ServerValue;
  typedUnit?: TypedUnit | null;
  type?: InputType;
  limitDecimals?: number | null;
  fixedDecimals?: number | null;
  /** at least this many, and all that were typed */
  leastDecimals?: number | null;
  tyrePressureShorthand?: boolean;
  /**
   * Drops an explicit `suffix` as well as the unit's own.
   */
  hideUnits?: boolean;
  prefix?: ReactNode;
  /**
   * Left out, it comes from `typedUnit`; null shows none, because a default only replaces
   * undefined.
   */
  suffix?: ReactNode;
  textAlign?: CSSProperties['textAlign'];
  backgroundColour?: string | null;
  textColour?: string | null;
  testID?: string;
  className?: string;
};

/** A computed value beside the fields that can be written: as high as they are, and without their edge. */
export function NonEditableValueField({
  value,
  typedUnit,
  type,
  limitDecimals,
  fixedDecimals,
  leastDecimals,
  tyrePressureShorthand,
  hideUnits,
  prefix,
  suffix = suffixForTypedUnit(typedUnit),
  textAlign,
  backgroundColour,
  textColour,
  testID,
  className,
}: NonEditableValueFieldProps) {
  // What both formatters take. `leastDecimals` stays out, since only `fieldText` is given it.
  const kind = { typedUnit, type, limitDecimals, fixedDecimals, tyrePressureShorthand };
  // The test is for a number, so that 0 also chooses `fieldText`. An empty text becomes '-', while
  // the text '0' is kept, as a string that isn't empty counts as true.
  const text =
    typeof leastDecimals === 'number'
      ? fieldText(value, { ...kind, leastDecimals }) || '-'
      : convertServerValueToDisplayString({ ...kind, value, emptyValueSymbol: '-' });
  // False or empty here also moves the text to the left, unless `textAlign` says otherwise.
  const unit = !hideUnits && suffix;
  const aside = 'shrink-0 text-xs leading-6 text-muted';
  return (
    <span
      data-testid={testID}
      className={cn('flex h-6 min-w-0 gap-x-1.5 px-1.5 text-strong', shownWhole, className)}
      style={fieldColours({ backgroundColour, textColour })}
    >
      {prefix && <span className={aside}>{prefix}</span>}
      <span
        className="min-w-0 flex-auto truncate leading-6"
        style={{ textAlign: textAlign ?? (unit ? 'right' : 'left') }}
      >
        {text}
      </span>
      {unit && <span className={aside}>{unit}</span>}
    </span>
  );
}
