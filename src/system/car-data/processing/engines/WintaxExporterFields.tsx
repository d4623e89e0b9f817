/*
 * Draws the inputs for one kind of exporter and keeps nothing itself. Values come in as settings
 * and an edit goes out through onChange under the setting's name, so the caller has to store it
 * and pass the settings in again for the input to show it.
 */
import { StyledCheckBox } from '../../../../ui/StyledCheckBox.tsx';
import { StyledInput } from '../../../../ui/stateful-form/StyledInput.tsx';

/**
 * A third entry marks what is required, the same two that isComplete asks for.
 */
const fields = [
  ['DISTANCE_CHANNEL', 'Distance Channel'],
  ['FUEL_CONSUMPTION', 'Fuel Consumption'],
  ['FUEL_LEVEL', 'Fuel Level'],
  ['LAP_DISTANCE', 'Lap Distance'],
  ['OUTPUT_PATH', 'Output Path', true],
  ['TELDATAZTX_PATH', 'Teldataztx Path', true],
] as const;

type WintaxExporterFieldsProps = {
  settings: Record<string, unknown>;
  onChange: (name: string, value: string | boolean) => void;
};

/**
 * A null or missing setting becomes '', which keeps the input controlled. Text fields hand on a
 * string, the check box a boolean.
 */
export const WintaxExporterFields = ({ settings, onChange }: WintaxExporterFieldsProps) => (
  <>
    {fields.map(([name, label, required]) => (
      <StyledInput
        key={name}
        label={label}
        required={required}
        value={(settings[name] as string | null) ?? ''}
        onChange={({ currentTarget }) => onChange(name, currentTarget.value)}
      />
    ))}
    <StyledCheckBox
      label="Simulate calls"
      checked={!!settings.SIMULATE_CALLS}
      onChange={({ currentTarget }) => onChange('SIMULATE_CALLS', currentTarget.checked)}
    />
  </>
);
