import { useCallback } from 'react';
import { whenSaved } from '../../api/edits/edits.ts';
import type { EnumSimResultSimType } from '../../api/generated/enumerations/EnumSimResultSimType.ts';
import { useAddSimulationMutation } from '../../api/generated/operations/AddSimulation.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showErrorNotification, showPrimaryNotification } from '../../frame/base/notifications.tsx';
import type { LoadedRunSheet, OverviewRunSheet } from '../data/overview-data.ts';
import { isSimulated, lacksSimulation } from './missing-simulations.ts';

const ambient = ['TAmbient', 'pAmbient', 'rHumidity'] as const;

const recordFor = (simType: EnumSimResultSimType, { _id, setupID, weather }: OverviewRunSheet) => ({
  runSheetID: _id,
  carSetupID: setupID,
  simulationService: 'CANOPY' as const,
  simType,
  requesterID: getUserID(),
  status: 'QUEUED' as const,
  ...Object.fromEntries(ambient.map((name) => [name, weather?.[name]]).filter(([, value]) => notNullish(value))),
});

/** Milliseconds until the run sheet surely tells of a simulation that was asked for */
const TOLD = 10_000;
const THERE = 'there';

/** What was asked for a moment ago, by run and type */
const asked = new Set<string>();

/**
 * Asks for a simulation of each run whose setup has none of that type since its last change. One that fails doesn't keep
 * the others back.
 */
export function useDispatchSimulationsForRuns() {
  const add = useWrite({ useMutation: useAddSimulationMutation, failed: (reason) => `Error: ${reason}` });
  return useCallback(
    async function dispatchSimulationsForRuns(runs: readonly LoadedRunSheet[], simType: EnumSimResultSimType) {
      const keyOf = ({ setup, setupID }: OverviewRunSheet) => [simType, setupID, setup?.updatedAt].join(' ');
      const missing = runs.filter(
        ({ runSheet }) => !runSheet.setupID || (lacksSimulation(runSheet, simType) && !asked.has(keyOf(runSheet))),
      );
      const ends = await Promise.allSettled(
        missing.map(async ({ runSheet }) => {
          const run = `${runSheet.session?.shortName ?? ''} - Run ${runSheet.NRun ?? ''}`;
          if (!runSheet.setupID) return showErrorNotification(`Error: No Setup is assigned to Run Sheet: ${run}`);
          // What was typed a moment ago belongs to the simulated car.
          await whenSaved(runSheet.setupID);
          // Without an answer it is asked for all the same.
          if (await isSimulated(runSheet.setupID, simType).catch(() => false)) return THERE;
          await add({ record: recordFor(simType, runSheet) }, `${simType} simulation dispatched for Session: ${run}`);
          asked.add(keyOf(runSheet));
          setTimeout(() => asked.delete(keyOf(runSheet)), TOLD);
        }),
      );
      const isThere = (end: PromiseSettledResult<unknown>) => end.status === 'fulfilled' && end.value === THERE;
      if (ends.every(isThere)) showPrimaryNotification(`No ${simType} simulation is missing`);
    },
    [add],
  );
}
