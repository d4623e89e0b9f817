/*
 * Draws what stands above the blocks of a full sheet: a sticky bar with lock, title and layout
 * menu, a row of actions, and the information about the setup, which may fold. The parts read the
 * setup from the context and not from props. Choosing a layout is the one thing that leaves the
 * header: the menu passes its ID to the callback, and the owner of the sheet shows that layout.
 */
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
import { InformationFrame } from './InformationFrame.tsx';
import { SetupSheetActionsMenu } from './SetupSheetActionsMenu.tsx';
import { SetupSheetCalculations } from './SetupSheetCalculations.tsx';
import {
  SetupChassisDriverInfo,
  SetupEventSessionInfo,
  SetupSpecVersionInfo,
  SetupWeatherInfo,
} from './SetupSheetInfoBoxes.tsx';
import { SetupSheetTitleField } from './SetupSheetTitleField.tsx';

interface SetupSheetHeaderProps {
  /** The information about the setup folds, and is folded at first. */
  allowMinimizing?: boolean;
  /** Told of the layout that the person chooses. Without it the sheet is a part of a page, which has its own way back. */
  setSelectedSetupSheetID?: (id: string) => void;
}

/**
 * The callback also decides about navigation: without it both the back button and the layout menu
 * are missing. With it the back button is still left out where the address contains "/simulation",
 * which is read during rendering and not watched.
 */
export function SetupSheetHeader({ allowMinimizing = false, setSelectedSetupSheetID }: SetupSheetHeaderProps) {
  // Only the first render reads allowMinimizing for this: changing it later neither folds nor
  // opens the information. Where it is false there is no button to fold it, so it stays open.
  const [isOpen, setOpen] = useState(!allowMinimizing);
  return (
    <>
      <div className="sticky -top-2 z-10 flex items-center gap-2 bg-page py-1">
        {setSelectedSetupSheetID && !location.href.includes('/simulation') && <BackButton />}
        {/* At the left, since the message about it would cover it at the right. */}
        <div className="print:hidden">
          <LockSetupSheetToggle />
        </div>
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

/**
 * Offers the full layouts that are open to the person's role; the others of the specification
 * don't appear.
 */
function LayoutMenu({ choose }: { choose: (id: string) => void }) {
  const layouts = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.setupSheetStyles);
  // Without a role the empty string stands in, which leaves the layouts that name no target roles.
  const role = getRole() ?? '';
  // A layout whose targetRoles is null or empty is offered to everybody, one with roles only to
  // those in the list. The cast merely quiets the type check, as the role needn't be one of the
  // enumeration's values; the comparison itself is unchanged.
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
  // The ID goes to the exports, the copy to a profile and the simulation, so the whole row waits
  // for it.
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title);
  // Decides between the simulation menu and a disabled button that says why there is none.
  const runSheetID = useSetupFlexContext(({ carSetup }) => carSetup?.runSheetID);
  const weather = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.weather);
  // Comes after all the selectors, because leaving earlier would change the number of hooks
  // between renders.
  if (!id) return null;
  return (
    <div className="flex flex-wrap items-center gap-1 border-b border-line pb-1 print:hidden">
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

/**
 * Mounted only while the information is open, so folding it discards the state kept inside, and
 * opening it builds everything anew. The boxes and the list of changes have places of their own in
 * the frame, while the calculations go in as a child, among the parts that fold singly. The
 * assembly information is wrapped in an element without a box of its own, which hides it in print
 * and otherwise leaves the row's layout as it is.
 */
const SetupInformation = () => (
  <InformationFrame
    boxes={
      <>
        <SetupEventSessionInfo />
        <SetupChassisDriverInfo />
        <SetupWeatherInfo />
        <SetupSpecVersionInfo />
        <div className="contents print:hidden">
          <SetupAssemblyInfo />
        </div>
      </>
    }
    changes={<ChangeList />}
  >
    <SetupSheetCalculations />
  </InformationFrame>
);
