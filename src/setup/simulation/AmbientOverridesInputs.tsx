/*
 * Shows the three ambient values as inputs side by side, built from one table of names, labels and
 * units. It holds no state: a change hands the parent a new object in which one value is replaced.
 */
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
import { type AmbientConditions, ambientLimits } from './options.ts';

/**
 * Each name is also the key into the limits and into the conditions.
 */
const inputs = [
  { name: 'TAmbient', label: 'Temperature:', suffix: '°C' },
  { name: 'pAmbient', label: 'Pressure:', suffix: 'mbar' },
  { name: 'rHumidity', label: 'Humidity:', suffix: '%' },
] as const;

interface AmbientOverridesInputsProps {
  ambientConditions: AmbientConditions;
  setAmbientConditions: (conditions: AmbientConditions) => void;
}

export const AmbientOverridesInputs = ({ ambientConditions, setAmbientConditions }: AmbientOverridesInputsProps) => (
  <div className="grid grid-cols-3 gap-2">
    {inputs.map(({ name, ...input }) => (
      <PlainValueInput
        key={name}
        {...input}
        {...ambientLimits[name]}
        value={ambientConditions[name]}
        onChange={(value) => setAmbientConditions({ ...ambientConditions, [name]: value })}
      />
    ))}
  </div>
);
