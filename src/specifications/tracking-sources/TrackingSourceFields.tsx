import { EnumDisplayUnit } from '../../api/generated/enumerations/EnumDisplayUnit.ts';
import { EnumField } from '../fields/EnumField.tsx';
import { SpecField } from '../fields/SpecField.tsx';

const units = Object.values(EnumDisplayUnit);

interface TrackingSourceFieldsProps {
  /** A released version goes on getting new sources, but those that it has keep their names. */
  isNew?: boolean;
}

/** What is counted, and how its values show. */
export const TrackingSourceFields = ({ isNew }: TrackingSourceFieldsProps) => (
  <>
    <div className="grid grid-cols-3 gap-x-4">
      <SpecField name="name" label="Name" required isAlwaysOpen={isNew} />
      <EnumField name="displayUnit" label="Display unit" values={units} isAlwaysOpen />
      <SpecField name="NDecimals" label="Display Decimals" as="number" step={1} min={0} isAlwaysOpen={isNew} />
    </div>
    <SpecField name="description" label="Description" isAlwaysOpen={isNew} />
  </>
);
