/*
 * Offers the simulation form, outside of a popup, for the setup of the dashboard's primary run.
 */
import { DispatchSimulation } from '../../setup/simulation/DispatchSimulation.tsx';
import { useProtocolDashboardContext } from '../data/contexts.tsx';

/** Simulates the setup of the run that the dashboard shows. */
export function SimulationDispatchPanel() {
  // Undefined as long as the primary run isn't among the loaded ones, so the form has to cope
  // without a setup.
  const setupID = useProtocolDashboardContext(
    ({ loadedRunSheets, primarySelection }) => loadedRunSheets[primarySelection.runSheetID ?? '']?.runSheet.setupID,
  );
  return (
    <div className="h-full overflow-y-auto p-2">
      <div className="max-w-120">
        <p className="mb-2">Simulation for primary run:</p>
        <DispatchSimulation useAsPopup={false} setupID={setupID} setShowMenu={() => {}} />
      </div>
    </div>
  );
}
