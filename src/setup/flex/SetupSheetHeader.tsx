import { useState } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { getRole } from '../../frame/base/loginChecks.ts';
import { BackButton } from '../../ui/BackButton.tsx';
import { Button } from '../../ui/Button.tsx';
import { ChevronDown, ChevronUp } from '../../ui/icons.ts';
import { CopySetupToProfileButton } from '../actions/CopySetupToProfileButton.tsx';
import { CopyToNewSetupButton } from '../actions/CopyToNewSetupButton.tsx';
import { LockSetupSheetToggle } from '../actions/LockSetupSheetToggle.tsx';
import { SetupJsonExportButton } from '../actions/SetupJsonExportButton.tsx';
import { SetupSheetExportButtonXLS } from '../actions/SetupSheetExportButtonXLS.tsx';
import { ChangeList } from '../changes/ChangeList.tsx';
import { ApplyPackageButton } from '../packages/ApplyPackageButton.tsx';
import { ReplacedSetup } from '../packages/ReplacedSetup.tsx';
import { SetupAssemblyInfo } from '../packages/SetupAssemblyInfo.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { RunSimulationButtonDropdown } from '../simulation/RunSimulationButtonDropdown.tsx';
import { SetupSheetExportButtonForSetupSheetCanopyModelExportButton } from '../simulation/SetupSheetExportButtonForSetupSheetCanopyModelExportButton.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';
import { SetupSheetActionsMenu } from './SetupSheetActionsMenu.tsx';
import { SetupSheetCalculations } from './SetupSheetCalculations.tsx';
import {
  SetupChassisDriverInfo,
  SetupEventSessionInfo,
  SetupSpecVersionInfo,
  SetupWeatherInfo,
} from './SetupSheetInfoBoxes.tsx';
import { SetupSheetMetaInfos } from './SetupSheetMetaInfos.tsx';
import { SetupSheetTitleField } from './SetupSheetTitleField.tsx';

interface SetupSheetHeaderProps {
  /** The information about the setup folds, and is folded at first. */
  allowMinimizing?: boolean;
  /** Told of the layout that the person chooses. Without it the sheet is a part of a page, which has its own way back. */
  setSelectedSetupSheetID?: (id: string) => void;
}

export function SetupSheetHeader({ allowMinimizing = false, setSelectedSetupSheetID }: SetupSheetHeaderProps) {
  const [isOpen, setOpen] = useState(!allowMinimizing);
  return (
    <>
      <div className="sticky -top-2 z-10 flex items-center gap-2 bg-page py-1">
        {setSelectedSetupSheetID && !location.href.includes('/simulation') && <BackButton />}
        <SetupSheetTitleField />
        <ReplacedSetup />
        {setSelectedSetupSheetID && <LayoutMenu choose={setSelectedSetupSheetID} />}
      </div>
      <SetupActions />
      {allowMinimizing && (
        <Button
          ghost
          condensed
          icon={isOpen ? ChevronUp : ChevronDown}
          aria-label="Setup information"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="h-4 w-full"
        />
      )}
      {isOpen && <SetupInformation />}
    </>
  );
}

function LayoutMenu({ choose }: { choose: (id: string) => void }) {
  const layouts = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.setupSheetStyles);
  const role = getRole() ?? '';
  const offered = (layouts ?? [])
    .filter(notNullish)
    .filter(
      ({ type, targetRoles }) => type === 'FULL' && (!targetRoles?.length || targetRoles.includes(role as never)),
    );
  return (
    <SetupSheetActionsMenu
      title="Change Setup Sheet:"
      actions={offered.map(({ _id, name }) => ({ title: name ?? '', onClick: () => choose(_id) }))}
    />
  );
}

/** What can be done with the setup as a whole. */
function SetupActions() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title);
  const runSheetID = useSetupFlexContext(({ carSetup }) => carSetup?.runSheetID);
  const weather = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.weather);
  if (!id) return null;
  return (
    <div className="flex flex-wrap items-center gap-1 border-b border-line pb-1 print:hidden">
      {/* At the left, since the message about it would cover it at the right. */}
      <LockSetupSheetToggle />
      <SetupSheetExportButtonXLS carSetupID={id} />
      <SetupJsonExportButton />
      <CopySetupToProfileButton carSetupID={id} carSetupTitle={title} />
      <CopyToNewSetupButton />
      <SetupSheetExportButtonForSetupSheetCanopyModelExportButton carSetupID={id} />
      {runSheetID ? (
        <RunSimulationButtonDropdown runSheetID={runSheetID} runSheetWeather={weather} setupID={id} />
      ) : (
        <Button condensed disabled>
          No Runsheet linked
        </Button>
      )}
      <ApplyPackageButton />
    </div>
  );
}

function SetupInformation() {
  return (
    <div className="flex flex-col gap-1 py-1">
      <SetupSheetMetaInfos />
      <div className="flex flex-wrap gap-1">
        <SetupEventSessionInfo />
        <SetupChassisDriverInfo />
        <SetupWeatherInfo />
        <SetupSpecVersionInfo />
        <div className="contents print:hidden">
          <SetupAssemblyInfo />
        </div>
      </div>
      <div className="grid gap-x-4 gap-y-1 md:grid-cols-2 print:grid-cols-2">
        <SetupCommentsField />
        {/* As high as the comments: the fields below stay in their place while others change the setup. */}
        <div className="relative min-w-0 md:min-h-30">
          <div className="inset-0 overflow-y-auto md:absolute print:static">
            <ChangeList />
          </div>
        </div>
      </div>
      <SetupSheetCalculations />
    </div>
  );
}

export function SetupCommentsField() {
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  return (
    <section className="flex min-w-0 flex-col">
      <h2 className="h-5 text-xs font-semibold text-strong">Setup Comments:</h2>
      <div className="flex-1">
        <FlexSetupSheetField
          name="info.setupComments"
          type="textarea"
          aria-label="Setup Comments"
          rows={5}
          allowMultiUserEdit
          userCanEdit={userCanEdit}
        />
      </div>
    </section>
  );
}
