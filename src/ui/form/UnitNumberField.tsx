import { useState } from 'react';
import type { FieldPath, FieldValues } from 'react-hook-form';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { convertStringToNumber } from '../../domain/numbers.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString, parseInputStringToServerValue } from '../../domain/values.ts';
import { PlainInput, type PlainInputProps } from './PlainInput.tsx';
import type { Bound } from './TextField.tsx';
import { type FieldBinding, usePlainField } from './usePlainField.ts';

type NumberFormat = {
  typedUnit: TypedUnit;
  /** always this many */
  limitDecimals?: number;
  /** at most this many, without zeros at the end */
  maxDecimals?: number;
};

const isFiniteNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

function textOf(value: number | null | undefined, { typedUnit, limitDecimals, maxDecimals }: NumberFormat): string {
  const text = convertServerValueToDisplayString({ value, typedUnit, limitDecimals: limitDecimals ?? maxDecimals });
  return text && maxDecimals !== undefined ? String(Number(text)) : text;
}

function siValueOf(text: string, typedUnit: TypedUnit, tyrePressureShorthand: boolean): number | null {
  const input = text.trim();
  if (!isFiniteNumber(convertStringToNumber(input))) return null;
  const value = parseInputStringToServerValue({ input, typedUnit, tyrePressureShorthand });
  return isFiniteNumber(value) ? value : null;
}

type UnitNumberFieldProps<V extends FieldValues, N extends FieldPath<V>> = FieldBinding<V, N> &
  NumberFormat &
  Bound<Omit<PlainInputProps, 'type'>>;

function UnitField<V extends FieldValues, N extends FieldPath<V>>({
  control,
  name,
  rules,
  typedUnit,
  limitDecimals,
  maxDecimals,
  tyrePressureShorthand,
  onKeyDown,
  ...input
}: UnitNumberFieldProps<V, N> & { tyrePressureShorthand: boolean }) {
  const { field, frame } = usePlainField({ control, name, rules }, input.disabled);
  const shown = textOf(field.value, { typedUnit, limitDecimals, maxDecimals });
  const [typed, setTyped] = useState<{ text: string; over: string } | null>(null);
  // A value that changes meanwhile takes the place of what is typed over the old one.
  const draft = typed?.over === shown ? typed.text : null;
  if (typed && draft === null) setTyped(null);
  const text = draft ?? shown;

  const commit = () => {
    if (text !== shown) field.onChange(siValueOf(text, typedUnit, tyrePressureShorthand));
    setTyped(null);
  };

  return (
    <PlainInput
      suffix={suffixForTypedUnit(typedUnit)}
      {...input}
      {...frame}
      type="text"
      ref={field.ref}
      name={name}
      value={text}
      onChange={(next) => setTyped({ text: next, over: shown })}
      onBlur={() => {
        commit();
        field.onBlur();
      }}
      onKeyDown={async (event) => {
        if (event.key === 'Enter') commit();
        await onKeyDown?.(event);
      }}
    />
  );
}

/** Holds an SI number or null, and shows and takes it in a unit. */
export const UnitNumberField = <V extends FieldValues, N extends FieldPath<V>>(props: UnitNumberFieldProps<V, N>) => (
  <UnitField {...props} tyrePressureShorthand={false} />
);

type TyrePressureFieldProps<V extends FieldValues, N extends FieldPath<V>> = Omit<
  UnitNumberFieldProps<V, N>,
  'typedUnit'
> & { pressureUnit: EnumPressureUnit };

/** In bar, three digits without a point are hundredths: 185 is 1.85. */
export const TyrePressureField = <V extends FieldValues, N extends FieldPath<V>>({
  pressureUnit,
  ...props
}: TyrePressureFieldProps<V, N>) => (
  <UnitField
    {...(props as Omit<UnitNumberFieldProps<V, N>, 'typedUnit'>)}
    typedUnit={{ type: 'PRESSURE', unit: pressureUnit }}
    tyrePressureShorthand
  />
);
