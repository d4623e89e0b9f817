/*
 * Shows the debrief editor for one session, taken from the dashboard's primary selection or from a
 * selection menu of its own. Either way the body loads the report data of the whole event and
 * picks the session from it. A subscription doesn't deliver the new text itself: it only makes
 * that query read again.
 */
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { useReportConfiguratorQuery } from '../../api/generated/operations/ReportConfigurator.ts';
import { SessionDebriefUpdatedDocument } from '../../api/generated/operations/SessionDebriefUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { ReportSessionDebriefEditor } from './DebriefEditor.tsx';

interface SessionChoice {
  eventID: string | null;
  sessionID: string | null;
}

/** The debrief of the session that its page shows, or of one chosen here where the page has none. */
export function SessionDebriefPanel() {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // Two components rather than one condition on the data, so the dashboard's context is read only
  // where the layout is meant for a run sheet.
  return intendedFor === 'RUNSHEET' ? <DashboardDebrief /> : <ChosenDebrief />;
}

const DashboardDebrief = () => (
  <SessionDebriefPanelBody {...useProtocolDashboardContext((data) => data.primarySelection)} />
);

function ChosenDebrief() {
  const { selection, updateSelection } = useSelection();
  return (
    <div className="flex h-full flex-col">
      <div className="flex min-w-0 p-1">
        <ContextMenu selection={selection} updateSelection={updateSelection} hideContestants />
      </div>
      <div className="min-h-0 flex-1">
        <SessionDebriefPanelBody {...selection} />
      </div>
    </div>
  );
}

/** Follows what others write in the debrief of a session. */
function useSessionDebriefSubscription({ eventID, sessionID }: SessionChoice) {
  const readAgain = () => {
    // The key must match that of the query in the panel's body, or changes by others would not
    // show up.
    if (eventID) void queryClient.invalidateQueries({ queryKey: ['reportConfigurator', { id: eventID }] });
    return undefined;
  };
  // Paused while no session is chosen, so the empty fallback ID isn't subscribed to.
  useSubscription(
    { query: SessionDebriefUpdatedDocument, variables: { sessionID: sessionID ?? '' }, pause: !sessionID },
    readAgain,
  );
  // Messages sent while the connection was down are lost, so the event is read again afterwards.
  useAfterReconnect(readAgain);
}

function SessionDebriefPanelBody({ eventID, sessionID }: SessionChoice) {
  // Hooks must run on every render, so this stands before the early returns and copes with null
  // IDs.
  useSessionDebriefSubscription({ eventID, sessionID });
  const { data, isError } = useReportConfiguratorQuery({ id: eventID ?? '' }, { enabled: !!eventID });
  if (!eventID || !sessionID) return <SelectionHint>Please select a session</SelectionHint>;
  // Data comes before the error: if a later read fails, the editor stays with what was loaded.
  if (!data) return <Empty text={isError ? 'Error loading session debrief notes' : 'Loading'} />;
  const session = data.event?.sessions?.find((one) => one?._id === sessionID);
  if (!session) return <Empty text="Unable to find session debrief" />;
  // The key mounts a new editor for another session, so no editing state is carried over to it.
  return (
    <div className="h-full overflow-y-auto p-1">
      <ReportSessionDebriefEditor key={`${eventID} ${sessionID}`} eventID={eventID} session={session} />
    </div>
  );
}
