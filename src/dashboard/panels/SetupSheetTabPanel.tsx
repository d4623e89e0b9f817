/*
 * Fills a dashboard tab with the car setup of the run in the tab's scope. ScopedTab lets it
 * through once scope and layout are configured and a run is selected; SetupTab then finds the
 * setup IDs of that run and of the compared one among the loaded run sheets. A change of setup
 * takes effect only when the new one has arrived or failed, and Awaited holds the old sheet inert
 * until then.
 */
import { useState } from 'react';
import { dashboardTabSchema, type SelectionScope, useScopedRun } from '../../analysis/dashboard-tab.ts';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { SetupSheetFlex } from '../../setup/flex/SetupSheetFlex.tsx';
import { SetupFlexContextProvider } from '../../setup/runtime/SetupContext.tsx';
import { useLiveFlexCarSetup } from '../../setup/runtime/useLiveFlexCarSetup.ts';
import { PanelLoading, PanelNotice } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { Awaited } from './Awaited.tsx';
import { ScopedTab } from './ScopedTab.tsx';
import { useSetupScopeScrollSync } from './useSetupScopeScrollSync.ts';

const texts = {
  layout: 'setupsheet',
  loading: 'Setup',
  // Names both reasons, though a run without a setup gets its own notice further down.
  noRun: (scope: SelectionScope) =>
    `Scope ${scope} has no runsheet selected at the moment or there is no car setup attached.`,
};

/** The setup of one of the dashboard's selections, compared with the other one, or else with that of the run before. */
export function SetupSheetTabPanel() {
  const config = useTabConfig(dashboardTabSchema);
  const layoutID = config?.setupSheetLayoutID as string | undefined;
  return (
    <ScopedTab scope={config?.scope} layoutID={layoutID} texts={texts}>
      {(scope) => <SetupTab scope={scope} layoutID={layoutID ?? ''} hideHeader={config?.hideHeader === true} />}
    </ScopedTab>
  );
}

/** Missing while the run isn't loaded, null where it has none */
const useSetupIDOf = (runSheetID: string | null) =>
  useProtocolDashboardContext((data) => data.loadedRunSheets[runSheetID ?? '']?.runSheet.setupID);

/** The setup to show: the one before it stays until this one is here, so that the sheet keeps its place. */
function useArrivedSetup(setupID: string | null | undefined) {
  const { data, isError } = useLiveFlexCarSetup(setupID);
  const [shownID, setShownID] = useState(setupID);
  // Going from setup A to B: while B has neither data nor an error, A stays in the state and is
  // returned as waiting. Once B arrives or fails, B is returned at once. A missing or null ID is
  // never waited for.
  const isWaiting = !!setupID && !!shownID && !data && !isError;
  // Set while rendering, so React renders again before it draws the children. The comparison stops
  // this from going round for ever.
  if (!isWaiting && shownID !== setupID) setShownID(setupID);
  // The first setup has none before it, so both IDs are the same and nothing counts as waiting,
  // even while it loads.
  return { shownID: isWaiting ? shownID : setupID, isWaiting: isWaiting && shownID !== setupID };
}

type SetupTabProps = { scope: SelectionScope; layoutID: string; hideHeader: boolean };

function SetupTab({ scope, layoutID, hideHeader }: SetupTabProps) {
  const { runSheetID, isCompared, compareRunSheetID, deltaViewOn } = useScopedRun(scope);
  const setupID = useSetupIDOf(runSheetID);
  // While comparing, a missing or null ID goes on as an empty string; undefined is left to mean
  // that comparing is off.
  const otherSetupID = useSetupIDOf(compareRunSheetID);
  const { shownID, isWaiting } = useArrivedSetup(setupID);
  const attach = useSetupScopeScrollSync(scope);
  // Undefined has to be asked for first: the run isn't loaded yet, whereas null below means that
  // it has no setup, and the next check would catch both.
  if (shownID === undefined) return <PanelLoading text={`Loading Setup for ${scope} selection`} />;
  if (!shownID) return <PanelNotice text="No setup assigned to this runsheet." />;
  return (
    <div ref={attach} data-setup-scope={scope} className="h-full overflow-y-auto p-2">
      <Awaited isWaiting={isWaiting} runSheetID={runSheetID} part="the setup of ">
        {/* Nothing typed into one setup may reach the next. */}
        <SetupFlexContextProvider
          key={shownID}
          setupID={shownID}
          compareSetupID={isCompared ? (otherSetupID ?? '') : undefined}
          selectionScope={scope}
          deltaViewOn={deltaViewOn}
        >
          <SetupSheetFlex layoutID={layoutID} allowMinimizing={hideHeader} />
        </SetupFlexContextProvider>
      </Awaited>
    </div>
  );
}
