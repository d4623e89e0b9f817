import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { dashboardTabSchema, type SelectionScope, useScopedRun } from '../../analysis/dashboard-tab.ts';
import { useGetRunSheetStyleQuery } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import { useRunSheet } from '../../runs/data/useRunSheet.ts';
import { KeptLook } from '../../runsheet/blocks/KeptLook.tsx';
import { RunSheetCard } from '../../runsheet/card/RunSheetCard.tsx';
import { RunSheetContent } from '../../runsheet/card/RunSheetContent.tsx';
import { useDashboardManualMode } from '../../runsheet/runs/useManualMode.ts';
import { OuterDialogs } from '../../ui/dialog/OuterDialogs.tsx';
import { ErrorBoundary } from '../../ui/ErrorBoundary.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { PanelLoading, PanelNotice } from '../../workspace/panel-notices.tsx';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { Awaited } from './Awaited.tsx';
import { ScopedTab } from './ScopedTab.tsx';

/** Milliseconds. Whoever changes a style tells the cache. */
const staleTime = 60_000;
/** px, until the blocks are drawn */
const HEIGHT = 400;

const texts = {
  layout: 'runsheet',
  loading: 'Run Sheet',
  noRun: (scope: SelectionScope) => `Scope ${scope} has no run selected at the moment.`,
};

/** The run sheet of one of the dashboard's selections, to be written in like on the page of all run sheets. */
export function RunSheetTabPanel() {
  const config = useTabConfig(dashboardTabSchema);
  const layoutID = config?.runSheetLayoutID as string | undefined;
  return (
    <OuterDialogs>
      <ScopedTab scope={config?.scope} layoutID={layoutID} texts={texts}>
        {(scope) => <RunSheetTab scope={scope} layoutID={layoutID ?? ''} hideHeader={config?.hideHeader === true} />}
      </ScopedTab>
    </OuterDialogs>
  );
}

type RunSheetTabProps = { scope: SelectionScope; layoutID: string; hideHeader: boolean };

function RunSheetTab({ scope, layoutID, hideHeader }: RunSheetTabProps) {
  const { runSheetID, sessionID, contestantID } = useScopedRun(scope);
  const { data, isLoading } = useGetRunSheetStyleQuery({ id: layoutID }, { staleTime });
  const style = data?.runSheetStyle;
  const [lapManual] = useDashboardManualMode();
  const [isFolded, setIsFolded] = useState(false);
  if (isLoading) return <PanelLoading text={`Loading Run Sheet for ${scope} selection`} />;
  if (!style?.blocks?.some((block) => block))
    return <PanelNotice text="This layout doesn't contain blocks. Please edit the layout in the templates section." />;
  return (
    <div className="h-full overflow-y-auto" data-run={runSheetID}>
      <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
        <ErrorBoundary resetKey={runSheetID} fallback={<WarningMessage classNames="mt-2" />}>
          <KeptLook>
            <DashboardRunSheetTabProvider scope={scope}>
              <RunSheetCard hideHeader>
                <RunSheetContent
                  style={style}
                  hideHeader={hideHeader}
                  lapManual={lapManual}
                  setIsFolded={setIsFolded}
                  isFolded={isFolded && !hideHeader}
                  isStyleLoading={isLoading}
                  height={HEIGHT}
                  isAtOnce
                />
              </RunSheetCard>
            </DashboardRunSheetTabProvider>
          </KeptLook>
        </ErrorBoundary>
      </BestValuesContextProvider>
    </div>
  );
}

/** The run as it is on the page of all run sheets, with what nobody has saved yet, and beside it the other selection's. */
function DashboardRunSheetTabProvider({ scope, children }: { scope: SelectionScope; children: ReactNode }) {
  const { runSheetID, compareRunSheetID, deltaViewOn, selectionScope } = useScopedRun(scope);
  const newest = useRunSheet(runSheetID);
  const [{ id, run }, setShown] = useState({ id: runSheetID, run: newest });
  // Until the next run is here the one before it stays, and takes no entry any more.
  const isWaiting = newest.loading && !newest.runSheet && !!run.runSheet;
  if (!isWaiting && (run !== newest || id !== runSheetID)) setShown({ id: runSheetID, run: newest });
  const box = useRef<HTMLDivElement>(null);
  // Whoever was writing in a run that somebody has deleted finds the keyboard in the sheet that took its place.
  useEffect(
    () => () => {
      const card = box.current?.querySelector<HTMLElement>('[role=group]');
      if (document.activeElement === document.body) card?.focus({ preventScroll: true });
    },
    [id],
  );
  const { runSheet: compareRunSheet } = useRunSheet(compareRunSheetID);
  const view = useMemo(
    () => ({ ...run, selectionScope, compareRunSheet, deltaViewOn }),
    [run, selectionScope, compareRunSheet, deltaViewOn],
  );
  return (
    <Awaited ref={box} isWaiting={isWaiting} runSheetID={runSheetID}>
      {/* What was begun on one run, such as a question, may not act on the next. */}
      <RunSheetContextProvider key={id} value={view}>
        {children}
      </RunSheetContextProvider>
    </Awaited>
  );
}
