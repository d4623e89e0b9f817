import type { EnumAdjustablePropertyType } from '../../../api/generated/enumerations/EnumAdjustablePropertyType.ts';
import { SpecField } from '../../fields/SpecField.tsx';
import { useUnitOfChoices, useUnitOfProperty } from './useUnitOfProperty.ts';

interface AdjustableRangeFieldsProps {
  /** Where the form holds the block of the property. */
  name: string;
  type: EnumAdjustablePropertyType;
}

/** The limits of a figure, and by how much it goes from one to the next. */
export function AdjustableRangeFields({ name, type }: AdjustableRangeFieldsProps) {
  const typedUnit = useUnitOfProperty(type);
  const suffix = useUnitOfChoices(type);
  return (
    <>
      <SpecField name={`${name}.minValue`} label="Min Value" as="number" typedUnit={typedUnit} />
      <SpecField name={`${name}.maxValue`} label="Max Value" as="number" typedUnit={typedUnit} />
      <SpecField name={`${name}.step`} label="Step" as="number" suffix={suffix} />
    </>
  );
}
