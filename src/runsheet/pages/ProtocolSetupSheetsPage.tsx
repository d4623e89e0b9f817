/*
 * Shows the setup sheets of a session and car one run at a time, with a strip of runs to choose
 * from. The page turns the selection into a context of runs, and `ProtocolSetupSheetRunView` reads
 * that context, settles which run is shown and looks up its setup. The run chosen in the strip is
 * state of that view and is not written to the page's selection.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import { runsheetsPaths } from '../../frame/base/paths.ts';
import { config_default } from '../../frame/base/settings.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useDeletedRun } from '../../runs/data/deleted-runs.ts';
import { SessionDriverContextProvider, useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { useShowAllContestants } from '../../runs/selection/useSelectionLists.ts';
import { SetupSheetByStyle } from '../../setup/pages/SetupSheetPage.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { DeletedRun } from '../card/DeletedRun.tsx';
import { AddRunToEndOfSessionButton } from '../runs/AddRunToEndOfSessionButton.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { RunStrip } from '../runs/RunStrip.tsx';
import { useShownRun } from '../runs/useShownRun.ts';

/** The setups of a session and car, run by run. */
export function ProtocolSetupSheetsPage() {
  const { selection, updateSelection } = useSelection();
  // `seasonID` is just a condition here: without a season the run view gets no contestant and
  // shows its hint, while the provider and the run button still receive the `contestantID`.
  const { seasonID, eventID, sessionID, contestantID } = selection;
  const [showsHidden, setShowsHidden] = useShowAllContestants();
  // For the button in the bar. The run view has a state of its own for its buttons, so a message
  // set by one is not handed to the other.
  const [sessionError, setSessionError] = useState('');
  return (
    <SessionDriverContextProvider sessionID={sessionID} contestantID={contestantID}>
      <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col print:h-auto">
        <HiddenHeading />
        <div className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-b border-line px-2 py-1 print:hidden">
          <div className="flex min-w-120 flex-1">
            <ContextMenu selection={selection} updateSelection={updateSelection} />
          </div>
          <StyledCheckBox
            label="Hidden"
            tooltip="Click to show or hide hidden contestants"
            checked={showsHidden}
            onChange={() => setShowsHidden(!showsHidden)}
          />
          <RunButton
            eventID={eventID}
            sessionID={sessionID}
            contestantID={contestantID}
            sessionError={sessionError}
            setSessionError={setSessionError}
          />
        </div>
        <ProtocolSetupSheetRunView eventID={eventID} sessionID={sessionID} contestantID={seasonID && contestantID} />
      </div>
    </SessionDriverContextProvider>
  );
}

/**
 * Everything may be missing, as the view itself answers an incomplete selection with a hint.
 */
type RunViewProps = { eventID?: string | null; sessionID?: string | null; contestantID?: string | null };

/** The runs, and the setup of the chosen one below them. */
export function ProtocolSetupSheetRunView({ eventID, sessionID, contestantID }: RunViewProps) {
  // Has to be rendered inside a `SessionDriverContextProvider` for the same session and
  // contestant, since the runs come from there and not from the two ids.
  const { runSheets, loading, error } = useSessionDriverContext();
  // The function form reads the stored setting on mounting and not at each render. Later choices
  // change this state alone.
  const [selectedRun, setSelectedRun] = useState<string>(() => config_default.get('selected-run') ?? '');
  const [sessionError, setSessionError] = useState('');
  // Names the combination that the choice belongs to; another session or another contestant gives
  // another text.
  const place = `${sessionID} ${contestantID}`;
  // The first run is offered as the fallback. For an empty list that is `undefined`, and the
  // result may then be empty as well.
  const shownID = useShownRun({ place, runSheets, chosenID: selectedRun, otherwise: runSheets[0] });
  const deleted = useDeletedRun(shownID);
  // Stays `undefined` when the shown id is not among the runs, for example after the run was
  // deleted. That difference between `shownID` and `chosen` is what brings up the `DeletedRun`
  // message below.
  const chosen = runSheets.find(({ _id }) => _id === shownID);

  // The returns have to stay below the hooks, which React needs in the same order at every render.
  if (!sessionID || !contestantID)
    return <SelectionHint>Please select a session/contestant combo above.</SelectionHint>;
  // Applies to an empty list only, so runs that are already here stay visible during reloading or
  // after an error. Loading goes before an error: with both set, `isError` is false.
  if (!runSheets.length && (loading || error)) return <DataState data={undefined} isError={!loading} />;
  // Below the strip at most one thing appears. No run at all gives the button for a first one, and
  // an id without its run gives the deletion text or a general sentence. A run with a `setupID`
  // gives its sheet, and one without gives the link to the run sheet.
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <RunStrip runSheets={runSheets} selectedRun={shownID} setSelectedRun={setSelectedRun}>
        <AddRunToEndOfSessionButton
          eventID={eventID}
          sessionID={sessionID}
          contestantID={contestantID}
          sessionError={sessionError}
          setSessionError={setSessionError}
          setSelectedRun={setSelectedRun}
        />
      </RunStrip>
      <div className="min-h-0 flex-1 overflow-y-auto p-2 print:overflow-visible">
        {!shownID && !runSheets.length && (
          <RunButton
            eventID={eventID}
            sessionID={sessionID}
            contestantID={contestantID}
            sessionError={sessionError}
            setSessionError={setSessionError}
            showInfoMessages
          />
        )}
        {shownID && !chosen && <DeletedRun text={deleted ?? 'This run is not in this session any more.'} />}
        {chosen?.setupID && <SetupSheetByStyle setupID={chosen.setupID} />}
        {chosen && !chosen.setupID && (
          <WarningMessage
            level="neutral"
            text={
              <>
                This Run has no setup attached. Add one in its{' '}
                <Link to={runsheetsPaths.getIndexPath()} className="underline">
                  run sheet
                </Link>
                , at "Setup Sheet".
              </>
            }
            classNames="my-4"
          />
        )}
      </div>
    </BestValuesContextProvider>
  );
}
