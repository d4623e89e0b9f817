/*
 * Joins the bar for choosing a session and car with the view of their runs. The selection comes
 * from the surrounding context and goes down to the menu, the run button and the view, and their
 * changes come back through `updateSelection`. Folding and manual entry are set in the bar and
 * passed to whichever view is shown, tabs or list, as the user's own settings decide.
 */
import { useState } from 'react';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { SessionDriverContextProvider } from '../../runs/data/SessionDriverContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { OuterDialogs } from '../../ui/dialog/OuterDialogs.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { useManualMode } from '../runs/useManualMode.ts';
import { RunSheetListView } from './RunSheetListView.tsx';
import { RunSheetsBurgerMenu } from './RunSheetsBurgerMenu.tsx';
import { RunSheetTabsView } from './RunSheetTabsView.tsx';

/** Chooses a session and a car, and shows the runs. Works on the selection around it. */
export function MainViewContainer({ isRunCompare = false }: { isRunCompare?: boolean }) {
  const { selection, updateSelection } = useSelection();
  const { eventID, sessionID, contestantID } = selection;
  const openPage = usePageOpener();
  const id = getUserID() ?? '';
  // Waits for a user id; without one the query is not enabled.
  const { data } = useGetPersonInfoQuery({ id }, { enabled: !!id });
  // The comparison with `true` makes the list the default: it is shown while the person is
  // loading, when loading fails and when the setting is missing. For a user with tabs, the view
  // changes once the answer is there.
  const showsTabs = data?.person?.viewConfig?.showRunSheetsAsTabs === true;
  const [isManual, setIsManual] = useManualMode();
  // Kept here and not in the views, because the menu in the bar sets it and both kinds of view
  // read it.
  const [isFolded, setIsFolded] = useState(false);
  const [sessionError, setSessionError] = useState('');

  const view = { isFolded, isManual, isRunCompare };
  // `openPage` is called while rendering and its result is the click handler. Where it gives none,
  // the filter drops the entry, so the menu has no entries that do nothing.
  const actions = [
    { title: 'Fold all', onClick: () => setIsFolded(true) },
    { title: 'Expand all', onClick: () => setIsFolded(false) },
    { title: 'Import csv', onClick: openPage('/timing-import') },
    { title: 'Re-Link Runsheets', onClick: openPage('/protocol/runsheet-linking') },
  ].filter(({ onClick }) => onClick);
  // The provider encloses the views, since `RunSheetListView` takes its runs from this context and
  // not from its props.
  return (
    <SessionDriverContextProvider sessionID={sessionID} contestantID={contestantID}>
      <div className="flex h-full min-w-0 flex-col">
        <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-b border-line px-2 py-1 print:hidden">
          <div className="flex min-w-120 flex-1">
            <ContextMenu selection={selection} updateSelection={updateSelection} />
          </div>
          <StyledCheckBox label="Manual" checked={isManual} onChange={() => setIsManual(!isManual)} />
          <RunButton
            eventID={eventID}
            sessionID={sessionID}
            contestantID={contestantID}
            sessionError={sessionError}
            setSessionError={setSessionError}
            setSelectedRun={(runSheetID) => updateSelection({ runSheetID })}
          />
          <RunSheetsBurgerMenu actions={actions} />
        </div>
        <OuterDialogs>
          {showsTabs ? (
            <RunSheetTabsView selection={selection} updateSelection={updateSelection} {...view} />
          ) : (
            <RunSheetListView
              sessionID={sessionID}
              contestantID={contestantID}
              eventID={eventID}
              runSheetID={selection.runSheetID}
              {...view}
            />
          )}
        </OuterDialogs>
      </div>
    </SessionDriverContextProvider>
  );
}
