/*
 * Lines up the actions for the run's setup: opening its full sheet or its assembly, replacing it,
 * simulating, locking and describing it. The id comes in as a prop, while the assembly and the
 * right to edit are read from the flex setup context, so a provider for it has to be around these
 * components. The info field is keyed by the setup's id, so a replaced setup gets a fresh field
 * instead of text typed for the old one.
 */
import { assembliesPaths, setupsheetsPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { LockSetupSheetToggle } from '../../setup/actions/LockSetupSheetToggle.tsx';
import { FlexSetupSheetField } from '../../setup/flex/FlexSetupSheetField.tsx';
import { useSetupFlexContext } from '../../setup/runtime/SetupContext.tsx';
import { RunSimulationButtonDropdown } from '../../setup/simulation/RunSimulationButtonDropdown.tsx';
import { Button } from '../../ui/Button.tsx';
import { CopyPreviousSetupButton } from './CopyPreviousSetupButton.tsx';
import { ImportSetupButton, type OpensAddSetup } from './ImportSetupButton.tsx';

/** What is done with the setup of the run as a whole. */
export function SetupActions({ setupID, setIsModalOpen }: OpensAddSetup & { setupID: string }) {
  // The opener is made for one path and can be missing, in which case the button is left out
  // altogether.
  const openSheet = usePageOpener()(setupsheetsPaths.getIdPath({ id: setupID }));
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const weather = useRunSheetContext(({ runSheet }) => runSheet?.weather);
  return (
    <div className="flex flex-wrap items-center gap-1">
      {openSheet && (
        <Button condensed onClick={openSheet}>
          Full SetupSheet
        </Button>
      )}
      <EditAssemblyButton />
      <ImportSetupButton setIsModalOpen={setIsModalOpen} />
      <CopyPreviousSetupButton />
      <RunSimulationButtonDropdown runSheetID={runSheetID} runSheetWeather={weather} setupID={setupID} />
      <div className="flex min-w-72 flex-1 items-center gap-2">
        <LockSetupSheetToggle />
        <SetupInfoField key={setupID} />
      </div>
    </div>
  );
}

export function EditAssemblyButton() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssemblyID);
  // The hook has to run on every render, also while no assembly is known. The path is then built
  // from an empty id, and the disabled button keeps it from being opened.
  const open = usePageOpener()(assembliesPaths.getIdPath({ id: id ?? '' }));
  return (
    open && (
      <Button condensed width="w-30" disabled={!id} onClick={open}>
        Edit Assembly
      </Button>
    )
  );
}

/** A few words about the setup. */
export function SetupInfoField() {
  // Without a setup there is nothing to write to, so the field stays read-only then, whatever
  // right the context reports.
  const userCanEdit = useSetupFlexContext((view) => !!view.carSetup && view.userCanEdit);
  return (
    <div className="flex min-w-0 flex-1 items-center gap-1">
      <b className="font-semibold text-strong">Info:</b>
      <FlexSetupSheetField
        name="setupInfo"
        type="text"
        aria-label="Setup Info"
        userCanEdit={userCanEdit}
        className="flex-1"
      />
    </div>
  );
}
