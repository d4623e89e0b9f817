import { getUserID } from '../../frame/base/loginChecks.ts';
import type { BaseSimulation } from '../../setup/simulation/RunSimButton.tsx';
import { type AmbientConditions, noAmbientConditions, type SimulationData } from '../data/simulation-data.ts';
import type { AnySlot, SlotRun } from '../data/slots.ts';

type Conditions = Pick<SimulationData, 'ambientConditions' | 'selectedAmbientConditions'>;

/** What the person has entered, where it counts. Without it the server takes the weather of the run sheet. */
function enteredConditions({ ambientConditions, selectedAmbientConditions }: Conditions, isOfRun: boolean) {
  const isEntered = Object.values(ambientConditions).some((value) => value !== null);
  return isEntered && !(isOfRun && selectedAmbientConditions === 'RUNSHEET') ? ambientConditions : undefined;
}

const common = () => ({ requesterID: getUserID(), status: 'QUEUED' as const });

/** A new simulation of what a slot holds */
export const newRequest = (slot: AnySlot, conditions: Conditions): BaseSimulation => ({
  ...common(),
  carSetupID: slot.setupID,
  simulationService: 'CANOPY',
  ...('runSheetID' in slot && { runSheetID: slot.runSheetID }),
  ...enteredConditions(conditions, 'runSheetID' in slot),
});

/** The same simulation again. It still holds the conditions of the last time, so each is sent as a new request means it. */
export function repeatedRequest(conditions: Conditions, run: Pick<SlotRun, 'weather'> | undefined) {
  const entered: AmbientConditions = enteredConditions(conditions, !!run) ?? noAmbientConditions;
  const { TAir, pAmbient, rHumidity } = run?.weather ?? {};
  return {
    ...common(),
    TAmbient: entered.TAmbient ?? TAir ?? null,
    pAmbient: entered.pAmbient ?? pAmbient ?? null,
    rHumidity: entered.rHumidity ?? rHumidity ?? null,
  };
}

/** Where nobody can enter any */
export const noConditions: Conditions = {
  ambientConditions: noAmbientConditions,
  selectedAmbientConditions: 'RUNSHEET',
};

/** A new simulation would lack something of the weather. */
export const lacksWeather = ({ selectedAmbientConditions }: Conditions, { weather }: SlotRun) =>
  selectedAmbientConditions === 'RUNSHEET' &&
  [weather?.TAir, weather?.pAmbient, weather?.rHumidity].some((value) => typeof value !== 'number');
