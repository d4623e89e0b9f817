import { EnumDisplayUnit } from '../../api/generated/enumerations/EnumDisplayUnit.ts';
import { EnumField } from '../fields/EnumField.tsx';
import { SpecField } from '../fields/SpecField.tsx';

const units = Object.values(EnumDisplayUnit);

/** What is counted, and how its values show. */
export const TrackingSourceFields = () => (
  <>
    <div className="grid grid-cols-3 gap-x-4">
      <SpecField name="name" label="Name" required />
      <EnumField name="displayUnit" label="Display unit" values={units} isAlwaysOpen />
      <SpecField name="NDecimals" label="Display Decimals" as="number" step={1} min={0} />
    </div>
    <SpecField name="description" label="Description" />
  </>
);
