import type { ComponentProps } from 'react';
import { SpecField } from './SpecField.tsx';

type EnumFieldProps = ComponentProps<typeof SpecField> & {
  values: readonly string[];
  labelOf?: (value: string) => string;
  /** Without an empty entry. */
  isAlwaysSet?: boolean;
};

/** A choice among the values of an enumeration, after an empty one. */
export const EnumField = ({ values, labelOf = (value) => value, isAlwaysSet, ...field }: EnumFieldProps) => (
  <SpecField {...field} as="select">
    {!isAlwaysSet && <option value="">{'\u00a0'}</option>}
    {values.map((value) => (
      <option key={value} value={value}>
        {labelOf(value)}
      </option>
    ))}
  </SpecField>
);
