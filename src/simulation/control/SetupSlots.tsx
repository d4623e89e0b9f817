/*
 * Shows the slots with the person's own setups and deletes a setup when its slot is cleared.
 * Clearing asks first, then removes the setup through the API, and empties the slot in the shared
 * state at the end.
 */
import { useRef } from 'react';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import type { SetupSlot } from '../data/slots.ts';
import { removeUserSetup } from '../setup-input/user-setups.ts';
import { ControlBox } from './ControlBox.tsx';
import { PanelHint } from './PanelHint.tsx';
import { SlotFrame } from './SlotFrame.tsx';
import { SlotRequests, steadyStates } from './SlotRequests.tsx';

/** The setups that the person tries things on */
export function SetupSlots() {
  const setupSlots = useSimulationContext((data) => data.setupSlots);
  return (
    <ControlBox title="Setup-Based Sims" actions={<PanelHint />}>
      {setupSlots.map((slot, index) => (
        <SetupSlotRow key={index} slot={slot} index={index} />
      ))}
    </ControlBox>
  );
}

/**
 * Made once at module level, so that every render of a row calls the same hook.
 */
const useRemoveUserSetup = inSteps(removeUserSetup);

function SetupSlotRow({ slot, index }: { slot: SetupSlot | null; index: number }) {
  const setSetupSlot = useSimulationContext((data) => data.setSetupSlot);
  const { isOpen: isAsking, setOpen: setAsking } = useOpening();
  // Takes the focus when the dialog closes. The negative tabIndex lets code focus the row without
  // making it a stop for the Tab key.
  const place = useRef<HTMLDivElement>(null);
  const remove = useWrite({ useMutation: useRemoveUserSetup, failed: 'Unable to delete the setup' });
  const clear = async () => {
    // Deletion comes first and is awaited. If it rejects, the two steps below don't run: the slot
    // keeps its setup and the dialog stays open for another try.
    if (slot) await remove(slot.setupID);
    setSetupSlot(null, index);
    setAsking(false);
  };
  return (
    <div ref={place} tabIndex={-1} className="outline-none">
      <SlotFrame
        kind="setupSlots"
        index={index}
        slot={slot}
        name={`User setup ${index + 1}`}
        requests={slot && <SlotRequests slot={slot} simTypes={steadyStates} />}
        onClear={() => setAsking(true)}
      />
      <ModalConfirm
        title={`Clear slot ${index + 1}?`}
        open={isAsking}
        setOpen={setAsking}
        confirmButtonLabel="Delete"
        finalFocus={() => place.current}
        onConfirm={() => clear().catch(() => {})}
      >
        This deletes the setup in it with its simulation results.
      </ModalConfirm>
    </div>
  );
}
