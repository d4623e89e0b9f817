/*
 * Draws the selection that the primary one is compared with, with a menu and a strip of runs of
 * its own. It brings its own session and driver provider, because the one around the whole
 * dashboard carries the session and contestant of the primary selection. Whatever reads that
 * context in here gets the compared car instead.
 */
import { useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { SessionDriverContextProvider } from '../runs/data/SessionDriverContext.tsx';
import { ContextMenu } from '../runs/selection/ContextMenu.tsx';
import { DashboardRunTabStrip } from './DashboardRunTabStrip.tsx';

/** The runs with which the others are compared. */
export function SecondaryRuns() {
  const selection = useProtocolDashboardContext((data) => data.secondarySelection);
  // Changes the secondary selection alone; the primary one has its own setter.
  const setSelection = useProtocolDashboardContext((data) => data.setSecondarySelection);
  const { sessionID, contestantID } = selection;
  return (
    <SessionDriverContextProvider sessionID={sessionID} contestantID={contestantID}>
      <section aria-label="Secondary selection" className="min-w-0 flex-[45] border-b border-l-2 border-line">
        <div className="flex overflow-x-auto p-1 pl-2">
          <div className="flex min-w-100 flex-1">
            <ContextMenu selection={selection} updateSelection={setSelection} />
          </div>
        </div>
        <DashboardRunTabStrip selection={selection} setSelection={setSelection} label="Compared runs" />
      </section>
    </SessionDriverContextProvider>
  );
}
