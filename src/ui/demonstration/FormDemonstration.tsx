/*
 * Binds the controlled fields of the kit to one react-hook-form instance and prints part of what
 * that form holds. Fields get the shared control and a name, and they read and write the value
 * under that name; the two plain inputs for a file and for read-only text stand outside the form's
 * values. Saving checks the rules first and then only waits, while the other buttons reset,
 * validate or wait without submitting.
 */
import { useForm, useWatch } from 'react-hook-form';
import { CheckboxField } from '../form/CheckboxField.tsx';
import { ColorPickerField } from '../form/ColorPickerField.tsx';
import { CustomForm } from '../form/CustomForm.tsx';
import { DateTimeField } from '../form/DateTimeField.tsx';
import { NumberField } from '../form/NumberField.tsx';
import { PlainButton } from '../form/PlainButton.tsx';
import { PlainInput } from '../form/PlainInput.tsx';
import { PressureUnitToggle, usePressureUnit } from '../form/PressureUnitToggle.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../form/SelectField.tsx';
import { TextareaField } from '../form/TextareaField.tsx';
import { TextField } from '../form/TextField.tsx';
import { TyrePressureField, UnitNumberField } from '../form/UnitNumberField.tsx';
import { plainOptions, sensors } from './demonstrationData.ts';

/**
 * The form takes its value types from this object. Without the casts, a field that starts with a
 * number or a text could not be typed as null, which is what an emptied one holds. The start is in
 * UTC: 12:02 there is 21:02 on the field set to Asia/Tokyo.
 */
const example = {
  name: 'Medium stint',
  laps: 12 as number | null,
  start: '2026-09-12T12:02:00.000Z' as string | null,
  isWet: true,
  color: '#1976d2' as string | null,
  option: null as string | null,
  sensors: ['Front left Ride height', 'Front left Damper travel', 'Front left Brake temperature', 'Rear Wing angle'],
  pressure: 185_000 as number | null,
  length: 0.0015 as number | null,
  settings: '{ "fuel": 60',
  note: 'Balance good on entry, mid-corner push in T4.',
};

/**
 * Stands in for a save of 1.5 seconds. It has to return the promise: handleSubmit awaits it, and
 * the form counts as submitting until it resolves.
 */
const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 1500));

/** Every controlled field in one form, beside what the form holds. */
export function FormDemonstration() {
  // Mode "all" checks a field on change and on blur, so messages appear before the first submit.
  // Two fields share the name "start", so an edit in one time zone shows in the other.
  const { control, handleSubmit, reset, trigger } = useForm({ defaultValues: example, mode: 'all' });
  // The unit is kept beside the form, not in it: it is not submitted, and Revert leaves it as
  // chosen.
  const [pressureUnit, setPressureUnit] = usePressureUnit();
  return (
    <CustomForm onSubmit={handleSubmit(pause)} aria-label="All fields" className="grid grid-cols-4 items-end gap-2">
      <TextField control={control} name="name" label="Name" rules={{ required: 'Required field' }} />
      <NumberField
        control={control}
        name="laps"
        label="Laps"
        suffix="laps"
        rules={{ max: { value: 99, message: 'At most 99' } }}
      />
      <DateTimeField control={control} name="start" label="Start, at the track" displayTimezone="Asia/Tokyo" />
      <DateTimeField control={control} name="start" label="Start, here" />
      <SelectFieldSingle control={control} name="option" label="One option" options={plainOptions} nullable />
      <SelectFieldMultiple
        control={control}
        name="sensors"
        label="Sensors"
        options={sensors}
        enableSearch
        selectingParentSelectsChildren
        collapseFullySelectedParents
        selectionDisplayLabel="selecteds-and-ancestors"
      />
      <ColorPickerField control={control} name="color" label="Colour" />
      <CheckboxField control={control} name="isWet" label="Wet" />
      <div>
        <PressureUnitToggle unit={pressureUnit} onChange={setPressureUnit} />
        <TyrePressureField control={control} name="pressure" label="Tyre pressure" pressureUnit={pressureUnit} />
      </div>
      <UnitNumberField
        control={control}
        name="length"
        label="Shim"
        typedUnit={{ type: 'LENGTH', unit: 'MILLIMETRES' }}
        maxDecimals={2}
      />
      <PlainInput type="file" label="File" />
      <PlainInput label="Read-only" readOnly value="From the last run" />
      <TextareaField control={control} name="note" label="Note" className="col-span-2" />
      <TextareaField control={control} name="settings" label="Settings" isJSON className="col-span-2" />
      <div className="col-span-4 flex gap-2">
        <PlainButton skipBase type="submit" variant="primary">
          Save
        </PlainButton>
        <PlainButton skipBase onClick={() => reset()}>
          Revert
        </PlainButton>
        <PlainButton skipBase onClick={() => trigger()}>
          Check
        </PlainButton>
        <PlainButton skipBase onClick={pause}>
          Wait
        </PlainButton>
        <Held control={control} />
      </div>
    </CustomForm>
  );
}

/**
 * Watching in a component of its own keeps the re-rendering on each keystroke to this output
 * instead of the whole form. The type of control follows the example object, so a new field there
 * needs no change here.
 */
function Held({ control }: { control: ReturnType<typeof useForm<typeof example>>['control'] }) {
  const { laps, start, option, pressure, length } = useWatch({ control });
  // JSON.stringify prints null but leaves out a key whose value is undefined, so the two kinds of
  // empty can be told apart here.
  return (
    <output className="self-center font-mono text-xs text-muted">
      {JSON.stringify({ laps, start, option, pressure, length })}
    </output>
  );
}
