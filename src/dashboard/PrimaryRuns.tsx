/*
 * Draws the dashboard's primary selection: the menu that picks it, the controls that act on it and
 * the strip of its runs. The menu and the strip get the same selection and the same setter from
 * the dashboard context, so neither keeps a choice of its own and a change made in one reaches the
 * other. The run button gets just the three IDs and reports back the run sheet to select.
 */
import { useState } from 'react';
import { useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { ContextMenu } from '../runs/selection/ContextMenu.tsx';
import { RunButton } from '../runsheet/runs/RunButton.tsx';
import { useDashboardManualMode } from '../runsheet/runs/useManualMode.ts';
import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';
import { DashboardMenu } from './DashboardMenu.tsx';
import { DashboardRunTabStrip } from './DashboardRunTabStrip.tsx';

/** The runs that the dashboard is about. */
export function PrimaryRuns() {
  const selection = useProtocolDashboardContext((data) => data.primarySelection);
  // Has to accept a part of a selection: the run button's callback below passes nothing but a
  // runSheetID.
  const setSelection = useProtocolDashboardContext((data) => data.setPrimarySelection);
  // The run sheet tab takes its lapManual from the same hook.
  const [isManual, setIsManual] = useDashboardManualMode();
  // Kept here and lent to the run button, which gets both the text and its setter.
  const [sessionError, setSessionError] = useState('');
  const { eventID, sessionID, contestantID } = selection;
  return (
    <section aria-label="Primary selection" className="@container min-w-0 flex-[55]">
      {/* Where there is little room, what one clicks stands at the end of both lines. */}
      <div className="grid grid-cols-[minmax(0,1fr)_auto] border-b border-line">
        <div className="flex overflow-x-auto p-1 pl-2">
          <div className="flex min-w-100 flex-1">
            <ContextMenu selection={selection} updateSelection={setSelection} />
          </div>
        </div>
        <div className="flex items-center gap-3 px-2 @max-3xl:row-span-2 @max-3xl:flex-col-reverse @max-3xl:items-end @max-3xl:justify-end @max-3xl:gap-1.5 @max-3xl:py-1">
          <StyledCheckBox label="Manual" checked={isManual} onChange={() => setIsManual(!isManual)} />
          <RunButton
            eventID={eventID}
            sessionID={sessionID}
            contestantID={contestantID}
            sessionError={sessionError}
            setSessionError={setSessionError}
            setSelectedRun={(runSheetID) => setSelection({ runSheetID })}
          />
          <DashboardMenu />
        </div>
        <div className="min-w-0 @3xl:col-span-2">
          <DashboardRunTabStrip selection={selection} setSelection={setSelection} label="Runs" />
        </div>
      </div>
    </section>
  );
}
