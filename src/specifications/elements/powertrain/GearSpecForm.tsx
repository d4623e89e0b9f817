/*
 * Lays out the fields of one gear for both creating and editing, bound by name to the form around
 * them. The disabled type field only shows the type that the form came with, and that type decides
 * which of the other fields appear.
 */
import { useWatch } from 'react-hook-form';
import { EnumField } from '../../fields/EnumField.tsx';
import { NumberListField } from '../../fields/NumberListField.tsx';
import { SpecField } from '../../fields/SpecField.tsx';

/** A pair of wheels: a gear of the box, its drop gear or its bevel set. */
export function GearSpecForm({ isCreation }: { isCreation: boolean }) {
  // Read from the form instead of a prop, so one component serves all three types: a drop gear or
  // a bevel set gets neither the head gear box nor the list of allowable gears.
  const isStandard = useWatch({ name: 'gearType' }) === 'STANDARD';
  return (
    <>
      <EnumField name="gearType" label="Gear Type" required disabled values={['BEVEL_SET', 'DROP_GEAR', 'STANDARD']} />
      <div className="flex gap-6">
        {isStandard && <SpecField name="isHeadGear" label="Head Gear" as="checkbox" />}
        {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
      </div>
      <div className="grid grid-cols-2 gap-x-4">
        <SpecField name="numerator" label="Numerator" as="number" required autoFocus={isCreation} />
        <SpecField name="denominator" label="Denominator" as="number" required />
      </div>
      {isStandard && <NumberListField name="allowableGearNums" label="Allowable gears" skipsGaps />}
    </>
  );
}
