/*
 * Takes the car and session from the dashboard's primary selection, loads their run plans and
 * shows a row of tabs above the chosen plan. The outer component waits for an event and a
 * contestant; the inner one holds the query and the chosen ID. Tabs and menus report back through
 * two callbacks: one chooses a given plan, the other clears the choice, so that the next render
 * starts again from the first plan in the list.
 */
import { useState } from 'react';
import { useProtocolDashboardContext } from '../../../analysis/data/contexts.tsx';
import { useGetRunPlansForSessionAndDriverQuery } from '../../../api/generated/operations/GetRunPlansForSessionAndDriver.ts';
import { notNullish } from '../../../domain/guards.ts';
import { DataState } from '../../../ui/DataState.tsx';
import { SkeletonLoader } from '../../../ui/LoadingIndicator.tsx';
import { useFocusInList } from '../../../ui/useFocusInList.ts';
import { isRunPlanEditable } from '../../isRunPlanEditable.ts';
import { useEventTyreMileageDemand } from '../../tyre-mileage/RunPlanEventTyreMileageContext.tsx';
import { RunPlannerContextProvider } from '../RunPlannerContext.tsx';
import { RunPlanView } from '../RunPlanView.tsx';
import { AddRunPlanMenu } from './AddRunPlanMenu.tsx';
import { RunPlanTab } from './RunPlanTab.tsx';

/** The run plans of the car and session that the dashboard shows. */
export function RunPlannerPanel() {
  useEventTyreMileageDemand();
  const eventID = useProtocolDashboardContext((data) => data.primarySelection.eventID);
  const sessionID = useProtocolDashboardContext((data) => data.primarySelection.sessionID);
  const contestantID = useProtocolDashboardContext((data) => data.primarySelection.contestantID);
  if (!contestantID || !eventID)
    return (
      <div className="p-4">
        <SkeletonLoader />
      </div>
    );
  const place = { eventID, sessionID: sessionID ?? '', contestantID };
  // The key mounts the plans afresh when the session or the car changes, so an ID chosen for one
  // car is not carried over to the next.
  return <Plans key={`${sessionID} ${contestantID}`} {...place} />;
}

interface PlansProps {
  eventID: string;
  sessionID: string;
  contestantID: string;
}

function Plans({ eventID, sessionID, contestantID }: PlansProps) {
  // The query is enabled only with a session, and adding a plan depends on the same condition
  // further down.
  const { data, isError } = useGetRunPlansForSessionAndDriverQuery(
    { sessionID: [sessionID], contestantID: [contestantID] },
    { enabled: !!sessionID },
  );
  // Stays undefined until there is a list, which is not the same as an empty list: the first shows
  // the data state, the second the text that no plans were found.
  const plans = data?.runPlans?.items?.filter(notNullish);
  // A plan stays chosen as long as it exists, whatever others add.
  const [chosenID, choose] = useState<string>();
  // Falls back to the first plan when the chosen one is gone: with plans a and b and the chosen ID
  // c, plan a is shown.
  const chosen = plans?.find(({ _id }) => _id === chosenID) ?? plans?.[0];
  // Sets state while rendering, which React answers with another render at once. The test for
  // undefined ends this after one round, since the ID is then set.
  if (chosen && chosenID === undefined) choose(chosen._id);
  /** After one's own adding, importing and removing */
  const chooseFirst = () => choose(undefined);
  const tabs = useFocusInList<HTMLDivElement>(':scope > *');
  const mayAdd = !!sessionID && isRunPlanEditable();
  const menu = { sessionId: sessionID, contestantId: contestantID, onChanged: chooseFirst };

  if (!plans) return <DataState data={undefined} isError={isError} />;
  return (
    <div className="flex h-full flex-col">
      <div {...tabs} className="flex shrink-0 flex-wrap items-center gap-1 border-b border-line px-2 py-1">
        {plans.map((runPlan) => (
          <RunPlanTab
            key={runPlan._id}
            runPlan={runPlan}
            isSelected={runPlan._id === chosen?._id}
            select={choose}
            onRemoved={chooseFirst}
          />
        ))}
        {mayAdd && <AddRunPlanMenu {...menu} />}
      </div>
      {/* What the keyboard reaches comes to lie below the heads that stay in sight. */}
      <div className="min-h-0 flex-1 scroll-pt-16 overflow-y-auto">
        {chosen ? (
          <RunPlannerContextProvider key={chosen._id} runPlanID={chosen._id} sessionID={sessionID} eventID={eventID}>
            <RunPlanView />
          </RunPlannerContextProvider>
        ) : (
          <div className="flex h-full flex-col items-center justify-center gap-4 text-muted">
            No run plans found.
            {mayAdd && <AddRunPlanMenu {...menu} label="Create a new run plan" />}
          </div>
        )}
      </div>
    </div>
  );
}
