/*
 * Offers one button for each simulation type that the caller names, and a custom dialog for the
 * rest. The buttons share one record, built from the slot and the ambient conditions in the store.
 * Without a setup in the slot nothing can be requested.
 */
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { DispatchSimulation } from '../../setup/simulation/DispatchSimulation.tsx';
import { RunSimButton } from '../../setup/simulation/RunSimButton.tsx';
import { Button } from '../../ui/Button.tsx';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import type { AnySlot } from '../data/slots.ts';
import { usePointerPopup } from './PointerPopup.tsx';
import { newRequest } from './simulation-requests.ts';

/**
 * Types without an entry here get a button with no tooltip of its own.
 */
const toolTips: Partial<Record<EnumSimResultSimType, string>> = {
  CAR_MODEL_POST: 'Click to request the creation of a car model in the canopy portal',
  STEADY_STATE_STRAIGHT_LINE: 'Click to request a steady-state straight line simulation from canopy',
  STEADY_STATE_LATERAL: 'Click to request a steady-state lateral simulation from canopy',
};
export const steadyStates = ['STEADY_STATE_STRAIGHT_LINE', 'STEADY_STATE_LATERAL'] as const;

/** Asks for simulations of what a slot holds. */
export function SlotRequests({ slot, simTypes }: { slot: AnySlot; simTypes: readonly EnumSimResultSimType[] }) {
  const ambientConditions = useSimulationContext((data) => data.ambientConditions);
  const selectedAmbientConditions = useSimulationContext((data) => data.selectedAmbientConditions);
  const { place, toggle, close } = usePointerPopup();
  // Checked twice below: it disables the buttons, and it also keeps an already opened dialog from
  // being drawn once the slot has lost its setup.
  const { setupID } = slot;
  // Built anew at each render, so a change of the conditions reaches the buttons through the two
  // selectors above.
  const record = newRequest(slot, { ambientConditions, selectedAmbientConditions });
  return (
    <>
      {simTypes.map((simType) => (
        <RunSimButton
          key={simType}
          simType={simType}
          baseAddSimRecord={record}
          disabled={!setupID}
          toolTip={toolTips[simType]}
        />
      ))}
      <Button condensed disabled={!setupID} onClick={toggle}>
        Custom
      </Button>
      {place && setupID && (
        <DispatchSimulation setupID={setupID} posX={place.x - 25} posY={place.y} setShowMenu={close} />
      )}
    </>
  );
}
