import type { FieldPath, FieldValues } from 'react-hook-form';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { NumberField, type ValueFieldProps } from './NumberField.tsx';

type UnitNumberFieldProps<V extends FieldValues, N extends FieldPath<V>> = Omit<
  ValueFieldProps<V, N>,
  'type' | 'typedUnit' | 'tyrePressureShorthand'
> & { typedUnit: TypedUnit };

/** Holds an SI number or null, and shows and takes it in a unit. */
export const UnitNumberField = <V extends FieldValues, N extends FieldPath<V>>(props: UnitNumberFieldProps<V, N>) => (
  <NumberField {...(props as ValueFieldProps<V, N>)} />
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
  <NumberField
    {...(props as ValueFieldProps<V, N>)}
    typedUnit={{ type: 'PRESSURE', unit: pressureUnit }}
    tyrePressureShorthand
  />
);
