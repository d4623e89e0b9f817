/*
 * Renders the properties that are the same for all tyres of a batch, such as compound, mass and
 * minimum pressures. Each field writes to the form behind `control`, and `sharedTyreValues` later
 * turns those values into the defaults of every record. Units chosen here or passed in are for
 * display and typing; the form holds metres, kilograms and pascals. All fields are optional.
 */
import type { Control } from 'react-hook-form';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { PressureUnitToggle, usePressureUnit } from '../../ui/form/PressureUnitToggle.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { TyrePressureField, UnitNumberField } from '../../ui/form/UnitNumberField.tsx';
import { tyreTypeOptions } from '../fields/tyre-fields.ts';
import { useTyreStatuses } from '../fields/tyre-status.ts';
import type { BatchFormValues } from './batch-form.ts';

interface BatchTyreFieldsProps {
  control: Control<BatchFormValues>;
  /**
   * The unit in which the initial mileage is typed. The form value stays in metres, which
   * `sharedTyreValues` then rounds to millimetres.
   */
  mileageUnit: EnumLengthUnit;
}

/**
 * Lives outside the component so that the hook gets the same array on every render; a literal in
 * the call would be a new one each time.
 */
const noTyres: string[] = [];

/** What all new tyres have in common. */
export function BatchTyreFields({ control, mileageUnit }: BatchTyreFieldsProps) {
  // One unit for both pressure fields, so the toggle switches them together. It is no form value
  // and is not submitted.
  const [pressureUnit, setPressureUnit] = usePressureUnit();
  // If the statuses can't be loaded, only their select is left out and the rest of the form stays
  // usable. A status of null adds nothing to the records.
  const { statuses, isError } = useTyreStatuses(noTyres);
  return (
    <>
      <div className="grid gap-2 sm:grid-cols-2">
        <SelectFieldSingle
          control={control}
          name="type"
          label="Type (used for reference pressures)"
          nullable
          options={tyreTypeOptions}
        />
        <TextField control={control} name="compound" label="Compound" />
        <TextField control={control} name="manufacturer" label="Manufacturer" />
        <UnitNumberField
          control={control}
          name="sRunInitial"
          label="Initial Mileage"
          typedUnit={{ type: 'LENGTH', unit: mileageUnit }}
          limitDecimals={3}
          min={0}
        />
        <NumberField control={control} name="mTyre" label="Mass" suffix="kg" min={0.1} />
        {!isError && (
          <SelectFieldSingle
            control={control}
            name="status"
            label="Status"
            nullable
            options={statuses.map(({ _id, name }) => ({ value: _id, label: name }))}
          />
        )}
      </div>
      <PressureUnitToggle unit={pressureUnit} onChange={setPressureUnit} />
      <div className="grid gap-2 sm:grid-cols-2">
        <TyrePressureField
          control={control}
          name="pTyreMinRegulation"
          label="Minimum Pressure (Regulation)"
          pressureUnit={pressureUnit}
          limitDecimals={2}
        />
        <TyrePressureField
          control={control}
          name="pTyreMinTeam"
          label="Minimum Pressure (Team)"
          pressureUnit={pressureUnit}
          limitDecimals={2}
        />
      </div>
    </>
  );
}
