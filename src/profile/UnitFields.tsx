/*
 * Renders the mileage unit select of the profile form; the enum's keys are both text and submitted
 * value, and the empty option is saved as `null`.
 */
import { EnumLengthUnit } from '../api/generated/enumerations/EnumLengthUnit.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';

export const UnitFields = () => (
  <InputFormField
    as="select"
    name="mileageUnit"
    label="Default Length unit for part and tyre mileage"
    toolTip="Which unit should the mileage be displayed in?"
  >
    <option value="" />
    {Object.keys(EnumLengthUnit).map((unit) => (
      <option key={unit}>{unit}</option>
    ))}
  </InputFormField>
);
