/*
 * Lets the user enter the battery's state of charge and its lowest and highest cell temperature at
 * run start, each bound by name to a field of the run sheet.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { RunSheetField } from '../../runs/data/RunSheetField.tsx';
import { Labelled } from '../../ui/Labelled.tsx';
import { Group } from './Group.tsx';

const celsius: TypedUnit = { type: 'TEMPERATURE', unit: 'CELSIUS' };
const percent: TypedUnit = { type: 'RATIO', unit: 'PERCENT' };

export function RunStartEnergyFields() {
  // What is typed goes into rSOCAdded, while this value from rSOCRunStart is only its placeholder.
  // An empty field thus still shows a state of charge without storing it as an entry.
  const calculated = useRunSheetContext(({ runSheet }) => runSheet?.rSOCRunStart);
  return (
    <Group title="Run Start">
      <div className="flex flex-wrap gap-2">
        <Labelled label="SoC" className="w-20">
          <RunSheetField
            name="rSOCAdded"
            typedUnit={percent}
            limitDecimals={1}
            placeholder={calculated}
            tooltip="SoC at run start. Empty: SoC at the end of the previous run."
            aria-label="SoC"
          />
        </Labelled>
        <Labelled label="TCellMin" className="w-20">
          <RunSheetField name="TCellMinRunStart" type="number" typedUnit={celsius} aria-label="TCellMin" />
        </Labelled>
        <Labelled label="TCellMax" className="w-20">
          <RunSheetField name="TCellMaxRunStart" type="number" typedUnit={celsius} aria-label="TCellMax" />
        </Labelled>
      </div>
    </Group>
  );
}
