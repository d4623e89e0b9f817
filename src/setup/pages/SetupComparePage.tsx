/*
 * Renders two equal columns in which a run and its setup can be chosen independently. Each column
 * reads its selection from the nearest provider, so the second one differs only by the secondary
 * provider around it. The selection determines the session and contestant whose runs are loaded;
 * from these runs, or from the user's own setups, comes the id that is handed to the sheet.
 */
import { useState } from 'react';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { SelectionContextProvider, useSelection } from '../../frame/SelectionContext.tsx';
import { SessionDriverContextProvider, useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { cn } from '../../ui/cn.ts';
import { formFields } from '../../ui/fieldLook.tsx';
import { SelectBox } from '../../ui/SelectBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { CarModelSheet } from './CarModelSheet.tsx';

/** Two setups side by side: the left one of the program's own selection, the right one of another. */
export const SetupComparePage = () => (
  <div className="grid min-h-full grid-cols-1 gap-2 xl:grid-cols-2">
    <HiddenHeading />
    <SetupCompareColumn />
    <SelectionContextProvider secondary>
      <SetupCompareColumn />
    </SelectionContextProvider>
  </div>
);

/**
 * The session provider has to be outside `ChosenSetup`, which reads the runs from it. Choosing a
 * run goes back into the selection, not into local state, so the menu and the sheet work from the
 * same values.
 */
export function SetupCompareColumn() {
  const { selection, updateSelection } = useSelection();
  return (
    <SessionDriverContextProvider sessionID={selection.sessionID} contestantID={selection.contestantID}>
      <section className="min-w-0">
        <ContextMenu selection={selection} updateSelection={updateSelection} />
        <ChosenSetup runSheetID={selection.runSheetID} chooseRun={(runSheetID) => updateSelection({ runSheetID })} />
      </section>
    </SessionDriverContextProvider>
  );
}

type ChosenSetupProps = { runSheetID: string | null; chooseRun: (runSheetID: string) => void };

/** The setup of a run, or one of the person's own in its place. */
function ChosenSetup({ runSheetID, chooseRun }: ChosenSetupProps) {
  const { runSheets, loading, error } = useSessionDriverContext();
  const id = getUserID() ?? '';
  const { data } = useGetPersonInfoQuery({ id }, { enabled: !!id });
  // Empty until the answer is there, and for a user without setups; the select box then offers
  // just "Use Run".
  const ownSetups = data?.person?.userSetups?.filter(notNullish) ?? [];
  // Kept in this column alone and not in the selection, so each side can show a different one of
  // the user's setups.
  const [ownID, setOwnID] = useState('');
  // The user's own setup goes before that of the run, and choosing another run doesn't clear it;
  // "Use Run" sets the empty string and so lets the run decide again. A run that isn't among the
  // loaded ones gives no setup.
  const setupID = ownID || runSheets.find(({ _id }) => _id === runSheetID)?.setupID;
  return (
    <>
      <div className={cn(formFields, 'flex flex-wrap items-center gap-x-6 gap-y-1 py-2')}>
        <SelectBox
          label="Run"
          options={runSheets}
          value={runSheetID}
          onChange={chooseRun}
          nameVariable="NRun"
          isLoading={loading && !runSheets.length && !!runSheetID}
          isError={!!error}
          noOptionsText="No Runs"
        />
        <div className="flex min-w-0 items-center gap-2 text-xs text-muted">
          User Setups:
          <StyledSelectSmall aria-label="User Setups" value={ownID} onChoose={setOwnID} className="w-48">
            <option value="">Use Run</option>
            {ownSetups.map(({ _id, title }) => (
              <option key={_id} value={_id}>
                {title}
              </option>
            ))}
          </StyledSelectSmall>
        </div>
      </div>
      {setupID ? (
        <CarModelSheet key={setupID} setupID={setupID} />
      ) : (
        runSheets.length > 0 && <WarningMessage level="neutral" text="This Run has no setup attached" />
      )}
    </>
  );
}
