/*
 * Draws four labelled inputs for engine blanking and louvres, bound by name to the setup that the
 * run sheet points at. The outer component takes the setup's id from the run sheet and opens a
 * setup context for it. The inner one has to stay below that provider, because it reads the setup
 * from there. Until the setup is there, the fields are drawn but disabled.
 */
import type { TypedUnit } from '../../domain/units.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { SetupSheetField } from '../../setup/fields/SetupSheetField.tsx';
import { SetupContextProvider, useSetupContext } from '../../setup/runtime/SetupContextProvider.tsx';
import { Labelled } from '../../ui/Labelled.tsx';

const centimetres: TypedUnit = { type: 'LENGTH', unit: 'CENTIMETRES' };

/**
 * The order here is the order on screen. Both louvre entries have the same label, so `side` tells
 * them apart in the accessible name: the last one becomes "LOUVRES Closed, right".
 */
const fields = [
  { label: 'LH Blanked', name: 'powertrain.hEngineBlanking.L', typedUnit: centimetres },
  { label: 'LOUVRES Closed', side: 'left', name: 'powertrain.engineBlankingDetails.louvresLeft', type: 'text' },
  { label: 'RH Blanked', name: 'powertrain.hEngineBlanking.R', typedUnit: centimetres },
  { label: 'LOUVRES Closed', side: 'right', name: 'powertrain.engineBlankingDetails.louvresRight', type: 'text' },
] as const;

/** How far the coolers are covered, as the run's setup has it. */
export function EngineBlankingFields() {
  const setupID = useRunSheetContext(({ runSheet }) => runSheet?.setupID);
  return (
    <SetupContextProvider setupID={setupID}>
      <Fields />
    </SetupContextProvider>
  );
}

function Fields() {
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  // An entry with `side` hands on only its `type`, which keeps `side` from reaching the field as a
  // prop. The others hand on their `typedUnit`.
  return fields.map(({ label, name, ...field }) => (
    <Labelled key={name} label={`${label}:`} className="w-24">
      <SetupSheetField
        // Nothing typed into one setup may reach the next.
        key={id}
        name={name}
        disabled={!id}
        aria-label={'side' in field ? `${label}, ${field.side}` : label}
        {...('side' in field ? { type: field.type } : field)}
      />
    </Labelled>
  ));
}
