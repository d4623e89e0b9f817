import { useState } from 'react';
import { DashboardContextProvider, useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { LapTypeFilterContextProvider } from '../analysis/plots/LapTypeFilterContext.tsx';
import { useConnection } from '../api/connection.ts';
import { HiddenHeading } from '../frame/HiddenHeading.tsx';
import { useOwnSession } from '../frame/pageSession.ts';
import { RunPlanEventTyreMileageContextProvider } from '../planning/tyre-mileage/RunPlanEventTyreMileageContext.tsx';
import { SessionDriverContextProvider } from '../runs/data/SessionDriverContext.tsx';
import { WeatherDataSelectorContextProvider } from '../weather/panels/WeatherDataSelectorContext.tsx';
import { FlexLayoutContextProvider } from '../workspace/FlexLayoutContextProvider.tsx';
import { VelmoraFlexLayout } from '../workspace/VelmoraFlexLayout.tsx';
import { DashboardInitStatus } from './DashboardInitStatus.tsx';
import { PrimaryRuns } from './PrimaryRuns.tsx';
import { SecondaryRuns } from './SecondaryRuns.tsx';
import { useDashboardUrlSelection } from './useDashboardUrlSelection.ts';

/** The live screen of a session: a car's runs in a row of tabs, and below it whatever people put there. */
export const ProtocolDashboardPage = () => (
  <DashboardContextProvider>
    <LapTypeFilterContextProvider intendedFor="RUNSHEET">
      <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col">
        <HiddenHeading />
        <WeatherDataSelectorContextProvider intendedFor="RUNSHEET">
          <Dashboard />
        </WeatherDataSelectorContextProvider>
      </div>
    </LapTypeFilterContextProvider>
  </DashboardContextProvider>
);

/** Always the same element: another run, and the address that follows it, must not draw all panels anew. */
const workspace = (
  <div className="min-h-0 flex-1">
    <FlexLayoutContextProvider intendedFor="RUNSHEET">
      <VelmoraFlexLayout />
    </FlexLayoutContextProvider>
  </div>
);

function Dashboard() {
  const isAddressApplied = useDashboardUrlSelection();
  const isInitializing = useProtocolDashboardContext((data) => data.dataInitializing);
  const isCompared = useProtocolDashboardContext((data) => data.secondarySelectionOn);
  const eventID = useProtocolDashboardContext((data) => data.primarySelection.eventID);
  const sessionID = useProtocolDashboardContext((data) => data.primarySelection.sessionID);
  const contestantID = useProtocolDashboardContext((data) => data.primarySelection.contestantID);
  useOwnSession(sessionID);
  // Whoever comes back finds it as it was, while it is brought up to date. In a dead spot that takes minutes, and what
  // this machine has kept shows meanwhile.
  const isLost = useConnection() === 'lost';
  const [isShown, setIsShown] = useState(false);
  if (!isShown && isAddressApplied && (!isInitializing || isLost)) setIsShown(true);
  if (!isShown) return <DashboardInitStatus />;
  return (
    <SessionDriverContextProvider sessionID={sessionID} contestantID={contestantID}>
      <div className="flex shrink-0">
        <PrimaryRuns />
        {isCompared && <SecondaryRuns />}
      </div>
      <RunPlanEventTyreMileageContextProvider eventID={eventID} contestantID={contestantID}>
        {workspace}
      </RunPlanEventTyreMileageContextProvider>
    </SessionDriverContextProvider>
  );
}
