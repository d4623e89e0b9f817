import { useState } from 'react';
import { whenSaved } from '../../api/edits/edits.ts';
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { useAddSimulationMutation } from '../../api/generated/operations/AddSimulation.ts';
import type { CreateOneSimResultInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';

export type BaseSimulation = Omit<CreateOneSimResultInput, 'simType'>;

const simTypeLabels: Record<EnumSimResultSimType, string> = {
  CAR_MODEL_POST: 'Car',
  DATA_REPLAY: 'Data Replay',
  DEVELOPMENT: 'Development',
  DYNAMIC_LAP: 'Dynamic Lap',
  EIGHT_POST: 'Eight Post',
  KINEMATICS: 'Kinematics',
  KNC: 'KnC',
  MODEL_REQUEST: 'Model Request',
  QUASI_STATIC_LAP: 'QS Lap',
  SETUP: 'Setup',
  STEADY_STATE_LATERAL: 'Lateral',
  STEADY_STATE_STRAIGHT_LINE: 'Straight',
};

/** Asks the server for a simulation of one type. What was typed a moment ago belongs to the simulated car. */
export function useRunSimulation() {
  const add = useWrite({ useMutation: useAddSimulationMutation, failed: 'Unable to request the simulation' });
  return async (simType: EnumSimResultSimType, baseAddSimRecord: BaseSimulation) => {
    await whenSaved(baseAddSimRecord.carSetupID ?? '');
    await add({ record: { simType, ...baseAddSimRecord } }, `Running ${simType} requested`).catch(() => {});
  };
}

interface RunSimButtonProps {
  baseAddSimRecord: BaseSimulation;
  simType: EnumSimResultSimType;
  toolTip?: string;
  disabled?: boolean;
}

export function RunSimButton({ baseAddSimRecord, simType, toolTip, disabled }: RunSimButtonProps) {
  const run = useRunSimulation();
  // Without a connection what was typed is saved much later, and every press would ask for a simulation of its own.
  const [isOnItsWay, setOnItsWay] = useState(false);
  const request = async () => {
    setOnItsWay(true);
    await run(simType, baseAddSimRecord);
    setOnItsWay(false);
  };
  return (
    <Button
      condensed
      addsOne
      toolTip={toolTip}
      disabled={disabled || isOnItsWay}
      isLoading={isOnItsWay}
      onClick={() => void request()}
    >
      {simTypeLabels[simType]}
    </Button>
  );
}
