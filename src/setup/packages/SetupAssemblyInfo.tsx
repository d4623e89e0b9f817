/*
 * Shows the buttons for the assembly of the current setup, or a hint as long as no chassis
 * specification is chosen. Assigning opens a dialog whose code is loaded on demand; editing goes
 * to the page of the assembly. Both need the right to edit, and a setup that its run has replaced
 * is marked below them.
 */
import { assembliesPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { HeaderCard } from '../../ui/HeaderCard.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { TriangleAlert } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { ReplacedSetup } from './ReplacedSetup.tsx';

// It brings the grid, which the sheet itself doesn't need.
const AssignAssemblyModal = lazily(() => import('./AssignAssemblyModal.tsx'), 'AssignAssemblyModal', null);

/** Which assembly the setup's car is built as. */
export function SetupAssemblyInfo() {
  const hasSpec = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisSpecID);
  return (
    <HeaderCard className="min-w-40 flex-none items-start gap-1 px-2 py-1">
      {hasSpec ? <AssemblyActions /> : <WarningMessage level="neutral" condensed text="Need Chassis Spec ID." />}
    </HeaderCard>
  );
}

const missing = 'There is no assembly assigned yet. Please use the "Define Assembly" button to create or assign one.';
const unreleased =
  'Warning: you create an assembly for an unreleased spec. When you change the spec the assembly data might be inconsistent.';

/**
 * Apart from `SetupAssemblyInfo`, so that its hooks run only for a setup with a chassis
 * specification. The dialog is mounted only while it is open and so starts afresh each time.
 */
function AssemblyActions() {
  const { isOpen: isAssigning, setOpen: setAssigning } = useOpening();
  const assemblyID = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssemblyID);
  // Being a hook, the opener is called at each render, also without an assembly. The path made
  // with an empty id isn't used then, since the edit button needs `assemblyID`.
  const openAssembly = usePageOpener()(assembliesPaths.getIdPath({ id: assemblyID ?? '' }));
  // While there is no specification to look at, it counts as released, so the warning shows only
  // for one that is known to be unreleased.
  const isReleased = useSetupFlexContext(({ carSetup }) => !carSetup?.chassisSpec || !!carSetup.chassisSpec.released);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  const current = assemblyID ? ` Your current chassis assembly is: ${assemblyID}` : '';
  return (
    <>
      <div className="flex items-center gap-1">
        <Button
          condensed
          width="w-30"
          disabled={!userCanEdit}
          toolTip={isReleased ? `Click to create or change an assembly for this setup.${current}` : unreleased}
          className={isReleased ? undefined : 'text-warning'}
          onClick={() => setAssigning(true)}
        >
          Assign Assembly
        </Button>
        {!assemblyID && <Icon icon={TriangleAlert} content={missing} className="text-warning" />}
      </div>
      {assemblyID && openAssembly && (
        <Button condensed width="w-30" disabled={!userCanEdit} onClick={openAssembly}>
          Edit Assembly
        </Button>
      )}
      <ReplacedSetup canDelete />
      {isAssigning && <AssignAssemblyModal open setOpen={setAssigning} />}
    </>
  );
}
