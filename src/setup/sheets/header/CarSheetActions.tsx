/*
 * Renders the buttons that act on a whole setup: renaming, copying and exporting it. The setup
 * context supplies its IDs, its title and the right to edit, and a query on the run sheet ID
 * supplies the linked run. That run gives the new title and also goes into the JSON export.
 * Nothing is kept in local state.
 */
import { saveValue } from '../../../api/edits/edits.ts';
import { useGetRunSheetDataForCarSetupByIdQuery } from '../../../api/generated/operations/GetRunSheetDataForCarSetupById.ts';
import { downloadFile } from '../../../frame/base/downloadFile.ts';
import { hasRequiredRoles } from '../../../frame/base/loginChecks.ts';
import { Button } from '../../../ui/Button.tsx';
import { Save } from '../../../ui/icons.ts';
import { CopySetupToProfileButton } from '../../actions/CopySetupToProfileButton.tsx';
import { CopyToNewSetupButton } from '../../actions/CopyToNewSetupButton.tsx';
import { setupAndRunJson } from '../../actions/SetupJsonExportButton.tsx';
import { SetupSheetExportButtonXLS } from '../../actions/SetupSheetExportButtonXLS.tsx';
import { useLatestSetup } from '../../runtime/SetupContext.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';
import { SetupSheetExportButtonForSetupSheetCanopyModelExportButton } from '../../simulation/SetupSheetExportButtonForSetupSheetCanopyModelExportButton.tsx';
import { chiefs } from '../car.ts';
import { runTitle } from './run-title.ts';

/** What can be done with the setup as a whole. */
export function CarSheetActions() {
  const id = useSetupContext(({ carSetup }) => carSetup?._id) ?? '';
  const title = useSetupContext(({ carSetup }) => carSetup?.title);
  const runSheetID = useSetupContext(({ carSetup }) => carSetup?.runSheetID) ?? '';
  const userCanEdit = useSetupContext((view) => view.userCanEdit);
  // The query is enabled only when there is a run sheet ID. Until it answers, run is undefined:
  // rename then does nothing, and the JSON export is built without a run.
  const run = useGetRunSheetDataForCarSetupByIdQuery({ id: runSheetID }, { enabled: !!runSheetID }).data?.runSheet;
  // A function and not the setup itself: save calls it on the click, so the export asks for the
  // setup at that moment and not at the last rendering.
  const latest = useLatestSetup();
  const rename = () => {
    // What the server refuses waits in the list of changes that aren't saved.
    if (run) saveValue('UpdateCarSetupMutation', id, ['title'], runTitle(run)).catch(() => {});
  };
  // Other programs look for it by this name. The browser would add an end to that of a JSON file.
  const save = () =>
    downloadFile('OutputSetup', setupAndRunJson(latest().carSetup ?? {}, run), 'application/octet-stream');
  // Auto-Rename needs a run sheet ID and the right to edit, and stays disabled until the run is
  // loaded. Copying to a profile needs the right to edit and also a role among the chiefs.
  return (
    <div className="flex flex-wrap items-center gap-1">
      {runSheetID && userCanEdit && (
        <Button
          condensed
          toolTip="Rename setup with information from the linked run"
          disabled={!run}
          onClick={rename}
          children="Auto-Rename"
        />
      )}
      <CopyToNewSetupButton toolTip="Copy setup sheet to database with new name." />
      <Button condensed icon={Save} toolTip="Export setup to .json file" onClick={save}>
        .json
      </Button>
      <SetupSheetExportButtonXLS carSetupID={id} />
      <SetupSheetExportButtonForSetupSheetCanopyModelExportButton carSetupID={id} />
      {userCanEdit && hasRequiredRoles(chiefs) && <CopySetupToProfileButton carSetupID={id} carSetupTitle={title} />}
    </div>
  );
}
