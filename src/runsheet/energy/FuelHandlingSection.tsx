/*
 * Lays out the inputs for fuel that is filled in, drained or used before the run. Each input is a
 * `RunSheetField` that reads and saves its own value, so nothing is collected or submitted here.
 */
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { Labelled } from '../../ui/Labelled.tsx';
import { kilograms } from './consumptions.ts';
import { Group } from './Group.tsx';

/**
 * `name` is the path in the run sheet under which the value is saved, so renaming one changes
 * where the data goes. The short label stands above the input, and the longer text is both its
 * tooltip and its accessible name.
 */
const masses = [
  { name: 'mFuelAdded', label: 'Added', tooltip: 'Fuel added' },
  { name: 'mFuelDrainedMainTank', label: 'Drain main', tooltip: 'Drain main' },
  { name: 'mFuelDrainedCatchTank', label: 'Drain catch', tooltip: 'Drain catch' },
  { name: 'mFuelUsedPreRun', label: 'Pre-run', tooltip: 'Pre-run consumption' },
];

/**
 * `showDensity` only hides the input; a stored density stays as it is. The masses leave out their
 * unit because the title gives it, while the density has to carry its own.
 */
export const FuelHandlingSection = ({ showDensity }: { showDensity: boolean }) => (
  <Group title="Fuel Handling" unit="kg">
    <div className="flex flex-wrap items-end gap-x-2 gap-y-1">
      <span className="flex h-6 items-center gap-1.5 pr-1">
        <RunSheetField name="fuelDrainedBeforeRun" type="checkbox" aria-label="Empty Tank" />
        Empty Tank
      </span>
      {masses.map(({ label, tooltip, name }) => (
        <Labelled key={name} label={label} className="w-16">
          <RunSheetField
            name={name}
            type="number"
            typedUnit={kilograms}
            hideUnits
            textAlign="right"
            tooltip={tooltip}
            aria-label={tooltip}
          />
        </Labelled>
      ))}
      {showDensity && (
        <Labelled label="Density" className="w-16">
          <RunSheetField
            name="DFuel"
            type="number"
            unit="kg/l"
            textAlign="right"
            tooltip="Fuel density"
            aria-label="Fuel density"
          />
        </Labelled>
      )}
    </div>
  </Group>
);
